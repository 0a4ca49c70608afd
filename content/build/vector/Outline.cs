using SkiaSharp;

namespace Kelvo.Content;

/// <summary>Closed polygons filled by the even-odd rule.</summary>
internal sealed class Outline(IEnumerable<Vector2[]> contours)
{
    private const float SamePoint = 0.01f;

    public IReadOnlyList<Vector2[]> Contours { get; } = [.. contours.Where(contour => contour.Length >= 3)];

    public IEnumerable<(Vector2 From, Vector2 To)> Edges =>
        Contours.SelectMany(contour => contour.Select((point, i) => (point, contour[(i + 1) % contour.Length])));

    public Rect Bounds => Contours.Count == 0 ? default : Rect.FromMinMax(Points.Aggregate(Vector2.Min), Points.Aggregate(Vector2.Max));

    private IEnumerable<Vector2> Points => Contours.SelectMany(contour => contour);

    /// <summary>Replaces every curve by chords, each of which turns by at most so many degrees.</summary>
    public static Outline Flatten(SKPath path, float degreesPerChord)
    {
        List<List<Vector2>> contours = [];
        var points = new SKPoint[4];
        using var verbs = path.CreateRawIterator();
        for (var verb = verbs.Next(points); verb != SKPathVerb.Done; verb = verbs.Next(points))
        {
            Vector2[] controls = [.. points.Select(point => new Vector2(point.X, point.Y))];
            if (verb == SKPathVerb.Move)
                contours.Add([controls[0]]);
            else if (verb == SKPathVerb.Line)
                contours[^1].Add(controls[1]);
            else if (verb == SKPathVerb.Cubic)
                contours[^1].AddRange(Chords(controls, 1, degreesPerChord));
            else if (verb != SKPathVerb.Close)
                contours[^1].AddRange(Chords(controls[..3], verb == SKPathVerb.Conic ? verbs.ConicWeight() : 1, degreesPerChord));
        }
        return new Outline(contours.Select(contour => WithoutRepeats(contour, SamePoint)));
    }

    /// <summary>A polygon with corners at equal angles, the first one straight up when not turned; y points down.</summary>
    public static Vector2[] Regular(Vector2 centre, int corners, Func<int, float> radius, float turn = 0) =>
        [.. Enumerable.Range(0, corners).Select(i => centre + radius(i) * Maths.Heading(turn - 90 + i * 360f / corners))];

    /// <summary>The signed angle in degrees from one direction to another.</summary>
    public static float Turn(Vector2 from, Vector2 to) => MathF.Atan2(Vector2.Cross(from, to), Vector2.Dot(from, to)) * Maths.Rad2Deg;

    public static float DistanceToEdge(Vector2 point, Vector2 from, Vector2 to)
    {
        var along = to - from;
        return Vector2.Distance(point, from + along * Maths.Clamp01(Vector2.Dot(point - from, along) / along.LengthSquared()));
    }

    /// <summary>Drops each corner that lies closer than a distance to the one kept before it.</summary>
    public static Vector2[] WithoutRepeats(IEnumerable<Vector2> contour, float distance)
    {
        List<Vector2> kept = [];
        foreach (var point in contour)
        {
            if (kept.Count == 0 || Vector2.Distance(kept[^1], point) >= distance)
                kept.Add(point);
        }
        if (kept.Count > 1 && Vector2.Distance(kept[^1], kept[0]) < distance)
            kept.RemoveAt(kept.Count - 1);
        return [.. kept];
    }

    public Outline Transformed(Matrix3x2 transform) =>
        new(Contours.Select(contour => Array.ConvertAll(contour, point => Vector2.Transform(point, transform))));

    /// <summary>Where the outline crosses a horizontal line, from left to right.</summary>
    public float[] Crossings(float y) =>
    [
        .. Edges.Where(edge => edge.From.Y > y != edge.To.Y > y)
            .Select(edge => edge.From.X + (edge.To.X - edge.From.X) * (y - edge.From.Y) / (edge.To.Y - edge.From.Y))
            .Order(),
    ];

    public bool Contains(Vector2 point) => Crossings(point.Y).Count(x => x < point.X) % 2 == 1;

    public SKPath ToPath()
    {
        using var builder = new SKPathBuilder { FillType = SKPathFillType.EvenOdd };
        foreach (var contour in Contours)
            builder.AddPoly(Array.ConvertAll(contour, point => new SKPoint(point.X, point.Y)), close: true);
        return builder.Detach();
    }

    /// <summary>Points along a quadratic (its middle control weighted) or cubic curve, without its start.</summary>
    private static IEnumerable<Vector2> Chords(Vector2[] p, float weight, float degreesPerChord)
    {
        float turn = Enumerable.Range(0, p.Length - 2).Sum(i => Math.Abs(Turn(p[i + 1] - p[i], p[i + 2] - p[i + 1])));
        int count = Math.Max(p.Length - 2, Maths.Ceil(turn / degreesPerChord));
        for (int i = 1; i <= count; i++)
        {
            float t = i / (float)count, s = 1 - t;
            yield return p.Length == 4
                ? s * s * s * p[0] + 3 * s * s * t * p[1] + 3 * s * t * t * p[2] + t * t * t * p[3]
                : (s * s * p[0] + 2 * weight * s * t * p[1] + t * t * p[2]) / (s * s + 2 * weight * s * t + t * t);
        }
    }
}
