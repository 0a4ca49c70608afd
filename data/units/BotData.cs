namespace Kelvo.Data;

/// <summary>The places in a team that a hero can fill.</summary>
[Flags]
public enum BotRole
{
    None = 0,
    SafeLane = 1,
    OffLane = 2,
    MidLane = 4,
    Support = 8,
    HardSupport = 16,
}

/// <summary>What bots need to know about a hero: roles, skill build, items and temperament.</summary>
public static class BotData
{
    private const int MaxHeroLevel = 30;
    private const string CoreItem = "ITEM_CORE";

    private static Json? roles;
    private static Json? builds;
    private static Json? loadouts;

    public static void Load()
    {
        roles ??= GameData.ReadOrEmpty("bot_roles");
        builds ??= GameData.ReadOrEmpty("bot_builds");
        loadouts ??= GameData.ReadOrEmpty("bot_loadouts");
    }

    public static BotRole Roles(string hero)
    {
        Load();
        var entry = roles.Block(hero);
        return Enum.GetValues<BotRole>().Where(role => KV.Flag(entry, role.ToString())).Aggregate(BotRole.None, (all, role) => all | role);
    }

    /// <summary>The ability learned at each hero level from 1; an empty name where the build has a gap.</summary>
    public static List<string> Build(string hero)
    {
        Load();
        var source = builds.Block(hero) ?? BotBlock(hero).Block("Build");
        List<string> build = [.. Enumerable.Range(1, MaxHeroLevel).Select(level => KV.Str(source, level.ToString(), ""))];
        return build[..(build.FindLastIndex(ability => ability != "") + 1)];
    }

    /// <summary>The hero's core items in buying order.</summary>
    public static List<string> Loadout(string hero)
    {
        Load();
        if (loadouts.Block(hero) is { } own)
            return ItemsOf(own, itemClass => itemClass == CoreItem);

        var items = ItemsOf(BotBlock(hero).BlockOrEmpty("Loadout"), itemClass => itemClass.Contains(CoreItem));
        items.RemoveAll(item => item.StartsWith("item_recipe", StringComparison.Ordinal));
        return items;
    }

    /// <summary>What some bots buy instead of a core item, by that item: the entry marked ITEM_INSTEAD that follows it.</summary>
    public static Dictionary<string, string> Alternatives(string hero)
    {
        Dictionary<string, string> alternatives = [];
        string core = "";
        foreach (var (item, itemClass) in BotBlock(hero).BlockOrEmpty("Loadout").Members)
        {
            if (itemClass.Text == "ITEM_INSTEAD")
                alternatives[core] = item;
            else
                core = item;
        }

        return alternatives;
    }

    public static List<string> Consumables(string hero) =>
        ItemsOf(BotBlock(hero).BlockOrEmpty("Loadout"), itemClass => itemClass.Contains("ITEM_CONSUMABLE"));

    public static float Aggression(string hero) => KV.Float(BotBlock(hero), "AggressionFactor", 1);

    public static bool HeroType(string hero, string type) => KV.Str(BotBlock(hero), "HeroType", "").Contains(type);

    public static bool Implemented(string hero) => KV.Flag(GameData.Hero(hero)?.Raw, "BotImplemented");

    internal static void Unload() => roles = builds = loadouts = null;

    private static Json? BotBlock(string hero) => GameData.Hero(hero)?.Raw.Block("Bot");

    private static List<string> ItemsOf(Json loadout, Predicate<string> wantedClass)
    {
        var items = new List<string>();
        foreach (var (item, itemClass) in loadout.Members)
        {
            if (wantedClass(itemClass.Text ?? ""))
                items.Add(item);
        }

        return items;
    }
}
