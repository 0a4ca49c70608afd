using static Kelvo.Ui.MenuWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>A notice that offers a report to be copied or shared.</summary>
internal abstract class ReportNotice : MenuDialog
{
    private const float Width = 1240;
    private const float Margin = 40;
    private const float ButtonHeight = 104;
    private const float ButtonGap = 30;

    private readonly Label status;
    private readonly Label copyLabel;

    protected ReportNotice(MenuUi menu, string name, Words words, Places places) : base(menu, name, A(Color.Black, 0.72f))
    {
        var panel = Center(Panel(Root, "Panel", "panel_solid").Rect, Width, places.Height);
        Line(Txt(panel, "Title", words.Title, 40, Ink, font: Heading, shadow: true), top: 30, height: 56);
        Line(Txt(panel, places.SummaryName, words.Summary, places.SummarySize, Gold2, font: Semi, shadow: true), places.SummaryTop,
            places.StatusTop - places.SummaryTop - 10);
        status = Txt(panel, "Status", words.Request, 28, Ink, font: Regular, shadow: true);
        Line(status, places.StatusTop, places.ButtonsTop - places.StatusTop - 30, margin: 60);
        Line(Txt(panel, "Hint", words.Hint, 22, Muted, font: Regular), places.ButtonsTop + 130, height: 56);

        List<Button> buttons = [GreenButton(panel, "Copy", "СКОПИРОВАТЬ ОТЧЁТ", 30, Copy)];
        buttons[0].Once = true;
        if (AndroidExitInfo.CanShare)
            buttons.Add(PillButton(panel, "Share", "ПОДЕЛИТЬСЯ", 30, Share));
        buttons.Add(PillButton(panel, "Close", Caps("KELVO_Close", "Закрыть"), 30, Back));
        copyLabel = buttons[0].Object.GetInChildren<Label>()!;
        Arrange(buttons, places.ButtonsTop);
    }

    protected string Status
    {
        set => status.Text = value;
    }

    protected string CopyCaption
    {
        set => copyLabel.Text = value;
    }

    protected abstract void Copy();

    protected abstract void Share();

    private static void Line(Label label, float top, float height, float margin = Margin) =>
        Pos(label.Rect, margin, top, Width - 2 * margin, height);

    private static void Arrange(List<Button> buttons, float top)
    {
        float width = buttons.Count > 2 ? 360 : 520;
        float left = (Width - buttons.Count * (width + ButtonGap) + ButtonGap) / 2;
        foreach (var (index, button) in buttons.Index())
            Pos(button.Rect, left + index * (width + ButtonGap), top, width, ButtonHeight);
    }

    protected sealed record Words(string Title, string Summary, string Request, string Hint);

    protected sealed record Places(
        float Height, string SummaryName, float SummarySize, float SummaryTop, float StatusTop, float ButtonsTop);
}
