namespace Kelvo.Net;

/// <summary>How unevenly snapshots arrive and how many get lost in a row, and from that how many ticks a buffer needs.</summary>
internal sealed class ArrivalJitter
{
    private const int TransitWindow = 240;
    private const int MinSamples = 20;
    private const int GapWindow = 480;
    private const int GapMinCount = 2;
    private const int MaxGapRun = 6;

    /// <summary>The first arrivals fall into the loading of the match and say nothing about the network.</summary>
    private const int WarmupArrivals = 90;

    private const double Margin = 0.5;

    /// <summary>The lead rises by a tick with each arrival and falls until the next.</summary>
    private const double Sawtooth = 0.5;

    private readonly LatencyWindow transit = new(TransitWindow);
    private readonly byte[] gaps = new byte[GapWindow];
    private int arrivals;

    /// <summary>Notes a new newest snapshot: how late it is on the buffer's clock, and how many before it are missing, in ticks.</summary>
    public void Add(double lateness, int skipped)
    {
        if (++arrivals <= WarmupArrivals)
            return;

        transit.Add(lateness);
        gaps[arrivals % GapWindow] = (byte)Math.Clamp(skipped, 0, byte.MaxValue);
    }

    /// <summary>Null until enough is known.</summary>
    public double? WantedTicks()
    {
        if (transit.Count < MinSamples)
            return null;

        var spread = transit.Summary();
        return Math.Clamp(spread.P99 - spread.P50 + Margin + Sawtooth + UsualGap(), NetConfig.BufferTicksMin, NetConfig.BufferTicksMax);
    }

    public void Clear()
    {
        arrivals = 0;
        transit.Clear();
        Array.Clear(gaps);
    }

    private int UsualGap()
    {
        int run = 0;
        while (run < MaxGapRun && GapsLongerThan(run) >= GapMinCount)
            run++;
        return run;
    }

    private int GapsLongerThan(int ticks)
    {
        int count = 0;
        foreach (byte gap in gaps)
        {
            if (gap > ticks)
                count++;
        }

        return count;
    }
}
