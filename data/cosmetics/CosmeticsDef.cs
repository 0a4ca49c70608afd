using System.Diagnostics.CodeAnalysis;

namespace Kelvo.Data;

/// <summary>The heroes' looks. A look id of 0 is the default look; any other names one of the hero's sets or personas.</summary>
public static class CosmeticsDef
{
    public const string EnabledKey = "kelvo.ui.cosmetics";
    public const string WornKeyPrefix = "kelvo.loadout.set.";

    private const int FirstPersonaId = 100;
    private const string SuppressedEffect = "/error/null.qpcf";

    private static readonly Dictionary<string, HeroCosmetics> all = [];
    private static readonly Dictionary<string, Rarity> rarities = [];
    private static bool loaded;

    /// <summary>Whether players may wear looks and use taunts.</summary>
    public static bool Enabled
    {
        get => Settings.GetInt(EnabledKey) == 1;
        set => Settings.SetInt(EnabledKey, value ? 1 : 0);
    }

    public static Rarity? RarityOf(string? key)
    {
        Load();
        return key is null ? null : rarities.GetValueOrDefault(key);
    }

    public static HeroCosmetics? For(string? npc)
    {
        Load();
        return npc is null ? null : all.GetValueOrDefault(npc);
    }

    /// <summary>The look that the player has chosen for a hero.</summary>
    public static int Worn(string npc)
    {
        int look = Enabled ? Settings.GetInt(WornKeyPrefix + npc, 0) : 0;
        return Valid(npc, look) ? look : 0;
    }

    public static bool Valid(string? npc, int set) => set == 0 || For(npc)?.Set(set) is not null || For(npc)?.PersonaOf(set) is not null;

    public static string ModelNpc(string npc, int set) => For(npc)?.PersonaOf(set)?.Npc ?? npc;

    public static float PersonaScale(string? npc, int set) => For(npc)?.PersonaOf(set)?.Scale ?? 0;

    public static float PersonaLoadoutScale(string? npc, int set) =>
        For(npc)?.PersonaOf(set) is { LoadoutScale: > 0 } persona ? persona.LoadoutScale : PersonaScale(npc, set);

    public static string? SwapIcon(string? npc, int appearance, string? ability) =>
        ability is null ? null : For(npc)?.PersonaOf(appearance)?.IconSwaps.GetValueOrDefault(ability);

    /// <summary>The effect that a persona shows instead; null when it shows none.</summary>
    public static string? SwapParticle(int appearance, string? particle) => SwapParticle(null, appearance, particle);

    public static string? SwapParticle(string? heroNpc, int appearance, string? particle)
    {
        string? swapped = FindSwap(heroNpc, appearance, particle, persona => persona.ParticleSwaps);
        return swapped?.EndsWith(SuppressedEffect, StringComparison.Ordinal) == true ? null : swapped ?? particle;
    }

    [return: NotNullIfNotNull(nameof(sound))]
    public static string? SwapSound(string? heroNpc, int appearance, string? sound) =>
        FindSwap(heroNpc, appearance, sound, persona => persona.SoundSwaps) ?? sound;

    /// <summary>The texts of an array; empty for anything else.</summary>
    public static string[] Arr(Json? node) => node is { IsArray: true } ? node.Each(text => text.Text ?? "") : [];

    /// <summary>Copies the texts of an object into a table.</summary>
    public static void Fill(Dictionary<string, string> to, Json? from)
    {
        if (from is not { IsObject: true })
            return;

        foreach (var (key, value) in from.Members)
            to[key] = value.Text ?? value.ToString();
    }

    internal static void Unload()
    {
        loaded = false;
        all.Clear();
        rarities.Clear();
    }

    private static string? FindSwap(string? heroNpc, int appearance, string? name, Func<Persona, Dictionary<string, string>> table)
    {
        if (appearance < FirstPersonaId || string.IsNullOrEmpty(name))
            return null;

        Load();
        foreach (var (npc, hero) in all)
        {
            if ((heroNpc ?? npc) == npc && hero.PersonaOf(appearance) is { } persona
                && table(persona).TryGetValue(name, out string? swapped))
            {
                return swapped;
            }
        }

        return null;
    }

    private static void Load()
    {
        if (!loaded)
        {
            loaded = true;
            Guard.Run(static () => Documents.Read(GameData.Folder + "cosmetics", ReadAll), "[GameData]");
        }
    }

    private static void ReadAll(Json document)
    {
        foreach (var (key, block) in document.BlockOrEmpty("_rarities").Members)
        {
            rarities[key] = new Rarity
            {
                Value = block.NeedObject(key).Int("value", 1),
                Name = KV.Str(block, "name"),
                Color = KV.Str(block, "color"),
            };
        }

        foreach (var (npc, block) in document.Members)
        {
            if (!npc.StartsWith('_'))
            {
                all[npc] = new HeroCosmetics
                {
                    Defaults = ReadDefaults(block),
                    Sets = [.. block.ArrayOrEmpty("sets").Each(ReadSet)],
                    Personas = [.. block.ArrayOrEmpty("personas").Each(ReadPersona)],
                };
            }
        }
    }

    private static Dictionary<string, (string? Part, string[] Particles)> ReadDefaults(Json owner)
    {
        var defaults = new Dictionary<string, (string?, string[])>();
        foreach (var (slot, block) in owner.BlockOrEmpty("defaults").Members)
            defaults[slot] = (KV.Str(block.NeedObject(slot), "part"), Arr(block["particles"]));

        return defaults;
    }

    private static CosmeticSet ReadSet(Json block) => new()
    {
        Id = block.NeedObject("sets")["id"].NeedInt("id"),
        Key = KV.Str(block, "key"),
        Name = KV.Str(block, "name"),
        Rarity = KV.Str(block, "rarity"),
        Icon = KV.Str(block, "icon"),
        Items = [.. block["items"].NeedArray("items").Each(ReadItem)],
    };

    private static CosmeticItem ReadItem(Json block) => new()
    {
        Def = block.NeedObject("items")["def"].NeedInt("def"),
        Slot = KV.Str(block, "slot"),
        Name = KV.Str(block, "name"),
        Model = KV.Str(block, "model"),
        Icon = KV.Str(block, "icon"),
        Rarity = KV.Str(block, "rarity"),
        Particles = Arr(block["particles"]),
    };

    private static Persona ReadPersona(Json block)
    {
        var persona = new Persona
        {
            Id = block.NeedObject("personas")["id"].NeedInt("id"),
            Npc = KV.Str(block, "npc"),
            Token = KV.Str(block, "token"),
            Icon = KV.Str(block, "icon"),
            Rarity = KV.Str(block, "rarity"),
            Scale = block.Float("scale", 1),
            LoadoutScale = block.Float("loadoutScale", 0),
            Defaults = ReadDefaults(block),
        };
        var swaps = block.BlockOrEmpty("swaps");
        Fill(persona.ParticleSwaps, swaps["particles"]);
        Fill(persona.SoundSwaps, swaps["sounds"]);
        Fill(persona.IconSwaps, swaps["icons"]);
        return persona;
    }
}
