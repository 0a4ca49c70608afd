/*
 * Craft takes the price and has Generate store a tier's options in the hero's NeutralPlayer;
 * Choose later turns two indexes into these options into items in the hero's neutral slots. Tiers
 * go in order: CraftTier names the one that is next, and CanCraft refuses it until the tier before
 * has been chosen. The new trinket and enhancement replace those of earlier tiers. BotThink goes
 * through the same two commands, so bots obey the same checks.
 */
namespace Kelvo.Sim;

// Crafting a tier rolls its options; the hero then chooses one trinket and one enhancement of them.
public static partial class NeutralItems
{
    /// <summary>The only tier that can be crafted again.</summary>
    private const int LastTier = NeutralPlayer.Tiers - 1;

    private const int UpgradedTrinketLevel = 2;

    public static int CraftTier(NeutralPlayer player)
    {
        int tier = 0;
        // With tiers 0 and 1 crafted the result is 2. The loop stops at the last tier without
        // asking whether it is crafted, which is what lets that one be crafted repeatedly.
        while (tier < LastTier && player.Crafted(tier))
            tier++;
        return tier;
    }

    /// <summary><see cref="int.MaxValue"/> when the definitions have no further tier.</summary>
    public static int CraftPrice(NeutralPlayer player) => NeutralItemsDef.Get(CraftTier(player)) is { } tier
        ? tier.CraftCost + tier.RecraftCost * player.CraftCount[CraftTier(player)]
        : int.MaxValue;

    /// <summary>
    /// A price of int.MaxValue for a missing tier makes the first test fail in practice. Tier 0 has
    /// no earlier choice to wait for.
    /// </summary>
    public static bool CanCraft(NeutralPlayer player) =>
        player.Current >= CraftPrice(player) && (CraftTier(player) == 0 || player.Chosen(CraftTier(player) - 1));

    public static CommandResult Craft(HeroUnit hero)
    {
        var player = Of(hero);
        if (!CanCraft(player))
            return CommandResult.Failed;

        // Tier and price must both be read before Generate. Filling the options marks the tier as
        // crafted, after which CraftTier would name the next tier.
        int tier = CraftTier(player);
        player.Current -= CraftPrice(player);
        Generate(player, tier);
        // Raised only after paying, since the price adds RecraftCost times this count: nothing
        // extra for the first craft of a tier, one RecraftCost for the second.
        player.CraftCount[tier]++;
        return CommandResult.Ok;
    }

    public static CommandResult Choose(HeroUnit hero, int tier, int trinket, int enhancement)
    {
        var player = Of(hero);
        if (tier is < 0 or > LastTier || !player.Crafted(tier))
            return CommandResult.Failed;
        if (player.Chosen(tier))
            return CommandResult.NeutralTierChosen;
        // Both options are resolved before either is placed, so one bad index leaves the hero's
        // items as they were.
        if (Option(player.Trinkets[tier], trinket) is not { } active || Option(player.Enhancements[tier], enhancement) is not { } passive)
            return CommandResult.Failed;

        PlaceTrinket(hero, active);
        PlaceEnhancement(hero, passive, NeutralItemsDef.Get(tier)!.EnhancementLevel(passive.Name));
        player.ChosenTrinket[tier] = trinket;
        player.ChosenEnhancement[tier] = enhancement;
        hero.Items.Notify();
        return CommandResult.Ok;
    }

    /// <summary>A bot crafts as soon as it can and chooses at random.</summary>
    public static void BotThink(HeroUnit hero)
    {
        // A bot without a record has never been given madstone, so there is nothing to craft with.
        if (Peek(hero) is not { } player)
            return;

        Craft(hero);
        if (player.PendingChoice is >= 0 and var tier)
            Choose(hero, tier, SimRandom.Range(0, player.Trinkets[tier]!.Length), SimRandom.Range(0, player.Enhancements[tier]!.Length));
    }

    private static void Generate(NeutralPlayer player, int tier)
    {
        var def = NeutralItemsDef.Get(tier)!;
        // A repeated craft of the last tier builds on that tier's own choice, a first craft on
        // that of the tier before. For tier 0 this is -1 and nothing is kept.
        int lastChoice = player.Crafted(tier) ? tier : tier - 1;
        // The name has to be fetched before the choice is reset below, after which it would be
        // null.
        string[] kept = lastChoice >= 0 && player.ChosenTrinketName(lastChoice) is { } name ? [name] : [];
        player.ChosenTrinket[tier] = -1;
        player.ChosenEnhancement[tier] = -1;
        // The trinket in use is offered again as the last option. It is taken out of the pool
        // first so that it cannot appear twice, and it uses up one place: with 4 options, 3 are
        // drawn.
        player.Trinkets[tier] = [.. Draw([.. def.Trinkets.Except(kept)], def.TrinketOptions - kept.Length), .. kept];

        List<string> enhancements = [];
        NeutralItemsDef.EnhancementPool(def, AttributeIndex(player.Hero.PrimaryAttribute), enhancements);
        player.Enhancements[tier] = [.. Draw(enhancements, def.EnhancementOptions)];
    }

    private static IEnumerable<string> Draw(List<string> pool, int count)
    {
        // A pool that is no larger than the count is taken whole, in its own order. The shuffle
        // changes the list itself, so callers must pass one of their own.
        if (count < pool.Count)
            SimRandom.Shuffle(pool);
        return pool.Take(count);
    }

    /// <summary>The attribute's place in <see cref="NeutralItemsDef.EnhKeys"/>.</summary>
    private static int AttributeIndex(HeroAttribute attribute) => attribute switch
    {
        HeroAttribute.Strength => 0,
        HeroAttribute.Agility => 1,
        HeroAttribute.Intellect => 2,
        _ => 3,
    };

    /// <summary>
    /// Null for a tier without options and for an index that is negative or past the end.
    /// </summary>
    private static ItemDef? Option(string[]? options, int index) =>
        options?.ElementAtOrDefault(index) is { } name ? ItemDef.Get(name) : null;

    private static void PlaceTrinket(HeroUnit hero, ItemDef def)
    {
        // Choosing the trinket already carried keeps the same item object, with whatever state it
        // holds, and only tells its logic.
        if (hero.Items.Neutral is { } current && current.Def == def)
        {
            current.Logic?.OnKeptThroughCraft();
            return;
        }

        var trinket = new Item(def, hero);
        if (hero.Any(ModifierTrait.UpgradesNeutralArtifacts, static m => m.UpgradesNeutralArtifacts))
            trinket.SetLevel(UpgradedTrinketLevel);
        hero.Items.DestroyNeutral(hero.Items.Neutral);
        hero.Items.SetNeutral(trinket, passive: false);
    }

    private static void PlaceEnhancement(HeroUnit hero, ItemDef def, int level)
    {
        var enhancement = new Item(def, hero);
        enhancement.SetLevel(Math.Max(1, level));
        hero.Items.DestroyNeutral(hero.Items.NeutralPassive);
        hero.Items.SetNeutral(enhancement, passive: true);
    }
}
