namespace Kelvo.Sim;

// Buying and selling.
public sealed partial class Inventory
{
    /// <summary>Seconds after a purchase during which selling refunds the whole price of what is as good as new.</summary>
    public const float FullRefundTime = 10;

    private readonly Purchase purchase;
    private readonly string?[] owned = new string?[SlotEnd];

    /// <summary>Who stands in a secret shop on the hero's behalf.</summary>
    public enum SecretBuyer : byte
    {
        None,
        Hero,
        Courier,
    }

    /// <summary>The gold paid by the last successful purchase.</summary>
    public int LastBuyCost { get; private set; }

    /// <summary>The scepter blessing was taken in, so the scepter's statistics count without the item.</summary>
    public bool BlessingConsumed { get; set; }

    public bool InShop => ShopZones.InHome(Owner);

    public bool InSecretShop => Owner.IsAlive && (ShopZones.EasyBuy || ShopZones.In(Owner, ShopZones.Secret));

    public SecretBuyer SecretShopBuyer => this switch
    {
        { InSecretShop: true } => SecretBuyer.Hero,
        { Courier.InSecretShop: true } => SecretBuyer.Courier,
        _ => SecretBuyer.None,
    };

    /// <summary>
    /// The names in bag and stash by slot number, without what a teammate bought: that completes no recipe. The array is reused.
    /// </summary>
    public string?[] Owned()
    {
        for (int slot = 0; slot < SlotEnd; slot++)
            owned[slot] = At(slot) is { } item && item.Purchaser == Owner ? item.Def.Name : null;

        return owned;
    }

    /// <summary>What is left to pay for an item, given the parts already held.</summary>
    public int PriceFor(ItemDef def)
    {
        int used = 0;
        return ItemPlan.Price(def, Owned(), ref used);
    }

    public bool PartsNeedSecret(ItemDef? def)
    {
        if (def is null)
            return false;

        using var buys = Plan(def, out _);
        return buys.Exists(static part => part.SecretShop);
    }

    public bool CanBuy(ItemDef? def) =>
        def is not null && (def.Purchasable || ShopStock.Limited(def)) && Owner.Gold >= PriceFor(def)
            && ShopStock.Count(Owner.Team, def) > 0
        && (!PartsNeedSecret(def) || SecretShopBuyer != SecretBuyer.None);

    /// <summary>Buys whatever is missing of an item. Either all of it is bought or nothing changes.</summary>
    public bool Buy(ItemDef? def)
    {
        if (def is null || !CanBuy(def))
            return false;

        using var buys = Plan(def, out int price);
        foreach (var part in buys)
        {
            if (part != def && !part.Purchasable)
                return false;
        }

        if (!purchase.TryPlace(buys))
            return false;

        ShopStock.Take(Owner.Team, def);
        Owner.SpendGold(price);
        LastBuyCost = price;
        purchase.Commit();
        return true;
    }

    /// <summary>Combines every recipe that is complete in bag, stash and the offered slots; whether there was one.</summary>
    public bool CombineAll(Item?[]? offered = null) => purchase.CombineHeld(Bag, Stash, offered);

    /// <summary>The refund for the item. A stack pays for one piece.</summary>
    public int SellPrice(Item item)
    {
        if (!CanSell(item) || item.Complimentary)
            return 0;
        bool asNew = !item.Used && item.Charges >= item.Def.InitialCharges && SimTime.Now - item.BoughtAt <= FullRefundTime;
        return asNew ? item.Def.Cost : item.Def.Cost / 2;
    }

    public bool CanSell(Item? item) => item is { Def.Sellable: true } && (item.Purchaser is null || item.Purchaser == Owner);

    /// <summary>Whether the item may be sold here and now, or why not.</summary>
    public CommandResult SellOrder(Item? item)
    {
        if (item is null || !CanSell(item))
            return CommandResult.CantSell;

        if (!Owner.IsAlive)
            return item.PurchasedWhileDead ? CommandResult.Ok : CommandResult.CantSellDead;

        bool nearShop = IsStashSlot(SlotOf(item)) || InShop || InSecretShop || ShopZones.In(Owner, ShopZones.Side);
        return nearShop ? CommandResult.Ok : CommandResult.CantSellNoShop;
    }

    /// <summary>Sells without looking at where the hero stands; see <see cref="SellOrder"/>.</summary>
    public void Sell(Item? item)
    {
        if (item is null || !CanSell(item))
            return;

        // Breaking a teleport uses its scroll up, which may be the last.
        Owner.Controller?.CancelCast(item);
        if (Holds(item))
        {
            Owner.RefundGold(SellPrice(item));
            Remove(item);
            Notify();
        }
    }

    /// <summary>The shard and the scepter blessing take effect instead of taking a slot, once each.</summary>
    internal bool WouldConsume(ItemDef def) =>
        (def.Name == ItemNames.Shard && !Owner.HasShard) || (def.Name == ItemNames.ScepterBlessing && !Owner.ScepterConsumed);

    internal void ConsumeOnBuy(ItemDef def)
    {
        if (def.Name == ItemNames.Shard)
        {
            Owner.HasShard = true;
        }
        else
        {
            BlessingConsumed = true;
            Owner.HasScepter = true;
        }
    }

    private RentedList<ItemDef> Plan(ItemDef def, out int price)
    {
        var buys = RentedList<ItemDef>.Rent();
        int used = 0;
        price = ItemPlan.Purchases(def, Owned(), buys, ref used);
        return buys;
    }
}
