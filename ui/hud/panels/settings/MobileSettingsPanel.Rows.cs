using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

// The kinds of row. Cards stand two by two under their section's heading.
public sealed partial class MobileSettingsPanel
{
    private const float CardMargin = 22;

    private static readonly Vector2 CardSize = new(1080, 88);

    private UiRect cards = null!;

    private static float OptionWidth(string option) => Math.Max(150, 14 * option.Length + 56);

    private void Section(string title)
    {
        Prefer(SectionLabel(list, "Section", title).Rect, height: list.Children.Count == 1 ? 24 : 34);
        cards = MobileUi.Rect(list, "Cards");
        cards.Object.Add(new GridLayout { CellSize = CardSize, Spacing = new Vector2(22, 8), Columns = 2 });
    }

    /// <summary>A card with a title, a note under it unless that is none, and room for a control on the right.</summary>
    private UiRect Row(string title, string? note, float controlWidth, out Label? noteText)
    {
        var card = Panel(cards, title, "card").Rect;
        float right = controlWidth + 2 * CardMargin;
        var titleText = Txt(card, "T", title, 27, Ink, note is null ? TextAlign.MiddleLeft : TextAlign.LowerLeft, Semi);
        Fill(titleText.Rect, CardMargin, 0, right, note is null ? 0 : 42);
        noteText = note is null ? null : Txt(card, "Note", note, 21, Muted, TextAlign.UpperLeft, Regular);
        if (noteText is not null)
            Fill(noteText.Rect, CardMargin, 48, right, 0);
        return card;
    }

    private void Segment(ChoiceSetting setting)
    {
        float width = setting.Options.Count * setting.Options.Max(OptionWidth);
        var row = Row(setting.Title, setting.Note, width, out _);
        Pin(MenuWidgets.Seg(row, "Seg", setting.Options, setting.Value, Pick, 23), Anchor.MR, width, 72, -CardMargin);

        void Pick(int option)
        {
            setting.Choose(option);
            ApplyToHud();
        }
    }

    private void Slider(RangeSetting setting)
    {
        var slider = setting.BuildSlider(Row(setting.Title, "", 420, out var note));
        Pin(slider.Rect, Anchor.MR, 420, SizeTouchMin, -CardMargin);
        WriteNote(slider.Value);
        slider.Changed += WriteNote;
        slider.Changed += _ => ApplyToHud();

        void WriteNote(float value) => note!.Text = $"{setting.Min:0.##} – {setting.Max:0.##} · сейчас {value:0.00}";
    }

    private Button ActionRow(string title, string? note, string label)
    {
        var button = Capsule(Row(title, note, 300, out _), "Button", label, gold: true, 24);
        Pin(button.Rect, Anchor.MR, 300, 72, -CardMargin);
        return button;
    }
}
