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
        areaEffect = ItemFx.Ring(
            "particles/items4_fx/meteor_hammer_aoe.qpcf", point, radius, V("enemy_particles_visible") != 0 ? null : Owner.Team);
        castEffect = Owner.PlayEffect("particles/items4_fx/meteor_hammer_cast.qpcf");
        SimFx.ControlPointEnt(castEffect, 1, Owner, Attachments.HitLocation);
        channelSound = Owner.PlaySound("KELVO_Item.MeteorHammer.Channel");
    }

    public override void OnChannelFinish(bool interrupted)
    {
        SimFx.Release(areaEffect, interrupted);
        SimFx.Release(castEffect, interrupted);
        if (interrupted)
        {
            SimFx.StopSound(channelSound);
        }
        else
        {
            ModifierThinker.Create(point, Owner, Slot, new MeteorHammerLand(), -1);
        }
    }
}

/// <summary>The meteor on its way down.</summary>
public sealed class MeteorHammerLand : ThinkerLogic
{
    private const float FallHeight = 1100;

    public override float ThinkInterval => Math.Max(0.01f, V("land_time"));

    public override void OnCreated()
    {
        Caster?.PlaySound("KELVO_Item.MeteorHammer.Cast");
        int effect = SimFx.Create("particles/items4_fx/meteor_hammer_spell.qpcf", Position);
        SimFx.ControlPoint(effect, 0, KelvoUnits.Above(Position, FallHeight));
        SimFx.ControlPoint(effect, 1, Position);
        SimFx.ControlPointValue(effect, 2, new Vector3(V("land_time"), 0, 0));
    }

    public override void OnThink()
    {
        Destroy();
        SimFx.Sound("KELVO_Item.MeteorHammer.Impact", Position);
        if (!Exists(Caster))
            return;

        using var victims = ItemSearch.Vulnerable(Caster, Position, V("impact_radius"), ItemSearch.WithBuildings);
        foreach (var victim in victims)
        {
            victim.AddModifier(new MeteorHammerBurn(), Caster, Ability, V("burn_duration"));
            victim.AddModifier(new StunModifier { IconName = Ability?.Def.Name }, Caster, Ability, V("stun_duration"));
            float damage = V(victim is BuildingUnit ? "impact_damage_buildings" : "impact_damage_units");
            victim.TakeDamage(new DamageInfo(Caster, Ability, damage, DamageType.Magical));
        }
    }
}

/// <summary>The fire that the meteor leaves.</summary>
public class MeteorHammerBurn : ItemDebuff
{
    public override string EffectName => "particles/items4_fx/meteor_hammer_spell_debuff.qpcf";
    public override float MoveSpeedPct => -V("burn_slow");
    public override float ThinkInterval => Math.Max(0.05f, V("burn_interval"));

    public override void OnCreated() => Parent.PlaySound("KELVO_Item.MeteorHammer.Damage");

    public override void OnThink()
    {
        float dealt = Hurt(Parent, V(Parent is BuildingUnit ? "burn_dps_buildings" : "burn_dps_units") * V("burn_interval"));
        SimFx.Alert(OverheadAlertType.BonusSpellDamage, Parent, Maths.RoundEven(dealt));
    }
}
