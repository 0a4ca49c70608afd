namespace Kelvo.Sim;

/// <summary>A channelled storm of explosions that slows everyone in it. An upgrade lets the hero walk with it.</summary>
[Ability("crystal_maiden_freezing_field")]
public sealed class CrystalMaidenFreezingField : KitAbility
{
    private const string SnowFx = "particles/units/heroes/hero_crystalmaiden/maiden_freezing_field_snow.qpcf";
    private const string MovingSnowFx = "particles/units/heroes/hero_crystalmaiden/maiden_freezing_field_snow_shard.qpcf";

    private Blizzard? storm;
    private FreezingFieldMoving? moving;
    private int snow;
    private int wind;

    public override AimShape Aim => new(AimKind.Area, 0, V("radius"));
    public override float PlaybackRateOverride => 0.6f;
    public override string ChannelActivity => "ACT_KELVO_CAST_ABILITY_4";

    private AbilitySlot? StopSlot => Owner.Ability(CrystalMaidenFreezingFieldStop.Name);

    public override void OnSpellStart()
    {
        End();
        bool canMove = V("can_move") > 0;
        float duration = V("AbilityDuration");
        snow = Fx.On(canMove ? MovingSnowFx : SnowFx, Owner).Size(1, V("radius"));
        wind = Owner.PlaySound("hero_Crystal.freezingField.wind");
        storm = new Blizzard(this, duration);
        if (!canMove)
            return;
        moving = Apply<FreezingFieldMoving>(Owner, duration);
        if (moving is null)
            End();
        else
            Slot.ShowCompanion(StopSlot, true);
    }

    public override void Think()
    {
        if (moving is null)
            return;
        if (Owner.IsStunned || Owner.IsSilenced || Owner.TauntedBy is not null)
            End();
        else
            storm?.Step();
    }

    public override void OnChannelThink() => storm?.Step();

    public override void OnChannelFinish(bool interrupted) => End();

    public override void OnRemoved() => End();

    public void End()
    {
        if (storm is null)
            return;
        storm = null;
        Fx.Release(ref snow);
        Fx.Silence(ref wind);
        if (moving is null)
            return;
        moving.Destroy();
        moving = null;
        Slot.ShowCompanion(StopSlot, false);
    }

    protected override void KeepPassives()
    {
        if (StopSlot is { Level: < 1 } stop)
            stop.SetLevel(1);
    }
}

/// <summary>Takes the storm's place on the panel while the hero walks with it, and ends it.</summary>
[Ability(Name)]
public sealed class CrystalMaidenFreezingFieldStop : KitAbility
{
    public const string Name = "crystal_maiden_freezing_field_stop";

    public override void OnSpellStart() => Owner.Logic<CrystalMaidenFreezingField>()?.End();
}

/// <summary>On the hero while she walks with the storm, which ends with it.</summary>
public sealed class FreezingFieldMoving : KitModifier
{
    public override float MoveSpeedPct => V("shard_self_movement_speed_slow_pct");
    public override string? ActivityModifier => Parent is HeroUnit { HasShard: true } ? "freezing_field_shard" : null;

    public override void OnDestroy() => Logic<CrystalMaidenFreezingField>().End();
}

/// <summary>The storm's slow.</summary>
public sealed class FreezingFieldSlow : FrostDebuff
{
    public override float AttackSpeed => V("attack_slow");
    public override float MoveSpeedPct => V("movespeed_slow");
}
