namespace Kelvo.Sim;

/// <summary>Makes the owner small, fast and resistant to magic, at the price of armour.</summary>
[ItemBehaviour("item_metamorphic_mandible")]
public sealed class MetamorphicMandibleLogic() : SelfBuffLogic<MandibleBuff>("duration", "item_metamorphic_mandible");

public sealed class MandibleBuff : ItemModifier
{
    public override string EffectName => "particles/items6_fx/chitin_scepter.qpcf";
    public override string StatusEffect => "particles/status_fx/status_effect_chitin_scepter.qpcf";
    public override float ArmorTotalPct => -V("armor_decrease");
    public override float MoveSpeedPct => V("bonus_movespeed");
    public override float MagicResistPct => V("bonus_magic_resistance");
    public override float ModelScalePct => -V("size_decrease");
}
