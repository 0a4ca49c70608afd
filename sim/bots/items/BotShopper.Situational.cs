namespace Kelvo.Sim;

// What a bot buys outside its build: wards, teleport scrolls, and answers to invisible enemies.
internal sealed partial class BotShopper
{
    private const string Dust = "item_dust";

    private bool IsSupport => brain.Role is BotRole.Support or BotRole.HardSupport;

    /// <summary>0 to 1: how likely the hero is to survive with a gem in its bag.</summary>
    private float Sturdiness => Maths.Clamp01(
        ((3 * Maths.InverseLerp(0.3f, 1, hero.ArmorFactor)) + (1.5f * hero.Level / KelvoRules.MaxLevel)
            + (3 * Maths.InverseLerp(1500, 4000, hero.Health))) / 3.5f);

    private ItemDef? Situational()
    {
        if (Ward() is { } ward)
            return ward;

        if (KelvoVision.MatchTime >= 0 && Items.Tp is null && !Holds(ItemNames.TpScroll))
            return ItemDef.Get(ItemNames.TpScroll);

        return brain.Team.LateGame && BagHasRoom && EnemyHasInvisibility() ? Detection() : null;
    }

    private bool Holds(string item) => Items.Has(item, withStash: true);

    private ItemDef? Ward()
    {
        if (!IsSupport || brain.Team.WardSpots.Count == 0 || Holds(ItemNames.WardDispenser) || !BagHasRoom)
            return null;

        return Spare(ItemNames.ObserverWard, BotDifficulty.Medium) ?? Spare(ItemNames.SentryWard, BotDifficulty.Hard);

        // The last ward in stock is left for a human teammate.
        ItemDef? Spare(string name, BotDifficulty needed) =>
            brain.Diff >= needed && !Holds(name) && ItemDef.Get(name) is { } ward
            && ShopStock.Count(hero.Team, ward) > Math.Min(1, CountAllies(static ally => ally.Brain is null)) ? ward : null;
    }

    private ItemDef? Detection()
    {
        bool itsJob = IsSupport
            || (BotData.HeroType(hero.Def.Name, "GANKER") && CountAllies(static ally => BotData.HeroType(ally.Def.Name, "SUPPORT")) == 0);
        if (!itsJob || CountAllies(static ally => ally.Items.Has(ItemNames.Gem, withStash: true)) > 0)
            return null;

        if (Sturdiness > 0.5f && ItemDef.Get(ItemNames.Gem) is { } gem && ShopStock.Count(hero.Team, gem) > 0)
            return gem;

        return Holds(Dust) || CountAllies(static ally => ally.Items.Has(Dust, withStash: true)) > 1 ? null : ItemDef.Get(Dust);
    }

    private int CountAllies(Predicate<HeroUnit> condition)
    {
        int count = 0;
        foreach (var ally in UnitCensus.Heroes)
            count += ally.Team == hero.Team && condition(ally) ? 1 : 0;

        return count;
    }

    private bool EnemyHasInvisibility()
    {
        foreach (var enemy in UnitCensus.Heroes)
        {
            if (enemy.Team != hero.Team
                && (enemy.Ability("invoker_ghost_walk")?.Level > 0 || enemy.Items.Has("item_invis_sword")
                    || enemy.Items.Has("item_silver_edge")))
            {
                return true;
            }
        }

        return false;
    }
}
