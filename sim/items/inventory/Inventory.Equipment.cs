namespace Kelvo.Sim;

// What the items do for their owner: equipping, thinking, shared cooldowns, death and respawn.
public sealed partial class Inventory
{
    private readonly ItemStatsModifier stats;

    /// <summary>The equipped items, in the order of equipping.</summary>
    private readonly List<Item> equipped = [];

    /// <summary>The items held at the last change, to tell which have just arrived.</summary>
    private readonly List<Item> known = [];

    private readonly Dictionary<string, float> groupCooldownEnds = [];

    public void Attach() => Owner.AddModifier(stats, Owner, null, -1);

    /// <summary>Brings the hero in line with its items. Every change ends with this.</summary>
    public void Notify()
    {
        TravelBootsLogic.TakeScrollBack(this);
        float maxHealth = Owner.MaxHealth;
        float maxMana = Owner.MaxMana;
        SyncEquipped();
        stats.Recalculate();
        Owner.KeepFractions(maxHealth, maxMana);
        Owner.SetScepterItem(Has(ItemNames.Scepter));
    }

    public float NamedCooldownLeft(string name) => Math.Max(0, groupCooldownEnds.GetValueOrDefault(name) - SimTime.Now);

    /// <summary>Puts every item of a cooldown group on cooldown, also those that arrive while it runs.</summary>
    public void StartNamedCooldown(string? name, float seconds, Item? except = null)
    {
        if (seconds <= 0 || string.IsNullOrEmpty(name))
            return;

        float end = SimTime.Now + seconds;
        groupCooldownEnds[name] = Math.Max(end, groupCooldownEnds.GetValueOrDefault(name));
        for (int slot = NeutralPassiveSlot; slot < SlotEnd; slot++)
        {
            if (At(slot) is { } item && item != except && item.Def.SharedCooldown == name && item.CooldownEnd < end)
                item.CooldownEnd = end;
        }
    }

    /// <summary>Ends the cooldowns of the bag.</summary>
    public void EndCooldowns()
    {
        foreach (var item in Bag)
            item?.EndCooldown();
    }

    public void Tick()
    {
        for (int i = 0; i < EquippedCount && Owner.IsAlive; i++)
            EquippedAt(i)?.Logic?.Think();

        ReleaseExpiredRunes();
        ExpireAegis();
        if (StashEmpty || !InShop)
            Stowed.Clear();
        else
            MoveStash();
    }

    public void OwnerDied(DamageInfo killingBlow, bool reincarnating)
    {
        Neutral?.PurchasedWhileDead = false;
        foreach (var item in Bag)
            item?.PurchasedWhileDead = false;

        for (int i = 0; i < EquippedCount; i++)
            EquippedAt(i)?.Logic?.OnItemOwnerDied(killingBlow, reincarnating);

        while (!reincarnating && Find(ItemNames.Gem, null, Slots) is { } gem)
            DropOnGround(gem);
    }

    public void OwnerRespawned()
    {
        for (int i = 0; i < EquippedCount; i++)
        {
            if (EquippedAt(i) is not { Logic: { } logic } item)
                continue;

            if (item.Intrinsic is { IsAttached: false })
                AddIntrinsic(item);

            if (logic.ResetToggleOnRespawn)
                item.SwitchOff();

            logic.OnOwnerRespawned();
        }

        Notify();
    }

    /// <summary>Lays a held item down at the owner's feet.</summary>
    public void DropOnGround(Item item)
    {
        Remove(item);
        GroundItem.Drop(item, Owner.Orders.SnapToGround(KelvoNav.NearestWalkable(Owner.Position)));
        Notify();
    }

    private void SyncEquipped()
    {
        for (int i = equipped.Count - 1; i >= 0; i--)
        {
            if (i < equipped.Count && !IsEquipped(equipped[i]))
                Unequip(equipped[i]);
        }

        for (int i = 0; i < EquippedCount; i++)
        {
            if (EquippedAt(i) is { Equipped: false } item)
                Equip(item);
        }

        TrackArrivals();
    }

    private void Equip(Item item)
    {
        item.Equipped = true;
        equipped.Add(item);
        AddIntrinsic(item);
        item.Logic?.OnEquip();
    }

    private void Unequip(Item item)
    {
        equipped.Remove(item);
        Owner.Controller?.CancelCast(item);
        item.Equipped = false;
        Owner.RemoveModifier(item.Intrinsic);
        item.Intrinsic = null;
        item.Logic?.OnUnequip();
        item.Logic?.DropSubscriptions();
    }

    private void AddIntrinsic(Item item)
    {
        item.Intrinsic = item.Logic?.CreateIntrinsic();
        if (item.Intrinsic is not null)
            Owner.AddModifier(item.Intrinsic, Owner, item, -1);
    }

    private void TrackArrivals()
    {
        for (int slot = NeutralPassiveSlot; slot < SlotEnd; slot++)
        {
            if (At(slot) is { Def.SharedCooldown: { } group } item && !known.Contains(item)
                && groupCooldownEnds.TryGetValue(group, out float end) && end > Math.Max(SimTime.Now, item.CooldownEnd))
            {
                item.CooldownEnd = end;
            }
        }

        known.Clear();
        for (int slot = NeutralPassiveSlot; slot < SlotEnd; slot++)
        {
            if (At(slot) is { } item)
                known.Add(item);
        }
    }

    /// <summary>Not while the owner is dead, or they would be lost, nor into a channel, which his illusions would end.</summary>
    private void ReleaseExpiredRunes()
    {
        if (!Owner.IsAlive || Owner.Orders.IsChanneling)
            return;

        foreach (var item in Bag)
        {
            if (item is { StoredRune: not null } && SimTime.Now >= item.StoredRuneExpires)
                item.ReleaseRune();
        }
    }

    private void ExpireAegis()
    {
        if (Get(ItemNames.Aegis) is { } aegis && SimTime.Now - aegis.BoughtAt >= aegis.Def.Value("disappear_time", 1, Owner))
        {
            Remove(aegis);
            if (Owner.IsAlive)
                Owner.RestoreFull();

            Notify();
        }
    }
}
