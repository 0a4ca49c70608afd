namespace Kelvo.Engine;

public static partial class Shapes
{
    private const float DeepestPlateBevel = 0.35f;

    // Keeps the mitre of a needle-sharp corner from shooting across the plate.
    private const float SharpestMitre = 0.3f;

    /// <summary>
    /// An outline in the x-y plane, extruded along z, whose faces are smaller by the bevel. A <paramref name="sharp"/> plate has no rim,
    /// only an edge, like a blade.
    /// </summary>
    public static Shape Plate(ReadOnlySpan<Vector2> outline, float thickness, float bevel, bool sharp = false)
    {
        var edge = outline.ToArray();
        if (Enumerable.Range(0, edge.Length).Sum(i => Vector2.Cross(edge[i], edge[(i + 1) % edge.Length])) < 0)
            Array.Reverse(edge);

        int count = edge.Length;
        var face = Inset(edge, bevel);
        float rim = sharp ? 0 : thickness / 2 - Math.Min(bevel, DeepestPlateBevel * thickness);
        var shape = new Shape();
        foreach (var (loop, z) in new[] { (face, -thickness / 2), (edge, -rim), (edge, rim), (face, thickness / 2) })
            shape.Points.AddRange(loop.Select(point => new Vector3(point, z)));

        shape.AddBand(0, count, count, bevel: true);
        shape.AddBand(count, 2 * count, count);
        shape.AddBand(2 * count, 3 * count, count, bevel: true);
        foreach (var (a, b, c) in ClipEars(edge))
        {
            shape.AddTriangle(a, c, b);
            shape.AddTriangle(3 * count + a, 3 * count + b, 3 * count + c);
        }

        return shape;
    }

    private static Vector2[] Inset(Vector2[] loop, float distance)
    {
        static Vector2 Inward(Vector2 from, Vector2 to) => new Vector2(from.Y - to.Y, to.X - from.X).Normalized();

        return [.. loop.Select((point, i) =>
        {
            var before = Inward(loop[(i + loop.Length - 1) % loop.Length], point);
            var after = Inward(point, loop[(i + 1) % loop.Length]);
            return point + (before + after) * distance / Math.Max(1 + Vector2.Dot(before, after), SharpestMitre);
        })];
    }

    private static IEnumerable<(int A, int B, int C)> ClipEars(Vector2[] loop)
    {
        var left = Enumerable.Range(0, loop.Length).ToList();
        (int A, int B, int C) CornerAt(int i) => (left[(i + left.Count - 1) % left.Count], left[i], left[(i + 1) % left.Count]);
        bool LeftOf(int from, int to, int point) => Vector2.Cross(loop[to] - loop[from], loop[point] - loop[from]) > 0;
        bool IsEar((int A, int B, int C) t) =>
            LeftOf(t.A, t.B, t.C) && !left.Any(p => LeftOf(t.A, t.B, p) && LeftOf(t.B, t.C, p) && LeftOf(t.C, t.A, p));

        while (left.Count >= 3)
        {
            int ear = Enumerable.Range(0, left.Count).FirstOrDefault(i => IsEar(CornerAt(i)));
            yield return CornerAt(ear);
            left.RemoveAt(ear);
        }
    }
}
