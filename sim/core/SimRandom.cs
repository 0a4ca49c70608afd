namespace Kelvo.Sim;

/// <summary>The simulation's only source of chance (xorshift), so that a match replays from its seed and its commands.</summary>
public static class SimRandom
{
    private const uint DefaultState = 0x92D68CA2;

    private static uint state = DefaultState;

    /// <summary>The seed of the running match; 0 when none runs in this process.</summary>
    public static int Origin { get; private set; }

    /// <summary>A draw from [0, 1).</summary>
    public static float Value => (Next() >> 8) * (1f / (1 << 24));

    public static void Seed(int seed)
    {
        Origin = seed;
        state = seed == 0 ? DefaultState : (uint)seed;
    }

    public static uint Next()
    {
        state ^= state << 13;
        state ^= state >> 17;
        state ^= state << 5;
        return state;
    }

    public static float Range(float min, float max) => (max - min) * Value + min;

    /// <summary>A draw from [min, max); an empty range gives <paramref name="min"/> without drawing.</summary>
    public static int Range(int min, int max)
    {
        int span = max - min;
        return span <= 0 ? min : min + (int)(Next() % (uint)span);
    }

    /// <summary>Takes a random entry out of a list that is not empty; the last one moves into its place.</summary>
    public static T Take<T>(List<T> list)
    {
        int index = Range(0, list.Count);
        var taken = list[index];
        list[index] = list[^1];
        list.RemoveAt(list.Count - 1);
        return taken;
    }

    public static void Shuffle<T>(List<T> list)
    {
        for (int count = list.Count; count >= 2; count--)
        {
            int drawn = Range(0, count);
            (list[drawn], list[count - 1]) = (list[count - 1], list[drawn]);
        }
    }
}
