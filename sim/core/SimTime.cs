namespace Kelvo.Sim;

/// <summary>The simulation's clock: a step counter, and the seconds derived from it so that no error accumulates.</summary>
public static class SimTime
{
    public const int Rate = 30;
    public const float Dt = 1f / Rate;

    public static int Tick { get; private set; }

    public static float Now => Tick * Dt;

    public static void Reset() => Tick = 0;

    public static void Advance() => Tick++;
}
