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

    /// <summary>Turns an observer stack and a sentry stack in the bag into one dispenser.</summary>
    public static void Merge(Inventory inventory)
    {
        var bag = inventory.Bag;
        int observers = Array.FindIndex(bag, static item => item?.Def.Name == ItemNames.ObserverWard);
        int sentries = Array.FindIndex(bag, static item => item?.Def.Name == ItemNames.SentryWard);
        if (observers >= 0 && sentries >= 0 && ItemDef.Get(ItemNames.WardDispenser) is { } def)
        {
            var dispenser = new Item(def, inventory.Owner) { Charges = bag[observers]!.Charges, SecondaryCharges = bag[sentries]!.Charges };
            bag[observers] = dispenser;
            bag[sentries] = null;
            inventory.Notify();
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
            ? new Item(ItemDef.Get(ItemOf(sentry: ObserverMode))!, Owner) { Charges = left, BoughtAt = Item.BoughtAt }
            : null;
    }
}
