namespace Kelvo.Sim;

/// <summary>Each attack on the carrier lets it regain mana for a while.</summary>
[PassiveItem("item_occult_bracelet")]
public sealed class OccultBraceletPassive : ItemPassive
{
    public override float Str => V("bonus_all_stats");
    public override float Agi => Str;
    public override float Int => Str;
    public override float MagicResistPct => V("magic_resistance");

    public override void OnParentAttacked(AttackRecord r, float damage)
    {
        if (Parent.Count<OccultStack>() >= Whole("stack_limit"))
            Parent.Find<OccultStack>()?.Destroy();
        if (Apply<OccultStack>(Parent, V("stack_duration")) is not null)
            Fx.On("particles/items_fx/occult_bracelet_hit.qpcf", Parent);
    }
}

/// <summary>One stack of the bracelet.</summary>
public sealed class OccultStack : ItemModifier
{
    public override bool AllowMultiple => true;
    public override float ManaRegen => V("mana_regen");
}
