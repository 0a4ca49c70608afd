namespace Kelvo.Ui;

/// <summary>The kit that every screen is built with: tokens, fonts and sprites, an element factory and placement.</summary>
public static partial class MobileUi
{
    public const float RingIconScale = 0.56f;

    private const float MatchHeightAspect = 2.1566668f;
    private const float SpritePixelsPerUnit = 2;
    private const float MinDragThreshold = 10;
    private const float DragThresholdInches = 0.05f;

    /// <summary>A little fatter than the letters, or white numbers would vanish over pale ground.</summary>
    public static TextBacking DropShadow => new(TextShadow, new Vector2(0, -2), 1.2f);

    /// <summary>A root canvas of the design size that matches the screen's height.</summary>
    public static Canvas RootCanvas(string name, int sortOrder) => Canvas.Create(name, sortOrder, new Vector2(W, H));

    /// <summary>The match that keeps the whole design canvas on a screen of that size.</summary>
    public static CanvasMatch MatchFor(float width, float height) =>
        width / height >= MatchHeightAspect ? CanvasMatch.Height : CanvasMatch.Width;

    public static UiRect Rect(UiRect parent, string name) => UiRect.Create(parent, name);

    /// <summary>An image; a sprite with borders is drawn nine-sliced.</summary>
    public static Image Img(UiRect parent, string name, Sprite? sprite, Color? color = null, bool raycast = false)
    {
        var image = Rect(parent, name).Add<Image>();
        image.Sprite = sprite;
        image.Color = color ?? Color.White;
        image.RaycastTarget = raycast;
        image.BorderDivisor = SpritePixelsPerUnit;
        image.Mode = sprite is { HasBorder: true } ? ImageMode.Sliced : ImageMode.Simple;
        return image;
    }

    public static Image Img(UiRect parent, string name, string sprite, Color? color = null, bool raycast = false) =>
        Img(parent, name, S(sprite), color, raycast);

    /// <summary>An image that gets its sprite later.</summary>
    public static Image Img(UiRect parent, string name) => Img(parent, name, (Sprite?)null);

    public static Image Panel(UiRect parent, string name, string sprite = "panel", bool raycast = false) =>
        Img(parent, name, sprite, null, raycast);

    public static Label Txt(
        UiRect parent, string name, string text, float size, Color color,
        TextAlign align = TextAlign.MiddleCenter, Font? font = null, bool shadow = false)
    {
        var label = Rect(parent, name).Add<Label>();
        label.Font = font ?? Bold;
        label.Size = size;
        label.Color = color;
        label.Align = align;
        label.Text = text;
        label.Shadow = shadow ? DropShadow : null;
        return label;
    }

    /// <summary>Text that shrinks as far as a size to fit, and is cut off below its element if that is not enough.</summary>
    public static Label Fitted(Label label, float minSize)
    {
        label.MinSize = minSize;
        label.Truncate = true;
        return label;
    }

    /// <summary>The small grey capitals above a group of things.</summary>
    public static Label SectionLabel(UiRect parent, string name, string text, TextAlign align = TextAlign.LowerLeft) =>
        Txt(parent, name, text.ToUpperInvariant(), 20, Muted, align);

    /// <summary>Puts a coin on a pill, and beside it the amount of gold, which is empty at first.</summary>
    public static Label GoldOn(UiRect pill)
    {
        Pin(Img(pill, "Coin", "coin").Rect, Anchor.ML, 34, 34, 16);
        var amount = Txt(pill, "T", "", 34, Ink, TextAlign.MiddleLeft);
        Fill(amount.Rect, left: 60, right: 10);
        return amount;
    }

    /// <summary>The face of a round button.</summary>
    public static UiRect Ring(
        UiRect parent, string name, float size, string? icon, string? caption = null, string rim = "btn",
        float iconScale = RingIconScale)
    {
        var ring = Img(parent, name, rim, null, raycast: true).Rect;
        ring.SizeDelta = new Vector2(size);
        if (!string.IsNullOrEmpty(icon))
            Center(Img(ring, "Icon", icon).Rect, size * iconScale, size * iconScale);
        if (!string.IsNullOrEmpty(caption))
            Caption(ring, caption, size);
        return ring;
    }

    /// <summary>A line of text under a round button of that size.</summary>
    public static Label Caption(UiRect ring, string text, float size, Color? color = null)
    {
        var caption = Txt(ring, "Caption", text, 23, color ?? Gold2, TextAlign.MiddleCenter, Bold, shadow: true);
        caption.Wrap = false;
        Center(caption.Rect, 240, 30, 0, -size / 2 - 22);
        return caption;
    }

    /// <summary>Turns an image into a full one that can be emptied; a whole circle starts at the top.</summary>
    public static Image Filled(Image image, FillMethod method, bool clockwise = true)
    {
        image.Mode = ImageMode.Filled;
        image.FillMethod = method;
        image.FillOrigin = method switch
        {
            FillMethod.Radial360 => FillOrigin.Top,
            FillMethod.Horizontal => FillOrigin.Left,
            _ => FillOrigin.Bottom,
        };
        image.Clockwise = clockwise;
        image.FillAmount = 1;
        return image;
    }

    /// <summary>Makes an element a button.</summary>
    public static Button OnClick(UiRect element, Action clicked)
    {
        var button = element.Object.GetOrAdd<Button>();
        button.Clicked += clicked;
        return button;
    }

    /// <summary>Cuts a graphic into a circle.</summary>
    public static void MaskRound(Graphic graphic) => graphic.MaskTexture = S("circle")?.Texture;

    /// <summary>Gives an element that changes often a batch of its own.</summary>
    public static void OwnCanvas(UiRect element, bool clickable = false)
    {
        if (element.Get<Canvas>() is null)
            element.Add<Canvas>().TakesPointers = clickable;
    }

    public static void Clear(UiRect parent) => parent.Object.DestroyChildren();

    /// <summary>The scene's dispatcher of pointer input, made when there is none.</summary>
    public static EventSystem EnsureEventSystem()
    {
        var events = Scenes.Find<EventSystem>() ?? new SceneObject("EventSystem").Add<EventSystem>();
        events.Router.DragThreshold = Math.Max(MinDragThreshold, Maths.RoundEven(Screen.Dpi * DragThresholdInches));
        return events;
    }

    /// <summary>A colour from "#" and 3, 4, 6 or 8 digits, or from its name; magenta makes a typo visible.</summary>
    public static Color Hex(string text) => HtmlColor.TryParse(text, out var color) ? color : new Color(1, 0, 1);

    public static Color A(Color color, float alpha) => color.WithAlpha(alpha);

    /// <summary>An integer with its thousands grouped by a space.</summary>
    public static string Num(int value) => Draft.Number(value).ToString();

    /// <summary>A localised text in capitals.</summary>
    public static string Caps(string key, string fallback) => GameData.Localize(key, fallback).ToUpperInvariant();

    /// <summary>Whole seconds as minutes and seconds, such as 1:05.</summary>
    public static ReadOnlySpan<char> MinutesAndSeconds(int seconds) => Draft.Of($"{seconds / 60}:{seconds % 60:00}");

    /// <summary>Rich text in a colour.</summary>
    public static string Colored(string text, Color color) => Draft.Colored(text, color).ToString();
}
