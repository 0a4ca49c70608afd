namespace Kelvo.Sim;

/// <summary>Strength gives the hero size, cast range and footing; agility gives him speed and attack range.</summary>
[Ability("morphling_ebb_and_flow")]
public sealed class MorphlingEbbAndFlow : KitAbility
{
    protected override void KeepPassives() => Keep<MorphlingEbbAndFlowModifier>();
}

/// <summary>The bonuses, from the attributes of the moment.</summary>
public sealed class MorphlingEbbAndFlowModifier : KitPassive
{
    // The ratios of strength to agility at which the hero is smallest and largest.
    private const float Slightest = 0.2f;
    private const float Stoutest = 1.8f;

    public override float CastRangeBonus => Hero.Str * V("cast_range_per_str") / 100;
    public override float SlowResistancePct => Hero.Str * V("slow_resist_per_str") / 100;
    public override float MoveSpeedFlat => Hero.Agi * V("move_speed_per_agi") / 100;
    public override float AttackRangeBonus => Hero.IsMeleeNow ? 0 : Hero.Agi * V("attack_range_per_agi") / 100;
    public override float ModelScalePct => Maths.Lerp(V("model_scale_min"), V("model_scale_max"), Stoutness);
    public override Modifier DuplicateForIllusion => new MorphlingImage();

    private float Stoutness => Hero.Agi > 0 ? Maths.InverseLerp(Slightest, Stoutest, Hero.Str / Hero.Agi) : 0;
    private HeroUnit Hero => (HeroUnit)Parent;
}
