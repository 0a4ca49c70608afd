namespace Kelvo.Sim;

/// <summary>
/// The geometry that all viewers of one radius share. Directions are reduced to buckets and distances to 16-bit words, so that
/// solving a viewer needs no trigonometry.
/// </summary>
internal sealed class SightCircle
{
    private const int MaxCached = 96;
    private const double StepsPerRadian = 360000;
    private const float HalfCellDiagonal = 0.70710677f;

    [SurvivesWorld]
    private static readonly Dictionary<float, SightCircle> circles = [];

    /// <summary>The circle's cells, row by row.</summary>
    public readonly Sight[] Cells;

    public readonly List<Row> Rows = [];

    /// <summary>The shades that each of <see cref="Cells"/> casts when it holds a cliff or wall, or a tree.</summary>
    public readonly (Shade Solid, Shade Tree)[] Shades;

    public readonly int Reach;

    private readonly long[] directions;
    private readonly float radiusSquared;

    private SightCircle(float radius)
    {
        Reach = ((int)((radius + radius + VisionMap.Cell - 1) / VisionMap.Cell) | 1) / 2;
        radiusSquared = radius / VisionMap.Cell * (radius / VisionMap.Cell);
        var span = Enumerable.Range(-Reach, 2 * Reach + 1);
        var inside = span.SelectMany(y => span.Where(x => x * x + y * y <= radiusSquared).Select(x => (X: x, Y: y))).ToArray();
        directions = [.. inside.Select(cell => Quantise(Angle(cell.X, cell.Y))).Distinct().Order()];
        Cells = Array.ConvertAll(inside, cell => new Sight(
            FirstAtOrAbove(Quantise(Angle(cell.X, cell.Y))), Word(cell.X * cell.X + cell.Y * cell.Y)));
        int cells = 0;
        foreach (var (y, width) in inside.CountBy(cell => cell.Y))
        {
            Rows.Add(new Row(y, cells + width / 2, width / 2));
            cells += width;
        }

        Shades = Array.ConvertAll(inside, cell => (
            cell == (0, 0) ? default : ShadeOf(cell.X, cell.Y, HalfCellDiagonal),
            ShadeOf(cell.X - 0.5f, cell.Y - 0.5f, VisionMap.TreeRadius / VisionMap.Cell)));
    }

    public int Buckets => directions.Length;

    public static SightCircle Of(float radius)
    {
        if (circles.TryGetValue(radius, out var circle))
            return circle;

        if (circles.Count > MaxCached)
            circles.Clear();
        return circles[radius] = new SightCircle(radius);
    }

    private static double Angle(double x, double y) => x switch
    {
        0 => y switch { > 0 => Math.PI / 2, < 0 => 3 * Math.PI / 2, _ => 5 * Math.PI / 4 },
        < 0 => Math.Atan(y / x) + Math.PI,
        _ => Math.Atan(y / x) + (y < 0 ? Math.Tau : 0),
    };

    private static long Quantise(double radians) => (long)Math.Round(radians * StepsPerRadian, MidpointRounding.AwayFromZero);

    private ushort Word(float distanceSquared) => (ushort)MathF.Min(distanceSquared / radiusSquared * ushort.MaxValue, ushort.MaxValue);

    private int FirstAtOrAbove(long direction)
    {
        int index = Array.BinarySearch(directions, direction);
        return index >= 0 ? index : ~index;
    }

    /// <summary>The shade of a disc of radius <paramref name="size"/> at (x, y), all in cells from the viewer.</summary>
    private Shade ShadeOf(float x, float y, float size)
    {
        double direction = Angle(x, y);
        float distance = MathF.Sqrt(x * x + y * y);
        double halfAngle = Math.Asin(MathF.Min(distance - 0.1f, size) / distance);
        long from = Quantise(direction - halfAngle);
        long to = Quantise(direction + halfAngle);
        if (from < 0)
            from = Quantise(direction + Math.Tau - halfAngle);
        else if (to / StepsPerRadian > Math.Tau)
            to = Quantise(direction - Math.Tau + halfAngle);

        int start = FirstAtOrAbove(from);
        int end = FirstAtOrAbove(to + 1);
        return new Shade(start % Buckets, to < from ? end + Buckets - start : Math.Max(0, end - start), Word(x * x + y * y));
    }

    /// <summary>A row of <see cref="Cells"/>: which of them is straight above or below the viewer, and how many lie to each side.</summary>
    public readonly record struct Row(int Y, int Middle, int HalfWidth);

    /// <summary>The direction bucket and the distance word of a cell, as seen from the viewer.</summary>
    public readonly record struct Sight(int Bucket, ushort Distance);

    /// <summary>A range of buckets, which may wrap around, that is hidden from a distance on.</summary>
    public readonly record struct Shade(int Start, int Count, ushort Distance);
}
