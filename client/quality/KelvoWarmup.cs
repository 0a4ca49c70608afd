namespace Kelvo.Client;

/// <summary>Pays ahead for the first use of models, effects and sounds, a slice in each frame. It always comes to an end.</summary>
public static partial class KelvoWarmup
{
    /// <summary>Seconds of work in each frame behind the loading screen.</summary>
    public const float LoadingBudget = 0.05f;

    /// <summary>The same during play.</summary>
    public const float MatchBudget = 0.004f;

    /// <summary>So long without progress ends the warm-up.</summary>
    public const float StallSeconds = 30;

    public static bool OnLoadingScreen = true;

    private const float LongestCountedFrame = 0.25f;

    private static Runner? runner;
    private static Routine? routine;
    private static Action? pendingReady;
    private static bool done;
    private static float stall;

    /// <summary>There is nothing to warm in a process without graphics.</summary>
    public static bool Enabled => Gpu.Available;

    public static bool WillWarmOnLoading => Enabled && OnLoadingScreen && !done;

    public static bool Busy { get; private set; }

    public static bool LoadingBusy { get; private set; }

    public static float Progress { get; private set; }

    /// <summary>What is being warmed; empty when idle.</summary>
    public static string Step { get; private set; } = "";

    /// <summary>Once, at the start of the program.</summary>
    public static void Boot()
    {
        if (!Enabled)
            return;
        Scenes.Loaded += _ => Cancel();
        ClientWorld.Created += OnEntityCreated;
    }

    /// <summary>False when there will be no warm-up; <paramref name="ready"/> is not called then.</summary>
    public static bool BeginLoading(IEnumerable<string?> heroes, Action? ready)
    {
        if (!WillWarmOnLoading)
            return false;
        Begin(Warm(heroes.ToList(), LoadingBudget), ready);
        LoadingBusy = true;
        return true;
    }

    /// <summary>Runs some work under the watchdog. <paramref name="ready"/> is called when it ends, fails or stalls.</summary>
    public static void Begin(System.Collections.IEnumerator work, Action? ready)
    {
        if (!Exists(runner))
        {
            runner = new SceneObject(nameof(KelvoWarmup)).Add<Runner>();
            runner.Object.KeepAcrossScenes();
        }

        done = true;
        Busy = true;
        Progress = 0;
        stall = 0;
        pendingReady = ready;
        routine = Routines.Start(runner, work);
    }

    /// <summary>Drops a running warm-up without calling its callback, and allows the next scene one of its own.</summary>
    public static void Cancel()
    {
        pendingReady = null;
        Finish();
        done = false;
        Progress = 0;
    }

    private static void OnEntityCreated(ClientEntity entity)
    {
        if (!done && entity.IsHero && entity.Id == ClientWorld.LocalHero)
            Begin(Warm([], MatchBudget), null);
    }

    private static void Finish()
    {
        routine?.Stop();
        var ready = pendingReady;
        Step = "";
        Progress = 1;
        Busy = false;
        LoadingBusy = false;
        pendingReady = null;
        routine = null;
        ready?.Invoke();
    }

    /// <summary>Owns the routine, and ends the warm-up when that is over or stuck.</summary>
    private sealed class Runner : Component
    {
        protected override int FrameOrder => FrameOrders.WarmUp;

        protected override void OnLateFrame()
        {
            if (!Busy)
                return;
            stall += Math.Min(Time.UnscaledDelta, LongestCountedFrame);
            if (stall >= StallSeconds)
                Log.Error($"[Warmup] прогрев стоит {StallSeconds:0} с на «{Step}» — заканчиваю без него");
            if (stall >= StallSeconds || routine?.IsRunning != true)
                Finish();
        }
    }
}
