namespace Kelvo.Net;

/// <summary>The latest timing samples, in milliseconds.</summary>
public sealed class LatencyWindow(int capacity)
{
    private const double JitterSmoothing = 16;

    private readonly double[] ring = new double[capacity];
    private readonly double[] scratch = new double[capacity];

    public int Capacity => ring.Length;

    public int Count => (int)Math.Min(Total, Capacity);

    /// <summary>All samples since the last clearing, also those no longer held.</summary>
    public long Total { get; private set; }

    public double Last { get; private set; }

    /// <summary>The smoothed difference between one sample and the next.</summary>
    public double Jitter { get; private set; }

    public void Add(double value)
    {
        if (!double.IsFinite(value))
            return;

        if (Total > 0)
            Jitter += (Math.Abs(value - Last) - Jitter) / JitterSmoothing;
        ring[Total++ % Capacity] = value;
        Last = value;
    }

    /// <summary>Copies what was added since <see cref="Total"/> stood at <paramref name="since"/>, oldest first.</summary>
    public int CopySince(long since, double[] destination)
    {
        int count = (int)Math.Clamp(Total - since, 0, Math.Min(Count, destination.Length));
        for (int i = 0; i < count; i++)
            destination[i] = ring[(Total - count + i) % Capacity];
        return count;
    }

    public void Clear()
    {
        Total = 0;
        Last = 0;
        Jitter = 0;
    }

    public LatencySummary Summary()
    {
        if (Count == 0)
            return default;

        var sorted = scratch.AsSpan(0, Count);
        ring.AsSpan(0, Count).CopyTo(sorted);
        sorted.Sort();
        double sum = 0;
        double squares = 0;
        foreach (double sample in sorted)
        {
            sum += sample;
            squares += sample * sample;
        }

        double mean = sum / Count;
        return new LatencySummary
        {
            N = Count,
            Total = Total,
            Min = sorted[0],
            Max = sorted[^1],
            Mean = mean,
            P50 = Percentile(sorted, 0.5),
            P90 = Percentile(sorted, 0.9),
            P95 = Percentile(sorted, 0.95),
            P99 = Percentile(sorted, 0.99),
            StdDev = Math.Sqrt(Math.Max(0, squares / Count - mean * mean)),
            Jitter = Jitter,
        };
    }

    private static double Percentile(Span<double> sorted, double share) =>
        sorted[Math.Clamp((int)Math.Ceiling(sorted.Length * share) - 1, 0, sorted.Length - 1)];
}
