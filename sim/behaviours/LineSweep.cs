namespace Kelvo.Sim;

/// <summary>A head that travels along a course, one stretch in each step. Lengths are game units.</summary>
public sealed class LineSweep(Course course, float length, float speed)
{
    public Course Course => course;
    public float Length => length;

    /// <summary>Never 0, so the sweep always ends.</summary>
    public float Speed { get; } = MathF.Max(1, speed);

    /// <summary>Where on the course the latest stretch began.</summary>
    public float From { get; private set; }

    /// <summary>How far the head has come.</summary>
    public float To { get; private set; }

    public Vector3 Head => course.At(To);
    public bool Done => To >= length;

    public void Advance()
    {
        From = To;
        To = MathF.Min(length, To + Speed * SimTime.Dt);
    }

    /// <summary>Whether the latest stretch passes within reach of a point, and how far along the course it comes nearest.</summary>
    public bool Touches(Vector3 point, float reach, out float along) => course.DistanceFrom(point, From, To, out along) <= reach;

    /// <summary>Whether the latest stretch of a band that widens evenly over the whole length touches a unit's hull.</summary>
    public bool Touches(Unit unit, float startHalfWidth, float endHalfWidth) =>
        course.DistanceFrom(unit.Position, From, To, out float along)
        <= Maths.Lerp(startHalfWidth, endHalfWidth, along / MathF.Max(1, length)) + unit.HullRadius;
}
