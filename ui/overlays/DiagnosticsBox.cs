using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>
/// The dark box of a diagnostic overlay, as high as its text. The boxes stand side by side under the top bar, where they hide no
/// control, and what the HUD shows there moves down.
/// </summary>
internal sealed class DiagnosticsBox : UiComponent
{
    private const float Top = 96f;
    private const float Padding = 6f;

    private static readonly List<DiagnosticsBox> all = [];

    private readonly Canvas canvas;
    private readonly Label label;

    /// <param name="left">On the design canvas.</param>
    public DiagnosticsBox(UiRect overlay, float left, float width)
    {
        canvas = overlay.Get<Canvas>()!;
        var box = Pin(Img(overlay, "Bg", "white", Color.Black.WithAlpha(0.55f)).Rect, Anchor.TC, width, 0, left + (width - W) / 2, -Top);
        label = Txt(box, "T", "", 17, Ink, TextAlign.UpperLeft, Semi);
        label.LineSpacing = 0.92f;
        Fill(label.Rect, Padding, Padding, Padding, Padding);
        box.Object.Add(this);
    }

    /// <summary>How far down the screen the boxes reach; 0 without any.</summary>
    public static float Bottom
    {
        get
        {
            float bottom = 0f;
            foreach (var box in all)
                bottom = MathF.Max(bottom, Top + box.Rect.Height);
            return bottom;
        }
    }

    public void Show(string text, Color color)
    {
        canvas.Match = MatchFor(Screen.Width, Screen.Height);
        label.Text = text;
        label.Color = color;

        // It never shrinks, or a line that wraps now and then would shake everything below.
        Rect.SetLength(1, MathF.Max(Rect.Height, label.PreferredHeight + 2 * Padding));
    }

    protected override void OnEnable() => all.Add(this);

    protected override void OnDisable() => all.Remove(this);
}
