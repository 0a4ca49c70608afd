namespace Kelvo.Sim;

/// <summary>An owned item: an ability slot with charges of its own and a purchase history.</summary>
public sealed class Item : AbilitySlot
{
    [SurvivesWorld]
    private static int lastUid;

    /// <summary>The item's own charges: the size of a stack, the uses of a consumable.</summary>
    public int Charges;

    /// <summary>The second count of an item that holds two kinds of charge.</summary>
    public int SecondaryCharges;

    /// <summary>For a combined item, the time of its earliest part.</summary>
    public float BoughtAt;

    public bool PurchasedWhileDead;

    public bool Used;

    /// <summary>It came free with something else, so it sells for nothing.</summary>
    public bool Complimentary;

    public RuneType? StoredRune;
    public float StoredRuneExpires;
    public float StoredRuneCreatedAt;

    /// <summary>Null for an item that nobody bought.</summary>
    public HeroUnit? Purchaser;

    public Item(ItemDef def, HeroUnit? owner)
        : base(owner, def, static slot => ItemLogic.Create((Item)slot))
    {
        Purchaser = owner;
        Charges = def.InitialCharges;
        BoughtAt = SimTime.Now;
        RequiresCharges = KV.Flag(def.Raw, "ItemRequiresCharges");
        SetLevel(Math.Max(1, KV.Int(def.Raw, "ItemBaseLevel")));
    }

    public int Uid { get; } = ++lastUid;

    public new ItemDef Def => (ItemDef)base.Def;

    /// <summary>Null for an item that only gives statistics.</summary>
    public new ItemLogic? Logic => (ItemLogic?)base.Logic;

    public bool Equipped { get; internal set; }

    /// <summary>The permanent modifier that the owner carries while the item is equipped.</summary>
    public Modifier? Intrinsic { get; internal set; }

    public bool RequiresCharges { get; }

    public float CooldownEnd
    {
        get => CooldownEndsAt;
        set => CooldownEndsAt = value;
    }

    public bool IsTp => Owner?.Items.Tp == this;

    public bool HasChargesToUse =>
        MaxCharges > 0 ? AbilityCharges > 0 : Charges > 0 || !(RequiresCharges || (Def.Consumable && Def.InitialCharges > 0));

    public override bool IsItem => true;

    public override bool Visible => true;

    public override bool Passive => Logic?.HasActive != true;

    public override float CooldownTotal => HeroDemo.FreeSpells ? 0 : Hastened(Def.Cooldown(ValueLevel, Owner));

    public override bool IsReady =>
        Owner is { IsAlive: true, IsMuted: false } && Logic is { HasActive: true } logic
        && (Equipped || IsTp) && CooldownLeft <= 0 && HasChargesToUse && Affordable && logic.CanCast;

    public bool UsableBy(HeroUnit hero) =>
        Purchaser is null || Purchaser == hero || Def.Shareability is ItemShareability.Fully or ItemShareability.Partially;

    /// <summary>Changes the holder; the purchaser stays.</summary>
    public void MoveTo(HeroUnit? newOwner) => Owner = newOwner ?? Owner;

    /// <summary>A cooldown after the owner's reductions.</summary>
    public float Hastened(float seconds) => seconds * (Owner is null ? 1 : Owner.CooldownMult * Owner.ItemCooldownMult);

    /// <summary>Keeps the item from being used for at least that long.</summary>
    public void LockFor(float seconds) => CooldownEnd = Math.Max(CooldownEnd, SimTime.Now + seconds);

    /// <summary>Changes the charges and, if that is a change, lets the owner's inventory know.</summary>
    public void SetCharges(int charges)
    {
        if (charges != Charges)
        {
            Charges = charges;
            Owner?.Items.Notify();
        }
    }

    /// <summary>Gives the owner the effect of the bottled rune.</summary>
    public void ReleaseRune()
    {
        if (StoredRune is { } rune && Owner is not null)
        {
            StoredRune = null;
            Runes.Activate(Owner, rune, StoredRuneCreatedAt);
            Owner.Items.Notify();
        }
    }

    /// <summary>Starts the cooldown of this item and of the owner's other items of its group.</summary>
    public void StartSharedCooldown(float seconds)
    {
        StartCooldown(seconds);
        if (!HeroDemo.FreeSpells)
            Owner?.Items.StartNamedCooldown(Def.SharedCooldown, seconds, this);
    }

    /// <summary>Whether that many more charges fit onto this item as a stack of that definition.</summary>
    public bool CanStack(ItemDef def, int charges) =>
        Def == def && def.Stackable && (def.StackMax <= 0 || Charges + charges <= def.StackMax);
}
