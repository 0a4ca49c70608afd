/*
 * Describes areas of the board by a signed distance, negative inside, with tests for whether a
 * point is covered. A subclass hands its bounding box to the base constructor and supplies
 * Distance; Covers and DistanceWithin try the box first through IsNear and measure just the points
 * that pass. The box must therefore enclose the whole shape. Node arrays are kept without copying,
 * so changing one would leave Min and Max behind.
 */
namespace Kelvo.Content;

/// <summary>An area of the board.</summary>
public abstract class MapShape(MapPoint min, MapPoint max)
{
    public MapPoint Min { get; } = min;

    public MapPoint Max { get; } = max;

    /// <summary>The distance to the edge, negative inside.</summary>
    public abstract double Distance(MapPoint point);

    /// <summary>The distance to the edge, or <paramref name="reach"/> where it is farther than that.</summary>
    public double DistanceWithin(MapPoint point, double reach) => IsNear(point, reach) ? Math.Min(Distance(point), reach) : reach;

    /// <summary>
    /// A positive grown widens the shape and a negative one shrinks it: 64 admits a point 50
    /// outside, while -40 asks for one more than 40 inside. The comparison is strict, so here the
    /// edge itself stays out at 0.
    /// </summary>
    public virtual bool Covers(MapPoint point, double grown = 0) => IsNear(point, Math.Max(grown, 0)) && Distance(point) < grown;

    protected bool IsNear(MapPoint point, double reach) =>
        point.X >= Min.X - reach && point.X <= Max.X + reach && point.Y >= Min.Y - reach && point.Y <= Max.Y + reach;

    /// <summary>
    /// An empty array makes Min throw, so outlines and bands need at least one node.
    /// </summary>
    protected static MapPoint MinOf(LineNode[] nodes) => new(nodes.Min(n => n.At.X - n.HalfWidth), nodes.Min(n => n.At.Y - n.HalfWidth));

    protected static MapPoint MaxOf(LineNode[] nodes) => new(nodes.Max(n => n.At.X + n.HalfWidth), nodes.Max(n => n.At.Y + n.HalfWidth));
}

/// <summary>The inside of a closed line.</summary>
public sealed class OutlineShape(LineNode[] corners) : MapShape(MinOf(corners), MaxOf(corners))
{
    public LineNode[] Corners { get; } = corners;

    public override bool Covers(MapPoint point, double grown = 0) =>
        grown == 0 ? IsNear(point, 0) && IsInside(point) : base.Covers(point, grown);

    public override double Distance(MapPoint point)
    {
        double nearest = double.MaxValue;
        // The index before starts at the last corner, so the first round measures the edge that
        // closes the line.
        for (int i = 0, before = Corners.Length - 1; i < Corners.Length; before = i++)
            nearest = Math.Min(nearest, point.DistanceToSegment(Corners[before].At, Corners[i].At, out _));
        return IsInside(point) ? -nearest : nearest;
    }

    private bool IsInside(MapPoint point)
    {
        // Counts the edges that cross the point's height to its right; an odd number means inside.
        // Horizontal edges fail the first test, so b.Y - a.Y is not zero where it divides. For the
        // edge (10, 0) to (20, 10) and the point (12, 5) the crossing is at X 15 and counts.
        bool inside = false;
        for (int i = 0, before = Corners.Length - 1; i < Corners.Length; before = i++)
        {
            var a = Corners[before].At;
            var b = Corners[i].At;
            if (a.Y > point.Y != b.Y > point.Y && point.X < (b.X - a.X) * (point.Y - a.Y) / (b.Y - a.Y) + a.X)
                inside = !inside;
        }

        return inside;
    }
}

/// <summary>A strip along an open line, as wide as its nodes say.</summary>
public sealed class BandShape(LineNode[] nodes) : MapShape(MinOf(nodes), MaxOf(nodes))
{
    public LineNode[] Nodes { get; } = nodes;

    public BandShape(MapPoint from, MapPoint to, double halfWidth)
        : this([new LineNode(from, halfWidth), new LineNode(to, halfWidth)])
    {
    }

    public BandShape WithHalfWidth(double halfWidth) => new([.. Nodes.Select(node => node with { HalfWidth = halfWidth })]);

    public override double Distance(MapPoint point)
    {
        double nearest = double.MaxValue;
        for (int i = 1; i < Nodes.Length; i++)
        {
            var a = Nodes[i - 1];
            var b = Nodes[i];
            double distance = point.DistanceToSegment(a.At, b.At, out double along);
            // The half width changes evenly between two nodes: from 10 to 30 at along 0.25 it is
            // 15, so a point 20 from the line is 5 outside. It comes off before segments are
            // compared, because a wider one farther away may reach closer.
            nearest = Math.Min(nearest, distance - (a.HalfWidth + (b.HalfWidth - a.HalfWidth) * along));
        }

        return nearest;
    }
}

/// <summary>A filled circle.</summary>
public sealed class DiscShape(MapPoint centre, double radius)
    : MapShape(centre - new MapPoint(radius, radius), centre + new MapPoint(radius, radius))
{
    public override double Distance(MapPoint point) => point.DistanceTo(centre) - radius;
}

/// <summary>The strip between two circles, opened by mouths: each is a point that it faces and its half width.</summary>
public sealed class RingShape(MapPoint centre, double inner, double outer, LineNode[] mouths)
    : MapShape(centre - new MapPoint(outer, outer), centre + new MapPoint(outer, outer))
{
    public MapPoint Centre { get; } = centre;

    public double MiddleRadius { get; } = (inner + outer) / 2;

    public override double Distance(MapPoint point)
    {
        var offset = point - Centre;
        double distance = Math.Max(inner - offset.Length, offset.Length - outer);
        foreach (var mouth in mouths)
        {
            var ray = (mouth.At - Centre).Direction;
            // Without this test the opposite wall would open too. In a ring from 100 to 140 a
            // point at radius 120 starts at -20; with a mouth of half width 50 it becomes 40, so
            // outside, when 10 beside the ray, and -10 when 60 beside it.
            if (offset.Dot(ray) > 0)
                distance = Math.Max(distance, mouth.HalfWidth - Math.Abs(offset.Dot(ray.Left)));
        }

        return distance;
    }
}

/// <summary>A rectangle round the line between two points.</summary>
public sealed class BoxShape(MapPoint from, MapPoint to, double halfWidth)
    : MapShape(MinOf([new(from, halfWidth), new(to, halfWidth)]), MaxOf([new(from, halfWidth), new(to, halfWidth)]))
{
    private readonly MapPoint middle = (from + to) * 0.5;
    private readonly MapPoint direction = (to - from).Direction;
    private readonly double halfLength = from.DistanceTo(to) / 2;

    public override double Distance(MapPoint point)
    {
        double along = Math.Abs((point - middle).Dot(direction)) - halfLength;
        double beside = Math.Abs((point - middle).Dot(direction.Left)) - halfWidth;
        // Past a corner both values are positive and the distance runs to the corner itself: 3 and
        // 4 give 5. Elsewhere the larger one decides, so -10 and -5 give -5.
        return along > 0 && beside > 0 ? new MapPoint(along, beside).Length : Math.Max(along, beside);
    }
}

/// <summary>Another shape with a margin round it.</summary>
public sealed class GrownShape(MapShape shape, double margin)
    : MapShape(shape.Min - new MapPoint(margin, margin), shape.Max + new MapPoint(margin, margin))
{
    public override double Distance(MapPoint point) => shape.Distance(point) - margin;
}
