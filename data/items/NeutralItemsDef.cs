namespace Kelvo.Data;

/// <summary>The tiers of neutral items: when each opens, what it offers and what a craft costs.</summary>
public static class NeutralItemsDef
{
    public const int Tiers = 5;

    /// <summary>The index of the enhancements that every hero is offered.</summary>
    public const int Global = 4;

    public static readonly string[] EnhKeys = ["strength", "agility", "intelligence", "universal", "global"];

    private static List<Tier>? tiers;
    private static float noLimitTime = -1;

    public static List<Tier> All => Load();

    /// <summary>The match time from which madstone is unlimited; -1 for never.</summary>
    public static float NoLimitTime
    {
        get
        {
            Load();
            return noLimitTime;
        }
    }

    public static Tier? Get(int index) => index >= 0 && index < All.Count ? All[index] : null;

    /// <summary>The madstone limit at a match time; -1 for no limit.</summary>
    public static int LimitAt(float matchTime)
    {
        if (NoLimitTime >= 0 && matchTime >= NoLimitTime)
            return -1;

        int limit = 0;
        foreach (var tier in All)
        {
            if (tier.StartTime <= matchTime)
                limit = tier.MaxMadstone;
        }

        return limit;
    }

    /// <summary>Seconds of a text such as "7:00" or "90".</summary>
    public static float Time(string? text)
    {
        int colon = text?.IndexOf(':') ?? -1;
        return colon < 0 ? KV.Number(text) : (KV.Integer(text.AsSpan(0, colon)) * 60) + KV.Integer(text.AsSpan(colon + 1));
    }

    /// <summary>Fills a list with the enhancements that a hero of an attribute index can be offered.</summary>
    public static void EnhancementPool(Tier? tier, int attr, List<string> result)
    {
        result.Clear();
        if (tier is null)
            return;

        result.AddRange(tier.Enhancements[Global].Select(entry => entry.Item));
        if (attr is >= 0 and < Global)
            result.AddRange([.. tier.Enhancements[attr].Select(entry => entry.Item).Except(result)]);
    }

    internal static void Unload() => tiers = null;

    private static List<Tier> Load()
    {
        if (tiers is not null)
            return tiers;

        GameData.Load();
        var document = Resources.Json(GameData.Folder + "neutral_items");
        tiers = [];
        int costSoFar = 0;
        while (tiers.Count < Tiers && document.Block("neutral_tiers").Block((tiers.Count + 1).ToString()) is { } block)
        {
            costSoFar += KV.Int(block, "craft_cost");
            tiers.Add(ReadTier(block, costSoFar));
        }

        noLimitTime = document.Block("madstone_limits")?["madstone_no_limit_time"] is { } time ? Time(time.Text) : -1;
        return tiers;
    }

    private static Tier ReadTier(Json block, int costSoFar)
    {
        var tier = new Tier
        {
            StartTime = Time(KV.Str(block, "start_time")),
            TrinketOptions = KV.Int(block, "trinket_options"),
            EnhancementOptions = KV.Int(block, "enhancement_options"),
            CraftCost = KV.Int(block, "craft_cost"),
            RecraftCost = KV.Int(block, "recraft_cost"),
            MaxMadstone = block["max_madstone"] is not null ? KV.Int(block, "max_madstone") : costSoFar,
        };
        foreach (var (trinket, _) in block.BlockOrEmpty("items").Members)
            tier.Trinkets.Add(trinket);

        for (int attr = 0; attr < EnhKeys.Length; attr++)
        {
            foreach (var (item, level) in block.Block("enhancements").BlockOrEmpty(EnhKeys[attr]).Members)
                tier.Enhancements[attr].Add((item, KV.Integer(level.Text, level.AsInt(1))));
        }

        return tier;
    }

    /// <summary>One tier of neutral items.</summary>
    public sealed class Tier
    {
        public float StartTime;
        public int TrinketOptions;
        public int EnhancementOptions;
        public int CraftCost;
        public int RecraftCost;
        public int MaxMadstone;
        public List<string> Trinkets = [];

        /// <summary>By index of <see cref="EnhKeys"/>.</summary>
        public List<(string Item, int Level)>[] Enhancements = [[], [], [], [], []];

        /// <summary>The level at which this tier gives an enhancement; 1 when it does not list it.</summary>
        public int EnhancementLevel(string item)
        {
            foreach (var list in Enhancements)
            {
                foreach (var (name, level) in list)
                {
                    if (name == item)
                        return level;
                }
            }

            return 1;
        }
    }
}
