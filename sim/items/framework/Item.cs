namespace Kelvo.Sim;

/// <summary>An owned item: an ability slot with charges of its own and a purchase history.</summary>
public sealed class Item : AbilitySlot
{
    private static int lastUid;

    /// <summary>The item's own charges: the size of a stack, the uses of a consumable.</summary>
    public new int Charges;

    /// <summary>The second count of an item that holds two kinds of charge.</summary>
    public int SecondaryCharges;

    /// <summary>For a combined item, the time of its earliest part.</summary>
    public float BoughtAt;

    public bool PurchasedWhileDead;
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

    public int AbilityCharges => base.Charges;

    public bool IsTp => Owner?.Items.Tp == this;

    public bool HasChargesToUse =>
        MaxCharges > 0 ? AbilityCharges > 0 : Charges > 0 || !(RequiresCharges || (Def.Consumable && Def.InitialCharges > 0));

    public override bool IsItem => true;

    public override bool Visible => true;

    public override bool Passive => Logic?.HasActive != true;

    public override float CooldownTotal => HeroDemo.FreeSpells ? 0 : base.CooldownTotal * (Owner?.ItemCooldownMult ?? 1);

    public override bool IsReady =>
        Owner is { IsAlive: true, IsMuted: false } && Logic is { HasActive: true } logic
        && (Equipped || IsTp) && CooldownLeft <= 0 && HasChargesToUse && Affordable && logic.CanCast;

    public bool UsableBy(HeroUnit hero) =>
        Purchaser == null || Purchaser == hero || Def.Shareability is ItemShareability.Fully or ItemShareability.Partially;

    /// <summary>Changes the holder; the purchaser stays.</summary>
    public void MoveTo(HeroUnit? newOwner) => Owner = newOwner ?? Owner;

    /// <summary>Starts the cooldown of this item and of the owner's other items of its group.</summary>
    public void StartSharedCooldown(float seconds)
    {
        StartCooldown(seconds);
        if (!HeroDemo.FreeSpells)
        {
            Owner?.Items.StartNamedCooldown(Def.SharedCooldown, seconds, this);
        }
    }

    /// <summary>Whether that many more charges fit onto this item as a stack of that definition.</summary>
    public bool CanStack(ItemDef def, int charges) => Def == def && def.Stackable && (def.StackMax <= 0 || Charges + charges <= def.StackMax);
}
