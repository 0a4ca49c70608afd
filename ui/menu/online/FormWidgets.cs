using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>What the online pages lay their forms out with.</summary>
internal static class FormWidgets
{
    public const float FieldHeight = 84;

    /// <summary>Explanations under a heading.</summary>
    public static readonly Color HintInk = Color.Hex(0xc4cdd3);

    /// <summary>Makes an element a band across the shares <paramref name="from"/> to <paramref name="to"/> of its parent's width.</summary>
    public static UiRect Span(UiRect rect, float from, float to, float y, float height, float padLeft = 0, float padRight = 0) => rect
        .SetAnchors(new Vector2(from, 1), new Vector2(to, 1))
        .SetOffsets(new Vector2(padLeft, -y - height), new Vector2(-padRight, -y));

    /// <summary>A line to type into; the caller places it.</summary>
    public static TextField Field(UiRect parent, string name, string placeholder, string value, int limit = 0)
    {
        var face = Panel(parent, name, "m_seg", raycast: true).Rect;
        var area = Fill(Rect(face, "Area"), left: 24, right: 24);
        var field = face.Add<TextField>();
        field.Limit = limit;
        field.Placeholder = Txt(area, "Placeholder", placeholder, 28, Muted, TextAlign.MiddleLeft, Semi);
        Fill(field.Placeholder.Rect);
        field.Show(Txt(area, "Text", "", 28, Ink, TextAlign.MiddleLeft, Semi));
        field.CaretColor = Gold2;
        field.SelectionColor = A(Gold2, 0.35f);
        field.SetQuietly(value);
        return field;
    }

    /// <summary>A text that comes from other people or the service, so that tags in it mean nothing; it shrinks to fit.</summary>
    public static Label Plain(Label label)
    {
        label.Rich = false;
        return Fitted(label, label.Size * 0.7f);
    }

    public static Label TitleOf(Button button) => button.Rect.Find("T")!.Get<Label>()!;

    public static Label TeamTitle(UiRect parent, Team team) => Txt(
        parent, $"{team}", MenuTexts.TeamName(team).ToUpperInvariant(), 26, MenuTexts.TeamColor(team), TextAlign.MiddleLeft, Bold,
        shadow: true);
}
