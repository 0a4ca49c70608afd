namespace Kelvo.Ui;

// Controls that are put together from several elements.
public static partial class MobileUi
{
    /// <summary>A slider whose whole height takes touches; the caller places it.</summary>
    public static Slider SliderBar(UiRect parent, string name, float min, float max)
    {
        const float TrackHeight = 14;
        const float HandleSize = 46;
        var root = Img(parent, name, "white", Color.Clear, raycast: true).Rect;
        var track =
            Center(Img(root, "Bg", "bar_bg", Well).Rect, -HandleSize, TrackHeight).SetAnchors(new Vector2(0, 0.5f), new Vector2(1, 0.5f));
        var fill = Fill(Img(track, "Fill", "bar_gold").Rect);
        var handle = Img(track, "Handle", "btn");
        Center(handle.Rect, HandleSize, HandleSize);
        return root.Object.Add(new Slider { Min = min, Max = max, Fill = fill, Handle = handle.Rect, Target = handle });
    }

    /// <summary>A text field with a magnifying glass and a hint; the caller places it.</summary>
    public static TextField SearchField(UiRect parent, string name, string hint)
    {
        var pill = Panel(parent, name, "pill_dark", raycast: true).Rect;
        Pin(Img(pill, "Icon", "ico_search").Rect, Anchor.ML, 36, 36, 20);
        var window = Fill(Rect(pill, "Window"), 68, 0, 20, 0);
        var field = pill.Add<TextField>();
        field.Placeholder = Txt(window, "Hint", hint, 26, Muted, TextAlign.MiddleLeft, Regular);
        Fill(field.Placeholder.Rect);
        field.Show(Txt(window, "Text", "", 26, Ink, TextAlign.MiddleLeft, Regular));
        return field;
    }
}
