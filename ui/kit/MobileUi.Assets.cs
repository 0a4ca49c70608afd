namespace Kelvo.Ui;

// Fonts and sprites. Every name is searched once per run; a miss is remembered too.
public static partial class MobileUi
{
    private static readonly Dictionary<string, Sprite?> sprites = [];
    private static readonly Dictionary<string, Sprite?> spellIcons = [];
    private static readonly Dictionary<string, Sprite?> heroIcons = [];
    private static readonly Dictionary<string, Sprite?> portraits = [];

    public static Font Regular => field ??= LoadFont("Regular");

    public static Font Semi => field ??= LoadFont("Semi");

    public static Font Bold => field ??= LoadFont("Bold");

    public static Font Black => field ??= LoadFont("Black");

    public static Font Heading => field ??= LoadFont("Heading");

    public static Font LoadFont(string name) => Resources.Load<Font>("Fonts/" + name) ?? Font.Default;

    /// <summary>An interface sprite by name.</summary>
    public static Sprite? S(string? name) => Cached(sprites, name, static name => Load("HudIcons/" + name) ?? Load("UI/Mobile/" + name));

    public static Sprite? HeroIcon(string? npc) =>
        Cached(heroIcons, npc, static npc => Load("HeroIconsHD/" + npc) ?? Load("HeroIcons/" + npc));

    public static Sprite? HeroPortrait(string? npc) => Cached(portraits, npc, static npc => Load("HeroPortraits/" + npc) ?? HeroIcon(npc));

    /// <summary>An ability's icon; without one, the icon of the hero whose name the texture's begins with.</summary>
    public static Sprite? SpellIcon(string? texture) => Cached(spellIcons, texture, static texture =>
        Load("SpellIcons/" + texture) ?? (texture.IndexOf('_') is > 0 and var end ? HeroIcon(HeroDef.NamePrefix + texture[..end]) : null));

    private static Sprite? Load(string path)
    {
        Portraits.Provide();
        return Resources.Load<Sprite>(path);
    }

    internal static Sprite? Cached(Dictionary<string, Sprite?> cache, string? name, Func<string, Sprite?> find)
    {
        if (string.IsNullOrEmpty(name))
            return null;
        if (!cache.TryGetValue(name, out var sprite))
            cache[name] = sprite = find(name);
        return sprite;
    }
}
