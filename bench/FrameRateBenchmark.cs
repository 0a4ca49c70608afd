namespace Kelvo.Bench;

/// <summary>Whole frames of a ten-hero fight with the time of the GPU, or of the software rasteriser that stands in for it.</summary>
internal sealed class FrameRateBenchmark : Benchmark
{
    private const float FightAt = 60;

    public override string Name => "rate";

    public override string Summary =>
        "frames per second in a fight at 1280 x 720 (budget: 15 on a software rasteriser); --quality low --frames 120";

    public override void Run(CommandLine options)
    {
        using var host = new GameHost(new HostOptions(1280, 720, Offscreen: true));
        var match = new WatchedMatch(seed: 1, player: 0);
        match.SkipUntil(FightAt);
        match.Show(options.Choice("quality", KelvoQualityLevel.Low)).LookAt(Vector3.Zero);
        match.World.Object.Add<StagedBrawl>();

        void Frame()
        {
            host.Step();
            Gpu.Finish();
        }

        Console.WriteLine($"device: {Gpu.Name}");
        WarmUp(Frame, 5);
        var frames = options.Number("frames", 120);
        var (started, processorTime) = (Clock.Seconds, Environment.CpuUsage.TotalTime);
        Measure("frame", frames, Frame);
        Figure("rate", frames / (Clock.Seconds - started), "frames/s");
        Figure("processor time of all threads", (Environment.CpuUsage.TotalTime - processorTime).TotalMilliseconds / frames, "ms/frame");
        Figure("triangles", RenderStats.Triangles, "");
    }
}
