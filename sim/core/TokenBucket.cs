namespace Kelvo.Sim;

/// <summary>A rate limit that allows bursts. It starts full at its first use.</summary>
public struct TokenBucket
{
    private double tokens;
    private double last;
    private bool started;

    /// <summary>Refills at <paramref name="rate"/> tokens per second, then takes <paramref name="cost"/> if that much is there.</summary>
    public bool Take(double rate, double capacity, double now, double cost = 1)
    {
        tokens = started ? Math.Min(capacity, tokens + Math.Max(0, (now - last) * rate)) : capacity;
        started = true;
        last = now;
        if (tokens < cost)
            return false;

        tokens -= cost;
        return true;
    }
}
