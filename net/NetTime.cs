namespace Kelvo.Net;

/// <summary>The network layer's only clock: monotonic seconds, readable from any thread.</summary>
public static class NetTime
{
    /// <summary>Replaces the clock where a match runs faster than real time, which would trip the rate limits.</summary>
    public static Func<double>? Source { get; set; }

    public static double Now => Source?.Invoke() ?? Clock.Seconds;
}
