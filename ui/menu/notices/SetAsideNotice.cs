using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>Says, once, which of the player's files were damaged and where they are now.</summary>
internal sealed class SetAsideNotice : MessageDialog
{
    public SetAsideNotice(MenuUi menu, IEnumerable<string> files)
        : base(menu, "SetAsideNotice", "ФАЙЛ ПОВРЕЖДЁН", Wording(files), messageHeight: 260) =>
        AddPillButton("Close", Caps("KELVO_Close", "Закрыть"), (Width - ButtonWidth) / 2, Close);

    private static string Wording(IEnumerable<string> files) =>
        $"Отложено: {string.Join(", ", files)}\nИгра начала с чистого листа. Чтобы вернуть прежнее, закройте игру, "
        + $"исправьте файл и уберите «{JsonFile.SetAsideExtension}» из имени.";
}
