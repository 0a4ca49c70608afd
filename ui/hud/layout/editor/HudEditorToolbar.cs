using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The layout editor's panel: size and opacity of the selected element, and the buttons that reset and finish.</summary>
internal sealed class HudEditorToolbar
{
    private const string Heading = "НАСТРОЙКА ИНТЕРФЕЙСА";
    private const float Margin = 30f;
    private const float SlidersTop = 72f;
    private const float SliderPitch = 64f;
    private const float SliderHeight = 50f;
    private const float SliderLeft = 250f;
    private const float ButtonsTop = 216f;
    private const float ButtonPitch = 236f;
    private const float ScreenMargin = 16f;

    /// <summary>Under the top bar: in the middle of the screen it would keep the squad's button from being picked.</summary>
    private const float Top = 104f;

    private static readonly Vector2 Size = new(860f, 300f);
    private static readonly Vector2 ButtonSize = new(220f, 62f);

    private readonly UiRect panel;
    private readonly Label title;
    private readonly Label hint;
    private readonly UiRect sliders;
    private readonly Slider size;
    private readonly Slider opacity;

    public HudEditorToolbar(HudLayoutEditor editor)
    {
        panel = Pin(Panel(editor.Rect, "Toolbar", "panel_solid", raycast: true).Rect, Anchor.TC, Size.X, Size.Y, dy: -Top);
        panel.Add<HudEventSink>();
        title = Txt(panel, "Title", Heading, 30, Gold2, TextAlign.MiddleLeft, MobileUi.Heading, shadow: true);
        TopStrip(title.Rect, y: 16, height: 44, Margin);
        hint = Txt(panel, "Hint", "Нажмите на элемент, чтобы выбрать. Тяните — переместить, колесо — размер.", 23, Muted,
            TextAlign.UpperLeft, Regular);
        TopStrip(hint.Rect, SlidersTop, height: 90, Margin);

        sliders = TopStrip(MobileUi.Rect(panel, "Sliders"), SlidersTop, 2 * SliderPitch, Margin);
        size = SliderRow(0, "Размер", HudPlacement.MinScale, HudPlacement.MaxScale, editor.SetScale);
        opacity = SliderRow(1, "Видимость", HudPlacement.MinAlpha, 1f, editor.SetAlpha);

        AddButton("Сбросить", Margin, gold: false, editor.ResetSelected);
        AddButton("Сбросить всё", Margin + ButtonPitch, gold: false, editor.ResetAll);
        AddButton("Готово", Size.X - Margin - ButtonSize.X, gold: true, editor.Done);
    }

    public void Sync(HudLayout.Element? selected)
    {
        sliders.SetActive(selected is not null);
        hint.SetActive(selected is null);
        title.Print(selected is null ? Heading : Draft.Upper(selected.Title));
        if (selected is null)
            return;

        size.SetQuietly(selected.Placement.Scale);
        opacity.SetQuietly(selected.Placement.Alpha);
    }

    /// <summary>Steps aside when it would cover the selected element.</summary>
    public void Avoid(Rect? selection)
    {
        float aside = (panel.Parent!.Width - Size.X) / 2f - ScreenMargin;
        var home = new Rect(-Size.X / 2f, panel.Parent.Area.YMax - Top - Size.Y, Size.X, Size.Y);
        if (selection is { } area && area.Overlaps(home))
            panel.Position = new Vector2(area.Center.X > 0f ? -aside : aside, -Top);
        else
            panel.Position = new Vector2(0f, -Top);
    }

    private Slider SliderRow(int row, string label, float min, float max, Action<float> changed)
    {
        float y = row * SliderPitch;
        var caption = Txt(sliders, label, label, 24, Ink, TextAlign.MiddleLeft, Semi);
        Pos(caption.Rect, 0, y, SliderLeft, SliderHeight);
        var slider = SliderBar(caption.Rect, "Slider", min, max);
        Pos(slider.Rect, SliderLeft, 0, Size.X - 2 * Margin - SliderLeft, SliderHeight);
        slider.Changed += changed;
        return slider;
    }

    private void AddButton(string label, float x, bool gold, Action clicked)
    {
        var button = MobilePanel.Capsule(panel, label, label, gold, 23);
        Pos(button.Rect, x, ButtonsTop, ButtonSize.X, ButtonSize.Y);
        button.Clicked += clicked;
    }
}
