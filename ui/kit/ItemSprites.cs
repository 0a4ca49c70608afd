namespace Kelvo.Ui;

/// <summary>The pictures of items. Definitions only know their names.</summary>
public static class ItemSprites
{
    private static readonly Dictionary<string, Sprite?> icons = [];

    extension(ItemDef item)
    {
        public Sprite? IconSprite => Named(item.Icon);
    }

    extension(ItemMirror item)
    {
        /// <summary>As it looks at present: a bottle shows the rune in it.</summary>
        public Sprite? PresentSprite => item.Icon is { Length: > 0 } icon ? Named(icon) : item.Def?.IconSprite;
    }

    /// <summary>The picture with an icon name; a question mark when there is none, since no sprite would draw a white block.</summary>
    public static Sprite? Named(string icon) => MobileUi.Cached(icons, icon, Load) ?? MobileUi.Cached(icons, "unknown", Load);

    private static Sprite? Load(string icon) => Resources.Load<Sprite>("Items/" + icon);
}
