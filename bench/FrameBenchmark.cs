using System.Runtime.InteropServices;

namespace Kelvo.Bench;

/// <summary>
/// The client's frame while ten heroes fight: views, animation, fog, effects, bars and the HUD, without the simulation's step.
/// </summary>
internal sealed class FrameBenchmark : Benchmark
{
    private const float FightAt = 60;
    private const int WarmUpFrames = 3600;

    public override string Name => "frame";

    public override string Summary => "a client frame in a ten-hero fight (budget: 4 ms, 400 draws); --quality, --seed, --frames";

    public override void Run(CommandLine options)
    {
        // Makes Mesa accept every call and draw nothing, or a software rasteriser's work would count as the game's.
        if (OperatingSystem.IsLinux() && SetEnvironment("GALLIUM_NOOP\0"u8.ToArray(), "1\0"u8.ToArray(), overwrite: 1) != 0)
            Console.Error.WriteLine("The time for issuing the draws may include rasterising them.");

        using var host = new GameHost(new HostOptions(1920, 1080, Offscreen: true));
        var match = new WatchedMatch(options.Number("seed", 1), player: 0);
        match.SkipUntil(FightAt);
        match.World.Manual = true;
        match.World.Object.Add<StagedBrawl>();
        var rig = match.Show(options.Choice("quality", KelvoQualityLevel.High));
        MobileHud.Create(GameClient.Hero, rig);
        UnitTemplates.Preload(KelvoWarmup.UnitsFor([.. MatchServer.Players.Select(player => player.Hero!.Def.Name)]));

        Play(host, match.World, WarmUpFrames);
        var frames = Play(host, match.World, options.Number("frames", 1800));
        var times = frames.Select(frame => frame.Update + frame.Render).Order().ToList();
        Figure("frame, mean", times.Average(), "ms");
        Figure("frame, median", times[times.Count / 2], "ms");
        Figure("frame, 99th percentile", times[times.Count * 99 / 100], "ms");
        Figure("of which updating, mean", frames.Average(frame => frame.Update), "ms");
        Figure("draws, mean", frames.Average(frame => frame.Draws), "");
        Figure("draws, most", frames.Max(frame => frame.Draws), "");
        Figure("garbage, mean", frames.Average(frame => frame.Garbage), "bytes");
        Figure("frames without garbage", 100.0 * frames.Count(frame => frame.Garbage == 0) / frames.Count, "%");
    }

    [DllImport("libc", EntryPoint = "setenv")]
    private static extern int SetEnvironment(byte[] name, byte[] value, int overwrite);

    private static List<Frame> Play(GameHost host, GameWorld world, int count)
    {
        List<Frame> frames = new(count);
        for (int i = 0; i < count; i++)
        {
            if (i % 2 == 0)
                world.Step();

            long before = GC.GetAllocatedBytesForCurrentThread();
            host.Step();
            long garbage = GC.GetAllocatedBytesForCurrentThread() - before;
            frames.Add(new Frame(host.UpdateMilliseconds, host.RenderMilliseconds, RenderStats.Draws, garbage));
        }

        return frames;
    }

    private readonly record struct Frame(double Update, double Render, int Draws, long Garbage);
}
