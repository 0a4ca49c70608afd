namespace Kelvo.Sim;

/// <summary>A hero's items: the bag, the stash at home, the teleport scrolls and the two neutral slots.</summary>
public sealed partial class Inventory
{
    /// <summary>The size of the bag and of the stash. Slot numbers 0 to 5 are the bag, 6 to 11 the stash.</summary>
    public const int Slots = 6;

    public const int TpSlot = -1;
    public const int NeutralSlot = -2;
    public const int NeutralPassiveSlot = -3;
    public const int NotHeld = int.MinValue;

    /// <summary>The positions of <see cref="EquippedAt"/>: the bag, then the two neutral slots.</summary>
    public const int EquippedCount = Slots + 2;

    private const int SlotEnd = 2 * Slots;

    public readonly Item?[] Bag = new Item?[Slots];
    public readonly Item?[] Stash = new Item?[Slots];

    /// <summary>What the owner has put into the stash himself. It stays there until he comes home again.</summary>
    public readonly List<Item> Stowed = [];

    public Item? Tp;
    public Item? Neutral;
    public Item? NeutralPassive;

    /// <summary>How often the hero has made itself immune; kept here so that a new item does not start over.</summary>
    public int BkbUses;

    public Inventory(HeroUnit owner)
    {
        Owner = owner;
        stats = new ItemStatsModifier(this);
        purchase = new Purchase(this);
    }

    public HeroUnit Owner { get; }

    public CourierUnit? Courier => CourierUnit.Of(Owner);

    public bool StashEmpty => Array.TrueForAll(Stash, static item => item is null);

    /// <summary>The items in the bag and the neutral slots, whether or not the owner may use them.</summary>
    public IEnumerable<Item> Equipped => Bag.Append(Neutral).Append(NeutralPassive).OfType<Item>();

    /// <summary>Gold plus the cost of the bag, the stash, and the owner's own items on the courier.</summary>
    public int NetWorth
    {
        get
        {
            int worth = Owner.Gold;
            var courier = Courier;
            for (int i = 0; i < Slots; i++)
            {
                worth += (Bag[i]?.Def.Cost ?? 0) + (Stash[i]?.Def.Cost ?? 0);
                worth += courier?.Items[i] is { } carried && carried.Purchaser == Owner ? carried.Def.Cost : 0;
            }

            return worth;
        }
    }

    public static bool IsStashSlot(int slot) => slot is >= Slots and < SlotEnd;

    public Item? ItemAt(int slot) => slot is >= NeutralPassiveSlot and < SlotEnd ? At(slot) : null;

    /// <summary>The slot number of an item, or <see cref="NotHeld"/>.</summary>
    public int SlotOf(Item? item)
    {
        for (int slot = NeutralPassiveSlot; item is not null && slot < SlotEnd; slot++)
        {
            if (At(slot) == item)
                return slot;
        }

        return NotHeld;
    }

    public bool Holds(Item? item) => SlotOf(item) != NotHeld;

    /// <summary>The item at an equipped position, if the owner may use it.</summary>
    public Item? EquippedAt(int position)
    {
        var item = position switch
        {
            < Slots => Bag[position],
            Slots => Neutral,
            _ => NeutralPassive,
        };
        return item?.UsableBy(Owner) == true ? item : null;
    }

    public bool IsEquipped(Item item) => item.UsableBy(Owner) && SlotOf(item) is (>= 0 and < Slots) or NeutralSlot or NeutralPassiveSlot;

    public bool Has(string name, bool withStash = false) =>
        Tp?.Def.Name == name || Find(name, null, withStash ? SlotEnd : Slots) is not null;

    /// <summary>The first item of that name in the bag, then in the stash.</summary>
    public Item? Get(string name) => Find(name, null);

    public Item? Find(string name, List<Item>? except) => Find(name, except, SlotEnd);

    public bool CanUse(Item? item) => item is { IsReady: true } && Owner.Controller?.CanStartItem(item) != false;

    public bool Use(Item? item, Vector3 aim = default, Unit? target = null, Vector3? point = null) =>
        Owner.Controller?.UseItem(item, aim, target, point) == true;

    public bool CanGive(ItemDef? def) => def is not null && (StackOf(def) is not null || Array.IndexOf(Bag, null) >= 0);

    public bool CanReceive(Item? item) =>
        item is not null && (WardDispenserLogic.SlotFor(item, Bag) >= 0 || StackFor(item) is not null || Array.IndexOf(Bag, null) >= 0);

    /// <summary>Grants one new item for free; false when there is no room.</summary>
    public bool Give(ItemDef? def)
    {
        if (def is null || !CanGive(def))
            return false;

        var stack = StackOf(def);
        stack?.Charges += ChargesPerPurchase(def);
        Settle(stack ?? PutInBag(new Item(def, Owner)));
        return true;
    }

    /// <summary>Grants an item as if it were bought, so the shard and the scepter blessing are taken in at once.</summary>
    public bool AddItem(ItemDef? def)
    {
        if (def is null || !WouldConsume(def))
            return Give(def);

        ConsumeOnBuy(def);
        Notify();
        return true;
    }

    /// <summary>Takes an item from a teammate, the ground or the courier, which may complete a recipe; false without room.</summary>
    public bool Receive(Item? item)
    {
        if (item is null || !CanReceive(item))
            return false;

        if (item.Equipped && item.Owner is { } previous && previous != Owner && !previous.Items.Holds(item))
            previous.Items.Notify();

        item.MoveTo(Owner);
        Settle(Place(item));
        purchase.CombineHeld(Bag);
        return true;
    }

    /// <summary>Uses up one charge; a consumable goes with its last.</summary>
    public void Consume(Item item)
    {
        item.Charges--;
        if (item.Charges < 1 && (item == Tp || item.Def.Consumable))
            Remove(item);

        Notify();
    }

    /// <summary>Empties the item's slot. The caller notifies.</summary>
    public void Remove(Item? item)
    {
        if (SlotOf(item) is not NotHeld and var slot)
            At(slot) = null;
    }

    /// <summary>False when the stash is full. The caller notifies.</summary>
    public bool PutInStash(Item? item)
    {
        int free = Array.IndexOf(Stash, null);
        if (item is null || free < 0)
            return false;

        item.MoveTo(Owner);
        Stash[free] = item;
        return true;
    }

    /// <summary>Replaces a neutral slot's item. The caller notifies.</summary>
    public void SetNeutral(Item item, bool passive)
    {
        item.MoveTo(Owner);
        item.Purchaser = Owner;
        At(passive ? NeutralPassiveSlot : NeutralSlot) = item;
    }

    public void DestroyNeutral(Item? item)
    {
        item?.SwitchOff();
        Remove(item);
        Notify();
    }

    /// <summary>Moves as much of the stash into the bag as fits; parts that do not fit still complete their recipes.</summary>
    public void MoveStash()
    {
        bool moved = false;
        for (int i = 0; i < Slots; i++)
        {
            if (Stash[i] is { } item && !Stowed.Contains(item) && CanReceive(item))
            {
                Stash[i] = null;
                Place(item);
                moved = true;
            }
        }

        if (!CombineAll() && moved)
            Notify();
    }

    internal static int ChargesPerPurchase(ItemDef def) => Math.Max(1, def.InitialCharges);

    internal ref Item? At(int slot)
    {
        switch (slot)
        {
            case TpSlot:
                return ref Tp;
            case NeutralSlot:
                return ref Neutral;
            case NeutralPassiveSlot:
                return ref NeutralPassive;
            default:
                return ref slot < Slots ? ref Bag[slot] : ref Stash[slot - Slots];
        }
    }

    private Item? Find(string name, List<Item>? except, int slotEnd)
    {
        for (int slot = 0; slot < slotEnd; slot++)
        {
            if (At(slot) is { } item && item.Def.Name == name && except?.Contains(item) != true)
                return item;
        }

        return null;
    }

    private Item PutInBag(Item item) => Bag[Array.IndexOf(Bag, null)] = item;

    /// <summary>Adds an item to its like in the bag, or gives it a slot; the item that now holds it.</summary>
    private Item Place(Item item)
    {
        if (WardDispenserLogic.SlotFor(item, Bag) is >= 0 and var slot)
            return Bag[slot] = WardDispenserLogic.Join(Bag[slot]!, item);

        var stack = StackFor(item);
        stack?.Charges += Math.Max(1, item.Charges);
        return stack ?? PutInBag(item);
    }

    /// <summary>The stack in bag or stash that takes one granted item, whoever bought it.</summary>
    private Item? StackOf(ItemDef def)
    {
        for (int slot = 0; slot < SlotEnd; slot++)
        {
            if (At(slot) is { } held && held.CanStack(def, ChargesPerPurchase(def)))
                return held;
        }

        return null;
    }

    /// <summary>The stack in the bag that takes an arriving item of the same purchaser.</summary>
    private Item? StackFor(Item arriving)
    {
        foreach (var held in Bag)
        {
            if (held is not null && held != arriving && held.Purchaser == arriving.Purchaser
                && held.CanStack(arriving.Def, arriving.Charges))
                return held;
        }

        return null;
    }

    private void Settle(Item arrived)
    {
        CombineCharges(arrived);
        Notify();
    }

    /// <summary>Turns a stack into the item that so many copies of it make, provided the result has a place to go.</summary>
    private void CombineCharges(Item stack)
    {
        foreach (string name in stack.Def.BuildsInto)
        {
            if (ItemDef.Get(name) is not { RecipeCost: 0, Components.Count: >= 2 and var needed } result
                || result.Components.Count(stack.Def.Name.Equals) < needed)
            {
                continue;
            }

            bool freesBagSlot = stack.Charges == needed && !IsStashSlot(SlotOf(stack));
            if (stack.Charges >= needed && (freesBagSlot || CanGive(result)))
            {
                stack.Charges -= needed;
                if (stack.Charges < 1)
                    Remove(stack);

                Give(result);
            }

            return;
        }
    }
}
