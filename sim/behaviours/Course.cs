namespace Kelvo.Sim;

/// <summary>A straight level line from an origin, measured in game units.</summary>
public readonly record struct Course(Vector3 Origin, Vector3 Direction)
{
    public Quaternion Rotation => Maths.LookRotation(Direction);

    /// <summary>A quarter turn from the direction, as from +x to +z.</summary>
    public Vector3 Left => new(-Direction.Z, 0, Direction.X);

    /// <summary>The course from one point towards another; it has no direction when they coincide.</summary>
    public static Course Between(Vector3 from, Vector3 to) => new(from, (to - from).Flat().Normalized());

    /// <summary>The level distance of a point from the stretch between two others.</summary>
    public static float SegmentDistance(Vector3 point, Vector3 a, Vector3 b) =>
        Between(a, b).DistanceFrom(point, 0, KelvoUnits.Flat(a, b), out _);

    public Vector3 At(float distance) => Origin + Direction * KelvoUnits.U(distance);

    public float Along(Vector3 point) => Vector3.Dot(Offset(point), Direction);

    public float Across(Vector3 point) => Vector3.Cross(Offset(point), Direction).Length();

    /// <summary>The distance of a point from a stretch of the line, and how far along the line it comes nearest.</summary>
    public float DistanceFrom(Vector3 point, float from, float to, out float nearest)
    {
        nearest = Math.Clamp(Along(point), from, to);
        return KelvoUnits.Flat(point, At(nearest));
    }

    private Vector3 Offset(Vector3 point) => (point - Origin).Flat() * KelvoUnits.FromOstra;
}
