namespace Kelvo.Engine;

public static partial class Shapes
{
    /// <summary>
    /// A closed tube along a smooth curve through the points, its radii spread evenly over the length. The section starts across x
    /// (z when the tube starts along x); its second axis is scaled by <paramref name="flatten"/>. The tone falls from 1 at the start to 0.
    /// </summary>
    public static Shape Tube(int sides, ReadOnlySpan<Vector3> points, ReadOnlySpan<float> radii, float flatten = 1, int stepsPerSpan = 3)
    {
        points = WithoutRepeats(points);
        var shape = new Shape();
        if (points.Length < 2)
            return shape;

        var path = Smooth(points, points.Length > 2 ? stepsPerSpan : 1);
        var across = MathF.Abs((path[1] - path[0]).Normalized().X) > 0.9f ? Vector3.UnitZ : Vector3.UnitX;
        for (int ring = 0; ring < path.Count; ring++)
        {
            float progress = (float)ring / (path.Count - 1);
            var tangent = (path[Math.Min(ring + 1, path.Count - 1)] - path[Math.Max(ring - 1, 0)]).Normalized();
            across = (across - tangent * Vector3.Dot(across, tangent)).Normalized();
            var second = Vector3.Cross(tangent, across) * flatten;
            for (int side = 0; side < sides; side++)
            {
                var turn = Around(side, sides);
                shape.AddPoint(path[ring] + (across * turn.Z + second * turn.X) * Spread(radii, progress));
                shape.Tones.Add(1 - progress);
            }
        }

        return CloseRings(shape, path.Count, sides);
    }

    private static Vector3[] WithoutRepeats(ReadOnlySpan<Vector3> points)
    {
        Vector3[] all = [.. points];
        return [.. all.Where((point, i) => i == 0 || point != all[i - 1])];
    }

    private static float Spread(ReadOnlySpan<float> values, float progress)
    {
        float place = progress * (values.Length - 1);
        int index = (int)place;
        return float.Lerp(values[index], values[Math.Min(index + 1, values.Length - 1)], place - index);
    }

    /// <summary>Catmull-Rom.</summary>
    private static List<Vector3> Smooth(ReadOnlySpan<Vector3> points, int steps)
    {
        var path = new List<Vector3>();
        for (int span = 0; span < points.Length - 1; span++)
        {
            var a = points[Math.Max(span - 1, 0)];
            var b = points[span];
            var c = points[span + 1];
            var d = points[Math.Min(span + 2, points.Length - 1)];
            for (int step = 0; step < steps; step++)
            {
                float t = (float)step / steps;
                path.Add(b + 0.5f * t * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a))));
            }
        }

        path.Add(points[^1]);
        return path;
    }
}
