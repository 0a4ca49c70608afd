using System.Diagnostics;
using System.Text.Json;

namespace Kelvo.Bench;

/// <summary>Plays many matches. A process holds one world at a time, so each job is a process of its own.</summary>
internal static class MatchSeries
{
    /// <summary>Makes the program a worker: it reads a plan from each line of its input and answers with the result.</summary>
    public const string WorkerOption = "worker";

    private const string ResultMark = "result ";

    public static List<MatchResult> Play(List<MatchPlan> all, int jobs)
    {
        var plans = new Queue<MatchPlan>(all);
        List<MatchResult> results = [];
        Task[] workers = [.. Enumerable.Range(0, Math.Clamp(jobs, 1, all.Count))
            .Select(_ => Task.Factory.StartNew(() => Employ(plans, results), TaskCreationOptions.LongRunning))];
        Task.WaitAll(workers);
        return [.. results.OrderBy(result => result.Plan.Seed)];
    }

    public static void Work(Func<MatchPlan, MatchResult> play)
    {
        while (Console.ReadLine() is { } line)
            Console.WriteLine(ResultMark + JsonSerializer.Serialize(play(JsonSerializer.Deserialize<MatchPlan>(line)!)));
    }

    private static void Employ(Queue<MatchPlan> plans, List<MatchResult> results)
    {
        using var worker = StartWorker();
        while (Next(plans) is { } plan)
        {
            int seed = plan.Seed;
            worker.StandardInput.WriteLine(JsonSerializer.Serialize(plan));
            var result = ReadResult(worker, seed);
            lock (results)
            {
                results.Add(result);
                Console.WriteLine($"seed {seed}: {result.Winner}, {result.Minutes:0.0} min, {result.Faults} faults, {result.Checksum:x8}");
            }
        }

        worker.StandardInput.Close();
        worker.WaitForExit();
    }

    private static MatchPlan? Next(Queue<MatchPlan> plans)
    {
        lock (plans)
        {
            return plans.TryDequeue(out var plan) ? plan : null;
        }
    }

    /// <summary>Starts this program again with the same arguments, whether it runs by itself or under the dotnet host.</summary>
    private static Process StartWorker()
    {
        string program = Environment.ProcessPath!;
        bool hosted = Path.GetFileNameWithoutExtension(program) == "dotnet";
        string[] arguments = [.. Environment.GetCommandLineArgs().Skip(hosted ? 0 : 1), $"--{WorkerOption}"];
        return Process.Start(new ProcessStartInfo(program, arguments) { RedirectStandardInput = true, RedirectStandardOutput = true })!;
    }

    private static MatchResult ReadResult(Process worker, int seed)
    {
        while (worker.StandardOutput.ReadLine() is { } line)
        {
            if (line.StartsWith(ResultMark, StringComparison.Ordinal))
                return JsonSerializer.Deserialize<MatchResult>(line[ResultMark.Length..])!;

            Console.WriteLine(line);
        }

        throw new InvalidOperationException($"The process that played seed {seed} ended without a result.");
    }
}
