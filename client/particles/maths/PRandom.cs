namespace Kelvo.Client.Particles;

/// <summary>Random numbers without a generator: a key (who asks) and a salt (what for) always give the same value.</summary>
public static class PRandom
{
    /// <summary>Spreads the seeds of systems apart, so that their particle ids do not share keys.</summary>
    public const int SystemStride = 92821;

    /// <summary>Uniform in [0, 1).</summary>
    public static float Hash(int key, int salt)
    {
        uint h = ((uint)key * 0x9E3779B1) ^ ((uint)salt * 0x85EBCA77);
        h ^= h >> 15;
        h *= 0x2C1B3C6D;
        h ^= h >> 12;
        h *= 0x297A2D39;
        return (int)((h >> 8) ^ (h >> 23)) / 16777216f;
    }

    public static Vector3 Hash3(int key, int salt) => new(Hash(key, salt), Hash(key, salt + 1), Hash(key, salt + 2));

    /// <summary>The key of a value that a particle draws anew in every step.</summary>
    public static int StepKey(int seed, int particleId, int step) => seed + particleId * 7919 + step * 104729;

    public static Vector3 OnUnitSphere(int key, int salt)
    {
        float z = 2 * Hash(key, salt) - 1;
        float radius = MathF.Sqrt(MathF.Max(0, 1 - z * z));
        var (sin, cos) = MathF.SinCos(MathF.Tau * Hash(key, salt + 7));
        return new Vector3(radius * cos, radius * sin, z);
    }

    public static Vector3 InUnitSphere(int key, int salt) => OnUnitSphere(key, salt) * MathF.Cbrt(Hash(key, salt + 13));
}
