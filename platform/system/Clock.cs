using System.Diagnostics;

namespace Kelvo.Platform;

/// <summary>Monotonic clocks that any thread may read.</summary>
public static class Clock
{
    private static readonly long Origin = Stopwatch.GetTimestamp();

    public static double Seconds => (Stopwatch.GetTimestamp() - Origin) / (double)Stopwatch.Frequency;

    public static double Milliseconds => Seconds * 1000.0;

    /// <summary>The system's millisecond counter, for seeds.</summary>
    public static int TickCount => Environment.TickCount;
}
