namespace Kelvo.Ui;

/// <summary>Shows the result of the device benchmark.</summary>
internal sealed class BenchNotice(MenuUi menu, string summary, string report) : ReportNotice(menu, "BenchNotice", Wording(summary), Layout)
{
    private static readonly Places Layout = new(Height: 560, "Summary", SummarySize: 30, SummaryTop: 100, StatusTop: 200, ButtonsTop: 350);

    protected override void Copy()
    {
        Input.SetClipboard(report);
        Status = "Скопировано — вставь в сообщение.";
    }

    protected override void Share()
    {
        if (BenchReport.Share("Замер производительности Marvessa", report))
            Status = "Выбери мессенджер и отправь.";
    }

    private static Words Wording(string summary) => new(
        "ЗАМЕР ПРОИЗВОДИТЕЛЬНОСТИ",
        summary,
        BenchReport.CanShare
            ? "Отправь отчёт в мессенджере: «Поделиться». Или «Скопировать» — и вставь в сообщение."
            : "Нажми «Скопировать отчёт» и вставь его в сообщение.",
        Device.IsMobile
            ? "Отчёт: устройство, кадры, CPU и GPU, память и нагрев. Личных данных в нём нет."
            : "Отчёт: компьютер, кадры, CPU и GPU, память. Личных данных в нём нет.");
}
