namespace Kelvo.Net;

/// <summary>The rows that every own hero has. What changes together shares a row.</summary>
internal static class HeroSections
{
    public static void WriteCore(NetWriter w, HeroState hero, StringUse use)
    {
        w.Var(hero.Id);
        use.Write(w, hero.Npc);
        w.U8((int)hero.Team);
        w.U8(Mask.Bits(
            hero.Alive, hero.HasScepter, hero.HasShard, hero.NeedsScepterChoice, hero.NeedsShardChoice, hero.InShop, hero.InSecretShop));
        w.ZVar(hero.Level);
        w.ZVar(hero.SkillPoints);
        w.ZVar(hero.TalentPoints);
        use.Write(w, hero.Facet);
        w.ZVar(hero.ScepterUpgrade);
        w.ZVar(hero.ShardUpgrade);
        w.Var(hero.TalentsLearned);
        w.Var(hero.TalentsAvailable);
    }

    public static void ReadCore(ref NetReader r, HeroState hero, NetStrings strings)
    {
        hero.Id = r.VarInt();
        hero.Npc = StringUse.Read(ref r, strings);
        hero.Team = (Team)r.U8();
        int bits = r.U8();
        hero.Alive = bits.Bit(0);
        hero.HasScepter = bits.Bit(1);
        hero.HasShard = bits.Bit(2);
        hero.NeedsScepterChoice = bits.Bit(3);
        hero.NeedsShardChoice = bits.Bit(4);
        hero.InShop = bits.Bit(5);
        hero.InSecretShop = bits.Bit(6);
        hero.Level = r.ZVar();
        hero.SkillPoints = r.ZVar();
        hero.TalentPoints = r.ZVar();
        hero.Facet = StringUse.Read(ref r, strings);
        hero.ScepterUpgrade = r.ZVar();
        hero.ShardUpgrade = r.ZVar();
        hero.TalentsLearned = r.VarInt();
        hero.TalentsAvailable = r.VarInt();
    }

    public static void WriteNumbers(NetWriter w, HeroState hero)
    {
        w.WriteInt(hero.Health);
        w.WriteInt(hero.MaxHealth);
        w.WriteCenti(hero.HealthRegen);
        w.WriteInt(hero.Mana);
        w.WriteInt(hero.MaxMana);
        w.WriteCenti(hero.ManaRegen);
        w.WriteCenti(hero.XpInLevel);
        w.WriteCenti(hero.XpToNext);
        w.WriteCenti(hero.DamageMin);
        w.WriteCenti(hero.AttackRange);
        w.ZVar(hero.RecentDamage);
    }

    public static void ReadNumbers(ref NetReader r, HeroState hero)
    {
        hero.Health = r.ReadInt();
        hero.MaxHealth = r.ReadInt();
        hero.HealthRegen = r.ReadCenti();
        hero.Mana = r.ReadInt();
        hero.MaxMana = r.ReadInt();
        hero.ManaRegen = r.ReadCenti();
        hero.XpInLevel = r.ReadCenti();
        hero.XpToNext = r.ReadCenti();
        hero.DamageMin = r.ReadCenti();
        hero.AttackRange = r.ReadCenti();
        hero.RecentDamage = r.ZVar();
    }

    public static void WriteScore(NetWriter w, HeroState hero, int tick)
    {
        w.ZVar(hero.Gold);
        w.ZVar(hero.Kills);
        w.ZVar(hero.Deaths);
        w.ZVar(hero.Assists);
        w.ZVar(hero.LastHits);
        w.ZVar(hero.Denies);
        w.ZVar(hero.BuybackCost);
        w.Bool(hero.CanBuyback);
        w.WriteTimer(hero.BuybackCooldown, tick);
        w.WriteTimer(hero.RespawnLeft, tick);
        w.WriteTimer(hero.GlyphCooldown, tick);
        w.WriteTimer(hero.TauntCooldown, tick);
        w.ZVar(hero.SquadManual);
    }

    public static void ReadScore(ref NetReader r, HeroState hero, int tick)
    {
        hero.Gold = r.ZVar();
        hero.Kills = r.ZVar();
        hero.Deaths = r.ZVar();
        hero.Assists = r.ZVar();
        hero.LastHits = r.ZVar();
        hero.Denies = r.ZVar();
        hero.BuybackCost = r.ZVar();
        hero.CanBuyback = r.Bool();
        hero.BuybackCooldown = r.ReadTimer(tick);
        hero.RespawnLeft = r.ReadTimer(tick);
        hero.GlyphCooldown = r.ReadTimer(tick);
        hero.TauntCooldown = r.ReadTimer(tick);
        hero.SquadManual = r.ZVar();
    }

    public static void WriteChannel(NetWriter w, HeroState hero, StringUse use)
    {
        use.Write(w, hero.Channel);
        w.WriteFrac8(hero.ChannelProgress);
    }

    public static void ReadChannel(ref NetReader r, HeroState hero, NetStrings strings)
    {
        hero.Channel = StringUse.Read(ref r, strings);
        hero.ChannelProgress = r.ReadFrac8();
    }

    public static void WriteCourier(NetWriter w, HeroState hero, StringUse use, int tick)
    {
        ref var courier = ref hero.Courier;
        w.Var(courier.Id);
        w.U8(Mask.Bits(
            courier.Alive, courier.Flying, courier.AutoDeliver, courier.BurstUnlocked,
            courier.ShieldUnlocked, courier.InSecretShop, courier.InHomeShop));
        w.U8((byte)courier.State);
        w.ZVar(courier.Level);
        w.ZVar(courier.ItemCount);
        w.WriteTimer(courier.RespawnLeft, tick);
        w.WriteTimer(courier.BurstCooldown, tick);
        w.WriteCenti(courier.BurstCooldownTotal);
        w.WriteTimer(courier.ShieldCooldown, tick);
        w.WriteCenti(courier.ShieldCooldownTotal);
        use.WriteEach(w, hero.CourierItems);
    }

    public static void ReadCourier(ref NetReader r, HeroState hero, NetStrings strings, int tick)
    {
        ref var courier = ref hero.Courier;
        courier.Id = r.VarInt();
        int bits = r.U8();
        courier.Alive = bits.Bit(0);
        courier.Flying = bits.Bit(1);
        courier.AutoDeliver = bits.Bit(2);
        courier.BurstUnlocked = bits.Bit(3);
        courier.ShieldUnlocked = bits.Bit(4);
        courier.InSecretShop = bits.Bit(5);
        courier.InHomeShop = bits.Bit(6);
        courier.State = (CourierState)r.U8();
        courier.Level = r.ZVar();
        courier.ItemCount = r.ZVar();
        courier.RespawnLeft = r.ReadTimer(tick);
        courier.BurstCooldown = r.ReadTimer(tick);
        courier.BurstCooldownTotal = r.ReadCenti();
        courier.ShieldCooldown = r.ReadTimer(tick);
        courier.ShieldCooldownTotal = r.ReadCenti();
        StringUse.ReadEach(ref r, strings, hero.CourierItems);
    }

    public static void WriteCamps(NetWriter w, HeroState hero)
    {
        var stacks = hero.CampStacks.AsSpan().TrimEnd((byte)0);
        w.U64(hero.CampEmptyMask);
        w.Var(stacks.Length);
        w.Bytes(stacks);
    }

    public static void ReadCamps(ref NetReader r, HeroState hero)
    {
        hero.CampEmptyMask = r.U64();
        Array.Clear(hero.CampStacks);
        uint count = r.Var();
        if (count <= hero.CampStacks.Length)
            r.Bytes(hero.CampStacks, 0, (int)count);
    }

    public static void WriteNeutral(NetWriter w, HeroState hero, StringUse use)
    {
        ref var neutral = ref hero.Neutral;
        w.ZVar(neutral.Current);
        w.ZVar(neutral.Acquired);
        w.ZVar(neutral.Price);
        w.ZVar(neutral.CraftTier);
        w.ZVar(neutral.Limit);
        w.Bool(neutral.CanCraft);
        w.ZVar(neutral.OptionsTier);
        w.ZVar(neutral.PendingTier);
        w.ZVar(neutral.TrinketCount);
        w.ZVar(neutral.EnhancementCount);
        w.ZVar(neutral.ChosenTrinket);
        w.ZVar(neutral.ChosenEnhancement);
        use.WriteEach(w, hero.NeutralTrinkets);
        use.WriteEach(w, hero.NeutralEnhancements);
    }

    public static void ReadNeutral(ref NetReader r, HeroState hero, NetStrings strings)
    {
        ref var neutral = ref hero.Neutral;
        neutral.Current = r.ZVar();
        neutral.Acquired = r.ZVar();
        neutral.Price = r.ZVar();
        neutral.CraftTier = r.ZVar();
        neutral.Limit = r.ZVar();
        neutral.CanCraft = r.Bool();
        neutral.OptionsTier = r.ZVar();
        neutral.PendingTier = r.ZVar();
        neutral.TrinketCount = r.ZVar();
        neutral.EnhancementCount = r.ZVar();
        neutral.ChosenTrinket = r.ZVar();
        neutral.ChosenEnhancement = r.ZVar();
        StringUse.ReadEach(ref r, strings, hero.NeutralTrinkets);
        StringUse.ReadEach(ref r, strings, hero.NeutralEnhancements);
    }

    public static void WriteBuffs(NetWriter w, List<BuffState> buffs, StringUse use)
    {
        w.Var(buffs.Count);
        foreach (var buff in buffs)
        {
            use.Write(w, buff.Icon);
            w.Bool(buff.Debuff);
            w.ZVar(buff.Stacks);
        }
    }

    public static void ReadBuffs(ref NetReader r, List<BuffState> buffs, NetStrings strings)
    {
        buffs.Clear();
        for (uint left = r.Var(); left > 0 && !r.End; left--)
        {
            buffs.Add(new BuffState
            {
                Icon = StringUse.Read(ref r, strings),
                Debuff = r.Bool(),
                Stacks = r.ZVar(),
            });
        }
    }

    public static void WriteStock(NetWriter w, List<StockState> stock, StringUse use, int tick)
    {
        w.Var(stock.Count);
        foreach (var entry in stock)
        {
            use.Write(w, entry.Item);
            w.ZVar(entry.Count);
            w.WriteTimer(entry.NextIn, tick);
        }
    }

    public static void ReadStock(ref NetReader r, List<StockState> stock, NetStrings strings, int tick)
    {
        stock.Clear();
        for (uint left = r.Var(); left > 0 && !r.End; left--)
        {
            stock.Add(new StockState
            {
                Item = StringUse.Read(ref r, strings),
                Count = r.ZVar(),
                NextIn = r.ReadTimer(tick),
            });
        }
    }
}
