namespace Kelvo.Sim;

/// <summary>Mana for the allies around.</summary>
[ItemBehaviour("item_arcane_boots")]
public sealed class ArcaneBootsLogic()
    : TeamActiveLogic("replenish_radius", "KELVO_Item.ArcaneBoots.Activate", "particles/items_fx/arcane_boots.qpcf")
{
    public override Modifier CreateIntrinsic() => new BasiliusAura();

    protected override void Help(Unit ally)
    {
        if (ally.MaxMana > 0)
        {
            ally.GiveMana(V("replenish_amount"));
            Fx.On(ally is HeroUnit ? "particles/items_fx/arcane_boots_recipient.qpcf" : null, ally);
        }
    }
}
