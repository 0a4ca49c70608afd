namespace Kelvo.Sim;

/// <summary>Resists slows, less for each enemy hero within attack range.</summary>
[PassiveItem("item_unrelenting_eye")]
public sealed class UnrelentingEyePassive : ItemPassive
{
    private int heroes;

    public override float SlowResistancePct => MathF.Max(0, V("max_slow_res") - V("hero_reduction") * heroes);
    public override float ThinkInterval => 0.25f;

    public override void OnThink() => heroes = NeutralFx.VisibleEnemyHeroes(Parent, Parent.AttackRange);
}
