namespace Kelvo.Ui.Tests;

public sealed class NoticeTests : MenuTest
{
    [Fact]
    public void A_long_crash_report_is_copied_part_by_part_and_comes_back_until_it_is_closed()
    {
        string[] parts = [.. "abc".Select(letter => new string(letter, 3000) + "\n")];
        string folder = Directory.CreateDirectory(Path.Combine(AppInfo.DataFolder, "crash")).FullName;
        File.WriteAllText(Path.Combine(folder, "report.txt"), string.Concat(parts));
        File.WriteAllText(Path.Combine(folder, "pending"), "");
        KelvoCrashReport.Boot();
        OpenMenu();
        Assert.Equal("причина неизвестна", TextOf("CrashNotice/Reason"));
        Assert.Equal(["Copy", "Close"], Shown<Button>(Find("CrashNotice")).Select(button => button.Rect.Name));

        foreach (var (copied, next) in ((int, int)[])[(1, 2), (2, 3), (3, 1), (1, 2)])
        {
            Tap("CrashNotice/Copy");
            Assert.Equal($"[часть {copied}/3]\n{parts[copied - 1]}", Input.Clipboard);
            Assert.Equal($"ЧАСТЬ {next} ИЗ 3", TextOf("CrashNotice/Copy"));
        }

        var copy = Reach.PointOn(Find("CrashNotice/Copy"));
        Input.PostClick(copy);
        Run(0.1f);
        Input.PostClick(copy);
        Run(0.6f);
        Assert.StartsWith("[часть 2/3]", Input.Clipboard);

        OpenMenu();
        Tap("CrashNotice/Close");
        OpenMenu();
        Assert.Null(Menu.Root.Find("CrashNotice"));
    }

    [Fact]
    public void The_result_of_the_benchmark_is_shown_once_even_if_it_is_never_closed()
    {
        BenchReport.PendingSummary = "60 кадров";
        BenchReport.PendingText = "весь отчёт";
        OpenMenu();
        Tap("BenchNotice/Copy");
        Assert.Equal(("60 кадров", "весь отчёт"), (TextOf("BenchNotice/Summary"), Input.Clipboard));

        OpenMenu();
        Assert.Null(Menu.Root.Find("BenchNotice"));
    }

    [Fact]
    public void A_damaged_history_is_put_aside_and_the_menu_says_so_once()
    {
        File.WriteAllText(MatchLog.FilePath, "[{");
        OpenMenu();
        Assert.Contains(MatchLog.FileName + JsonFile.SetAsideExtension, TextOf("SetAsideNotice/Message"));
        Tap("SetAsideNotice/Close");

        OpenMenu();
        Assert.Null(Menu.Root.Find("SetAsideNotice"));
    }

    [Fact]
    public void Without_a_share_sheet_the_log_goes_to_the_clipboard()
    {
        KelvoCrashReport.Boot();
        KelvoCrashReport.Mark("последнее слово");
        OpenMenu();
        Tap("Settings");
        string button = $"Версия {AppInfo.Version} · протокол {NetConfig.Protocol}/Btn";
        Tap(button);

        Assert.Contains("последнее слово", Input.Clipboard);
        Assert.Equal("СКОПИРОВАНО", TextOf(button));
    }
}
