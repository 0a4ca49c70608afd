using System.Diagnostics;
using Marvessa;

namespace Kelvo.Bench;

/// <summary>From the start of this process, through the program's own start-up and the menu, to a match that runs.</summary>
internal sealed class StartupBenchmark : Benchmark
{
    public override string Name => "startup";

    public override string Summary => "start of the program to the menu (budget 2 s) and to a running match (budget 6 s)";

    private static double SinceProcessStart => (DateTime.Now - Process.GetCurrentProcess().StartTime).TotalSeconds;

    public override void Run(CommandLine options)
    {
        using var host = new GameHost(new HostOptions(1280, 720, Offscreen: true));
        AppFlow.Boot(new LaunchOptions { Seed = 1 });
        host.Step();
        PrintTimes("menu");

        AppFlow.StartMatch(new MatchSetup { Team = Team.Radiant });
        while (LoadingScreen.Visible && !AppInfo.QuitRequested)
            host.Step();
        PrintTimes("running match");
        Figure("memory", Device.ResidentBytes >> 20, "MB");
        Figure("of which live objects", GC.GetTotalMemory(forceFullCollection: true) >> 20, "MB");
        Scenes.Clear(includeKept: true);
    }

    private static void PrintTimes(string stage)
    {
        Figure(stage, SinceProcessStart, "s");
        if (OperatingSystem.IsLinux())
            Figure($"{stage}, main thread", Linux.ThreadMilliseconds / 1000, "s");
        Figure($"{stage}, all threads", Environment.CpuUsage.TotalTime.TotalSeconds, "s");
        Figure($"{stage}, allocated", GC.GetTotalAllocatedBytes() >> 20, "MB");
    }
}
