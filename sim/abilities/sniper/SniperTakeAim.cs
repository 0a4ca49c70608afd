namespace Kelvo.Sim;

/// <summary>Longer attack range always; when cast, more still and surer headshots, at the price of speed.</summary>
[Ability("sniper_take_aim")]
public sealed class SniperTakeAim : KitAbility
{
    public override void OnSpellStart()
    {
        Owner.PlaySound("Hero_Sniper.TakeAim.Cast");
        Apply<TakeAimBuff>(Owner, V("duration"));
    }

    protected override void KeepPassives() => Keep<TakeAimPassive>();
}

/// <summary>The lasting range.</summary>
public sealed class TakeAimPassive : KitPassive
{
    public override float AttackRangeBonus => V("passive_attack_range_bonus");
}

/// <summary>Aiming.</summary>
public sealed class TakeAimBuff : Modifier
{
    /// <summary>Replaces the headshot's own chance.</summary>
    public float HeadshotChance => V("headshot_chance");

    public override string EffectName => "particles/units/heroes/hero_sniper/sniper_take_aim_overhead.qpcf";
    public override bool EffectOverhead => true;
    public override float AttackRangeBonus => V("active_attack_range_bonus");
    public override float BonusVision => V("bonus_vision");
    public override float AttackSpeed => V("attack_speed");
    public override float MoveSpeedPct => -V("slow");
}
