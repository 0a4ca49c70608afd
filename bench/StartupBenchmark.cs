using System.Collections;
using System.Diagnostics;
using Marvessa;

namespace Kelvo.Bench;

/// <summary>From the start of this process, through the program's start-up and every page of the menu, into a match that runs.</summary>
internal sealed class StartupBenchmark : Benchmark
{
    private const float FrameTime = 1f / 20;

    // Drawing takes most of the time, so only some frames are drawn: in the menu enough of them to show every page.
    private const int MenuFramesPerDrawing = 15;
    private const int MatchFramesPerDrawing = 100;

    private GameHost host = null!;

    public override string Name => "startup";

    public override string Summary =>
        "start to the menu (budget 2 s), menu to a running match (4 s), and the memory in it (500 MB, 140 MB of them live objects); "
        + "--seconds 120 of the match, --rounds 1, --size 1600x900, --shots FOLDER";

    public override void Run(CommandLine options)
    {
        var launch = LaunchOptions.Parse(options, "seconds", "rounds", "shots") with { Seed = 1 };
        using var window = host = new GameHost(launch.Window with { Offscreen = true });
        AppInfo.DataFolder = Directory.CreateTempSubdirectory("kelvo-bench-").FullName;
        try
        {
            AppFlow.Boot(launch);
            host.Step();
            Gpu.Finish();
            PrintTimes("start to the menu", since: default);
            Console.WriteLine($"device: {Gpu.Name}");
            PlayRounds(options);
        }
        finally
        {
            Scenes.Clear(includeKept: true);
            Directory.Delete(AppInfo.DataFolder, recursive: true);
        }
    }

    private static void PrintTimes(string stage, Moment since)
    {
        var now = Moment.Now;
        Figure(stage, now.Seconds - since.Seconds, "s");
        if (OperatingSystem.IsLinux())
            Figure($"{stage}, main thread", now.MainThread - since.MainThread, "s");
        Figure($"{stage}, all threads", now.AllThreads - since.AllThreads, "s");
    }

    private static void PrintMemory(string stage)
    {
        Figure($"{stage}, resident", Device.ResidentBytes >> 20, "MB");
        Figure($"{stage}, live objects", GC.GetTotalMemory(forceFullCollection: true) >> 20, "MB");
    }

    private void PlayRounds(CommandLine options)
    {
        var album = new Album(host, options.Text("shots"));
        var player = new MenuPlayer(album, wantedHero: null);
        Follow(player.LookAround, album);
        for (int round = 0; round < options.Number("rounds", 1) && Log.ErrorCount == 0; round++)
        {
            album.Match = round;
            if (round > 0)
                GoBackToMenu();
            PrintMemory("menu");
            var leftMenu = Follow(player.StartMatch, album);
            WaitOutLoading();
            PrintTimes("menu to a running match", leftMenu);
            Play(options.Number("seconds", 120));
            PrintMemory("match");
            album.Take("match");
            album.Develop();
        }
    }

    /// <summary>Runs a script to its end, and returns the moment at which its last frame began.</summary>
    /// <param name="script">Made in here, so that no caller holds it, and the menu through it, while memory is measured.</param>
    private Moment Follow(Func<IEnumerator> script, Album album)
    {
        var runner = new SceneObject("Script").Add<ScriptRunner>();
        var routine = Routines.Start(runner, script());
        var lastFrame = Moment.Now;
        while (routine.IsRunning)
        {
            lastFrame = Moment.Now;
            Step(MenuFramesPerDrawing);
            album.Develop();
        }

        runner.Object.Destroy();
        return lastFrame;
    }

    private void WaitOutLoading()
    {
        while (LoadingScreen.Visible && !AppInfo.QuitRequested)
            host.Step();
        host.Step();
        Gpu.Finish();
    }

    private void Play(int seconds)
    {
        for (int frame = 0; frame * FrameTime < seconds; frame++)
            Step(MatchFramesPerDrawing);
    }

    private void GoBackToMenu()
    {
        AppFlow.OpenMenu();
        WaitOutLoading();
        Play(seconds: 3);
    }

    private void Step(int framesPerDrawing) => host.Step(FrameTime, draw: Time.Frame % framesPerDrawing == 0);

    /// <summary>Seconds since the start of the process: by the clock, and of processor time.</summary>
    private readonly record struct Moment(double Seconds, double MainThread, double AllThreads)
    {
        private static readonly DateTime ProcessStart = Process.GetCurrentProcess().StartTime;

        public static Moment Now =>
            new((DateTime.Now - ProcessStart).TotalSeconds, Linux.ThreadMilliseconds / 1000, Environment.CpuUsage.TotalTime.TotalSeconds);
    }

    private sealed class ScriptRunner : Component;
}
