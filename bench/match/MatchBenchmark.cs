/*
 * Plays headless matches between bots and reports either the speed of the steps or the results.
 * The options choose one of four ways: work as a worker of a series, play the same plan twice and
 * compare checksums, play a series of plans, or time a single match. Each match starts from a
 * MatchPlan of a seed and two difficulties, and its MatchObserver has to be told after each step.
 * PlayUntimed returns the observer's result, while PlayTimed measures and PrintOutcome prints.
 */
using System.Text.Json;

namespace Kelvo.Bench;

/// <summary>Plays whole matches of ten bots without a screen.</summary>
internal sealed class MatchBenchmark : Benchmark
{
    private const int SlowestShown = 3;

    public override string Name => "match";

    public override string Summary =>
        "ten bots, headless: at least 110 times real time, under 256 bytes a step. --seed N --minutes N "
        + "--difficulty|--radiant|--dire passive..unfair --idle-human (in a seat of Radiant) --trace FILE.csv (every hero each second) "
        + "--warm (plays it once before, so that no first use counts) "
        + "--twice (fails unless a second match in the process ends like the first); "
        + "the balance over a series: --matches N --jobs N --results FILE.json "
        + "--ladder N (so many more matches of each difficulty against the next, on alternating sides)";

    public override void Run(CommandLine options)
    {
        int seed = options.Number("seed", 1);
        // Tested first, so a worker stays a worker even if its command line also asks for a
        // series.
        if (options.Has(MatchSeries.WorkerOption))
        {
            MatchSeries.Work(next => PlayUntimed(next, options));
        }
        else if (options.Has("twice"))
        {
            PlayTwice(PlanOf(seed, options), options);
        }
        else if (options.Has("matches") || options.Has("ladder"))
        {
            Report(MatchSeries.Play<MatchResult>([.. PlanSeries(seed, options)], options.Number("jobs", 1)), options.Text("results"));
        }
        else
        {
            // This match is over and disposed before the timed one starts.
            if (options.Has("warm"))
                PlayUntimed(PlanOf(seed, options), options);

            // Declared before the observer and so disposed after it, which lets the observer
            // finish while its match still exists.
            using var match = Start(PlanOf(seed, options), options);
            using var observer = new MatchObserver(match, options.Text("trace"));
            PlayTimed(match, observer, MinuteLimit(options));
            PrintOutcome(match, observer);
        }
    }

    private static float MinuteLimit(CommandLine options) => options.Number("minutes", 60f);

    private static HeadlessMatch Start(MatchPlan plan, CommandLine options) =>
        new(plan.Seed, plan.Radiant, plan.Dire, options.Has("idle-human"));

    private static MatchPlan PlanOf(int seed, CommandLine options)
    {
        // The common difficulty is only the default for each side: --difficulty and --dire
        // together change Dire alone.
        var both = options.Choice("difficulty", BotDifficulty.Hard);
        return new MatchPlan(seed, options.Choice("radiant", both), options.Choice("dire", both));
    }

    private static IEnumerable<MatchPlan> PlanSeries(int seed, CommandLine options)
    {
        // Seeds run on through the whole series. From seed 1 with 2 matches and a ladder of 2, the
        // matches take 1 and 2, and the first rung takes 3 and 4.
        for (int i = 0; i < options.Number("matches", 0); i++)
            yield return PlanOf(seed++, options);

        // Each difficulty from Easy up meets the one just below it, which relies on the enum
        // values following one another. The stronger side is Radiant in even rounds and Dire in
        // odd ones, so an even count cancels the advantage of a side.
        for (var stronger = BotDifficulty.Easy; stronger <= BotDifficulty.Unfair; stronger++)
        {
            for (int i = 0; i < options.Number("ladder", 0); i++)
                yield return i % 2 == 0 ? new MatchPlan(seed++, stronger, stronger - 1) : new MatchPlan(seed++, stronger - 1, stronger);
        }
    }

    private static MatchResult PlayUntimed(MatchPlan plan, CommandLine options)
    {
        using var match = Start(plan, options);
        using var observer = new MatchObserver(match, traceFile: null);
        for (float limit = MinuteLimit(options); match.RunsAt(limit);)
        {
            match.Step();
            observer.AfterStep();
        }

        return observer.Result(plan);
    }

    private static void PlayTwice(MatchPlan plan, CommandLine options)
    {
        // Both matches have the same plan and the first is disposed before the second begins, so a
        // difference can only come from something that outlasted the first or is not governed by
        // the seed.
        var fresh = PlayUntimed(plan, options);
        var second = PlayUntimed(plan, options);
        Console.WriteLine($"checksums: {fresh.Checksum:x8}, {second.Checksum:x8} after {fresh.Minutes:0.0} min");
        if (fresh.Checksum != second.Checksum)
            Log.Error("The second match of the process played differently: some state outlives its world.");
    }

    /// <summary>Times the steps alone. The time before the horn is the warm-up.</summary>
    private static void PlayTimed(HeadlessMatch match, MatchObserver observer, float minutes)
    {
        match.Play(0);
        List<(double Milliseconds, float Minute)> steps = [];
        long allocated = 0;
        double busy = 0;
        // Runs at least one step, so the mean and the percentile below have something to work on
        // whatever the limit is.
        do
        {
            // The wall clock is read last before the step and first after it, which keeps the
            // other two readings out of the time.
            long bytes = GC.GetAllocatedBytesForCurrentThread();
            // Processor time of this thread, which does not grow while other processes hold the
            // core.
            double busyBefore = Linux.ThreadMilliseconds;
            double started = Clock.Milliseconds;
            match.Step();
            double took = Clock.Milliseconds - started;
            busy += Linux.ThreadMilliseconds - busyBefore;
            allocated += GC.GetAllocatedBytesForCurrentThread() - bytes;
            // Stored after the allocation count is closed, so that neither the growing list nor
            // the observer shows up as garbage of the step.
            steps.Add((took, match.Minutes));
            observer.AfterStep();
        }
        while (match.RunsAt(minutes));

        // Tuples sort by their first field, the milliseconds. The percentile and the slowest steps
        // below depend on this order.
        steps.Sort();
        double mean = steps.Average(step => step.Milliseconds);
        // A Dt of 0.03 s and a mean of 0.25 ms would give 30 / 0.25 = 120 times real time.
        Figure("speed", 1000 * SimTime.Dt / mean, "times real time");
        Figure("speed, not counting what other processes took", 1000 * SimTime.Dt * steps.Count / busy, "times real time");
        Figure("step, mean", mean, "ms");
        // For 5000 steps this is index 4950. The index stays below the count, even with a single
        // step.
        Figure("step, 99th percentile", steps[steps.Count * 99 / 100].Milliseconds, "ms");
        // The last three are the slowest, and Reverse shows the worst first.
        foreach (var (milliseconds, minute) in steps.TakeLast(SlowestShown).Reverse())
            Figure($"slow step at minute {minute:0.00}", milliseconds, "ms");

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

    private static void Report(List<MatchResult> results, string? resultsFile)
    {
        SeriesReport.Print(results);
        if (resultsFile is not null)
            File.WriteAllText(resultsFile, JsonSerializer.Serialize(results));

        // Takes the first faulty match in the order of the list and names its seed, with which it
        // can be played alone. The results are printed and written before this.
        if (results.Find(result => result.Faults > 0) is { } faulty)
            Log.Error($"Steps failed, first in the match of seed {faulty.Plan.Seed}.");
    }
}
