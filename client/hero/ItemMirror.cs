namespace Kelvo.Client;

/// <summary>One item of the own hero. It lives for as long as the item stays in its slot.</summary>
public sealed class ItemMirror(int uid, ItemDef? def)
{
    public readonly int Uid = uid;
    public readonly ItemDef? Def = def;

    /// <summary>0 to 5 in the bag, 6 to 11 in the stash, -1 the teleport slot, -2 the neutral slot, -3 the neutral passive slot.</summary>
    public int Slot;

    public int Charges;
    public int SellPrice;

    /// <summary>The hero has bought it himself, so it counts as a part.</summary>
    public bool Own;

    public float CooldownTotal;
    public float ManaCost;

    /// <summary>Whether the item has a use at all.</summary>
    public bool Active;

    public bool CanUse;
    public AimShape Aim;
    public RuneType? StoredRune;
    public bool Toggled;
    public bool NeedsTarget;
    public bool AllowSelfTarget;
    public bool CanTargetAllies;
    public bool TargetsTree;
    public int Level;

    /// <summary>The charges of the item's ability; -1 when it has none.</summary>
    public int AbilityCharges;

    /// <summary>The icon shown in place of the definition's.</summary>
    public string? Icon;

    private Countdown cooldown;

    public float CooldownLeft => cooldown.Left;

    /// <summary>Takes the record over; true when the slot's widget has to be rebuilt.</summary>
    internal bool Apply(in ItemState state)
    {
        bool changed = Mirror.Take(ref Charges, state.Charges);
        changed |= Mirror.Take(ref StoredRune, state.StoredRune >= 0 ? (RuneType)state.StoredRune : null);
        changed |= Mirror.Take(ref Active, state.Active);
        changed |= Mirror.Take(ref Icon, state.Icon);
        changed |= Mirror.Take(ref AbilityCharges, state.AbilityCharges);
        changed |= Mirror.Take(ref Toggled, state.Toggled);
        Aim = state.Aim;
        NeedsTarget = state.NeedsTarget;
        AllowSelfTarget = state.AllowSelfTarget;
        CanTargetAllies = state.CanTargetAllies;
        SellPrice = state.SellPrice;
        Own = state.Own;
        CooldownTotal = state.CooldownTotal;
        ManaCost = state.ManaCost;
        CanUse = state.CanUse;
        TargetsTree = state.TargetsTree;
        Level = state.Level;
        cooldown = new Countdown(state.CooldownLeft);
        return changed;
    }
}
