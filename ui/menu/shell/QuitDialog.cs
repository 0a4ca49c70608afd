using static Kelvo.Ui.MenuWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>Asks before the program ends.</summary>
internal sealed class QuitDialog : MenuDialog
{
    private const float OpeningScale = 0.95f;
    private const float Width = 860;
    private const float TextMargin = 40;
    private const float TextWidth = Width - 2 * TextMargin;
    private const float ButtonsY = 260;
    private const float ButtonWidth = 360;
    private const float ButtonHeight = 104;

    private readonly UiRect panel;

    public QuitDialog(MenuUi menu) : base(menu, "QuitConfirm", A(Color.Black, 0.67f))
    {
        OnClick(Root, Close).TintsWhenPressed = false;
        panel = Center(Panel(Root, "Panel", "panel_solid", raycast: true).Rect, Width, 400);
        panel.Add<ClickCatcher>();
        var title = Txt(panel, "Title", Caps("KELVO_ConfirmQuit", "Выход"), 40, Ink, font: Heading, shadow: true);
        Pos(title.Rect, TextMargin, 34, TextWidth, 56);
        var question = Txt(panel, "Message", L("KELVO_ConfirmQuitDesc", "Выйти из игры?"), 34, Ink, font: Regular, shadow: true);
        Pos(question.Rect, TextMargin, 112, TextWidth, 100);
        var quit = GreenButton(panel, "Quit", Caps("kelvo_quit_button", "ВЫЙТИ"), 34, static () => AppInfo.Quit());
        Pos(quit.Rect, 60, ButtonsY, ButtonWidth, ButtonHeight);
        var cancel = PillButton(panel, "Cancel", Caps("KELVO_Cancel", "Отмена"), 32, Close);
        Pos(cancel.Rect, 440, ButtonsY, ButtonWidth, ButtonHeight);
    }

    public override void Open()
    {
        base.Open();
        panel.SetScale(OpeningScale);
        MenuTween.Scale(panel, 1, OpenSeconds, Curve.EaseOut);
    }
}
