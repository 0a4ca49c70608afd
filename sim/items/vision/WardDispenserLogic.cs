namespace Kelvo.Sim;

/// <summary>Both kinds of ward in one slot: observers are the item's charges, sentries its secondary charges.</summary>
[ItemBehaviour(ItemNames.WardDispenser)]
public sealed class WardDispenserLogic : WardLogic
{
    public bool ObserverMode = true;

    public override bool Sentry => !ObserverMode;

    public override bool AllowSelfTarget => true;

    public override bool CanCast => Item.Charges + Item.SecondaryCharges > 0;

    public override string IconOverride => ObserverMode ? "ward_dispenser" : "ward_dispenser_sentry";

    public override int ShownCharges => CurrentCount;

    protected override float Lifetime => V(ObserverMode ? "lifetime_observer" : "lifetime_sentry");

    private ref int CurrentCount => ref ObserverMode ? ref Item.Charges : ref Item.SecondaryCharges;

    /// <summary>The slot of other wards, of whichever kind, that these can join; -1 when there is none.</summary>
    public static int SlotFor(Item wards, Item?[] bag)
    {
        for (int i = 0; IsWards(wards) && i < bag.Length; i++)
        {
            if (bag[i] != wards && IsWards(bag[i]))
                return i;
        }

        return -1;
    }

    /// <summary>The item that holds both: a stack of one kind, or a dispenser.</summary>
    public static Item Join(Item held, Item wards)
    {
        var both = held;
        if (held.Def != wards.Def && held.Def.Name != ItemNames.WardDispenser)
        {
            both = new Item(ItemDef.Get(ItemNames.WardDispenser)!, held.Owner);
            Add(held, both);
        }

        both.Purchaser = held.Owner;
        both.BoughtAt = Math.Min(held.BoughtAt, wards.BoughtAt);
        Add(wards, both);
        return both;
    }

    /// <summary>Brings the wards in the bag together in one slot.</summary>
    public static void Merge(Inventory inventory)
    {
        var bag = inventory.Bag;
        for (int i = bag.Length - 1; i >= 0; i--)
        {
            if (bag[i] is { } wards && SlotFor(wards, bag) is >= 0 and var slot)
            {
                bag[slot] = Join(bag[slot]!, wards);
                bag[i] = null;
                inventory.Notify();
            }
        }
    }

    public override float CastRangeFor(Unit? target) => V(ObserverMode ? "cast_range_observer" : "cast_range_sentry");

    public override void OnEquip() { }

    public override void OnSpellStart()
    {
        if (Target == Owner && AimWorld is null)
        {
            ObserverMode = !ObserverMode;
        }
        else if (CurrentCount > 0)
        {
            base.OnSpellStart();
        }
    }

    /// <summary>When one kind runs out, the other becomes a plain stack again.</summary>
    protected override void TakeOne()
    {
        if (--CurrentCount > 0 || Array.IndexOf(Inv.Bag, Item) is not (>= 0 and var slot))
            return;

        int left = Item.Charges + Item.SecondaryCharges;
        Inv.Bag[slot] = left > 0
            ? new Item(ItemDef.Get(ItemOf(sentry: ObserverMode))!, Owner)
            {
                Charges = left,
                BoughtAt = Item.BoughtAt,
                CooldownEnd = Item.CooldownEnd,
            }
            : null;
    }

    private static bool IsWards(Item? item) => item?.Def.Name is ItemNames.ObserverWard or ItemNames.SentryWard or ItemNames.WardDispenser;

    private static void Add(Item wards, Item to)
    {
        if (wards.Def.Name == ItemNames.SentryWard && to.Def != wards.Def)
        {
            to.SecondaryCharges += wards.Charges;
        }
        else
        {
            to.Charges += wards.Charges;
            to.SecondaryCharges += wards.SecondaryCharges;
        }
    }
}
