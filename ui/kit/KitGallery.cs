using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>Gallery pages of the kit's sprites and icons.</summary>
internal static class KitGallery
{
    private static readonly Color Grass = Color.Hex(0x708c4a);

    /// <summary>A page of the design size in one colour, which takes pointers when it is opened in a window.</summary>
    public static UiRect Page(Color color)
    {
        EnsureEventSystem();
        return Fill(Img(RootCanvas("Gallery", 0).Rect, "Page", "white", color).Rect);
    }

    [GalleryEntry("sprites", "every interface sprite; sliced ones stretched", Width = 2340, Height = 1080)]
    private static void Sprites(GalleryStage stage) => ContactSheet(Page(Grass), "UI/Mobile", new Vector2(165, 140));

    [GalleryEntry("icons", "the icons of a resource folder, as in icons:Items", Width = 2340, Height = 1080)]
    private static void Icons(GalleryStage stage)
    {
        string folder = stage.Argument.Length > 0 ? stage.Argument : "SpellIcons";
        float side = Math.Min(200, 0.92f * MathF.Sqrt(W * H / Math.Max(1, Resources.List(folder).Count)));
        ContactSheet(Page(Color.Hex(0x151b22)), folder, new Vector2(side));
    }

    private static void ContactSheet(UiRect page, string folder, Vector2 cell)
    {
        page.Object.Add(new GridLayout { CellSize = cell, Padding = new Insets(12) });
        foreach (var sprite in Resources.List(folder).Select(Resources.Load<Sprite>).OfType<Sprite>())
        {
            var place = Rect(page, sprite.Name);
            var image = Img(place, "Sprite", sprite);
            image.KeepAspect = sprite.Size.X >= sprite.Size.Y;
            Fill(image.Rect, 6, 6, 6, 26);
            BottomStrip(Fitted(Txt(place, "Name", sprite.Name, 17, Color.White, shadow: true), 9).Rect, 0, 24);
        }
        if (page.Children.Count == 0)
            throw new GalleryException($"There are no pictures in \"{folder}\".");
    }
}
