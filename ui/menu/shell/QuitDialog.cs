using static Kelvo.Ui.MenuWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>Asks before the program ends.</summary>
internal sealed class QuitDialog : MessageDialog
{
    public QuitDialog(MenuUi menu)
        : base(menu, "QuitConfirm", Caps("KELVO_ConfirmQuit", "Выход"), L("KELVO_ConfirmQuitDesc", "Выйти из игры?"))
    {
        AddGreenButton("Quit", Caps("kelvo_quit_button", "ВЫЙТИ"), 60, static () => AppInfo.Quit());
        AddPillButton("Cancel", Caps("KELVO_Cancel", "Отмена"), 440, Close);
    }
}
