/*
 * Runs the benchmark that the first argument names. Without a match it lists them and returns 2,
 * or 0 if no argument was given.
 */
using Kelvo.Bench;

Benchmark[] benchmarks = [.. TypeScan.Instances<Benchmark>(typeof(Benchmark).Assembly)];
if (benchmarks.FirstOrDefault(benchmark => benchmark.Name == args.FirstOrDefault()) is not { } chosen)
{
    foreach (var benchmark in benchmarks)
        Console.WriteLine($"{benchmark.Name,-10} {benchmark.Summary}");
    return args.Length == 0 ? 0 : 2;
}

Log.ConsoleLevel = LogLevel.Warning;
chosen.Run(new CommandLine(args[1..]));
return Log.ErrorCount == 0 ? 0 : 1;
