namespace Kelvo.Sim;

/// <summary>A percentage that starts at 100 and falls in equal steps, four times at most.</summary>
public static class StepDecay
{
    private const int MaxSteps = 4;

    /// <param name="elapsed">Seconds since the start.</param>
    /// <param name="duration">Seconds in all.</param>
    /// <param name="rate">The number of steps into which the duration is divided.</param>
    public static float Pct(float elapsed, float duration, float rate) =>
        duration <= 0 || rate <= 0 ? 100 : 100 - 100 * Math.Min(MaxSteps, MathF.Floor(elapsed / (duration / rate))) / rate;
}
