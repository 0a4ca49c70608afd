using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>Four big cells for a lobby code, under an unseen field that takes the typing.</summary>
internal sealed class CodeInput
{
    private const float CellWidth = 180;
    private const float CellPitch = 212;
    private const float Height = 200;
    private const float CaretHeight = 120;
    private const float BlinkShare = 0.5f;

    private readonly (Image Box, Label Letter)[] cells;
    private readonly UiRect caret;

    /// <summary>Stands with its upper left corner at that place of the parent.</summary>
    public CodeInput(UiRect parent, float x, float y)
    {
        var root = Pos(MenuWidgets.TouchArea(parent, "Input"), x, y, CellPitch * (OnlineService.CodeLength - 1) + CellWidth, Height);
        cells = [.. Enumerable.Range(0, OnlineService.CodeLength).Select(index => BuildCell(root, index))];
        caret = Img(root, "Caret", "white", Gold2).Rect;
        OwnCanvas(caret);

        Field = root.Add<TextField>();
        Field.Limit = OnlineService.CodeLength;
        Field.Filter = static typed => OnlineService.CodeChar(typed) is not '\0' and var letter ? letter : null;
        Field.ReadPasted = OnlineService.FindCode;
        Field.Show(Txt(Fill(Rect(root, "Area")), "Text", "", 10, Color.Clear));
        Field.CaretColor = Color.Clear;
        Field.SelectionColor = Color.Clear;
        Field.Changed += _ => Show(wrong: false);
    }

    public TextField Field { get; }

    public bool Complete => Field.Text.Length == OnlineService.CodeLength;

    public void Show(bool wrong)
    {
        foreach (var (index, (box, letter)) in cells.Index())
        {
            box.Sprite = S(wrong ? "m_seg_on" : "m_seg");
            letter.Color = wrong ? Danger : Gold2;
            letter.Text = index < Field.Text.Length ? Field.Text[index..(index + 1)] : "";
        }
    }

    public void Tick()
    {
        caret.SetActive(TextField.Focused == Field && !Complete && Time.Unscaled % 1 < BlinkShare);
        if (caret.ActiveSelf)
            Pos(caret, CellPitch * Field.Text.Length + CellWidth / 2 - 2, (Height - CaretHeight) / 2, 4, CaretHeight);
    }

    private static (Image Box, Label Letter) BuildCell(UiRect root, int index)
    {
        var box = Panel(root, $"Cell{index}", "m_seg");
        var letter = Txt(Pos(box.Rect, CellPitch * index, 0, CellWidth, Height), "Letter", "", 120, Gold2, font: Heading);
        Fill(letter.Rect);
        return (box, letter);
    }
}
