using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>Small pieces that many controls of the HUD are made of.</summary>
internal static class HudWidgets
{
    private static readonly string[] SmallNumbers = [.. Enumerable.Range(0, 1000).Select(number => number.ToString())];

    /// <summary>A number as text, without garbage for those that countdowns and counters show.</summary>
    public static string Digits(int value) =>
        (uint)value < SmallNumbers.Length ? SmallNumbers[value] : value.ToString();

    /// <summary>The whole seconds left, rounded up; empty when none are.</summary>
    public static string Countdown(float seconds) => seconds > 0f ? Digits(Maths.Ceil(seconds)) : "";

    public static float Share(float part, float whole) => whole > 0f ? Maths.Clamp01(part / whole) : 0f;

    /// <summary>Gold for what can be taken or is chosen, else green for what the player has, else the plain face.</summary>
    public static Sprite? CardFace(bool chosen, bool owned, string plain = "card")
    {
        if (chosen)
            return S("card_gold");
        return S(owned ? "card_green" : plain);
    }

    /// <summary>A centred square image.</summary>
    public static Image Disc(UiRect parent, string name, string sprite, float size, Color? color = null)
    {
        var image = Img(parent, name, sprite, color);
        Center(image.Rect, size, size);
        return image;
    }

    /// <summary>A light ring that looks out behind a round button's rim, which is too dull to show a state.</summary>
    public static Image StateRing(UiRect button) => Disc(button, "State", "ring", button.Width * 1.13f);

    /// <summary>The same round a square slot. It is hollow: a faint HUD would let it shine through the picture.</summary>
    public static Graphic StateFrame(UiRect slot)
    {
        var frame = Fill(MobileUi.Rect(slot, "State"), -4, -4, -4, -4).Add<HudFrame>();
        frame.Set(Color.White, 6, Color.Clear);
        return frame;
    }

    /// <summary>Lights the ring while the button's thing is on, and lets it pulse while it waits for a point or a target.</summary>
    public static void ShowState(Graphic ring, bool armed, bool on)
    {
        ring.Enabled = armed || on;
        float pulse = armed ? MathF.Sin(Time.Unscaled * 9f) * 0.5f + 0.5f : 1f;
        ring.Tint = Color.Lerp(Color.White, ToggleRim, pulse);
    }

    /// <summary>A centred picture cut into a circle.</summary>
    public static Image RoundIcon(UiRect parent, float size, Sprite? sprite = null)
    {
        var icon = Img(parent, "Icon", sprite);
        Center(icon.Rect, size, size);
        MaskRound(icon);
        return icon;
    }

    /// <summary>Makes an image the dark wedge that shrinks as a cooldown runs out.</summary>
    public static Image Sweep(Image image)
    {
        Filled(image, FillMethod.Radial360, clockwise: false).FillAmount = 0f;
        return image;
    }

    /// <summary>An image that fills its parent from the left.</summary>
    public static Image BarFill(UiRect parent, string name, string sprite, Color? color = null)
    {
        var fill = Filled(Img(parent, name, sprite, color), FillMethod.Horizontal);
        Fill(fill.Rect);
        return fill;
    }

    /// <summary>One line of text over the whole of its parent.</summary>
    public static Label Overprint(
        UiRect parent, string name, float size, Color color,
        TextAlign align = TextAlign.MiddleCenter, Font? font = null, bool shadow = true)
    {
        var label = Txt(parent, name, "", size, color, align, font, shadow);
        label.Wrap = false;
        Fill(label.Rect);
        return label;
    }

    /// <summary>A solid dark edge, for white figures that may come to lie on white.</summary>
    public static Label Outlined(Label label)
    {
        label.Outline = new TextBacking(Color.Black, Vector2.Zero, MathF.Max(2.5f, label.Size * 0.06f));
        return label;
    }

    /// <summary>A round button that explains itself on a long press, and switches or opens something.</summary>
    public static UiRect RoundButton(UiRect parent, string name, float size, string? icon, Action clicked, string tip, string rim = "btn")
    {
        var ring = Ring(parent, name, size, icon, rim: rim);
        var button = OnClick(ring, clicked);
        button.Once = true;
        MenuPress.On(button);
        HudLongPressTip.Add(ring, tip);
        return ring;
    }

    /// <summary>Places a piece by its centre on the design canvas without changing its size.</summary>
    public static UiRect PlaceAt(this UiRect rect, Anchor anchor, float cx, float cy) =>
        At(rect, anchor, cx, cy, rect.SizeDelta.X, rect.SizeDelta.Y);

    /// <summary>Gives a piece that changes often a batch of its own.</summary>
    public static UiRect Batched(this UiRect rect, bool clickable = true)
    {
        OwnCanvas(rect, clickable);
        return rect;
    }

    /// <summary>A gold halo whose strength swings between <paramref name="lowest"/> and full.</summary>
    public static void Pulse(Image glow, float speed, float lowest) =>
        glow.Color = Gold.WithAlpha(Maths.Lerp(lowest, 1f, MathF.Abs(MathF.Sin(Time.Unscaled * speed))));
}
