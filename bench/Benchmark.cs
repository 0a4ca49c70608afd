namespace Kelvo.Bench;

/// <summary>Measures one budget. Benchmarks are found by themselves.</summary>
internal abstract class Benchmark
{
    /// <summary>The name on the command line.</summary>
    public abstract string Name { get; }

    /// <summary>One line: what is measured, its budget, and the options.</summary>
    public abstract string Summary { get; }

    public abstract void Run(CommandLine options);

    protected static void Figure(string name, double value, string unit) => Console.WriteLine($"{name}: {value:0.###} {unit}".TrimEnd());

    /// <summary>Runs the work that many times and prints its mean time, its 99th percentile and its garbage.</summary>
    protected static void Measure(string name, int runs, Action work)
    {
        double[] milliseconds = new double[runs];
        long allocatedBefore = GC.GetAllocatedBytesForCurrentThread();
        for (int run = 0; run < runs; run++)
        {
            double started = Clock.Milliseconds;
            work();
            milliseconds[run] = Clock.Milliseconds - started;
        }
        long allocated = GC.GetAllocatedBytesForCurrentThread() - allocatedBefore;

        Array.Sort(milliseconds);
        Figure($"{name}, mean", milliseconds.Average(), "ms");
        Figure($"{name}, 99th percentile", milliseconds[runs * 99 / 100], "ms");
        Figure($"{name}, garbage", allocated / (double)runs, "bytes");
    }

    /// <summary>
    /// Measures drawn frames. The processor times hardly depend on the machine's load: with a software rasteriser a frame takes about
    /// the time of the main thread, which handles the vertices, plus that of the others divided by the number of free cores.
    /// </summary>
    protected static void MeasureRate(string name, int frames, Action frame)
    {
        double started = Clock.Seconds;
        double ownBefore = Linux.ThreadMilliseconds;
        var allBefore = Environment.CpuUsage.TotalTime;
        Measure(name, frames, frame);
        double own = Linux.ThreadMilliseconds - ownBefore;
        Figure($"{name}, rate", frames / (Clock.Seconds - started), "frames/s");
        Figure($"{name}, main thread", own / frames, "ms");
        Figure($"{name}, other threads", ((Environment.CpuUsage.TotalTime - allBefore).TotalMilliseconds - own) / frames, "ms");
        Figure($"{name}, draws", RenderStats.Draws, "");
        Figure($"{name}, triangles", RenderStats.Triangles, "");
    }

    /// <summary>Runs the work until the just-in-time compiler has had the time to optimise it.</summary>
    protected static void WarmUp(Action work, double seconds = 1.5)
    {
        for (double end = Clock.Seconds + seconds; Clock.Seconds < end;)
            work();
    }
}
