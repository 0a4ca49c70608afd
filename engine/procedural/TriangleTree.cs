using System.Runtime.CompilerServices;

namespace Kelvo.Engine;

internal readonly record struct Triangle(Vector3 A, Vector3 B, Vector3 C)
{
    public Vector3 Center => (A + B + C) / 3;

    /// <summary>The distance at which a ray hits either side, or infinity.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public float Cast(Vector3 origin, Vector3 direction)
    {
        var ab = B - A;
        var ac = C - A;
        var fromA = origin - A;
        var across = Vector3.Cross(direction, ac);
        float scale = 1 / Vector3.Dot(ab, across);
        var lifted = Vector3.Cross(fromA, ab);
        float u = Vector3.Dot(fromA, across) * scale;
        float v = Vector3.Dot(direction, lifted) * scale;
        float distance = Vector3.Dot(ac, lifted) * scale;
        return u >= 0 && v >= 0 && u + v <= 1 && distance > 0 ? distance : float.PositiveInfinity;
    }
}

/// <summary>Nested boxes round triangles, to find what a ray hits first.</summary>
internal sealed class TriangleTree
{
    private const int LeafSize = 4;

    private readonly Triangle[] triangles;
    private readonly Node[] nodes;

    private int nodeCount;

    public TriangleTree(Triangle[] triangles)
    {
        this.triangles = triangles;
        nodes = new Node[triangles.Length + 1];
        Build(0, triangles.Length);
    }

    /// <summary>The distance to the nearest hit, or <paramref name="limit"/>.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public float Cast(Vector3 origin, Vector3 direction, float limit)
    {
        var perUnit = Vector3.One / direction;
        for (int index = 0; index < nodeCount;)
        {
            ref readonly var node = ref nodes[index];
            var toMin = (node.Box.Min - origin) * perUnit;
            var toMax = (node.Box.Max - origin) * perUnit;
            var enter = Vector3.MinNative(toMin, toMax);
            var leave = Vector3.MaxNative(toMin, toMax);
            float entered = float.MaxNative(float.MaxNative(enter.X, enter.Y), float.MaxNative(enter.Z, 0));
            if (entered > float.MinNative(float.MinNative(leave.X, leave.Y), float.MinNative(leave.Z, limit)))
            {
                index = node.Next;
                continue;
            }

            foreach (ref readonly var triangle in triangles.AsSpan(node.First, node.Count))
                limit = float.MinNative(limit, triangle.Cast(origin, direction));

            index++;
        }

        return limit;
    }

    private void Build(int first, int count)
    {
        int index = nodeCount++;
        var members = triangles.AsSpan(first, count);
        var box = BoxBuilder.Empty;
        foreach (var triangle in members)
        {
            box.Add(triangle.A);
            box.Add(triangle.B);
            box.Add(triangle.C);
        }

        if (count > LeafSize)
        {
            SortAlongLongestSide(members, box.Max - box.Min);
            Build(first, count / 2);
            Build(first + count / 2, count - count / 2);
        }

        nodes[index] = new Node(box, first, count > LeafSize ? 0 : count, nodeCount);
    }

    private static void SortAlongLongestSide(Span<Triangle> members, Vector3 size)
    {
        int axis = size.Y > size.Z ? 1 : 2;
        if (size.X > size.Y && size.X > size.Z)
            axis = 0;

        float[] places = new float[members.Length];
        for (int i = 0; i < places.Length; i++)
            places[i] = members[i].Center[axis];

        places.AsSpan().Sort(members);
    }

    /// <summary>Nodes lie in depth-first order; <paramref name="Next"/> is the first one outside this node's branch.</summary>
    private readonly record struct Node(BoxBuilder Box, int First, int Count, int Next);
}
