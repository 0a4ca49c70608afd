namespace Kelvo.Sim;

/// <summary>Intelligence shortens the cooldowns of the hero's items.</summary>
[Ability("tinker_eureka")]
public sealed class TinkerEureka : KitAbility
{
    protected override void KeepPassives() => Keep<TinkerEurekaModifier>();
}

/// <summary>The reduction, in whole percents.</summary>
public sealed class TinkerEurekaModifier : KitPassive
{
    public override float ItemCooldownReductionPct =>
        Parent is HeroUnit hero && V("int_per_one_cdr") is > 0 and var price ? MathF.Min(V("max_cdr"), (int)(hero.Int / price)) : 0;
}
