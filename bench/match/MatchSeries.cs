using System.Diagnostics;
using System.Text.Json;

namespace Kelvo.Bench;

/// <summary>Plays many matches. A process holds one world at a time, so each job is a process of its own.</summary>
internal static class MatchSeries
{
    /// <summary>Makes the program a worker: it reads a plan from each line of its input and answers with the result.</summary>
    public const string WorkerOption = "worker";

    private const string ResultMark = "result ";

    public static List<T> Play<T>(List<MatchPlan> all, int jobs) where T : IMatchOutcome
    {
        var plans = new Queue<MatchPlan>(all);
        List<T> results = [];
        Task[] workers = [.. Enumerable.Range(0, Math.Clamp(jobs, 1, all.Count))
            .Select(_ => Task.Factory.StartNew(() => Employ(plans, results), TaskCreationOptions.LongRunning))];
        Task.WaitAll(workers);
        return [.. results.OrderBy(result => result.Plan.Seed)];
    }

    public static void Work<T>(Func<MatchPlan, T> play)
    {
        while (Console.ReadLine() is { } line)
            Console.WriteLine(ResultMark + JsonSerializer.Serialize(play(JsonSerializer.Deserialize<MatchPlan>(line)!)));
    }

    private static void Employ<T>(Queue<MatchPlan> plans, List<T> results) where T : IMatchOutcome
    {
        using var worker = StartWorker();
        while (Next(plans) is { } plan)
        {
            int seed = plan.Seed;
            worker.StandardInput.WriteLine(JsonSerializer.Serialize(plan));
            var result = ReadResult<T>(worker, seed);
            lock (results)
            {
                results.Add(result);
                Console.WriteLine($"seed {seed}: {result.Describe()}");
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

    private static T ReadResult<T>(Process worker, int seed)
    {
        while (worker.StandardOutput.ReadLine() is { } line)
        {
            if (line.StartsWith(ResultMark, StringComparison.Ordinal))
                return JsonSerializer.Deserialize<T>(line[ResultMark.Length..])!;

            Console.WriteLine(line);
        }

        throw new InvalidOperationException($"The process that played seed {seed} ended without a result.");
    }
}
