namespace Kelvo.Data;

/// <summary>A taunt that a hero or persona can equip, and the registry of all of them.</summary>
public sealed class TauntDef
{
    /// <summary>Followed by the name of the taunt's owner.</summary>
    public const string WornKeyPrefix = "kelvo.loadout.taunt.";

    private const int LongestDroppedPrefix = 11;

    private static readonly List<TauntDef> None = [];
    private static readonly Dictionary<string, List<TauntDef>> all = [];
    private static readonly Dictionary<string, string> slotTexts = [];
    private static bool loaded;

    public int Id;
    public string? Name;
    public string? NameRu;
    public string? Rarity;
    public string? Modifier;
    public string? Sequence;
    public string? Icon;
    public bool Gesture;
    public float Duration;
    public Dictionary<string, string>? Secondary;

    /// <summary>The name without a short prefix such as the hero's.</summary>
    public string Title
    {
        get
        {
            string text = (string.IsNullOrEmpty(NameRu) ? Name : NameRu) ?? "";
            int colon = text.IndexOf(": ", StringComparison.Ordinal);
            return colon is >= 1 and <= LongestDroppedPrefix ? text[(colon + 2)..] : text;
        }
    }

    public static List<TauntDef> For(string? owner)
    {
        Load();
        return owner is null ? None : all.GetValueOrDefault(owner, None);
    }

    public static TauntDef? Get(string? owner, int id) => For(owner).Find(taunt => taunt.Id == id);

    public static TauntDef? Default(string? owner) => For(owner) is [var first, ..] ? first : null;

    /// <summary>The taunt that the player has chosen for a hero in a look; null when it has none or cosmetics are off.</summary>
    public static TauntDef? Worn(string? npc, int look)
    {
        if (!CosmeticsDef.Enabled || npc is null)
            return null;

        string owner = Owner(npc, look);
        return Get(owner, Settings.GetInt(WornKeyPrefix + owner)) ?? Default(owner);
    }

    /// <summary>Under which name the taunts of a hero in a cosmetic look are listed.</summary>
    public static string Owner(string hero, int look) => CosmeticsDef.ModelNpc(hero, look);

    public static string SlotTitle(string? owner)
    {
        const string Standard = "LoadoutSlot_Taunt";
        Load();
        return GameData.Localize(slotTexts.GetValueOrDefault(owner ?? "", Standard), GameData.Localize(Standard, "Насмешка"));
    }

    internal static void Unload()
    {
        loaded = false;
        all.Clear();
        slotTexts.Clear();
    }

    private static void Load()
    {
        if (!loaded)
        {
            loaded = true;
            Guard.Run(static () => Documents.Read(GameData.Folder + "taunts", ReadAll), "[GameData]");
        }
    }

    private static void ReadAll(Json document)
    {
        CosmeticsDef.Fill(slotTexts, document["_slots"]);
        foreach (var (owner, taunts) in document.Members)
        {
            if (!owner.StartsWith('_'))
                all[owner] = [.. taunts.NeedArray(owner).Each(Read)];
        }
    }

    private static TauntDef Read(Json block)
    {
        var taunt = new TauntDef
        {
            Id = block["id"].NeedInt("id"),
            Name = KV.Str(block, "name"),
            NameRu = KV.Str(block, "nameRu"),
            Rarity = KV.Str(block, "rarity"),
            Modifier = KV.Str(block, "modifier"),
            Sequence = KV.Str(block, "sequence"),
            Icon = KV.Str(block, "icon"),
            Gesture = block.Bool("gesture", false),
            Duration = block.Float("duration", 0),
        };
        if (block.Block("secondary") is { } secondary)
            CosmeticsDef.Fill(taunt.Secondary = [], secondary);

        return taunt;
    }
}
