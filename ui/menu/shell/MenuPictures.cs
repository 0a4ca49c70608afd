namespace Kelvo.Ui;

/// <summary>The menu's own art. Its large pictures are let go with the menu, so that a match does not carry them.</summary>
public static class MenuPictures
{
    private const string Folder = "Menu/";

    private static readonly HashSet<Texture> loaded = [];

    public static Sprite? Icon(string name) => Resources.Load<Sprite>(Folder + name);

    public static Texture? Named(string name) => Load(Folder + name);

    /// <summary>The painted place of a hero.</summary>
    public static Texture? PlaceOf(string npc) => HeroPlaces.Backdrop(npc) is { } path ? Load(path) : null;

    internal static void UnloadAll()
    {
        foreach (var texture in loaded)
            Resources.Unload(texture);
        loaded.Clear();
    }

    private static Texture? Load(string path)
    {
        var texture = Resources.Load<Texture>(path);
        if (texture is not null)
            loaded.Add(texture);
        return texture;
    }
}
