namespace Kelvo.Client;

/// <summary>The own hero's items, courier and shop stock. It answers the shop's questions without asking the simulation.</summary>
public sealed class InventoryMirror(HeroMirror owner)
{
    public const int Slots = HeroState.BagSlots;

    public readonly ItemMirror?[] Bag = new ItemMirror?[Slots];
    public readonly ItemMirror?[] Stash = new ItemMirror?[Slots];
    public readonly string?[] CourierItems = new string?[HeroState.CourierSlots];

    public ItemMirror? Tp;
    public ItemMirror? Neutral;
    public ItemMirror? NeutralPassive;
    public bool InShop;
    public bool InSecretShop;
    public CourierInfo Courier;

    private readonly string?[] owned = new string?[2 * Slots];
    private readonly List<ItemDef> pieces = [];
    private readonly Dictionary<string, (int Count, Countdown Next)> stock = [];
    private Countdown courierRespawn;
    private Countdown burst;
    private Countdown shield;

    /// <summary>Raised when slots, shop access, the courier or the stock change; not for cooldowns and prices.</summary>
    public event Action? Changed;

    public float CourierRespawnLeft => courierRespawn.Left;

    public float BurstCooldownLeft => burst.Left;

    public float ShieldCooldownLeft => shield.Left;

    public bool CanBuySecret => InSecretShop || Courier is { Id: not 0, Alive: true, InSecretShop: true };

    public bool StashEmpty => Array.TrueForAll(Stash, static item => item is null);

    public bool Has(string name, bool withStash = false) =>
        Find(Bag, name) is not null || (withStash && Find(Stash, name) is not null) || Tp?.Def?.Name == name;

    /// <summary>Whether this very mirror is still in its slot.</summary>
    public bool Holds(ItemMirror? item) => item is not null && ItemAt(item.Slot) == item;

    /// <summary>The item that a command means by that number.</summary>
    public ItemMirror? ItemAt(int slot) => OtherNumber(slot) is >= 0 and < HeroState.ItemSlots and var position ? SlotAt(position) : null;

    /// <summary>The names of the hero's own items in the bag and the stash by slot; always the same array.</summary>
    public string?[] Owned()
    {
        for (int i = 0; i < Slots; i++)
        {
            owned[i] = OwnName(Bag[i]);
            owned[Slots + i] = OwnName(Stash[i]);
        }

        return owned;

        static string? OwnName(ItemMirror? item) => item is { Own: true } ? item.Def?.Name : null;
    }

    /// <summary>The gold needed for the item, given the parts already owned.</summary>
    public int PriceFor(ItemDef item)
    {
        int usedSlots = 0;
        return ItemPlan.Price(item, Owned(), ref usedSlots);
    }

    public bool PartsNeedSecret(ItemDef? item)
    {
        if (item is null)
            return false;

        int usedSlots = 0;
        pieces.Clear();
        ItemPlan.Purchases(item, Owned(), pieces, ref usedSlots);
        return pieces.Exists(static piece => piece.SecretShop);
    }

    public int StockCount(ItemDef item) => ShopStock.Limited(item) ? stock.GetValueOrDefault(item.Name).Count : int.MaxValue;

    public float StockNextIn(ItemDef item) => stock.GetValueOrDefault(item.Name).Next.Left;

    public bool CanBuy(ItemDef? item) =>
        item is not null && (item.Purchasable || ShopStock.Limited(item))
        && owner.Gold >= PriceFor(item) && StockCount(item) > 0 && (CanBuySecret || !PartsNeedSecret(item));

    public void Apply(HeroState state)
    {
        bool changed = ApplyCourier(state) | ApplyStock(state.Stock) || (InShop, InSecretShop) != (state.InShop, state.InSecretShop);
        InShop = state.InShop;
        InSecretShop = state.InSecretShop;
        for (int position = 0; position < HeroState.ItemSlots; position++)
            changed |= ApplyItem(position, state.Items[position]);
        if (changed)
            Changed?.Invoke();
    }

    private static ItemMirror? Find(ItemMirror?[] items, string name)
    {
        foreach (var item in items)
        {
            if (item?.Def?.Name == name)
                return item;
        }

        return null;
    }

    private static (bool, CourierState, int, bool, bool, int) Structure(in CourierInfo courier) =>
        (courier.Alive, courier.State, courier.ItemCount, courier.InSecretShop, courier.AutoDeliver, courier.Level);

    /// <summary>
    /// Beside the bag and the stash, commands number the slots from -1 down, and snapshots go on counting up. Turns either into the other.
    /// </summary>
    private static int OtherNumber(int number) => number is >= 0 and < HeroState.TpSlot ? number : HeroState.TpSlot - 1 - number;

    private ref ItemMirror? SlotAt(int position)
    {
        switch (position)
        {
            case < Slots:
                return ref Bag[position];
            case < HeroState.TpSlot:
                return ref Stash[position - Slots];
            case HeroState.TpSlot:
                return ref Tp;
            default:
                return ref position == HeroState.NeutralSlot ? ref Neutral : ref NeutralPassive;
        }
    }

    private bool ApplyItem(int position, in ItemState state)
    {
        ref var item = ref SlotAt(position);
        var before = item;
        if (string.IsNullOrEmpty(state.Name))
        {
            item = null;
            return before is not null;
        }

        if (item is null || item.Uid != state.Uid)
            item = new ItemMirror(state.Uid, ItemDef.Get(state.Name));
        item.Slot = OtherNumber(position);
        return item.Apply(state) || item != before;
    }

    private bool ApplyCourier(HeroState state)
    {
        bool changed = Structure(Courier) != Structure(state.Courier) || !CourierItems.AsSpan().SequenceEqual(state.CourierItems);
        Courier = state.Courier;
        state.CourierItems.CopyTo(CourierItems, 0);
        courierRespawn = new Countdown(Courier.RespawnLeft);
        burst = new Countdown(Courier.BurstCooldown);
        shield = new Countdown(Courier.ShieldCooldown);
        return changed;
    }

    private bool ApplyStock(List<StockState> entries)
    {
        bool changed = false;
        foreach (var entry in entries)
        {
            string name = entry.Item ?? "";
            changed |= !stock.TryGetValue(name, out var known) || known.Count != entry.Count;
            stock[name] = (entry.Count, new Countdown(entry.NextIn));
        }

        return changed;
    }
}
