/*
 * Builds a row of clickable faces and marks one by tinting: the chosen face is opaque with gold
 * text, the others are transparent with muted text. A click goes through Show and then to the
 * caller's callback. The control stores no chosen index; it exists only in the tints.
 */
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>A row of equally wide options, of which one is shown as chosen.</summary>
public sealed class SegmentControl
{
    private const float Padding = 6;
    private const float Gap = 8;
    private const float TextMargin = 8;
    private const float FadeSeconds = 0.15f;

    private readonly List<(Image Face, Label Text)> segments = [];

    public SegmentControl(UiRect parent, string name, IReadOnlyList<string> options, int current, Action<int> pick, float fontSize)
    {
        Root = Panel(parent, name, "m_seg", raycast: true).Rect;
        Line(Root, Gap, new Insets(Padding)).ExpandHeight = true;
        foreach (var (index, option) in options.Index())
        {
            var face = Panel(Root, option, "m_seg_on", raycast: true);
            // A preferred width of 0 with equal flexible shares makes the segments equally wide,
            // whatever their text. Long text shrinks instead, to 70% at least: 20 down to 14.
            var text = Fitted(Txt(Prefer(face.Rect, width: 0, flexibleWidth: 1), "T", option, fontSize, Muted), fontSize * 0.7f);
            Fill(text.Rect, left: TextMargin, right: TextMargin);
            segments.Add((face, text));
            OnClick(face.Rect, () =>
            {
                // The mark moves before the callback runs, and a click on the chosen option is
                // reported too.
                Show(index, animate: true);
                pick(index);
            });
        }

        // Does not call the callback. An index outside the options leaves none marked.
        Show(current, animate: false);
    }

    public UiRect Root { get; }

    public void Show(int chosen, bool animate)
    {
        float seconds = animate ? FadeSeconds : 0;
        foreach (var (index, (face, text)) in segments.Index())
        {
            MenuTween.Tint(face, A(Color.White, index == chosen ? 1 : 0), seconds, Curve.EaseInOut);
            MenuTween.Tint(text, index == chosen ? Gold2 : Muted, seconds, Curve.EaseInOut);
        }
    }
}
