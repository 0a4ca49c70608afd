namespace Kelvo.Bench;

/// <summary>The client's frame while ten heroes fight: views, animation, fog, effects and bars, apart from the simulation's own step.</summary>
internal sealed class FrameBenchmark : Benchmark
{
    private const float FightAt = 60;
    private const int FramesPerRound = 360;
    private const int WarmUpRounds = 6;

    public override string Name => "frame";

    public override string Summary => "a client frame in a ten-hero fight (budget: 4 ms, 400 draws); --quality, --seed, --rounds";

    public override void Run(CommandLine options)
    {
        // A small picture keeps a software rasteriser's share out of the time for issuing the draws.
        using var host = new GameHost(new HostOptions(160, 90, Offscreen: true));
        var match = new WatchedMatch(options.Number("seed", 1), player: 0);
        match.SkipUntil(FightAt);
        match.World.Manual = true;
        match.Show(options.Choice("quality", KelvoQualityLevel.High)).LookAt(Vector3.Zero);

        Fight(host, match, WarmUpRounds);
        var frames = Fight(host, match, options.Number("rounds", 4));
        var drawn = frames.FindAll(frame => frame.Draws > 0);
        Figure("update, mean", frames.Average(frame => frame.Update), "ms");
        Figure("update, 99th percentile", frames.Select(frame => frame.Update).Order().ElementAt(frames.Count * 99 / 100), "ms");
        Figure("issuing the draws, median", drawn.Select(frame => frame.Render).Order().ElementAt(drawn.Count / 2), "ms");
        Figure("draws, mean", drawn.Average(frame => frame.Draws), "");
        Figure("draws, most", drawn.Max(frame => frame.Draws), "");
        Figure("garbage, mean", frames.Average(frame => frame.Garbage), "bytes");
        Figure("frames without garbage", 100.0 * frames.Count(frame => frame.Garbage == 0) / frames.Count, "%");
    }

    private static List<Frame> Fight(GameHost host, WatchedMatch match, int rounds)
    {
        const int drawEvery = 45;
        List<Frame> frames = new(rounds * FramesPerRound);
        for (int i = 0; i < rounds * FramesPerRound; i++)
        {
            if (i % FramesPerRound == 0)
                match.StageBrawl();
            if (i % 2 == 0)
                match.World.Step();

            bool draw = i % drawEvery == 0;
            long before = GC.GetAllocatedBytesForCurrentThread();
            host.Step(draw: draw);
            long garbage = GC.GetAllocatedBytesForCurrentThread() - before;
            frames.Add(new Frame(host.UpdateMilliseconds, host.RenderMilliseconds, draw ? RenderStats.Draws : 0, garbage));
        }

        return frames;
    }

    private readonly record struct Frame(double Update, double Render, int Draws, long Garbage);
}
