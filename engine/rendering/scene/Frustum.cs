using System.Runtime.CompilerServices;

namespace Kelvo.Engine;

/// <summary>The six planes around what a projection sees, normals pointing inward: left, right, bottom, top, near, far.</summary>
public readonly struct Frustum
{
    private const int PlaneCount = 6;

    private readonly Planes planes;

    public Frustum(in Matrix4x4 viewProjection)
    {
        var columns = Matrix4x4.Transpose(viewProjection);
        for (int axis = 0; axis < 3; axis++)
        {
            planes[axis * 2] = Plane.Normalize(new Plane(columns.W + columns[axis]));
            planes[axis * 2 + 1] = Plane.Normalize(new Plane(columns.W - columns[axis]));
        }
    }

    /// <summary>False only when the box lies wholly outside one of the planes, by more than the margin.</summary>
    public bool Intersects(in Bounds box, float margin = 0)
    {
        var center = box.Center;
        var extents = box.Extents;
        foreach (var plane in planes)
        {
            if (Plane.DotCoordinate(plane, center) + Vector3.Dot(Vector3.Abs(plane.Normal), extents) < -margin)
                return false;
        }

        return true;
    }

    [InlineArray(PlaneCount)]
    private struct Planes
    {
        private Plane first;
    }
}
