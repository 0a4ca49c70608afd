using Kelvo.Net;

namespace Kelvo.Bench;

/// <summary>Plays whole matches of ten bots to a client behind the worst simulated network, and looks for what goes wrong there.</summary>
internal sealed class SoakBenchmark : Benchmark
{
    private const int NetworkLevel = 3;

    public override string Name => "soak";

    public override string Summary =>
        "bot matches watched over the simulated network, undrawn: no fault, no error, no effect or sound that is missing or never ends. "
        + "--matches N --seed N --jobs N --minutes N --steps N (to a frame of the client, 3)";

    public override void Run(CommandLine options)
    {
        if (options.Has(MatchSeries.WorkerOption))
        {
            MatchSeries.Work(plan => Play(plan, options.Number("minutes", 90f), options.Number("steps", 3)));
            return;
        }

        var seeds = Enumerable.Range(options.Number("seed", 1), options.Number("matches", 1));
        List<MatchPlan> plans = [.. seeds.Select(seed => new MatchPlan(seed, BotDifficulty.Hard, BotDifficulty.Hard))];
        var results = MatchSeries.Play<SoakResult>(plans, options.Number("jobs", 1));
        Figure("processor time a match", results.Average(result => result.ProcessorSeconds), "s");
        Figure("matches with findings", results.Count(result => result.Findings.Count > 0), "");
        foreach (var result in results)
            result.Findings.ForEach(finding => Log.Error($"Seed {result.Plan.Seed}: {finding}"));
    }

    private static SoakResult Play(MatchPlan plan, float minuteLimit, int stepsPerFrame)
    {
        var started = Environment.CpuUsage.TotalTime;
        using var watch = new SoakWatch();
        using var match = new HeadlessMatch(plan.Seed, plan.Radiant, plan.Dire);
        HeldIds.SetApart();
        Watch(MatchServer.Players[Math.Abs(plan.Seed % MatchServer.Players.Count)], plan.Seed);
        while (match.RunsAt(minuteLimit))
        {
            for (int step = 0; step < stepsPerFrame; step++)
                match.Step();
            FrameLoop.Run(stepsPerFrame * SimTime.Dt);
            watch.AfterFrame();
        }

        if (match.Faults > 0)
            watch.Findings.Add($"{match.Faults} faults in steps");
        double seconds = (Environment.CpuUsage.TotalTime - started).TotalSeconds;
        return new SoakResult(plan, match.Winner, match.Minutes, watch.Events, seconds, [.. watch.Findings]);
    }

    private static void Watch(MatchServer.Player seat, int seed)
    {
        NetTime.Source = static () => Time.Unscaled;
        var view = MatchView.Create();
        KelvoQuality.Apply(KelvoQualityLevel.High);

        // Without a camera no effect is drawn or put to sleep, and no sound is too far away.
        view.Rig.Cam.Enabled = false;

        var net = LoopbackNet.Create(LoopbackProfile.FromSetting(NetworkLevel)! with { Seed = seed });
        MatchServer.Rebind(seat, net.Link);
        MatchServer.PublishTo(seat);
        RemoteGame.Attach(net.Client);
        net.Prime();
        view.Attach(seat.Id, net.Client);
    }

    private sealed record SoakResult(MatchPlan Plan, Team Winner, float Minutes, int Events, double ProcessorSeconds, List<string> Findings)
        : IMatchOutcome
    {
        public string Describe() => $"{Winner}, {Minutes:0.0} min, {Events} events, {Findings.Count} findings, {ProcessorSeconds:0} s";
    }
}
