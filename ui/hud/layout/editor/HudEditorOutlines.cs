using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>An outline round every element that is shown, and the name of the selected one.</summary>
internal sealed class HudEditorOutlines
{
    private const float Padding = 4f;
    private const float GroupPadding = 10f;
    private const float TagHeight = 46f;
    private const float TagPadding = 18f;
    private const float TagDistance = 30f;

    private readonly HudLayout layout;
    private readonly UiRect layer;
    private readonly List<HudFrame> frames = [];
    private readonly UiRect tag;
    private readonly Label name;

    public HudEditorOutlines(UiRect editor, HudLayout layout)
    {
        this.layout = layout;
        layer = Fill(MobileUi.Rect(editor, "Frames"));
        tag = Img(editor, "Name", "pill_dark", GlassSolid).Rect;
        name = HudWidgets.Overprint(tag, "T", 24, Gold2, shadow: false);
    }

    public void Show(HudLayout.Element? selected)
    {
        for (int i = 0; i < layout.Elements.Count; i++)
        {
            if (i == frames.Count)
                frames.Add(MobileUi.Rect(layer, "Frame").Add<HudFrame>());
            ShowFrame(frames[i], layout.Elements[i], selected);
        }

        var bounds = selected is null ? null : layout.Bounds(selected);
        tag.SetActive(bounds is not null);
        if (bounds is { } area)
            ShowTag(selected!.Title, area);
    }

    private void ShowFrame(HudFrame frame, HudLayout.Element element, HudLayout.Element? selected)
    {
        var bounds = layout.Bounds(element)?.Inflated(element.Group ? GroupPadding : Padding);
        frame.SetActive(bounds is not null);
        if (bounds is not { } area)
            return;

        Center(frame.Rect, area.Width, area.Height, area.Center.X, area.Center.Y);
        if (element == selected)
            frame.Set(Gold, width: 4, Gold.WithAlpha(0.16f));
        else
            frame.Set(element.Changed ? Gold2.WithAlpha(0.55f) : Color.White.WithAlpha(0.38f), width: 2, Color.Clear);
    }

    private void ShowTag(string title, Rect bounds)
    {
        name.Text = title;
        var screen = layer.Area;
        float width = name.PreferredWidth + 2 * TagPadding;
        float x = Maths.Clamp(bounds.Center.X, screen.X + width / 2, screen.XMax - width / 2);
        bool roomAbove = bounds.YMax + TagDistance + TagHeight / 2 <= screen.YMax;
        Center(tag, width, TagHeight, x, roomAbove ? bounds.YMax + TagDistance : bounds.Y - TagDistance);
    }
}
