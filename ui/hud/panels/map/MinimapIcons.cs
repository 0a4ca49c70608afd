namespace Kelvo.Ui;

/// <summary>The glyphs of the map by name.</summary>
public static class MinimapIcons
{
    public static Sprite? Get(string? name) => string.IsNullOrEmpty(name) ? null : Resources.Load<Sprite>("MinimapIcons/" + name);
}
