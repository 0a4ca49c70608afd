namespace Kelvo.Platform;

/// <summary>Frame time in seconds, scaled by <see cref="Scale"/> and unscaled.</summary>
public static class Time
{
    /// <summary>A longer frame counts as this long on the scaled clock, so that the game does not leap after a stall.</summary>
    public const float MaxDelta = 1f / 3f;

    private static double now;
    private static double unscaled;

    /// <summary>0 holds the game, above 1 speeds it up. Takes effect with the next frame.</summary>
    public static float Scale
    {
        get;
        set => field = value > 0f ? value : 0f;
    } = 1f;

    public static float Now => (float)now;

    /// <summary><see cref="Now"/> for what moves: after a day a float goes on in steps of half a frame.</summary>
    public static double Exact => now;

    public static float Delta { get; private set; }

    public static float Unscaled => (float)unscaled;

    public static float UnscaledDelta { get; private set; }

    /// <summary>Wall-clock time since the program started; unlike the others it also moves within a frame.</summary>
    public static float Real => (float)Clock.Seconds;

    public static int Frame { get; private set; }

    internal static void Advance(float unscaledDelta)
    {
        Frame++;
        UnscaledDelta = unscaledDelta;
        Delta = MathF.Min(unscaledDelta, MaxDelta) * Scale;
        unscaled += unscaledDelta;
        now += Delta;
    }
}
