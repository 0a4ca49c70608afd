namespace Kelvo.Sim;

/// <summary>Where an area or a line spell would hit best.</summary>
public static class BotGeometry
{
    /// <summary>The ground distance from a point to a segment, in game units.</summary>
    public static float SegmentDistance(Vector3 point, Vector3 a, Vector3 b) =>
        KelvoUnits.Flat(point, Vector3.Lerp(a, b, Along(point, a, b)));

    /// <summary>How far along a segment, 0 to 1, its point nearest to a given one lies.</summary>
    public static float Along(Vector3 point, Vector3 a, Vector3 b)
    {
        var segment = (b - a).Flat();
        return segment.LengthSquared() > 1e-8f ? Maths.Clamp01(Vector3.Dot(point - a, segment) / segment.LengthSquared()) : 0;
    }

    /// <summary>The centre that covers most of the points, found by dropping the outlier again and again. Uses the list up.</summary>
    public static (Vector3 Point, int Count) Centroid(List<Vector3> points, float radius)
    {
        (Vector3 Point, int Count) best = default;
        while (points.Count > best.Count)
        {
            var mean = Vector3.Zero;
            foreach (var point in points)
                mean += point / points.Count;

            int covered = 0;
            int outlier = 0;
            for (int i = 0; i < points.Count; i++)
            {
                covered += KelvoUnits.Flat(points[i], mean) < radius ? 1 : 0;
                outlier = KelvoUnits.Flat(points[i], mean) >= KelvoUnits.Flat(points[outlier], mean) ? i : outlier;
            }

            best = covered > best.Count ? (mean, covered) : best;
            points.RemoveAt(outlier);
        }

        return best;
    }

    /// <summary>The direction of the line that passes near most of the points, found in the same way. Uses the list up.</summary>
    public static (Vector3 Direction, int Count) BestLine(Vector3 from, List<Vector3> points, float width)
    {
        (Vector3 Direction, int Count) best = default;
        while (points.Count > best.Count)
        {
            var sum = Vector3.Zero;
            foreach (var point in points)
                sum += Towards(point);

            if (sum.LengthSquared() < 1e-8f)
                break;

            var line = new Course(from, Vector3.Normalize(sum));
            int covered = 0;
            int outlier = 0;
            for (int i = 0; i < points.Count; i++)
            {
                covered += line.Across(points[i]) < width && line.Along(points[i]) >= 0 ? 1 : 0;
                if (Vector3.Dot(Towards(points[i]), line.Direction) < Vector3.Dot(Towards(points[outlier]), line.Direction))
                    outlier = i;
            }

            best = covered > best.Count ? (line.Direction, covered) : best;
            points.RemoveAt(outlier);
        }

        return best;

        Vector3 Towards(Vector3 point) => (point - from).Flat().Normalized();
    }
}
