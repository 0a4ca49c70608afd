using System.Text;

namespace Kelvo.Client.Tests;

public sealed class CrashReportTests : DeviceTest
{
    private const int Pid = 4321;
    private const int NativeCrash = 5;

    [Fact]
    public void A_run_that_was_killed_is_reported_with_its_last_lines_until_that_is_dismissed_and_a_clean_one_is_not()
    {
        Device.Services = new DeviceServices();
        KelvoCrashReport.Boot();
        KelvoCrashReport.Mark("последнее слово");
        string heartbeat = File.ReadAllText(CrashFile("alive"));
        Restart();
        Assert.False(KelvoCrashReport.Pending);

        KelvoCrashReport.Mark("перед самым концом");
        Restart(heartbeat);
        Assert.Equal("игра закрылась сама (причина неизвестна)", KelvoCrashReport.PendingSummary);
        Assert.Contains("перед самым концом", KelvoCrashReport.ReportText());
        Assert.DoesNotContain("последнее слово", KelvoCrashReport.ReportText());

        Restart();
        Assert.True(KelvoCrashReport.Pending);
        KelvoCrashReport.Dismiss();
        Assert.False(KelvoCrashReport.Pending);
    }

    [Theory]
    [InlineData("bg", 10, 0, 100, "")]
    [InlineData("fg", 16, 0, 100, "")]
    [InlineData("fg", 1, 0, 100, "")]
    [InlineData("bg", 1, 1, 100, "EXIT_SELF (вышла сама)")]
    [InlineData("bg", 3, 0, 100, "Android закрыл игру: не хватило памяти (PSS 700 МБ)")]
    [InlineData("bg", 3, 0, 400, "")]
    [InlineData("fg", 14, 0, 400, "игра закрылась сама (FREEZER)")]
    [InlineData("bg", 6, 0, 400, "игра зависла (ANR)")]
    public void The_record_of_the_previous_process_decides(string state, int reason, int status, int importance, string summary)
    {
        Phone.Exits.Add(new ExitRecord(Pid + 1, DateTimeOffset.Now, NativeCrash, 0, 100, 0, 0));
        Phone.Exits.Add(new ExitRecord(Pid, DateTimeOffset.Now, reason, status, importance, 700 << 10, 0));

        Restart($"state={state} pid={Pid} start=");

        Assert.Equal(summary, KelvoCrashReport.PendingSummary);
    }

    [Fact]
    public void A_native_crash_is_named_by_signal_and_library_and_a_damaged_record_keeps_its_strings()
    {
        byte[] Frame(string file) => Block(4, [8, 0x90, 0x01], Text(4, "run"), Text(6, file));
        byte[] thread = Block(2, [8, 7], Text(2, "main"), Frame("/lib/libc.so"), Frame("/app/libgame.so"));
        byte[] signal = Block(10, Text(2, "SIGSEGV"), Text(4, "MAPERR"), [64, 1, 72, 255, 1]);
        byte[] record = [48, 7, .. signal, .. Block(16, thread), .. Block(18, Block(2, [32, 6], Text(5, "tag"), Text(6, "oops \n")))];
        Phone.Exits.Add(new ExitRecord(Pid, DateTimeOffset.Now, NativeCrash, 0, 100, 0, 0, ReadTrace: () => record));

        var exit = AndroidExitInfo.Read(Pid);

        Assert.Equal("нативный вылет SIGSEGV (MAPERR) в libgame.so", exit.Summary);
        Assert.Contains("адрес 0xff\nУпавший поток 7 «main»:\n  #00 pc 0000000000000090  /lib/libc.so (run+0)\n", exit.Text);
        Assert.EndsWith("E/tag: oops\n", exit.Tombstone);
        Assert.StartsWith("(protobuf не разобран: конец данных)\nSIGSEGV", Tombstone.Format([.. signal, 48, 0x80]).Text);
    }

    [Fact]
    public void The_log_folds_repeats_thins_floods_and_keeps_its_last_lines_across_a_rotation()
    {
        KelvoCrashReport.Boot();
        for (int i = 0; i < 300; i++)
            KelvoCrashReport.Mark(new string('x', 1000));
        for (int i = 0; i < 10; i++)
            Log.Warning("одно и то же");
        Log.Info("не о сети");
        for (int i = 0; i < 200; i++)
            Log.Warning($"поток {i}");

        string written = DiagnosticFile.Read(CrashFile("session.log"));
        Assert.Contains("W одно и то же\n", written);
        Assert.Contains("(повтор ×9)", written);
        Assert.DoesNotContain("не о сети", written);
        Assert.InRange(written.Split("W поток").Length, 55, 100);
        Assert.True(File.Exists(CrashFile("session.old.log")));

        Log.Error("причина");
        Assert.Contains("E причина\n", KelvoCrashReport.BugReportText());
        Restart($"state=fg pid={Pid}");
        var parts = KelvoCrashReport.ReportParts();
        Assert.Contains("E причина\n", KelvoCrashReport.ReportText());
        Assert.Equal(KelvoCrashReport.ReportText(), string.Concat(parts));
        Assert.All(parts.SkipLast(1), part => Assert.True(part.Length <= 3900 && part.EndsWith('\n')));
    }

    [Fact]
    public void A_second_game_leaves_the_running_one_its_log()
    {
        using var first = FileLock.Take(CrashFile("alive"));
        File.WriteAllText(CrashFile("alive"), "state=fg pid=1");

        KelvoCrashReport.Boot();
        KelvoCrashReport.OnQuit();

        Assert.False(File.Exists(CrashFile("pending")));
        Assert.True(File.Exists(CrashFile("alive")));
    }

    /// <param name="heartbeat">What a run that does not end in good order leaves behind.</param>
    private static void Restart(string? heartbeat = null)
    {
        KelvoCrashReport.OnQuit();
        if (heartbeat is not null)
            AtomicFile.Write(CrashFile("alive"), heartbeat);
        KelvoCrashReport.Boot();
    }

    private static byte[] Text(int field, string text) => Block(field, Encoding.UTF8.GetBytes(text));

    private static byte[] Block(int field, params byte[][] parts)
    {
        byte[] body = [.. parts.SelectMany(part => part)];
        var bytes = new MemoryStream();
        using var writer = new BinaryWriter(bytes);
        writer.Write7BitEncodedInt(field << 3 | 2);
        writer.Write7BitEncodedInt(body.Length);
        writer.Write(body);
        return bytes.ToArray();
    }
}
