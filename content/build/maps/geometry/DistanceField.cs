namespace Kelvo.Content;

/// <summary>The distance to an area at every point of a grid: negative inside, and limited to a reach in both directions.</summary>
public sealed class DistanceField
{
    private const int Block = 8;

    private readonly MapGrid grid;
    private readonly float reach;

    /// <summary>Starts with an area that covers nothing, or everything.</summary>
    public DistanceField(MapGrid grid, float reach, bool inside = false)
    {
        this.grid = grid;
        this.reach = reach;
        Values = new Field<float>(grid.Points);
        Array.Fill(Values.Values, inside ? -reach : reach);
    }

    public Field<float> Values { get; }

    public static DistanceField Of(MapGrid grid, float reach, IEnumerable<MapShape> shapes)
    {
        var field = new DistanceField(grid, reach);
        foreach (var shape in shapes)
            field.Unite(shape);
        return field;
    }

    public float At(MapPoint point) => Values.Sample((point.X - grid.Origin) / grid.CellSize, (point.Y - grid.Origin) / grid.CellSize);

    /// <summary>The direction in which the distance grows.</summary>
    public MapPoint Outward(MapPoint point)
    {
        var east = new MapPoint(grid.CellSize, 0);
        var north = new MapPoint(0, grid.CellSize);
        var slope = new MapPoint(At(point + east) - At(point - east), At(point + north) - At(point - north));
        return slope.Length > 0 ? slope.Direction : east.Direction;
    }

    public DistanceField Copy()
    {
        var copy = new DistanceField(grid, reach);
        Values.Values.CopyTo(copy.Values.Values, 0);
        return copy;
    }

    public void Unite(MapShape shape) => Combine(shape, Math.Min);

    /// <summary>Adds a shape whose distance is first changed by a function that never makes it smaller outside.</summary>
    public void Unite(MapShape shape, Func<double, double> adjust) => Combine(shape, (old, distance) => Math.Min(old, adjust(distance)));

    /// <summary>Moves the edge outward by a margin that differs from place to place.</summary>
    public void Grow(Func<MapPoint, double> margin)
    {
        foreach (var (i, j) in Values.Positions())
            Values[i, j] -= (float)margin(grid.Point(i, j));
    }

    public void Subtract(MapShape shape) => Combine(shape, (old, distance) => Math.Max(old, -distance));

    /// <summary>Works block by block, and measures single points only in blocks that the shape's edge comes near.</summary>
    private void Combine(MapShape shape, Func<double, double, double> combine)
    {
        var margin = new MapPoint(reach, reach);
        var first = grid.CellOf(shape.Min - margin);
        var last = grid.CellOf(shape.Max + margin);
        int lastI = Math.Min(last.I + 1, grid.Cells);
        int lastJ = Math.Min(last.J + 1, grid.Cells);
        for (int bottom = Math.Max(first.J, 0); bottom <= lastJ; bottom += Block)
        {
            for (int left = Math.Max(first.I, 0); left <= lastI; left += Block)
            {
                double middle = shape.Distance(grid.Point(left + Block / 2, bottom + Block / 2));
                bool isFar = Math.Abs(middle) > reach + Block * grid.CellSize;
                for (int j = bottom; j < bottom + Block && j <= lastJ; j++)
                {
                    for (int i = left; i < left + Block && i <= lastI; i++)
                        Values[i, j] =
                            (float)Math.Clamp(combine(Values[i, j], isFar ? middle : shape.Distance(grid.Point(i, j))), -reach, reach);
                }
            }
        }
    }
}
