namespace Kelvo.Sim;

/// <summary>Writes a player's own hero and the scoreboard into a snapshot.</summary>
public static class PlayerStateWriter
{
    private static ItemDef[]? limited;

    /// <summary>Overwrites every field of <paramref name="state"/>.</summary>
    public static void WriteHero(HeroState state, HeroUnit hero)
    {
        WriteVitals(state, hero);
        WriteProgress(state, hero);
        WriteUpgrades(state, hero);
        WriteAbilities(state.Abilities, hero);
        WriteItems(state, hero.Items);
        WriteCourier(state, CourierUnit.Of(hero));
        WriteNeutral(state, hero);
        WriteCamps(state, hero.Team);
        WriteBuffs(state.Buffs, hero);
        WriteStock(state.Stock, hero.Team);
    }

    public static void WriteNeutral(HeroState state, HeroUnit hero)
    {
        var record = NeutralItems.Of(hero);
        int shown = record.PendingChoice;
        for (int tier = NeutralItemsDef.Tiers - 1; shown < 0 && tier >= 0; tier--)
            shown = record.Crafted(tier) ? tier : -1;

        state.Neutral = new NeutralState
        {
            Current = record.Current,
            Acquired = record.Acquired,
            Limit = NeutralItems.Limit,
            Price = NeutralItems.CraftPrice(record),
            CraftTier = NeutralItems.CraftTier(record),
            CanCraft = NeutralItems.CanCraft(record),
            PendingTier = record.PendingChoice,
            OptionsTier = shown,
            TrinketCount = CopyOptions(shown < 0 ? null : record.Trinkets[shown], state.NeutralTrinkets),
            EnhancementCount = CopyOptions(shown < 0 ? null : record.Enhancements[shown], state.NeutralEnhancements),
            ChosenTrinket = shown < 0 ? -1 : record.ChosenTrinket[shown],
            ChosenEnhancement = shown < 0 ? -1 : record.ChosenEnhancement[shown],
        };
    }

    public static void WriteCamps(HeroState state, Team side)
    {
        state.CampEmptyMask = 0;
        Array.Clear(state.CampStacks);
        if (NeutralCamps.Instance is not { } spawner)
            return;

        for (int i = 0; i < Math.Min(spawner.camps.Count, HeroState.MaxCamps); i++)
        {
            if (spawner.camps[i].SeenEmpty(side))
                state.CampEmptyMask |= 1UL << i;
            state.CampStacks[i] = byte.CreateSaturating(spawner.camps[i].SeenStacks(side));
        }
    }

    public static void WritePlayers(Snapshot snapshot, Team viewer)
    {
        foreach (var player in MatchServer.Players)
        {
            var hero = player.Hero;
            if (!Exists(hero))
                continue;

            var row = snapshot.AddPlayer();
            row.Player = player.Id;
            row.Bot = player.Bot;
            row.Hero = hero.Id;
            row.Npc = hero.Def.Name;
            row.Team = hero.Team;
            row.Alive = hero.IsAlive;
            row.Level = hero.Level;
            row.Kills = hero.Kills;
            row.Deaths = hero.Deaths;
            row.Assists = hero.Assists;
            row.LastHits = hero.LastHits;
            row.Denies = hero.Denies;
            row.NetWorth = hero.NetWorth;
            row.RespawnLeft = hero.RespawnLeft;

            // Health follows a fallen maximum only with the hero's next step.
            row.HealthFrac = KelvoVision.Visible(hero, viewer) ? MathF.Min(1, hero.Health / MathF.Max(1, hero.MaxHealth)) : -1;
            for (int i = 0; i < row.Items.Length; i++)
                row.Items[i] = hero.Items.Bag[i]?.Def.Name;
        }
    }

    private static float SecondsUntil(float time) => MathF.Max(0, time - SimTime.Now);

    private static int CopyOptions(string[]? options, string?[] into)
    {
        int count = Math.Min(options?.Length ?? 0, into.Length);
        for (int i = 0; i < into.Length; i++)
            into[i] = i < count ? options![i] : null;
        return count;
    }

    private static void WriteVitals(HeroState state, HeroUnit hero)
    {
        state.Id = hero.Id;
        state.Npc = hero.Def.Name;
        state.Team = hero.Team;
        state.Alive = hero.IsAlive;
        state.Health = hero.Health;
        state.MaxHealth = hero.MaxHealth;
        state.HealthRegen = hero.HealthRegen;
        state.RecentDamage = hero.RecentDamage;
        state.Mana = hero.Mana;
        state.MaxMana = hero.MaxMana;
        state.ManaRegen = hero.ManaRegen;
        state.DamageMin = hero.DamageMin;
        state.AttackRange = hero.AttackRange;
        state.RespawnLeft = hero.RespawnLeft;
        state.BuybackCooldown = SecondsUntil(hero.BuybackReadyAt);
        state.BuybackCost = hero.BuybackCost;
        state.CanBuyback = hero.CanBuyback;
        state.GlyphCooldown = Glyph.CooldownLeft(hero.Team);
        state.TauntCooldown = SecondsUntil(hero.TauntReadyAt);
        state.SquadManual = Squad.ManualCount(hero);
        state.Channel = hero.ProgressName;
        state.ChannelProgress = hero.ProgressValue;
    }

    private static void WriteProgress(HeroState state, HeroUnit hero)
    {
        state.Level = hero.Level;
        state.SkillPoints = hero.SkillPoints;
        state.TalentPoints = hero.TalentPoints;
        state.XpInLevel = hero.XpInLevel;
        state.XpToNext = hero.XpToNext;
        state.Gold = hero.Gold;
        state.Kills = hero.Kills;
        state.Deaths = hero.Deaths;
        state.Assists = hero.Assists;
        state.LastHits = hero.LastHits;
        state.Denies = hero.Denies;
    }

    private static void WriteUpgrades(HeroState state, HeroUnit hero)
    {
        state.HasScepter = hero.HasScepter;
        state.HasShard = hero.HasShard;
        state.ScepterUpgrade = hero.ScepterUpgrade;
        state.ShardUpgrade = hero.ShardUpgrade;
        state.NeedsScepterChoice = hero.NeedsUpgradeChoice(scepter: true);
        state.NeedsShardChoice = hero.NeedsUpgradeChoice(scepter: false);
        state.Facet = hero.Facet;
        state.TalentsLearned = 0;
        state.TalentsAvailable = 0;
        for (int i = 0; i < Math.Min(hero.Talents.Count, HeroState.MaxTalents); i++)
        {
            if (hero.HasTalent(hero.Talents[i]))
                state.TalentsLearned |= 1 << i;
            if (hero.CanLearnTalent(i))
                state.TalentsAvailable |= 1 << i;
        }
    }

    private static void WriteAbilities(List<AbilityState> abilities, HeroUnit hero)
    {
        abilities.Clear();
        foreach (var slot in hero.Abilities)
        {
            var logic = slot.Logic;
            abilities.Add(new AbilityState
            {
                Name = slot.Def.Name,
                Level = slot.Level,
                ManaCost = slot.ManaCost,
                CooldownLeft = slot.CooldownLeft,
                CooldownLength = slot.CooldownLength,
                CanLearn = hero.CanLearn(slot),
                Aim = logic?.Aim ?? default,
                CastRange = slot.CastRange,
                NeedsTarget = logic?.NeedsTarget ?? false,
                AllowSelfTarget = logic?.AllowSelfTarget ?? false,
                CanTargetAllies = logic?.CanTargetAllies ?? false,
                Counter = slot.MaxCharges >= 1 ? slot.AbilityCharges : logic?.Counter ?? -1,
                Visible = slot.Visible,
                Active = slot.Toggled,
                Passive = slot.Passive,
                Order = slot.Order,
            });
        }
    }

    private static void WriteItems(HeroState state, Inventory inventory)
    {
        state.InShop = inventory.InShop;
        state.InSecretShop = inventory.InSecretShop;
        for (int position = 0; position < HeroState.ItemSlots; position++)
            state.Items[position] = ItemAt(inventory, position) is { } item ? StateOf(item, inventory) : default;
    }

    private static Item? ItemAt(Inventory inventory, int position) => position switch
    {
        < HeroState.BagSlots => inventory.Bag[position],
        < HeroState.TpSlot => inventory.Stash[position - HeroState.BagSlots],
        HeroState.TpSlot => inventory.Tp,
        HeroState.NeutralSlot => inventory.Neutral,
        _ => inventory.NeutralPassive,
    };

    private static ItemState StateOf(Item item, Inventory inventory)
    {
        var logic = item.Logic;
        return new ItemState
        {
            Uid = item.Uid,
            Name = item.Def.Name,
            Charges = logic?.ShownCharges ?? item.Charges,
            SellPrice = inventory.SellPrice(item),
            Own = item.Purchaser == inventory.Owner,
            CooldownLeft = item.CooldownLeft,
            CooldownTotal = item.CooldownTotal,
            ManaCost = item.ManaCost,
            Active = logic?.HasActive ?? false,
            CanUse = inventory.CanUse(item),
            Aim = logic?.Aim ?? default,
            StoredRune = (int?)item.StoredRune ?? -1,
            Toggled = item.Toggled,
            NeedsTarget = logic?.NeedsTarget ?? false,
            AllowSelfTarget = logic?.AllowSelfTarget ?? false,
            CanTargetAllies = logic?.CanTargetAllies ?? false,
            TargetsTree = logic?.TargetsTree ?? false,
            Level = item.Level,
            AbilityCharges = item.MaxCharges >= 1 ? item.AbilityCharges : -1,
            Icon = logic?.IconOverride,
        };
    }

    private static void WriteCourier(HeroState state, CourierUnit? courier)
    {
        state.Courier = courier is null ? default : new CourierInfo
        {
            Id = courier.Id,
            Alive = courier.IsAlive,
            Flying = courier.Flying,
            AutoDeliver = courier.AutoDeliver,
            BurstUnlocked = courier.BurstUnlocked,
            ShieldUnlocked = courier.ShieldUnlocked,
            InSecretShop = courier.InSecretShop,
            InHomeShop = courier.IsAlive && courier.InHomeShop,
            State = courier.State,
            Level = courier.Level,
            RespawnLeft = courier.RespawnLeft,
            BurstCooldown = courier.BurstCooldownLeft,
            BurstCooldownTotal = courier.BurstCooldown,
            ShieldCooldown = courier.ShieldCooldownLeft,
            ShieldCooldownTotal = courier.ShieldCooldown,
        };
        for (int i = 0; i < HeroState.CourierSlots; i++)
        {
            state.CourierItems[i] = courier?.Items[i]?.Def.Name;
            if (state.CourierItems[i] is not null)
                state.Courier.ItemCount++;
        }
    }

    private static void WriteBuffs(List<BuffState> buffs, HeroUnit hero)
    {
        buffs.Clear();
        foreach (var modifier in hero.Modifiers)
        {
            if (modifier.IsHidden || string.IsNullOrEmpty(modifier.Icon))
                continue;

            buffs.Add(new BuffState
            {
                Icon = modifier.Icon,
                Debuff = modifier.IsDebuff,
                Stacks = modifier.Stacks,
            });
        }
    }

    private static void WriteStock(List<StockState> stock, Team side)
    {
        limited ??= [.. ItemDef.All.Values.Where(ShopStock.Limited)];
        stock.Clear();
        foreach (var item in limited)
            stock.Add(new StockState { Item = item.Name, Count = ShopStock.Count(side, item), NextIn = ShopStock.NextIn(side, item) });
    }

    [ClearAtWorldStart]
    private static void ForgetLimitedItems() => limited = null;
}
