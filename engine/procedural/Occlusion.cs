namespace Kelvo.Engine;

/// <summary>
/// A ray that hits something at distance d darkens by 1 − (d / <paramref name="Reach"/>) ^ <paramref name="Falloff"/>. The result is
/// (1 − <paramref name="Strength"/> × the mean of that) × <paramref name="Gain"/>, at least <paramref name="Floor"/>.
/// </summary>
public sealed record OcclusionOptions(float Reach, float Falloff = 1, float Strength = 1, float Gain = 1.1f, float Floor = 0)
{
    /// <summary>The height of a level ground that occludes too; null for none.</summary>
    public float? GroundHeight { get; init; } = 0;

    /// <summary>How far above the surface the rays start.</summary>
    public float Lift { get; init; } = 0.03f;

    /// <summary>Triangles that glow more than this darken nothing.</summary>
    public float GlowLimit { get; init; } = float.MaxValue;
}

/// <summary>Bakes how much of the sky each vertex sees.</summary>
public static class Occlusion
{
    private const int RayCount = 40;
    private const float GoldenAngle = 2.39996323f;

    // Rays start a little inside their triangle, so that a vertex in a crease is not buried in its neighbour.
    private const float TowardCenter = 0.06f;

    // Cosine-distributed round +z.
    private static readonly Vector3[] Rays = [.. Enumerable.Range(0, RayCount).Select(i =>
    {
        float spread = (i + 0.5f) / RayCount;
        var (sin, cos) = MathF.SinCos(i * GoldenAngle);
        return new Vector3(new Vector2(cos, sin) * MathF.Sqrt(spread), MathF.Sqrt(1 - spread));
    })];

    /// <summary>
    /// Writes <see cref="MeshVertex.Occlusion"/> of loose triangles. Vertices that share place and normal get the same value.
    /// </summary>
    public static void Bake(Span<MeshVertex> triangles, OcclusionOptions options)
    {
        int[] sampleOf = new int[triangles.Length];
        var known = new Dictionary<(Vector3, Vector3), int>();
        var samples = new List<(Vector3 Origin, Vector3 Normal)>();
        var occluders = new List<Triangle>();
        for (int i = 0; i < triangles.Length; i++)
        {
            var vertex = triangles[i];
            int first = i - i % 3;
            var triangle = new Triangle(triangles[first].Position, triangles[first + 1].Position, triangles[first + 2].Position);
            if (i == first && vertex.Emissive <= options.GlowLimit)
                occluders.Add(triangle);

            var key = (vertex.Position, Vector3.Round(vertex.Normal * 64));
            if (!known.TryGetValue(key, out sampleOf[i]))
            {
                sampleOf[i] = known[key] = samples.Count;
                samples.Add((Vector3.Lerp(vertex.Position, triangle.Center, TowardCenter) + vertex.Normal * options.Lift, vertex.Normal));
            }
        }

        var tree = new TriangleTree([.. occluders]);
        float[] openness = new float[samples.Count];
        Parallel.For(0, samples.Count, i => openness[i] = Openness(tree, samples[i].Origin, samples[i].Normal, options));
        for (int i = 0; i < triangles.Length; i++)
            triangles[i].Occlusion = openness[sampleOf[i]];
    }

    private static float Openness(TriangleTree tree, Vector3 origin, Vector3 normal, OcclusionOptions options)
    {
        var turn = Maths.LookRotation(normal);
        float blocked = 0f;
        foreach (var ray in Rays)
        {
            var direction = Vector3.Transform(ray, turn);
            float toGround = options.GroundHeight is { } ground && direction.Y < 0
                ? Math.Max(0, (ground - origin.Y) / direction.Y)
                : options.Reach;
            float distance = tree.Cast(origin, direction, Math.Min(toGround, options.Reach));
            blocked += distance < options.Reach ? 1 - MathF.Pow(distance / options.Reach, options.Falloff) : 0;
        }

        return Math.Clamp((1 - options.Strength * blocked / RayCount) * options.Gain, options.Floor, 1);
    }
}
