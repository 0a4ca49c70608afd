namespace Kelvo.Sim;

/// <summary>Thrown at the ground, where it hurts and slows the enemies around.</summary>
[ItemBehaviour("item_blood_grenade")]
public sealed class BloodGrenadeLogic : ItemLogic
{
    public override AimShape Aim => new(AimKind.Point, CastRange, V("radius"));

    public override void OnSpellStart()
    {
        var point = CastPoint;
        float flightTime = KelvoUnits.Flat(Owner.Position, point) / Math.Max(V("speed"), 1);
        Leave(new BloodGrenadeFlight(Owner), point, flightTime);
        Owner.PlaySound("Item.BloodGrenade.Cast");
        SpendCharge();
    }
}

/// <summary>Waits at the landing point for as long as the grenade is in the air.</summary>
public sealed class BloodGrenadeFlight(Unit thrower) : ThinkerLogic
{
    private int effect;

    public override void OnCreated()
    {
        effect = Fx.At("particles/items2_fx/blood_grenade_projectile.qpcf", thrower.Position)
            .Bind(0, thrower, Attachments.Attack2)
            .Size(1, V("speed"))
            .Value(2, Math.Max(KelvoUnits.Flat(thrower.Position, Position), 0.01f), V("radius"), 1)
            .Point(5, Position);
    }

    public override void OnDestroy()
    {
        Fx.Witnessed.Sound("Item.BloodGrenade.Location", Position);
        SimFx.Release(effect, immediate: true);
        if (!Exists(thrower))
            return;

        using var victims = Area.Vulnerable(thrower, Position, V("radius"));
        foreach (var victim in victims)
        {
            Apply<BloodGrenadeDebuff>(victim, V("debuff_duration"));
            Damage(victim, V("impact_damage"), DamageType.Magical);
            victim.PlaySound("Item.BloodGrenade.Target");
        }
    }
}

/// <summary>A slow with damage over time.</summary>
public sealed class BloodGrenadeDebuff : ItemDebuff
{
    public override bool IsPurgable => true;
    public override float MoveSpeedPct => V("movespeed_slow");
    public override float ThinkInterval => IntervalOf("tick_rate");

    public override void OnThink() => Damage(Parent, V("damage_over_time"), DamageType.Magical);
}
