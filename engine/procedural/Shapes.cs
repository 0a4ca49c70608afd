namespace Kelvo.Engine;

/// <summary>The vocabulary from which figures, buildings and plants are put together. y is up.</summary>
public static partial class Shapes
{
    private static readonly float[] CrystalFacetShades = [1.18f, 0.70f, 1.00f, 0.60f, 1.10f, 0.78f, 0.92f];

    /// <summary>
    /// A profile of (radius, height) pairs turned round the y axis, closed at both ends. The first ring goes up and down by
    /// <paramref name="jag"/>; <paramref name="radial"/> scales the radius of each side's points, for lobes and stars.
    /// </summary>
    public static Shape Lathe(
        int sides, ReadOnlySpan<Vector2> profile, float depthScale = 1, float jag = 0, Func<int, float>? radial = null)
    {
        var shape = new Shape();
        for (int ring = 0; ring < profile.Length; ring++)
        {
            float unevenness = ring == 0 ? jag : 0;
            for (int side = 0; side < sides; side++)
            {
                float lift = side % 2 == 0 ? unevenness : -unevenness;
                var outward = Around(side, sides) * profile[ring].X * (radial?.Invoke(side) ?? 1);
                shape.AddPoint(new Vector3(outward.X, profile[ring].Y + lift, outward.Z * depthScale));
            }
        }

        return CloseRings(shape, profile.Length, sides);
    }

    /// <summary>Stands on the origin, with a bevel round its top and no bottom.</summary>
    public static Shape Prism(int sides, float bottomRadius, float topRadius, float height, float bevel)
    {
        var shape = new Shape();
        foreach (var ring in (ReadOnlySpan<Vector2>)[new(bottomRadius, 0), new(topRadius, height - bevel), new(topRadius - bevel, height)])
            shape.Points.AddRange(Enumerable.Range(0, sides).Select(side => Around(side, sides) * ring.X + Vector3.UnitY * ring.Y));

        shape.AddBand(0, sides, sides);
        shape.AddBand(sides, 2 * sides, sides, bevel: true);
        shape.AddCap(2 * sides, sides, forward: true);
        return shape;
    }

    /// <summary>Round the origin.</summary>
    public static Shape Ball(float radius, int sides, float heightScale = 1, float depthScale = 1)
    {
        int steps = Math.Max(2, sides / 2);
        var profile = Enumerable.Range(0, steps + 1)
            .Select(step => MathF.SinCos(MathF.PI * step / steps))
            .Select(angle => new Vector2(MathF.Round(angle.Sin, 5), -angle.Cos * heightScale) * radius);
        return Lathe(sides, [.. profile], depthScale);
    }

    /// <summary>
    /// A double pyramid with its widest ring, <paramref name="belt"/> of the height above the lower tip, round the origin.
    /// </summary>
    public static Shape Gem(float radius, float height, int sides, float belt) =>
        Lathe(sides, [new(0, -belt * height), new(radius, 0), new(0, (1 - belt) * height)]);

    /// <summary>A gem whose facets are lighter and darker in turn.</summary>
    public static Shape Crystal(float radius, float height, int sides, float belt) =>
        Gem(radius, height, sides, belt).ShadeFacets(facet => CrystalFacetShades[facet % CrystalFacetShades.Length]);

    /// <summary>A torus round the y axis.</summary>
    public static Shape Ring(float radius, float thickness, int segments, int sides, float heightScale = 1)
    {
        var shape = new Shape();
        for (int side = 0; side < sides; side++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * side / sides);
            var lift = Vector3.UnitY * thickness * sin * heightScale;
            shape.Points.AddRange(Enumerable.Range(0, segments).Select(segment =>
                Around(segment, segments) * (radius + thickness * cos) + lift));
        }

        for (int side = 0; side < sides; side++)
            shape.AddBand(side * segments, (side + 1) % sides * segments, segments);

        return shape;
    }

    /// <summary>A ball of 20 triangles, four times as many with each subdivision.</summary>
    public static Shape Icosphere(float radius, int subdivisions)
    {
        const int Sides = 5;
        var shape = new Shape();
        for (int i = 0; i < 2 * Sides; i++)
            shape.AddPoint(Vector3.Normalize(Around(i, 2 * Sides) + Vector3.UnitY * (i % 2 == 0 ? -0.5f : 0.5f)));

        int bottom = shape.AddPoint(-Vector3.UnitY);
        int top = shape.AddPoint(Vector3.UnitY);
        for (int low = 0; low < 2 * Sides; low += 2)
        {
            int high = low + 1;
            int nextLow = (low + 2) % (2 * Sides);
            int nextHigh = (low + 3) % (2 * Sides);
            shape.AddTriangle(bottom, nextLow, low);
            shape.AddTriangle(low, nextLow, high);
            shape.AddTriangle(high, nextLow, nextHigh);
            shape.AddTriangle(high, nextHigh, top);
        }

        for (int i = 0; i < subdivisions; i++)
            SubdivideOnSphere(shape);

        return shape.Deform(point => point * radius);
    }

    private static Vector3 Around(int side, int sides)
    {
        var (sin, cos) = MathF.SinCos((side + 0.5f) * MathF.Tau / sides);
        return new Vector3(sin, 0, cos);
    }

    private static Shape CloseRings(Shape shape, int rings, int sides)
    {
        for (int ring = 1; ring < rings; ring++)
            shape.AddBand((ring - 1) * sides, ring * sides, sides);

        shape.AddCap(0, sides, forward: false);
        shape.AddCap((rings - 1) * sides, sides, forward: true);
        return shape.FaceOutward();
    }

    private static void SubdivideOnSphere(Shape shape)
    {
        var middles = new Dictionary<(int, int), int>();
        var coarse = shape.Facets.ToArray();
        shape.Facets.Clear();
        foreach (var (a, b, c, _, _) in coarse)
        {
            int ab = Middle(a, b);
            int bc = Middle(b, c);
            int ca = Middle(c, a);
            shape.Facets.AddRange(new Facet(a, ab, ca), new Facet(b, bc, ab), new Facet(c, ca, bc), new Facet(ab, bc, ca));
        }

        int Middle(int a, int b) => middles.TryGetValue((b, a), out int known)
            ? known
            : middles[(a, b)] = shape.AddPoint(Vector3.Normalize(shape.Points[a] + shape.Points[b]));
    }
}
