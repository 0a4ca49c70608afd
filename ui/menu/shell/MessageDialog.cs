using static Kelvo.Ui.MenuWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>A title and a few words over a row of buttons. A click beside it closes it.</summary>
internal abstract class MessageDialog : MenuDialog
{
    protected const float Width = 860;
    protected const float ButtonWidth = 360;

    private const float OpeningScale = 0.95f;
    private const float Margin = 40;
    private const float MessageTop = 112;
    private const float ButtonHeight = 104;

    private readonly UiRect panel;
    private readonly float buttonsTop;

    protected MessageDialog(MenuUi menu, string name, string title, string message, float messageHeight = 100)
        : base(menu, name, A(Color.Black, 0.67f))
    {
        OnClick(Root, Close).TintsWhenPressed = false;
        buttonsTop = MessageTop + messageHeight + 48;
        panel = Center(Panel(Root, "Panel", "panel_solid", raycast: true).Rect, Width, buttonsTop + ButtonHeight + 36);
        panel.Add<ClickCatcher>();
        Line(Txt(panel, "Title", title, 40, Ink, font: Heading, shadow: true), 34, 56);
        Line(Txt(panel, "Message", message, 34, Ink, font: Regular, shadow: true), MessageTop, messageHeight);
    }

    public override void Open()
    {
        base.Open();
        panel.SetScale(OpeningScale);
        MenuTween.Scale(panel, 1, OpenSeconds, Curve.EaseOut);
    }

    protected void AddGreenButton(string name, string title, float x, Action clicked) =>
        Place(GreenButton(panel, name, title, 34, clicked), x);

    protected void AddPillButton(string name, string title, float x, Action clicked) =>
        Place(PillButton(panel, name, title, 32, clicked), x);

    private static void Line(Label label, float top, float height) => Pos(label.Rect, Margin, top, Width - 2 * Margin, height);

    private void Place(Button button, float x) => Pos(button.Rect, x, buttonsTop, ButtonWidth, ButtonHeight);
}
