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

    /// <summary>The complimentary scroll goes when its owner no longer holds travel boots, not even on the courier.</summary>
    public static void TakeScrollBack(Inventory inventory)
    {
        if (inventory.Tp is not { Complimentary: true } scroll || HasBoots(inventory))
            return;

        scroll.Complimentary = false;
        if (scroll.Charges > 1)
        {
            scroll.Charges--;
        }
        else
        {
            inventory.Owner.Controller?.CancelCast(scroll);
            inventory.Tp = null;
        }
    }

    public override void OnPurchased()
    {
        pending = true;
        Think();
    }

    /// <summary>Whoever has travelled home to fetch the boots has used the scroll up on the way.</summary>
    public override void OnEquip() => GrantScroll();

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

        GrantScroll();
        Inv.Notify();
    }

    /// <summary>Complimentary, or buying and returning the boots would print a scroll's worth of gold each time.</summary>
    private void GrantScroll() => Inv.Tp ??= new Item(ItemDef.Get(ItemNames.TpScroll)!, Owner) { Charges = 1, Complimentary = true };

    private static bool HasBoots(Inventory inventory) =>
        AnyBoots(inventory.Bag) || AnyBoots(inventory.Stash) || AnyBoots(CourierUnit.Of(inventory.Owner)?.Items ?? []);

    private static bool AnyBoots(Item?[] items) => Array.Exists(items, static item => item?.Logic is TravelBootsLogic);
}
