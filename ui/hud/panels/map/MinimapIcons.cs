namespace Kelvo.Ui;

/// <summary>The glyphs of the map by name.</summary>
public static class MinimapIcons
{
    private static readonly Dictionary<string, Sprite?> sprites = [];

    public static Sprite? Get(string? name) =>
        MobileUi.Cached(sprites, name, static name => Resources.Load<Sprite>("MinimapIcons/" + name));
}
