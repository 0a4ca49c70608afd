namespace Kelvo.Platform;

/// <summary>A half line; its direction has length 1.</summary>
public readonly struct Ray(Vector3 origin, Vector3 direction)
{
    public Vector3 Origin { get; } = origin;

    public Vector3 Direction { get; } = direction.Normalized();

    public Vector3 PointAt(float distance) => Origin + Direction * distance;

    /// <summary>Where the ray meets the horizontal plane at that height; false when it never does.</summary>
    public bool HitsHeight(float height, out Vector3 point)
    {
        float distance = (height - Origin.Y) / Direction.Y;
        bool hits = float.IsFinite(distance) && distance >= 0f;
        point = hits ? PointAt(distance) : default;
        return hits;
    }
}
