namespace Kelvo.Net;

/// <summary>The rows that every own hero has. What changes together shares a row.</summary>
internal static class HeroSections
{
    public static void Core(ref Row row, HeroState hero)
    {
        row.Count(ref hero.Id);
        row.Text(ref hero.Npc);
        row.Kind(ref hero.Team);
        row.Flags(
            ref hero.Alive, ref hero.HasScepter, ref hero.HasShard, ref hero.NeedsScepterChoice,
            ref hero.NeedsShardChoice, ref hero.InShop, ref hero.InSecretShop);
        row.Number(ref hero.Level);
        row.Number(ref hero.SkillPoints);
        row.Number(ref hero.TalentPoints);
        row.Text(ref hero.Facet);
        row.Number(ref hero.ScepterUpgrade);
        row.Number(ref hero.ShardUpgrade);
        row.Count(ref hero.TalentsLearned);
        row.Count(ref hero.TalentsAvailable);
    }

    public static void Numbers(ref Row row, HeroState hero)
    {
        row.Whole(ref hero.Health);
        row.Whole(ref hero.MaxHealth);
        row.Centi(ref hero.HealthRegen);
        row.Whole(ref hero.Mana);
        row.Whole(ref hero.MaxMana);
        row.Centi(ref hero.ManaRegen);
        row.Centi(ref hero.XpInLevel);
        row.Centi(ref hero.XpToNext);
        row.Centi(ref hero.DamageMin);
        row.Centi(ref hero.AttackRange);
        row.Number(ref hero.RecentDamage);
    }

    public static void Score(ref Row row, HeroState hero)
    {
        row.Number(ref hero.Gold);
        row.Number(ref hero.Kills);
        row.Number(ref hero.Deaths);
        row.Number(ref hero.Assists);
        row.Number(ref hero.LastHits);
        row.Number(ref hero.Denies);
        row.Number(ref hero.BuybackCost);
        row.Flag(ref hero.CanBuyback);
        row.Timer(ref hero.BuybackCooldown);
        row.Timer(ref hero.RespawnLeft);
        row.Timer(ref hero.GlyphCooldown);
        row.Timer(ref hero.TauntCooldown);
        row.Number(ref hero.SquadManual);
    }

    public static void Channel(ref Row row, HeroState hero)
    {
        row.Text(ref hero.Channel);
        row.Fraction(ref hero.ChannelProgress);
    }

    public static void Courier(ref Row row, HeroState hero)
    {
        ref var courier = ref hero.Courier;
        row.Count(ref courier.Id);
        row.Flags(
            ref courier.Alive, ref courier.Flying, ref courier.AutoDeliver, ref courier.BurstUnlocked,
            ref courier.ShieldUnlocked, ref courier.InSecretShop, ref courier.InHomeShop);
        row.Kind(ref courier.State);
        row.Number(ref courier.Level);
        row.Number(ref courier.ItemCount);
        row.Timer(ref courier.RespawnLeft);
        row.Timer(ref courier.BurstCooldown);
        row.Centi(ref courier.BurstCooldownTotal);
        row.Timer(ref courier.ShieldCooldown);
        row.Centi(ref courier.ShieldCooldownTotal);
        row.Texts(hero.CourierItems);
    }

    public static void Camps(ref Row row, HeroState hero)
    {
        row.Bits(ref hero.CampEmptyMask);
        row.Bytes(hero.CampStacks);
    }

    public static void Neutral(ref Row row, HeroState hero)
    {
        ref var neutral = ref hero.Neutral;
        row.Number(ref neutral.Current);
        row.Number(ref neutral.Acquired);
        row.Number(ref neutral.Price);
        row.Number(ref neutral.CraftTier);
        row.Number(ref neutral.Limit);
        row.Flag(ref neutral.CanCraft);
        row.Number(ref neutral.OptionsTier);
        row.Number(ref neutral.PendingTier);
        row.Number(ref neutral.TrinketCount);
        row.Number(ref neutral.EnhancementCount);
        row.Number(ref neutral.ChosenTrinket);
        row.Number(ref neutral.ChosenEnhancement);
        row.Texts(hero.NeutralTrinkets);
        row.Texts(hero.NeutralEnhancements);
    }

    public static void Buff(ref Row row, ref BuffState buff)
    {
        row.Text(ref buff.Icon);
        row.Flag(ref buff.Debuff);
        row.Number(ref buff.Stacks);
    }

    public static void Stock(ref Row row, ref StockState stock)
    {
        row.Text(ref stock.Item);
        row.Number(ref stock.Count);
        row.Timer(ref stock.NextIn);
    }
}
