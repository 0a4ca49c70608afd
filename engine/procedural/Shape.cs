using System.Runtime.InteropServices;

namespace Kelvo.Engine;

/// <summary>A triangle of a <see cref="Shape"/> by its points. <paramref name="Shade"/> multiplies its colour.</summary>
public record struct Facet(int A, int B, int C, bool IsBevel = false, float Shade = 1);

/// <summary>A surface without colour: points and the triangles between them. <see cref="MeshBuilder"/> paints and places it.</summary>
public sealed class Shape
{
    private const float SmallestArea = 1e-9f;

    public List<Vector3> Points { get; } = [];

    public List<Facet> Facets { get; } = [];

    /// <summary>For each point its place in the paint's gradient, 0 to 1. While this is empty the height decides.</summary>
    public List<float> Tones { get; } = [];

    public Bounds Bounds
    {
        get
        {
            var box = BoxBuilder.Empty;
            foreach (var point in Points)
                box.Add(point);

            return box.ToBounds();
        }
    }

    public int AddPoint(Vector3 point)
    {
        Points.Add(point);
        return Points.Count - 1;
    }

    /// <summary>Its front is where cross(b − a, c − a) points. A triangle without area is left out.</summary>
    public void AddTriangle(int a, int b, int c, bool bevel = false)
    {
        var facet = new Facet(a, b, c, bevel);
        if (HasArea(facet))
            Facets.Add(facet);
    }

    public void AddQuad(int a, int b, int c, int d, bool bevel = false)
    {
        AddTriangle(a, b, c, bevel);
        AddTriangle(a, c, d, bevel);
    }

    /// <summary>Joins two loops of consecutive points with quads.</summary>
    public void AddBand(int firstLoop, int secondLoop, int count, bool bevel = false)
    {
        for (int i = 0; i < count; i++)
        {
            int next = (i + 1) % count;
            AddQuad(firstLoop + i, firstLoop + next, secondLoop + next, secondLoop + i, bevel);
        }
    }

    /// <summary>
    /// Closes a loop with a fan of points of its own, so that its edge stays sharp. The last loop of bands faces forward.
    /// </summary>
    public void AddCap(int loop, int count, bool forward)
    {
        int first = Points.Count;
        for (int i = 0; i < count; i++)
        {
            Points.Add(Points[loop + i]);
            if (Tones.Count > 0)
                Tones.Add(Tones[loop + i]);
        }

        for (int i = 1; i < count - 1; i++)
            AddTriangle(first, first + (forward ? i : i + 1), first + (forward ? i + 1 : i));
    }

    /// <summary>The normal of a facet, twice as long as its area.</summary>
    public Vector3 AreaNormal(Facet facet) => Vector3.Cross(Points[facet.B] - Points[facet.A], Points[facet.C] - Points[facet.A]);

    /// <summary>False also for a facet with a corner that is not a number.</summary>
    public bool HasArea(Facet facet) => AreaNormal(facet).Length() > SmallestArea;

    /// <summary>Moves every point by up to that much along each axis; points that coincide stay together.</summary>
    public Shape Jitter(Random random, float amount)
    {
        var moved = new Dictionary<Vector3, Vector3>();
        return Deform(point => moved.TryGetValue(point, out var known) ? known : moved[point] = point + RandomOffset(random, amount));
    }

    public Shape Deform(Func<Vector3, Vector3> move)
    {
        foreach (ref var point in CollectionsMarshal.AsSpan(Points))
            point = move(point);

        return this;
    }

    /// <summary>Replaces the gradient by height.</summary>
    public Shape ToneBy(Func<Vector3, float> tone)
    {
        Tones.Clear();
        Tones.AddRange(Points.Select(tone));
        return this;
    }

    /// <summary>Gives every facet, by its number, a brightness of its own.</summary>
    public Shape ShadeFacets(Func<int, float> shade)
    {
        for (int i = 0; i < Facets.Count; i++)
            Facets[i] = Facets[i] with { Shade = shade(i) };

        return this;
    }

    internal static Vector3 RandomOffset(Random random, float amount) =>
        (new Vector3(random.NextSingle(), random.NextSingle(), random.NextSingle()) * 2 - Vector3.One) * amount;

    /// <summary>Turns a closed shape right side out if it is not.</summary>
    internal Shape FaceOutward()
    {
        var center = Bounds.Center;
        if (Facets.Sum(facet => Vector3.Dot(Points[facet.A] - center, AreaNormal(facet))) < 0)
        {
            foreach (ref var facet in CollectionsMarshal.AsSpan(Facets))
                (facet.B, facet.C) = (facet.C, facet.B);
        }

        return this;
    }
}
