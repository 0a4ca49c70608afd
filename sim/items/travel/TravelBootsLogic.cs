namespace Kelvo.Sim;

/// <summary>With these boots the teleport scroll is never used up, so buying them trades the scrolls held for a single one.</summary>
[ItemBehaviour(Boots)]
[ItemBehaviour(UpgradedBoots)]
public sealed class TravelBootsLogic : ItemLogic
{
    public const string Boots = "item_travel_boots";
    public const string UpgradedBoots = "item_travel_boots_2";

    private bool pending;

    public override bool HasActive => false;

    public override void OnPurchased()
    {
        pending = true;
        Think();
    }

    public override void Think()
    {
        if (!pending || Inv.Tp?.Logic?.Channeling == true)
            return;

        pending = false;
        if (Inv.Tp is { Complimentary: false } bought)
        {
            Owner.RefundGold(Inv.SellPrice(bought) * bought.Charges);
            Inv.Tp = null;
        }

        // Complimentary, or buying and returning the boots would print a scroll's worth of gold each time.
        Inv.Tp ??= new Item(ItemDef.Get(ItemNames.TpScroll)!, Owner) { Charges = 1, Complimentary = true };
        Inv.Notify();
    }
}
