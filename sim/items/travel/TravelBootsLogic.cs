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
        {
            return;
        }

        pending = false;
        Owner.RefundGold(Inv.Tp == null ? 0 : Inv.SellPrice(Inv.Tp));
        Inv.Tp ??= new Item(ItemDef.Get(ItemNames.TpScroll)!, Owner);
        Inv.Tp.Charges = 1;

        // Or buying and returning the boots would print a scroll's worth of gold each time.
        Inv.Tp.Complimentary = true;
        Inv.Notify();
    }
}
