namespace Kelvo.Content;

/// <summary>A place on the board in game units, x east and y north. Double precision, so that every machine builds the same map.</summary>
public readonly record struct MapPoint(double X, double Y)
{
    public const double MetresPerUnit = 0.0254;

    public double Length => Math.Sqrt(X * X + Y * Y);

    public MapPoint Direction => this * (1 / Length);

    /// <summary>This vector turned a quarter to the left.</summary>
    public MapPoint Left => new(-Y, X);

    /// <summary>The compass heading of this vector: degrees clockwise from north.</summary>
    public float Yaw => (float)(Math.Atan2(X, Y) * 180 / Math.PI);

    /// <summary>True on the south-western half of the board.</summary>
    public bool IsLiving => X + Y < 0;

    public static MapPoint operator +(MapPoint a, MapPoint b) => new(a.X + b.X, a.Y + b.Y);

    public static MapPoint operator -(MapPoint a, MapPoint b) => new(a.X - b.X, a.Y - b.Y);

    public static MapPoint operator *(MapPoint a, double factor) => new(a.X * factor, a.Y * factor);

    public static MapPoint FromYaw(double degrees) => new(Math.Sin(degrees * Math.PI / 180), Math.Cos(degrees * Math.PI / 180));

    public double Dot(MapPoint other) => X * other.X + Y * other.Y;

    public double DistanceTo(MapPoint other) => (this - other).Length;

    /// <summary>The distance to a segment; <paramref name="along"/> tells where its nearest point lies, 0 at a and 1 at b.</summary>
    public double DistanceToSegment(MapPoint a, MapPoint b, out double along)
    {
        var side = b - a;
        double squared = side.Dot(side);
        along = squared > 0 ? Math.Clamp((this - a).Dot(side) / squared, 0, 1) : 0;
        return DistanceTo(a + side * along);
    }

    /// <summary>The world position in metres, at a height given in game units.</summary>
    public Vector3 ToWorld(double height) => new((float)(X * MetresPerUnit), (float)(height * MetresPerUnit), (float)(Y * MetresPerUnit));

    public override string ToString() => $"({X:0}, {Y:0})";
}
