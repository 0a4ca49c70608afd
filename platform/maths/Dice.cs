namespace Kelvo.Platform;

/// <summary>Random numbers for looks, sounds and menus. The simulation has its own seeded generator and never uses these.</summary>
public static class Dice
{
    /// <summary>From 0 to below 1.</summary>
    public static float Value => Random.Shared.NextSingle();

    /// <summary>Evenly spread within the ball of radius 1.</summary>
    public static Vector3 InBall
    {
        get
        {
            while (true)
            {
                var point = new Vector3(Value, Value, Value) * 2 - Vector3.One;
                if (point.LengthSquared() <= 1)
                    return point;
            }
        }
    }

    public static float Range(float min, float max) => min + (max - min) * Value;

    public static int Range(int min, int maxExclusive) => maxExclusive > min ? Random.Shared.Next(min, maxExclusive) : min;
}
