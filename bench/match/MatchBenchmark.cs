namespace Kelvo.Bench;

/// <summary>Plays whole matches of ten bots without a screen.</summary>
internal sealed class MatchBenchmark : Benchmark
{
    private const int SlowestShown = 3;

    public override string Name => "match";

    public override string Summary =>
        "ten bots, headless: at least 25 times real time, under 2 KB a step. --seed N --minutes N --matches N "
        + "--difficulty|--radiant|--dire passive..unfair --trace FILE.csv (every hero each second, of the last match)";

    public override void Run(CommandLine options)
    {
        Log.ConsoleLevel = LogLevel.Warning;
        BotDifficulty both = options.Choice("difficulty", BotDifficulty.Hard);
        int firstSeed = options.Number("seed", 1);
        List<(Team Winner, float Minutes)> results = [];
        for (int seed = firstSeed; seed < firstSeed + options.Number("matches", 1); seed++)
        {
            using var match = new HeadlessMatch(seed, options.Choice("radiant", both), options.Choice("dire", both));
            using var observer = new MatchObserver(match, options.Text("trace"));
            Console.WriteLine($"seed: {seed}");
            Play(match, observer, options.Number("minutes", 60f));
            PrintOutcome(match, observer);
            results.Add((match.Winner, match.Minutes));
        }

        if (results.Count > 1)
        {
            PrintSeries(results);
        }
    }

    /// <summary>Times the steps alone. The time before the horn is the warm-up.</summary>
    private static void Play(HeadlessMatch match, MatchObserver observer, float minutes)
    {
        match.Play(0);
        List<(double Milliseconds, float Minute)> steps = [];
        long allocated = 0;
        do
        {
            long bytes = GC.GetAllocatedBytesForCurrentThread();
            double started = Clock.Milliseconds;
            match.Step();
            double took = Clock.Milliseconds - started;
            allocated += GC.GetAllocatedBytesForCurrentThread() - bytes;
            steps.Add((took, match.Minutes));
            observer.AfterStep();
        }
        while (match.RunsAt(minutes));

        steps.Sort();
        double mean = steps.Average(step => step.Milliseconds);
        Figure("speed", 1000 * SimTime.Dt / mean, "times real time");
        Figure("step, mean", mean, "ms");
        Figure("step, 99th percentile", steps[steps.Count * 99 / 100].Milliseconds, "ms");
        foreach (var (milliseconds, minute) in steps.TakeLast(SlowestShown).Reverse())
        {
            Figure($"slow step at minute {minute:0.00}", milliseconds, "ms");
        }

        Figure("garbage a step", allocated / (double)steps.Count, "bytes");
    }

    private static void PrintOutcome(HeadlessMatch match, MatchObserver observer)
    {
        Console.WriteLine($"winner: {match.Winner}");
        Figure("length", match.Minutes, "min");
        observer.Print();
        Figure("faults", match.Faults, "");
        Console.WriteLine($"checksum: {match.Checksum:x8}");
    }

    private static void PrintSeries(List<(Team Winner, float Minutes)> results)
    {
        foreach (Team side in (Team[])[Team.Radiant, Team.Dire, Team.None])
        {
            Figure(side == Team.None ? "undecided" : $"won by {side}", results.Count(result => result.Winner == side), "matches");
        }

        Figure("shortest", results.Min(result => result.Minutes), "min");
        Figure("mean length", results.Average(result => result.Minutes), "min");
        Figure("longest", results.Max(result => result.Minutes), "min");
    }
}
