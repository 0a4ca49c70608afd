namespace Kelvo.Data;

/// <summary>The process-wide store of definitions: reads the documents once and hands out typed definitions by name.</summary>
public static partial class GameData
{
    public const string Language = "russian";
    public const string Folder = "GameData/";
    public const string HeroBase = "npc_kelvo_hero_base";
    public const string UnitBase = "npc_kelvo_units_base";

    private const string IncludeKey = "include_keys_from";
    private const int MaxIncludeDepth = 4;

    private static readonly Dictionary<string, HeroDef> heroCache = [];
    private static readonly Dictionary<string, UnitDef> unitCache = [];
    private static readonly Dictionary<string, AbilityDef> abilityCache = [];

    public static Json? Heroes { get; private set; }
    public static Json? Units { get; private set; }
    public static Json? Abilities { get; private set; }
    public static Json? Items { get; private set; }
    public static bool Loaded => Heroes is not null;

    /// <summary>Reads the definitions and texts, once.</summary>
    /// <exception cref="GameDataException">A document is missing or damaged; nothing counts as loaded then.</exception>
    public static void Load(string language = Language)
    {
        if (Loaded)
            return;

        var heroes = ReadRequired("heroes");
        var units = ReadRequired("units");
        var abilities = ReadRequired("abilities");
        var items = ReadRequired("items");
        Loc = ReadTexts(language);
        Heroes = heroes;
        Units = units;
        Abilities = abilities;
        Items = items;
        Log.Info($"[GameData] heroes={heroes.Count} units={units.Count} abilities={abilities.Count} items={items.Count} loc={Loc.Count}");
    }

    /// <summary>Forgets everything that was read, so that the next lookup reads the resources again. For tests and tools.</summary>
    public static void Unload()
    {
        Heroes = null;
        Units = null;
        Abilities = null;
        Items = null;
        Loc = null;
        UnloadFigures();
        heroCache.Clear();
        unitCache.Clear();
        abilityCache.Clear();
        overridden.Clear();
        AbilityDef.ForgetCurio();
        ItemDef.Unload();
        ItemBuilds.Unload();
        BotData.Unload();
        ChatWheelDef.Unload();
        TauntDef.Unload();
        CosmeticsDef.Unload();
        TalkerDef.Unload();
        NeutralItemsDef.Unload();
    }

    public static HeroDef? Hero(string name)
    {
        Load();
        if (heroCache.TryGetValue(name, out var hero))
            return hero;

        if (Heroes.Block(name) is { } raw)
            return heroCache[name] = new HeroDef(name, raw, Heroes.Block(HeroBase));

        Log.Error("[GameData] нет героя " + name);
        return null;
    }

    public static UnitDef? Unit(string name)
    {
        Load();
        if (unitCache.TryGetValue(name, out var unit))
            return unit;

        if (Units.Block(name) is { } raw)
            return unitCache[name] = new UnitDef(name, IncludeKeys(raw, 0), Units.Block(UnitBase));

        Log.Error("[GameData] нет юнита " + name);
        return null;
    }

    /// <summary>Whether a unit is defined, without the error that <see cref="Unit"/> logs.</summary>
    public static bool HasUnit(string name)
    {
        Load();
        return Units.Block(name) is not null;
    }

    public static AbilityDef? Ability(string name)
    {
        Load();
        if (abilityCache.TryGetValue(name, out var ability))
            return ability;

        if ((Abilities.Block(name) ?? AbilityInHeroBlocks(name)) is { } raw)
            return abilityCache[name] = new AbilityDef(name, raw);

        Log.Warning("[GameData] нет способности " + name);
        return null;
    }

    /// <summary>A unit block merged over at most five ancestors named by "include_keys_from".</summary>
    public static Json IncludeKeys(Json raw, int depth = 0)
    {
        string? parentName = KV.Str(raw, IncludeKey);
        if (depth > MaxIncludeDepth || string.IsNullOrEmpty(parentName) || Units.Block(parentName) is not { } parent)
            return raw;

        var merged = IncludeKeys(parent, depth + 1).Clone();
        foreach (var (key, value) in raw.Members)
            merged.Set(key, value.Clone());

        merged.Remove(IncludeKey);
        return merged;
    }

    internal static Json ReadOrEmpty(string name) => Documents.Read(Folder + name) ?? Json.NewObject();

    private static Json? AbilityInHeroBlocks(string name)
    {
        foreach (var (_, hero) in Heroes!.Members)
        {
            if (hero.Block("AbilityDefinitions").Block(name) is { } raw)
                return raw;
        }

        return null;
    }

    private static Json ReadRequired(string name) =>
        Documents.Read(Folder + name) ?? throw new GameDataException($"[GameData] нет Resources/GameData/{name}.json");
}
