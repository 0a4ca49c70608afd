using System.Text.RegularExpressions;

namespace Kelvo.Client;

/// <summary>
/// Keeps a log and a heartbeat of each run. A run that leaves its heartbeat behind while in the foreground has crashed, and the next
/// one prepares a report that the menu offers to the player.
/// </summary>
public static partial class KelvoCrashReport
{
    private const int MaxReport = 24000;
    private const int MessageChars = 3900;
    private const int LinesOfCrashedRun = 140;
    private const int LinesOfThisRun = 170;
    private const int LinesOfPreviousRun = 50;

    private static SessionLog? log;
    private static SessionPulse? pulse;
    private static IDisposable? ownership;
    private static bool inBackground;

    /// <summary>A crash waits to be shown to the player.</summary>
    public static bool Pending => log is not null && File.Exists(PendingFile);

    public static string PendingSummary => Pending ? DiagnosticFile.Read(PendingFile) : "";

    private static string Folder => Path.Combine(AppInfo.DataFolder, "crash");

    private static string AliveFile => Path.Combine(Folder, "alive");

    private static string ReportFile => Path.Combine(Folder, "report.txt");

    private static string PendingFile => Path.Combine(Folder, "pending");

    private static string DeviceLines =>
        $"Телефон: {Device.Model} · {Device.OperatingSystem} · ОЗУ {Device.MemoryMegabytes} МБ\nВидео: {Gpu.ApiName} {Gpu.Name}";

    /// <summary>Once, before the first scene. Only a program that draws has diagnostics.</summary>
    public static void Boot()
    {
        if (log is not null)
            return;

        try
        {
            Start();
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Stop();
            Log.Warning("KelvoCrashReport: не запустился: " + failure.Message);
        }
    }

    /// <summary>The run ends in good order.</summary>
    public static void OnQuit()
    {
        if (log is null)
            return;

        Mark("чистый выход");
        DiagnosticFile.Try(() => File.Delete(AliveFile));
        Stop();
    }

    public static void Mark(string text) => log?.Write("· " + text);

    public static void Dismiss() => DiagnosticFile.Try(() => File.Delete(PendingFile));

    public static string ReportText() => DiagnosticFile.Read(ReportFile);

    /// <summary>The report in pieces that fit a chat message, cut at the end of a line where that loses less than half of one.</summary>
    public static List<string> ReportParts()
    {
        List<string> parts = [];
        for (string rest = ReportText(); rest.Length > 0; rest = rest[parts[^1].Length..])
        {
            if (rest.Length <= MessageChars)
            {
                parts.Add(rest);
                continue;
            }

            int lineEnd = rest.LastIndexOf('\n', MessageChars - 1);
            parts.Add(rest[..(lineEnd > MessageChars / 2 ? lineEnd + 1 : MessageChars)]);
        }

        return parts;
    }

    public static string BugReportText()
    {
        string head =
            $"ЖУРНАЛ Marvessa {AppInfo.Version} · протокол {NetConfig.Protocol} · {DateTime.Now:dd.MM.yyyy HH:mm:ss}\n{DeviceLines}\n";
        if (log is null)
            return head + "\n(журнал не ведётся)\n";

        return Cut(head
            + "\n== Этот запуск (последние строки) ==\n" + log.TailOfThisRun(LinesOfThisRun)
            + "\n== Прошлый запуск (последние строки) ==\n" + log.TailOfPreviousRun(LinesOfPreviousRun));
    }

    internal static void Beat(string status)
    {
        log?.Write(status);
        WriteHeartbeat();
    }

    internal static void OnPause(bool paused)
    {
        inBackground = paused;
        Mark(paused ? "свёрнута" : "развёрнута");
        WriteHeartbeat();
    }

    private static void Start()
    {
        // A second game on this machine would take the first one's heartbeat for a crash, and its log away.
        ownership = FileLock.Take(AliveFile, patienceSeconds: 0);
        string? heartbeat = File.Exists(AliveFile) ? File.ReadAllText(AliveFile) : null;
        log = new SessionLog(Folder);
        log.Begin();
        if (heartbeat is not null)
            CheckPrevious(heartbeat, log);

        inBackground = false;
        WriteHeartbeat();
        Mark($"запуск {AppInfo.Version} · {Device.Model} · {Device.OperatingSystem} · ОЗУ {Device.MemoryMegabytes} МБ · "
            + $"видео {Gpu.ApiName} {Gpu.Name} ({Gpu.MemoryMegabytes} МБ) · {Device.Processor} ×{Device.ProcessorCount}");
        Log.Written += log.OnLog;
        AppDomain.CurrentDomain.UnhandledException += OnUnhandled;
        pulse = new SceneObject(nameof(KelvoCrashReport)).Add<SessionPulse>();
    }

    private static void Stop()
    {
        AppDomain.CurrentDomain.UnhandledException -= OnUnhandled;
        if (log is not null)
            Log.Written -= log.OnLog;
        if (Exists(pulse))
            pulse.Object.Destroy();
        log?.Dispose();
        log = null;
        ownership?.Dispose();
    }

    private static void OnUnhandled(object sender, UnhandledExceptionEventArgs crash) =>
        log?.OnLog(LogLevel.Error, $"{crash.ExceptionObject}");

    private static void WriteHeartbeat()
    {
        string state = inBackground ? "bg" : "fg";
        var now = DateTime.Now;
        string line =
            $"state={state} pid={AndroidExitInfo.MyPid()} start={now:dd.MM HH:mm:ss} scene={Scenes.ActiveName} last={now:HH:mm:ss}";
        if (log is not null)
            DiagnosticFile.Try(() => File.WriteAllText(AliveFile, line));
    }

    private static void CheckPrevious(string heartbeat, SessionLog logs)
    {
        var exit = AndroidExitInfo.Read(int.TryParse(PidPattern().Match(heartbeat).Groups[1].Value, out int pid) ? pid : 0);
        if (exit.IsBenign || !(exit.IsCrash || heartbeat.Contains("state=fg")))
            return;

        string report = $"ОТЧЁТ О ВЫЛЕТЕ Marvessa {AppInfo.Version}\n{DeviceLines} · {Gpu.Version}\n"
            + $"Прошлый запуск: {heartbeat.Replace('\n', ' ').Trim()}\n\n{exit.Text}"
            + "\n== Журнал игры (последние строки) ==\n" + logs.TailOfPreviousRun(LinesOfCrashedRun)
            + (exit.Tombstone is null ? "" : "\n== Tombstone (подробно) ==\n" + exit.Tombstone);
        string reason = exit.Summary.Length > 0 ? exit.Summary : "причина неизвестна";
        File.WriteAllText(ReportFile, Cut(report));
        File.WriteAllText(PendingFile, exit.IsCrash ? exit.Summary : $"игра закрылась сама ({reason})");
    }

    private static string Cut(string text) => text.Length > MaxReport ? text[..MaxReport] + "\n…(обрезано)" : text;

    [GeneratedRegex(@"pid=(\d+)")]
    private static partial Regex PidPattern();
}
