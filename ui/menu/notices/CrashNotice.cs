namespace Kelvo.Ui;

/// <summary>Says that the last run crashed. It comes back with every menu until it is closed.</summary>
internal sealed class CrashNotice(MenuUi menu) : ReportNotice(menu, "CrashNotice", Wording(), Layout)
{
    private static readonly Places Layout = new(Height: 600, "Reason", SummarySize: 28, SummaryTop: 96, StatusTop: 176, ButtonsTop: 380);

    private List<string>? parts;
    private int nextPart;

    public override void Back()
    {
        KelvoCrashReport.Dismiss();
        Close();
    }

    /// <summary>A report may be longer than a chat message, so each press copies its next part.</summary>
    protected override void Copy()
    {
        parts ??= KelvoCrashReport.ReportParts();
        if (parts.Count == 0)
        {
            Status = "Отчёт пуст.";
        }
        else if (parts.Count == 1)
        {
            Input.SetClipboard(parts[0]);
            Status = "Скопировано! Открой мессенджер, вставь в сообщение и отправь.";
            CopyCaption = "СКОПИРОВАТЬ ЕЩЁ";
        }
        else
        {
            int number = nextPart + 1;
            Input.SetClipboard($"[часть {number}/{parts.Count}]\n{parts[nextPart]}");
            nextPart = number % parts.Count;
            Status = $"Скопирована часть {number} из {parts.Count}. Вставь её в мессенджер и отправь, потом вернись и нажми ещё раз.";
            CopyCaption = $"ЧАСТЬ {nextPart + 1} ИЗ {parts.Count}";
        }
    }

    protected override void Share()
    {
        if (AndroidExitInfo.Share("Отчёт о вылете Marvessa", KelvoCrashReport.ReportText()))
            Status = "Выбери мессенджер и отправь. Потом можно нажать «Закрыть».";
    }

    private static Words Wording() => new(
        "ИГРА ВЫЛЕТЕЛА В ПРОШЛЫЙ РАЗ",
        KelvoCrashReport.PendingSummary is { Length: > 0 } reason ? reason : "причина неизвестна",
        AndroidExitInfo.CanShare
            ? "Помоги найти причину: нажми «Поделиться» и отправь отчёт в мессенджере. Или «Скопировать» — и вставь в сообщение."
            : "Помоги найти причину: нажми «Скопировать отчёт» и вставь его в сообщение в мессенджере.",
        Device.IsMobile
            ? "Отчёт: устройство, причина сбоя и последние строки журнала игры. Личных данных в нём нет."
            : "Отчёт: компьютер и последние строки журнала игры. Личных данных в нём нет.");
}
