namespace Kelvo.Sim;

/// <summary>Rolls a chance so that every failure makes the next attempt likelier: streaks are rare, the long-run rate is kept.</summary>
public sealed class Prd
{
    private const int BisectionSteps = 40;

    private static readonly Dictionary<int, float> increments = [];

    private float increment;
    private float chance = -1;
    private int attempt;

    public bool Roll(float chancePct)
    {
        if (chancePct <= 0)
            return false;

        if (MathF.Abs(chance - chancePct) >= 1e-6f * MathF.Max(MathF.Abs(chance), chancePct))
        {
            chance = chancePct;
            increment = CFor(chancePct / 100);
            attempt = 0;
        }

        attempt++;
        if (SimRandom.Value >= increment * attempt)
            return false;

        attempt = 0;
        return true;
    }

    /// <summary>The increment per attempt that gives the long-run success rate <paramref name="p"/>.</summary>
    public static float CFor(float p)
    {
        int key = (int)Math.Round((double)(p * 10000));
        if (increments.TryGetValue(key, out float known))
            return known;

        float low = 0;
        float high = p;
        for (int i = 0; i < BisectionSteps; i++)
        {
            float middle = (high + low) * 0.5f;
            if (PFromC(middle) > p)
                high = middle;
            else
                low = middle;
        }

        return increments[key] = (high + low) * 0.5f;
    }

    /// <summary>The long-run success rate of the increment <paramref name="c"/>.</summary>
    public static float PFromC(float c)
    {
        int attempts = (int)MathF.Ceiling(1 / c);
        double expectedAttempts = 0;
        double noSuccessYet = 1;
        for (int i = 1; i <= attempts; i++)
        {
            double success = Math.Min(1f, i * c);
            expectedAttempts += noSuccessYet * success * i;
            noSuccessYet *= 1 - success;
        }

        return (float)(1 / expectedAttempts);
    }

    // Nearly equal chances share a key, so a value kept from an earlier match could differ from a fresh one.
    [ClearAtWorldStart]
    private static void ForgetIncrements() => increments.Clear();
}
