namespace Kelvo.Sim;

/// <summary>The carrier attacks faster while an enemy hero is near.</summary>
[PassiveItem("item_duelist_gloves")]
public sealed class DuelistGlovesPassive : ItemPassive
{
    private bool on;

    public override float AttackSpeed => on ? V("bonus_attack_speed") : 0;
    public override float BonusDamage => V("bonus_damage");
    public override float ThinkInterval => 0.1f;

    public override void OnThink() => on = NeutralFx.VisibleEnemyHeroes(Parent, V("radius")) > 0;
}
