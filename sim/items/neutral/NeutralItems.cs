namespace Kelvo.Sim;

/// <summary>Drops and crafting of neutral items. They do not exist yet: nothing drops and nothing can be crafted.</summary>
public static class NeutralItems
{
    /// <summary>How many items that widen areas of effect are equipped; while there is none, values skip the question.</summary>
    public static int AoeSources;

    private static readonly Dictionary<HeroUnit, NeutralPlayer> players = [];

    /// <summary>How much crafting material a hero may have acquired by now.</summary>
    public static int Limit => 0;

    [ClearAtWorldStart]
    public static void Reset()
    {
        players.Clear();
        AoeSources = 0;
        Hook();
    }

    /// <summary>Lets the modifiers of a hero widen the areas of its abilities.</summary>
    public static void Hook() => AbilityDef.AoeMultiplier =
        static (context, ability) => AoeSources > 0 && context is Unit unit ? unit.AoeMultiplier(ability) : 1;

    public static NeutralPlayer Of(HeroUnit hero)
    {
        if (!players.TryGetValue(hero, out var player))
            players[hero] = player = new NeutralPlayer();

        return player;
    }

    public static int CraftTier(NeutralPlayer player) => 0;

    public static int CraftPrice(NeutralPlayer player) => int.MaxValue;

    public static bool CanCraft(NeutralPlayer player) => false;

    public static CommandResult Craft(HeroUnit hero) => CommandResult.Failed;

    public static CommandResult Choose(HeroUnit hero, int tier, int trinket, int enhancement) => CommandResult.Failed;

    public static void BotThink(HeroUnit hero) { }
}
