using static Kelvo.Ui.MobileUi;

namespace Kelvo.Tools;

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

    [GalleryEntry("backdrop", "the figure :name between a canvas in the scene and one over it", Width = 1560, Height = 720)]
    private static void Backdrop(GalleryStage stage)
    {
        string name = stage.Argument.Length > 0 ? stage.Argument : "axe";
        var figure = Figure.Load(name) ?? throw new GalleryException($"There is no figure \"{name}\".");
        figure.Build(new SceneObject(name, Vector3.Zero, Maths.YawRotation(160)), []);
        stage.Camera.Orbit(new Vector3(0, 1.2f, 0), 4.5f, 8);

        var behind = Page(Color.Hex(0x151b22));
        behind.Parent!.Get<Canvas>()!.Camera = stage.Camera;
        Pin(Img(behind, "Glow", "glow", Gold).Rect, Anchor.MC, 1800, 1800);
        Fill(Txt(behind, "Title", "КЕЛЬВО", 460, Gold2, font: Heading).Rect);
        Pin(MobilePanel.Capsule(RootCanvas("Front", 0).Rect, "Play", "Играть", gold: true, 40).Rect, Anchor.MC, 420, 110, 0, -440);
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
