namespace Kelvo.Sim;

/// <summary>A grenade that throws enemies back, slowed and disarmed; its recoil may carry the hero away too.</summary>
[Ability("sniper_concussive_grenade")]
public sealed class SniperConcussiveGrenade : KitAbility
{
    private const string GrenadeFx = "particles/units/heroes/hero_sniper/sniper_shard_concussive_grenade_model.qpcf";
    private const float Speed = 2500;

    /// <summary>A unit this near the blast has no side to it and flies away from the thrower.</summary>
    private const float DeadCenter = 5;

    public override AimShape Aim => new(AimKind.Point, CastRange, V("radius"));

    public override void OnSpellStart()
    {
        var at = AimPoint(CastRange);
        var from = Owner.Position + Vector3.UnitY * Projectiles.LaunchHeight;
        var heading = Kit.Direction(at - from, Facing);
        float flight = KelvoUnits.Flat(from, at) / Speed;
        Owner.PlaySound("Hero_Sniper.ConcussiveGrenade.Cast");
        int grenade = Fx.Flying(GrenadeFx, from, Maths.LookRotation(heading), (at - from) / MathF.Max(0.01f, flight))
            .Point(5, at).Value(2, 0, V("radius"));
        if (V("self_push") > 0 && !Owner.IsRooted)
            Push(Owner, -heading);

        SimDelay.After(flight, () =>
        {
            SimFx.Move(grenade, at);
            SimFx.Release(grenade);
            if (HasCaster)
                Explode(at);
        });
    }

    private void Explode(Vector3 at)
    {
        Fx.Witnessed.Sound("Hero_Sniper.ConcussiveGrenade", at);
        using var foes = Foes(at, V("radius"));
        foreach (var foe in foes)
        {
            Apply<GrenadeDebuff>(foe, V("debuff_duration"));
            Push(foe, foe.Position - (KelvoUnits.Flat(foe.Position, at) < DeadCenter ? Owner.Position : at));
            Damage(foe, V("damage"), DamageType.Magical);
            if (foe.IsAlive)
                foe.PlaySound("Hero_Sniper.ConcussiveGrenade.Target");
        }
    }

    private void Push(Unit unit, Vector3 direction)
    {
        var push = new KnockbackModifier { Dir = direction, Distance = V("knockback_distance"), Debuff = unit != Owner };
        Apply(unit, push, V("knockback_duration"));
    }
}

/// <summary>The daze after the blast.</summary>
public sealed class GrenadeDebuff : KitDebuff
{
    private const string DisarmFx = "particles/units/heroes/hero_sniper/concussive_grenade_disarm.qpcf";

    public override string EffectName => "particles/units/heroes/hero_sniper/sniper_shard_concussive_grenade_slow.qpcf";
    public override bool Disarmed => true;
    public override float MoveSpeedPct => -V("slow");

    public override void OnCreated() => Effect = Fx.On(DisarmFx, Parent, SimFx.Overhead);
}
