namespace Kelvo.Engine;

public static partial class Shapes
{
    private const int BoxCorners = 8;
    private const float WidestBevel = 0.49f;

    /// <summary>
    /// A bevelled box round the origin. Toward the top its section is scaled to <paramref name="taper"/> (x, z) and shifted along z by
    /// <paramref name="shear"/>. With <paramref name="random"/>, each corner is moved by up to <paramref name="jitter"/>, like natural
    /// stone.
    /// </summary>
    public static Shape Box(Vector3 size, float bevel, Vector2? taper = null, float shear = 0, Random? random = null, float jitter = 0)
    {
        var shape = new Shape();
        var inset = Vector3.Min(new Vector3(bevel), size * WidestBevel);
        for (int corner = 0; corner < BoxCorners; corner++)
        {
            var signs = new Vector3(corner & 1, corner >> 1 & 1, corner >> 2) * 2 - Vector3.One;
            var offset = random is null ? Vector3.Zero : Shape.RandomOffset(random, jitter);
            for (int axis = 0; axis < 3; axis++)
                shape.AddPoint((size / 2 - inset.WithElement(axis, 0)) * signs + offset);
        }

        AddBoxFacets(shape);
        return shape.Deform(point =>
        {
            float rise = size.Y == 0 ? 0 : point.Y / size.Y + 0.5f;
            var scale = Vector2.Lerp(Vector2.One, taper ?? Vector2.One, rise);
            return new Vector3(point.X * scale.X, point.Y, point.Z * scale.Y + shear * rise);
        });
    }

    // Each corner has one point on the face of each axis. Bit n of a corner's number tells its side on axis n.
    private static void AddBoxFacets(Shape shape)
    {
        static int Point(int corner, int axis) => corner * 3 + axis;

        for (int axis = 0; axis < 3; axis++)
        {
            int second = (axis + 1) % 3;
            int third = (axis + 2) % 3;
            int along = 1 << axis;
            int u = 1 << second;
            int v = 1 << third;
            shape.AddQuad(Point(0, axis), Point(v, axis), Point(u | v, axis), Point(u, axis));
            shape.AddQuad(Point(along, axis), Point(along | u, axis), Point(along | u | v, axis), Point(along | v, axis));
            foreach (int corner in (ReadOnlySpan<int>)[0, u, v, u | v])
            {
                var (from, to) = corner == u || corner == v ? (third, second) : (second, third);
                shape.AddQuad(Point(corner, from), Point(corner, to), Point(corner | along, to), Point(corner | along, from), bevel: true);
            }
        }

        for (int corner = 0; corner < BoxCorners; corner++)
        {
            bool turned = int.PopCount(corner) % 2 == 0;
            shape.AddTriangle(Point(corner, 0), Point(corner, turned ? 2 : 1), Point(corner, turned ? 1 : 2), bevel: true);
        }
    }
}
