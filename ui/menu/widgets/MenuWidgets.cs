using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The small things that the menu's pages are built from. The caller places what it gets.</summary>
public static class MenuWidgets
{
    /// <summary>What the rows of a list leave free on their right, if they are to stay clear of its bar.</summary>
    public const float ScrollBarRoom = 20;

    public static readonly Color PlayInk = Color.Hex(0xf6fff0);

    /// <summary>Running text on dark ground.</summary>
    public static readonly Color DescriptionInk = Color.Hex(0xc6c0b3);

    public static string L(string key, string fallback) => GameData.Localize(key, fallback);

    /// <summary>Makes an element a button that shrinks while it is held.</summary>
    public static Button Pressable(UiRect element, Action? clicked, float pressedScale = 0.95f)
    {
        var button = element.Object.GetOrAdd<Button>();
        button.Clicked += clicked;
        MenuPress.On(button, pressedScale);
        return button;
    }

    /// <summary>The call to action of a page.</summary>
    public static Button GreenButton(UiRect parent, string name, string text, float size, Action? clicked = null)
    {
        var face = Panel(parent, name, "m_play", raycast: true).Rect;
        Fill(Img(face, "Art", MenuPictures.Icon("background_play_button_2x")).Rect, 6, 6, 6, 6);
        var label = Txt(face, "T", text, size, PlayInk, font: Black);
        label.Shadow = new TextBacking(new Color(0, 0.12f, 0, 0.7f), new Vector2(0, -3), 0);
        Fill(label.Rect);
        return Pressable(face, clicked);
    }

    public static void SetGreen(Button button, bool on)
    {
        button.Interactable = on;
        button.Object.Get<Image>()!.Sprite = S(on ? "m_play" : "m_play_off");
        button.Rect.Find("Art")!.SetActive(on);
    }

    public static Button PillButton(UiRect parent, string name, string text, float size, Action? clicked = null)
    {
        var face = Panel(parent, name, "m_pill", raycast: true).Rect;
        Fill(Txt(face, "T", text, size, Gold2).Rect);
        return Pressable(face, clicked);
    }

    public static UiRect RingButton(UiRect parent, string name, float size, string icon, Action clicked) =>
        Pressable(Ring(parent, name, size, icon), clicked).Rect;

    /// <summary>A row of options of which one is chosen; <paramref name="pick"/> hears every click.</summary>
    public static UiRect Seg(UiRect parent, string name, IReadOnlyList<string> options, int current, Action<int> pick, float fontSize) =>
        new SegmentControl(parent, name, options, current, pick, fontSize).Root;

    /// <summary>Small grey capitals over a group of things.</summary>
    public static Label GroupTitle(UiRect parent, string text) =>
        Txt(parent, "Label", text.ToUpperInvariant(), 20, Muted, TextAlign.MiddleLeft, Semi);

    /// <summary>A vertical list that fills its parent; returns the rectangle that the rows go into.</summary>
    public static UiRect Scroll(UiRect parent, float spacing = 10, float rightPadding = 0)
    {
        var content = MobilePanel.Scroll(parent, "Scroll", out var view, padding: 0, spacing);
        content.Get<VerticalLayout>()!.Padding = new Insets(0, rightPadding, 0, 0);
        Fill(view.Rect);
        return content;
    }

    /// <summary>Running text for a list, as high as it needs to be.</summary>
    public static Label Paragraph(UiRect list, string text, float size, Color color, Font font)
    {
        var paragraph = Txt(list, "Line", text, size, color, TextAlign.UpperLeft, font);
        paragraph.LineSpacing = 1.1f;
        return paragraph;
    }

    /// <summary>A list that takes the width which the other children of a line leave.</summary>
    public static UiRect RestOfLine(UiRect line, string name, float spacing) =>
        Column(Prefer(MobileUi.Rect(line, name), width: 1, flexibleWidth: 1), spacing).Rect;

    /// <summary>Shows a sprite in its own shape and large enough to cover a box of that size; the box must clip it.</summary>
    public static void Cover(UiRect box, Sprite? art, Vector2 boxSize)
    {
        if (art is null)
            return;

        var size = Covering(art.Size, boxSize);
        Center(Img(box, "Art", art).Rect, size.X, size.Y);
    }

    /// <summary>An unseen element that takes touches.</summary>
    public static UiRect TouchArea(UiRect parent, string name) => Img(parent, name, (Sprite?)null, Color.Clear, raycast: true).Rect;

    public static TextureImage Picture(UiRect parent, string name, Texture? texture = null) =>
        MobileUi.Rect(parent, name).Object.Add(new TextureImage { Texture = texture });

    public static Image Gradient(UiRect parent, string name, Color top, Color bottom)
    {
        var image = Img(parent, name, "white");
        image.Rect.Add<MenuGradient>().Set(top, bottom);
        return image;
    }

    /// <summary>Stretches over the parent and on past the edges of the safe area.</summary>
    public static UiRect Overhang(UiRect rect) => Fill(rect, -400, -200, -400, -200);

    /// <summary>The smallest size of a picture's shape that covers an area.</summary>
    public static Vector2 Covering(Vector2 picture, Vector2 area) => picture * Math.Max(area.X / picture.X, area.Y / picture.Y);

    /// <summary>Gives an element its share of the parent's width, with a gap towards each neighbour.</summary>
    public static UiRect Share(UiRect rect, float from, float to, float gap)
    {
        Fill(rect, left: from > 0 ? gap / 2 : 0, right: to < 1 ? gap / 2 : 0);
        return rect.SetAnchors(new Vector2(from, 0), new Vector2(to, 1));
    }

    /// <summary>Makes an element one of several equally wide columns of its parent.</summary>
    public static UiRect EqualColumn(UiRect rect, int index, int count, float gap)
    {
        Fill(rect, left: gap * index / count, right: gap * (count - 1 - index) / count);
        return rect.SetAnchors(new Vector2((float)index / count, 0), new Vector2((index + 1f) / count, 1));
    }

    /// <summary>Runs a layout step now and whenever the element changes its size.</summary>
    public static void WhenResized(UiRect rect, Action fit)
    {
        rect.Resized += fit;
        fit();
    }

    /// <summary>The icon of the item of that name; null for an empty slot or an unknown name.</summary>
    public static Sprite? ItemIcon(IReadOnlyList<string?>? items, int slot) =>
        items?.ElementAtOrDefault(slot) is { Length: > 0 } name ? ItemDef.Get(name)?.IconSprite : null;
}
