namespace Kelvo.Sim;

/// <summary>After a channel, calls down a meteor that stuns and burns units and buildings.</summary>
[ItemBehaviour("item_meteor_hammer")]
public sealed class MeteorHammerLogic : ItemLogic
{
    private const float VisionMargin = 25;
    private const float VisionAfterImpact = 0.2f;

    private Vector3 point;
    private int areaEffect;
    private int castEffect;
    private int channelSound;

    public override AimShape Aim => new(AimKind.Point, CastRange, V("impact_radius"));

    public override string ChannelActivity => "ACT_KELVO_GENERIC_CHANNEL_1";

    public override void OnSpellStart()
    {
        point = CastPoint;
        float radius = V("impact_radius");
        KelvoVision.Reveal(point, radius + VisionMargin, V("max_duration") + V("land_time") + VisionAfterImpact, Owner.Team);
        areaEffect = Fx.Ring(
            "particles/items4_fx/meteor_hammer_aoe.qpcf", point, radius, V("enemy_particles_visible") != 0 ? null : Owner.Team);
        castEffect = Fx.On("particles/items4_fx/meteor_hammer_cast.qpcf", Owner).Bind(1, Owner, Attachments.HitLocation);
        channelSound = Owner.PlaySound("KELVO_Item.MeteorHammer.Channel");
    }

    public override void OnChannelFinish(bool interrupted)
    {
        SimFx.Release(areaEffect, interrupted);
        SimFx.Release(castEffect, interrupted);
        SimFx.StopSound(channelSound);
        if (!interrupted)
            Leave(new MeteorHammerLand(), point);
    }
}

/// <summary>The meteor on its way down.</summary>
public sealed class MeteorHammerLand : ThinkerLogic
{
    private const float FallHeight = 1100;

    public override float ThinkInterval => IntervalOf("land_time");

    public static void ShowFall(string particle, Unit caster, Vector3 ground, float seconds)
    {
        caster.PlaySound("KELVO_Item.MeteorHammer.Cast");
        caster.Fx.Witnessed.At(particle, ground).Point(0, KelvoUnits.Above(ground, FallHeight)).Point(1, ground).Value(2, seconds);
    }

    public override void OnCreated() => ShowFall("particles/items4_fx/meteor_hammer_spell.qpcf", Caster!, Position, V("land_time"));

    public override void OnThink()
    {
        Destroy();
        Leave(new MeteorImpact(), Position);
    }
}

/// <summary>The moment at which a meteor lands.</summary>
public sealed class MeteorImpact : ThinkerLogic
{
    public override void OnCreated()
    {
        Destroy();
        SimFx.Sound("KELVO_Item.MeteorHammer.Impact", Position);
        if (!Exists(Caster))
            return;

        using var victims = Area.Vulnerable(Caster, Position, V("impact_radius"), Area.WithBuildings);
        foreach (var victim in victims)
        {
            Apply<MeteorHammerBurn>(victim, V("burn_duration"));
            Stun(victim, V("stun_duration"));
            Damage(victim, V(victim is BuildingUnit ? "impact_damage_buildings" : "impact_damage_units"), DamageType.Magical);
        }
    }
}

/// <summary>The fire that the meteor leaves.</summary>
public sealed class MeteorHammerBurn : ItemDebuff
{
    public override string EffectName => "particles/items4_fx/meteor_hammer_spell_debuff.qpcf";
    public override float MoveSpeedPct => -V("burn_slow");
    public override float ThinkInterval => IntervalOf("burn_interval");

    public override void OnCreated() => Parent.PlaySound("KELVO_Item.MeteorHammer.Damage");

    public override void OnThink()
    {
        float perSecond = V(Parent is BuildingUnit ? "burn_dps_buildings" : "burn_dps_units");
        float dealt = Damage(Parent, perSecond * V("burn_interval"), DamageType.Magical);
        SimFx.Alert(OverheadAlertType.BonusSpellDamage, Parent, Maths.RoundEven(dealt));
    }
}
