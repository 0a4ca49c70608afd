/*
 * Runs the benchmark as a small state machine on an object that outlives scene changes. Begin
 * creates it, OnStart saves the player's choices and starts the match, and OnFrame then moves
 * through the stages: wait for the player's hero, run the match fast up to the chosen second,
 * record. The run ends in Finish, with a report, or in Abort, with a reason. Both destroy the
 * object and then either quit the program, if a result file was given, or go back to the menu.
 * Whatever the ending, time must run at normal speed again and the saved choices must be restored.
 */
namespace Marvessa;

/// <summary>
/// Measures how well this machine runs a real match: it starts one, hurries it to the eighth minute and records half a minute of frames.
/// </summary>
public sealed class KelvoDeviceBench : Component
{
    /// <summary>
    /// In unscaled seconds. The limit serves twice: for the loading of the match, where passing it
    /// aborts, and for the effects' warm-up, where passing it just starts the recording.
    /// </summary>
    private const float StartTimeout = 180;

    private static KelvoDeviceBench? instance;

    private readonly string? resultFile;
    private readonly KelvoQualityLevel quality;
    private Stage stage;
    private BenchOverlay overlay = null!;
    private KelvoBenchSimStart simulationWatch = null!;
    private BenchRecording? recording;

    /// <summary>The player's own level of the simulated network and hero, until they have been put back.</summary>
    private (int Loop, string Hero)? saved;

    private float startedAt;
    /// <summary>
    /// Null until the match first reaches the second at which the recording may begin.
    /// </summary>
    private float? warmWaitFrom;

    private KelvoDeviceBench(string? resultFile, KelvoQualityLevel quality)
    {
        this.resultFile = resultFile;
        this.quality = quality;
    }

    private enum Stage
    {
        Starting,
        Skipping,
        Sampling,
    }

    /// <summary>Offers the benchmark to the menu.</summary>
    public static void Boot() => BenchReport.Run = static () => Begin();

    /// <param name="resultFile">For a run without a player: the report goes there and the program ends.</param>
    /// <param name="scenario">2 measures the lowest quality, 3 the highest, anything else the one between.</param>
    public static void Begin(string? resultFile = null, int scenario = 1)
    {
        // Only one benchmark runs at a time; a second call is ignored while the first one's
        // component exists.
        if (Exists(instance))
            return;

        var quality = scenario switch { 2 => KelvoQualityLevel.Low, 3 => KelvoQualityLevel.High, _ => KelvoQualityLevel.Medium };
        instance = new SceneObject(nameof(KelvoDeviceBench)).Add(new KelvoDeviceBench(resultFile, quality));
    }

    protected override void OnCreate()
    {
        Object.KeepAcrossScenes();
        simulationWatch = Object.Add<KelvoBenchSimStart>();
        Object.Add(new KelvoBenchSimEnd(simulationWatch));
    }

    protected override void OnStart()
    {
        // Has to be read before the next statement overwrites the loop level, or the player's own
        // value would be lost.
        saved = (Settings.GetInt(LoopbackNet.SettingKey), Settings.GetString(PlayChoices.HeroKey));
        Settings.SetInt(LoopbackNet.SettingKey, KelvoBench.LoopLevel);
        startedAt = Time.Unscaled;
        Log.Info("[Bench] замер производительности: старт" + (resultFile is null ? "" : " (Game Loop)"));
        overlay = new BenchOverlay(Object, () => Abort("отменён игроком"));
        AppFlow.StartMatch(KelvoBench.Setup());
    }

    protected override void OnFrame()
    {
        if (stage == Stage.Starting)
            AwaitMatch();
        else if (!Exists(GameBootstrap.Instance) || GameWorld.Instance is not { } world)
            Abort("матч закрыт");
        else if (stage == Stage.Skipping)
            Skip(Maths.Floor(world.MatchTime));
        else
            Sample(recording!);
    }

    /// <summary>
    /// Covers the runs that end before the hero appears. After an earlier restore this does
    /// nothing, so later changes by the player are not overwritten.
    /// </summary>
    protected override void OnDisable() => RestoreChoices();

    private void AwaitMatch()
    {
        if (GameBootstrap.Instance?.Player is { } player)
        {
            // The hero's presence shows that the match has started, so the borrowed settings can
            // go back now rather than at the end of the run.
            RestoreChoices();
            KelvoBench.OnMatchStarted(player, quality);
            overlay.CanCancel = resultFile is null;
            stage = Stage.Skipping;
        }
        else if (Time.Unscaled - startedAt > StartTimeout)
        {
            Abort("матч не загрузился");
        }
        else
        {
            overlay.Status = "Замер: загрузка матча…";
        }
    }

    private void Skip(int matchSeconds)
    {
        // At eightfold speed the 480 seconds take about one minute of real time, if the machine
        // keeps up.
        if (matchSeconds < KelvoBench.SkipTo)
        {
            Time.Scale = KelvoBench.FastScale;
            overlay.ShowSkipping(matchSeconds);
            return;
        }

        Time.Scale = 1;
        // Keeps the first moment of waiting; setting it each frame would let the time limit never
        // run out.
        warmWaitFrom ??= Time.Unscaled;
        if (BenchReport.WarmupBusy && Time.Unscaled - warmWaitFrom < StartTimeout)
        {
            overlay.Status = "Замер: догружаем эффекты матча…";
            return;
        }

        // Made only now, so that neither the hurried part nor the warm-up counts. The match runs
        // on during the warm-up, so matchSeconds can be greater than SkipTo. The first sample
        // follows in the next frame.
        recording = new BenchRecording(matchSeconds);
        stage = Stage.Sampling;
    }

    private void Sample(BenchRecording frames)
    {
        Time.Scale = 1;
        frames.Sample(simulationWatch.LastMs);
        overlay.ShowRecording((int)frames.Seconds);
        if (frames.Seconds >= KelvoBench.SampleSec)
            Finish(new BenchText(frames, unattended: resultFile is not null));
    }

    private void Finish(BenchText result)
    {
        string report = result.Report();
        Write(Path.Combine(AppInfo.DataFolder, $"benchmark_{DateTime.Now:yyyyMMdd_HHmm}.txt"), report, "файл отчёта");
        foreach (string line in report.Split('\n', StringSplitOptions.RemoveEmptyEntries))
            Log.Info("[Bench] " + line);

        Object.Destroy();
        if (resultFile is not null)
        {
            QuitWith(report, succeeded: true);
            return;
        }

        // Both are set before the return, so that they are already there when the menu opens.
        BenchReport.PendingSummary = result.Summary();
        BenchReport.PendingText = report;
        AppFlow.ReturnToMenu();
    }

    private void Abort(string reason)
    {
        Log.Warning("[Bench] замер отменён: " + reason);
        // A run can be aborted while it is being hurried, and the game would otherwise go on at
        // eightfold speed.
        Time.Scale = 1;
        Object.Destroy();
        if (resultFile is not null)
            QuitWith("Замер отменён: " + reason, succeeded: false);
        else if (Exists(GameBootstrap.Instance))
            AppFlow.ReturnToMenu();
    }

    private void QuitWith(string result, bool succeeded)
    {
        bool written = Write(resultFile!, result, "файл результатов Game Loop");
        // The exit code is 0 only for a completed run whose file was also written; an aborted run
        // gives 1 even if its reason was saved.
        AppInfo.Quit(succeeded && written ? 0 : 1);
    }

    private static bool Write(string path, string text, string what) =>
        DeviceQuery.Try($"[Bench] {what}: ", () => AtomicFile.Write(path, text));

    /// <summary>The start of a match reads the one and writes the other.</summary>
    private void RestoreChoices()
    {
        // Empty before OnStart and after the first restore, which makes repeated calls harmless.
        if (saved is not var (loop, hero))
            return;
        Settings.SetInt(LoopbackNet.SettingKey, loop);
        Settings.SetString(PlayChoices.HeroKey, hero);
        saved = null;
    }
}
