namespace Kelvo.Engine;

/// <summary>A smooth curve through keys (phase, value) that never overshoots them.</summary>
internal sealed class KeyCurve(Vector2[] keys)
{
    public float At(float phase)
    {
        int next = 0;
        while (next < keys.Length && keys[next].X <= phase)
            next++;

        if (next == 0 || next == keys.Length)
            return keys[next == 0 ? 0 : ^1].Y;

        var from = keys[next - 1];
        var to = keys[next];
        float span = to.X - from.X;
        float t = (phase - from.X) / span;
        float bend = span * t * (1 - t) * (Tangent(next - 1) * (1 - t) - Tangent(next) * t);
        return float.Lerp(from.Y, to.Y, t * t * (3 - 2 * t)) + bend;
    }

    /// <summary>The harmonic mean of the slopes on both sides; level at the ends and where the curve turns round.</summary>
    private float Tangent(int index)
    {
        if (index == 0 || index == keys.Length - 1)
            return 0;

        float before = Slope(index - 1);
        float after = Slope(index);
        return before * after > 0 ? 2 * before * after / (before + after) : 0;
    }

    private float Slope(int index) => (keys[index + 1].Y - keys[index].Y) / (keys[index + 1].X - keys[index].X);
}
