namespace Kelvo.Platform;

/// <summary>Scalar helpers on 32-bit floats. Angles are degrees unless the name says otherwise.</summary>
public static partial class Maths
{
    public const float Deg2Rad = MathF.PI / 180f;
    public const float Rad2Deg = 180f / MathF.PI;

    /// <summary>Unlike <see cref="Math.Clamp(float, float, float)"/> this does not throw on crossed limits.</summary>
    public static float Clamp(float value, float min, float max)
    {
        if (value < min)
            return min;
        return value > max ? max : value;
    }

    public static float Clamp01(float value) => Clamp(value, 0f, 1f);

    /// <summary><paramref name="t"/> is clamped to 0..1.</summary>
    public static float Lerp(float from, float to, float t) => LerpUnclamped(from, to, Clamp01(t));

    public static float LerpUnclamped(float from, float to, float t) => from + (to - from) * t;

    /// <summary>Where the value lies between the two, clamped to 0..1; 0 when they are equal.</summary>
    public static float InverseLerp(float from, float to, float value) => from == to ? 0f : Clamp01((value - from) / (to - from));

    /// <summary>Eases from one value to the other as <paramref name="t"/> goes from 0 to 1.</summary>
    public static float SmoothStep(float from, float to, float t)
    {
        t = Clamp01(t);
        return LerpUnclamped(from, to, t * t * (3f - 2f * t));
    }

    public static float MoveTowards(float current, float target, float maxStep)
    {
        if (MathF.Abs(target - current) <= maxStep)
            return target;
        return target > current ? current + maxStep : current - maxStep;
    }

    /// <summary>Wraps into 0..length, also from below.</summary>
    public static float Repeat(float value, float length) => Clamp(value - MathF.Floor(value / length) * length, 0f, length);

    /// <summary>The shortest turn between two angles, above -180 and up to 180.</summary>
    public static float DeltaAngle(float from, float to)
    {
        float delta = Repeat(to - from, 360f);
        return delta > 180f ? delta - 360f : delta;
    }

    public static float LerpAngle(float from, float to, float t) => from + DeltaAngle(from, to) * Clamp01(t);

    /// <summary>Halves go to the even neighbour.</summary>
    public static int RoundEven(float value) => (int)MathF.Round(value);

    /// <summary>Halves go away from zero.</summary>
    public static int RoundAway(float value) => (int)MathF.Round(value, MidpointRounding.AwayFromZero);

    public static int Floor(float value) => (int)MathF.Floor(value);

    public static int Ceil(float value) => (int)MathF.Ceiling(value);

    /// <summary>Smooth gradient noise in 0..1; one half at whole coordinates.</summary>
    public static float Perlin(float x, float y)
    {
        int cellX = Floor(x);
        int cellY = Floor(y);
        float inX = x - cellX;
        float inY = y - cellY;
        float below = SmoothStep(Slope(cellX, cellY, inX, inY), Slope(cellX + 1, cellY, inX - 1f, inY), inX);
        float above = SmoothStep(Slope(cellX, cellY + 1, inX, inY - 1f), Slope(cellX + 1, cellY + 1, inX - 1f, inY - 1f), inX);
        return Clamp01(0.5f + 0.5f * SmoothStep(below, above, inY));
    }

    private static float Slope(int cellX, int cellY, float dx, float dy)
    {
        uint hash = ((uint)cellX * 0x9E3779B1u) ^ ((uint)cellY * 0x85EBCA77u);
        hash = ((hash ^ (hash >> 15)) * 0x2C1B3C6Du) >> 16;
        return ((hash & 1) == 0 ? dx : -dx) + ((hash & 2) == 0 ? dy : -dy);
    }
}
