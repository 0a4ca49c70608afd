namespace Kelvo.Engine;

// What a text field shows. A field that is given no label takes keys all the same.
public sealed partial class TextField
{
    private const float CaretWidth = 2;
    private const float CaretHeightPerSize = 1.25f;
    private const float BlinkPeriod = 1;

    private Label? label;
    private Image? caretBar;
    private Image? selectionBox;
    private float scrolled;
    private float blinkStart;

    /// <summary>Shown while the text is empty.</summary>
    public Label? Placeholder { get; set; }

    /// <summary>The label's colour unless another is set.</summary>
    public Color? CaretColor { get; set; }

    public Color SelectionColor { get; set; } = Color.Hex(0xa8ceff, 0.3f);

    /// <summary>Shows the text in a label, which slides inside its parent so that the caret stays in view.</summary>
    public void Show(Label textLabel)
    {
        label = textLabel;
        label.Rich = false;
        label.Wrap = false;
        label.Align = TextAlign.MiddleLeft;
        label.Rect.SetAnchors(Vector2.Zero, Vector2.One);
        label.Rect.Parent?.Object.GetOrAdd<ClipRect>();
        selectionBox = UiRect.Create(label.Rect, "Selection").Add<Image>();
        caretBar = UiRect.Create(label.Rect, "Caret").Add<Image>();
        (label.Rect.Parent ?? Rect).Resized += UpdateView;
        UpdateView();
    }

    protected override void OnLateFrame()
    {
        if (Focused == this)
            caretBar?.Enabled = (Time.Unscaled - blinkStart) % BlinkPeriod < BlinkPeriod / 2;
    }

    private float OffsetOf(int index) => label?.WidthOf(text.AsSpan(0, index)) ?? 0;

    private int IndexAt(Vector2 screen)
    {
        if (label is null)
            return text.Length;
        float x = label.Rect.ScreenToLocal(screen).X - label.Rect.Area.X;
        return Enumerable.Range(0, text.Length + 1).MinBy(index => Math.Abs(OffsetOf(index) - x));
    }

    private void UpdateView()
    {
        Placeholder?.SetActive(text.Length == 0);
        if (label is null)
            return;
        float room = Math.Max(0, (label.Rect.Parent ?? Rect).Width - CaretWidth);
        float caretAt = OffsetOf(caret);
        scrolled = Maths.Clamp(Maths.Clamp(scrolled, caretAt - room, caretAt), 0, Math.Max(0, OffsetOf(text.Length) - room));
        blinkStart = Time.Unscaled;
        label.Text = text;
        label.Rect.SetOffsets(new Vector2(-scrolled, 0), Vector2.Zero);
        ShowBar(caretBar!, caretAt, caretAt + CaretWidth, CaretColor ?? label.Color);
        ShowBar(selectionBox!, OffsetOf(Selection.Start.Value), OffsetOf(Selection.End.Value), SelectionColor);
    }

    private void ShowBar(Image bar, float from, float to, Color color)
    {
        float halfHeight = label!.Size * CaretHeightPerSize / 2;
        bar.Enabled = Focused == this;
        bar.Color = color;
        bar.Rect.SetAnchor(new Vector2(0, 0.5f)).SetOffsets(new Vector2(from, -halfHeight), new Vector2(to, halfHeight));
    }
}
