using System.Runtime.InteropServices;

namespace Kelvo.Engine;

/// <summary>Collects painted shapes as loose triangles, three vertices each, and welds them into a mesh. Needs no GPU.</summary>
public sealed class MeshBuilder
{
    private List<MeshVertex> vertices = [];

    /// <summary>All vertices so far; they may be changed in place.</summary>
    public Span<MeshVertex> Vertices => CollectionsMarshal.AsSpan(vertices);

    /// <summary>Returns the new vertices, valid until the next addition. The placement may mirror or flatten.</summary>
    public Span<MeshVertex> Add(Shape shape, in Matrix4x4 placement, in Paint paint)
    {
        int first = vertices.Count;
        var rounded = RoundedNormals(shape);
        var box = shape.Bounds;
        float crease = MathF.Cos(paint.CreaseDegrees * Maths.Deg2Rad);
        foreach (var facet in shape.Facets.Where(shape.HasArea))
        {
            var flat = Vector3.Normalize(shape.AreaNormal(facet));
            foreach (int index in (ReadOnlySpan<int>)[facet.A, facet.B, facet.C])
            {
                var point = shape.Points[index];
                float tone = shape.Tones.Count > 0 ? shape.Tones[index] : Maths.InverseLerp(box.Min.Y, box.Max.Y, point.Y);
                var normal = Vector3.Dot(flat, rounded[index]) > crease ? Vector3.Lerp(flat, rounded[index], paint.Smoothness) : flat;
                vertices.Add(new MeshVertex(point, normal, paint.ColorAt(tone, facet))
                {
                    Emissive = paint.Emissive,
                    Gloss = paint.Gloss,
                });
            }
        }

        return Place(first, placement);
    }

    public void AddTriangle(in MeshVertex a, in MeshVertex b, in MeshVertex c) => vertices.AddRange(a, b, c);

    /// <summary>Halves triangles until no edge is longer, so that baked occlusion has vertices to live on.</summary>
    public void SplitLongEdges(float maxLength)
    {
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(maxLength);
        var coarse = vertices;
        vertices = new List<MeshVertex>(coarse.Count);
        for (int i = 0; i < coarse.Count; i += 3)
            AddSplit(coarse[i], coarse[i + 1], coarse[i + 2], maxLength * maxLength);
    }

    public void BakeOcclusion(OcclusionOptions options) => Occlusion.Bake(Vertices, options);

    public Mesh ToMesh(string name = "")
    {
        var welded = new List<MeshVertex>();
        var known = new Dictionary<MeshVertex, int>();
        int[] indices = new int[vertices.Count];
        for (int i = 0; i < indices.Length; i++)
        {
            if (!known.TryGetValue(vertices[i], out indices[i]))
            {
                indices[i] = known[vertices[i]] = welded.Count;
                welded.Add(vertices[i]);
            }
        }

        var mesh = new Mesh(name);
        mesh.SetVertices<MeshVertex>(CollectionsMarshal.AsSpan(welded));
        mesh.SetIndices(indices);
        return mesh;
    }

    private static Vector3[] RoundedNormals(Shape shape)
    {
        var sums = new Vector3[shape.Points.Count];
        foreach (var facet in shape.Facets.Where(shape.HasArea))
        {
            var normal = shape.AreaNormal(facet);
            sums[facet.A] += normal;
            sums[facet.B] += normal;
            sums[facet.C] += normal;
        }

        return Array.ConvertAll(sums, sum => sum == Vector3.Zero ? sum : Vector3.Normalize(sum));
    }

    private static MeshVertex Midway(in MeshVertex a, in MeshVertex b) => a with
    {
        Position = (a.Position + b.Position) / 2,
        Normal = (a.Normal + b.Normal).Normalized(),
        Color = (a.Color + b.Color) * 0.5f,
        Uv = (a.Uv + b.Uv) / 2,
        Occlusion = (a.Occlusion + b.Occlusion) / 2,
    };

    /// <summary>Turns directions as the transposed inverse does, but exists also for a placement that flattens.</summary>
    private static Matrix4x4 ForNormals(in Matrix4x4 placement)
    {
        var x = placement.X.AsVector3();
        var y = placement.Y.AsVector3();
        var z = placement.Z.AsVector3();
        var cofactors = Matrix4x4.Create(
            Vector3.Cross(y, z).AsVector4(), Vector3.Cross(z, x).AsVector4(), Vector3.Cross(x, y).AsVector4(), Vector4.Zero);
        return placement.GetDeterminant() < 0 ? -cofactors : cofactors;
    }

    private Span<MeshVertex> Place(int first, in Matrix4x4 placement)
    {
        var added = Vertices[first..];
        var forNormals = ForNormals(placement);
        foreach (ref var vertex in added)
        {
            vertex.Position = Vector3.Transform(vertex.Position, placement);
            vertex.Normal = Vector3.TransformNormal(vertex.Normal, forNormals).Normalized();
        }

        if (placement.GetDeterminant() < 0)
        {
            for (int i = 0; i < added.Length; i += 3)
                (added[i + 1], added[i + 2]) = (added[i + 2], added[i + 1]);
        }

        return added;
    }

    private void AddSplit(in MeshVertex a, in MeshVertex b, in MeshVertex c, float maxLengthSquared)
    {
        float ab = Vector3.DistanceSquared(a.Position, b.Position);
        float longestOther = Math.Max(Vector3.DistanceSquared(b.Position, c.Position), Vector3.DistanceSquared(c.Position, a.Position));
        if (Math.Max(ab, longestOther) is var longest && (longest <= maxLengthSquared || !float.IsFinite(longest)))
        {
            AddTriangle(a, b, c);
        }
        else if (ab < longestOther)
        {
            AddSplit(b, c, a, maxLengthSquared);
        }
        else
        {
            var middle = Midway(a, b);
            AddSplit(a, middle, c, maxLengthSquared);
            AddSplit(middle, b, c, maxLengthSquared);
        }
    }
}
