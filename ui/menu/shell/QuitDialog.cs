using static Kelvo.Ui.MenuWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>Asks before the program ends.</summary>
internal sealed class QuitDialog : MenuDialog
{
    private const float OpeningScale = 0.95f;

    private readonly UiRect panel;

    public QuitDialog(MenuUi menu) : base(menu, "QuitConfirm", A(Color.Black, 0.67f))
    {
        OnClick(Root, Close).TintsWhenPressed = false;
        panel = Center(Panel(Root, "Panel", "panel_solid", raycast: true).Rect, 860, 400);
        panel.Add<ClickCatcher>();
        Pos(Txt(panel, "Title", Caps("KELVO_ConfirmQuit", "Выход"), 40, Ink, font: Heading, shadow: true).Rect, 40, 34, 780, 56);
        string question = L("KELVO_ConfirmQuitDesc", "Выйти из игры?");
        Pos(Txt(panel, "Message", question, 34, Ink, font: Regular, shadow: true).Rect, 40, 112, 780, 100);
        Pos(GreenButton(panel, "Quit", Caps("kelvo_quit_button", "ВЫЙТИ"), 34, static () => AppInfo.Quit()).Rect, 60, 260, 360, 104);
        Pos(PillButton(panel, "Cancel", Caps("KELVO_Cancel", "Отмена"), 32, Close).Rect, 440, 260, 360, 104);
    }

    public override void Open()
    {
        base.Open();
        panel.SetScale(OpeningScale);
        MenuTween.Scale(panel, 1, OpenSeconds, Curve.EaseOut);
    }
}
