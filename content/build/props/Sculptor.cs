namespace Kelvo.Content;

/// <summary>How much work goes into the shade in a model's corners.</summary>
public enum Shading
{
    None,
    Coarse,

    /// <summary>Large faces are divided first, so that the shade has vertices to lie on.</summary>
    Fine,
}

/// <summary>A point of a tube, in the plane that holds the model's axis and its front.</summary>
public readonly record struct Knot(Vector3 At, float Radius)
{
    public static implicit operator Knot((float Height, float Forward, float Radius) knot) =>
        new(new(0, knot.Height, knot.Forward), knot.Radius);
}

/// <summary>
/// Puts one model of the world together from pieces that stand on their origin. The same recipe gives the damaged forms:
/// chance depends on the name alone, and what has broken at the first level stays broken at the second.
/// </summary>
public sealed class Sculptor(string name, int damage)
{
    private const float BreakChancePerLevel = 0.3f;
    private const float SootPerLevel = 0.36f;
    private const float DimmingPerLevel = 0.2f;
    private const float LongestShadedEdge = 2.2f;

    private static readonly Vector2[] CushionProfile =
        [new(0, 0.08f), new(0.8f, 0), new(1.04f, 0.3f), new(0.92f, 0.64f), new(0.56f, 0.92f), new(0, 1.06f)];

    private readonly MeshBuilder builder = new();
    private readonly List<Glow> glows = [];
    private readonly Random random = new(SeedOf(name));
    private readonly Random fate = new(SeedOf(name) + 1);

    /// <summary>Their colours draw edges on flat faces, which simpler levels of the model would smear.</summary>
    private bool hasSheets;

    /// <summary>0 intact, 1 damaged, 2 close to falling.</summary>
    public int Damage { get; } = damage;

    public float Between(float low, float high) => float.Lerp(low, high, random.NextSingle());

    /// <summary>Whether a piece has survived the model's damage.</summary>
    public bool Holds(float frailty = 1) => fate.NextSingle() >= Damage * BreakChancePerLevel * frailty;

    /// <summary>The place of a piece that may have broken off, and then lies at the foot of the model.</summary>
    public Matrix4x4 Brittle(Matrix4x4 place, float frailty = 1)
    {
        var fallen =
            place.Translation.Flat() + (place.Translation.Flat() + Vector3.UnitZ * 0.01f).Normalized() * (1.1f + fate.NextSingle() * 0.6f);
        var tumbled = Spots.At(fallen.X, 0.15f, fallen.Z, fate.NextSingle() * 360, 10 + fate.NextSingle() * 25);
        return Holds(frailty) ? place : tumbled;
    }

    /// <summary>The place of a piece that damage knocks out of true.</summary>
    public Matrix4x4 Askew(Matrix4x4 place) => Spots.At(0, 0, 0, roll: Damage * 5 * (fate.NextSingle() < 0.5f ? -1 : 1)) * place;

    public void Box(
        Matrix4x4 place, float width, float height, float depth, Tone tone,
        float bevel = 0.08f, float taperX = 1, float taperZ = 1, float jitter = 0) =>
        Add(Shapes.Box(new(width, height, depth), bevel, new(taperX, taperZ), 0, random, jitter), Spots.Up(height / 2) * place, tone);

    public void Prism(Matrix4x4 place, int sides, float bottomRadius, float topRadius, float height, Tone tone, float bevel = 0.08f) =>
        Add(Shapes.Prism(sides, bottomRadius, topRadius, height, bevel), place, tone);

    /// <summary>A level face without thickness, which no simpler level of the mesh can tilt.</summary>
    public void Disc(Matrix4x4 place, int sides, float radius, Tone tone)
    {
        MeshVertex Corner(Vector3 at) => new(Vector3.Transform(at, place), Vector3.TransformNormal(Vector3.UnitY, place), tone.High)
        {
            Emissive = tone.Emission,
        };
        Vector3 Rim(int side) => Vector3.UnitZ.RotatedY(360f * (side % sides) / sides) * radius;
        for (int side = 0; side < sides; side++)
            builder.AddTriangle(Corner(Vector3.Zero), Corner(Rim(side)), Corner(Rim(side + 1)));
    }

    /// <summary>A level strip between two distances from the middle, which fades from one colour to another.</summary>
    public void Sheet(Matrix4x4 place, float width, float front, float back, Color frontColor, Color backColor)
    {
        hasSheets = true;
        MeshVertex Corner(float x, float z, Color color) => new(
            Vector3.Transform(new Vector3(x, 0, z), place), Vector3.TransformNormal(Vector3.UnitY, place), color);
        var near = Corner(-width / 2, front, frontColor);
        var far = Corner(width / 2, back, backColor);
        builder.AddTriangle(near, Corner(-width / 2, back, backColor), far);
        builder.AddTriangle(near, far, Corner(width / 2, front, frontColor));
    }

    /// <summary>An outline, given as pairs of x and y, that stands facing the front.</summary>
    public void Plate(Matrix4x4 place, float thickness, Tone tone, params float[] outline) =>
        Add(Shapes.Plate([.. outline.Chunk(2).Select(pair => new Vector2(pair))], thickness, thickness / 4), place, tone);

    public void Ball(Matrix4x4 place, float radius, Tone tone) =>
        builder.Add(Shapes.Ball(radius, 7), place, PaintOf(tone) with { Smoothness = 0.7f });

    public void Tube(Matrix4x4 place, Tone tone, int sides, params Knot[] knots)
    {
        var tube = Shapes.Tube(sides, [.. knots.Select(knot => knot.At)], [.. knots.Select(knot => knot.Radius)], stepsPerSpan: 1);
        tube.Tones.Clear();
        Add(tube, place, tone);
    }

    /// <summary>A turned piece; each ring has its own place in the paint's gradient.</summary>
    public void Lathe(Matrix4x4 place, int sides, Tone tone, params (float Radius, float Height, float Lightness)[] rings) => Add(
        Shapes.Lathe(sides, [.. rings.Select(ring => new Vector2(ring.Radius, ring.Height))])
            .ToneBy(point => rings.MinBy(ring => Math.Abs(ring.Height - point.Y)).Lightness),
        place,
        tone);

    public void Crystal(Matrix4x4 place, float radius, float height, Tone tone, int sides)
    {
        const float Belt = 0.34f;
        Add(Shapes.Crystal(radius, height, sides, Belt), Spots.Up(height * Belt, 14) * place, tone);
    }

    /// <summary>A lump of glowing coal round the origin, each facet in a tone of its own.</summary>
    public void Ember(Matrix4x4 place, float radius, bool fine)
    {
        var ball = Shapes.Icosphere(radius, radius < 0.3f ? 0 : fine ? 2 : 1).Jitter(random, radius * (fine ? 0.045f : 0.07f));
        var vertices = builder.Add(ball, place, PaintOf(Tones.Coal));
        foreach (var (k, facet) in ball.Facets.Index())
        {
            float heat = Maths.Clamp01(0.42f + 0.3f * ball.Points[facet.A].Y / radius + Between(-0.28f, 0.28f));
            foreach (ref var vertex in vertices.Slice(3 * k, 3))
                vertex.Color = Color.Lerp(Tones.Coal.Low, Tones.Coal.High, heat * heat);
        }
    }

    /// <summary>A soft lobed pad: the crown of a tree, a bush, a patch of moss.</summary>
    public void Cushion(Matrix4x4 place, float radius, float height, int lobes, Tone tone)
    {
        int perLobe = radius > 0.6f ? 3 : 2;
        var cushion = Shapes.Lathe(lobes * perLobe, CushionProfile, radial: side => side % perLobe == 0 ? 0.82f : 1);
        cushion.ToneBy(point => Maths.SmoothStep(0, 1, point.Y / 0.9f)).Deform(point => point * new Vector3(radius, height, radius));
        var paint = PaintOf(tone) with { Smoothness = 1, CreaseDegrees = 89 };
        builder.Add(WithJoinedTip(cushion), place, paint);
    }

    /// <summary>A plate with raised, light points and dark valleys.</summary>
    public void Star(Matrix4x4 place, int points, float radius, float height, Tone tone)
    {
        var star = Shapes.Lathe(2 * points, [new(0, -0.15f), new(1, 0), new(0, 1)], radial: side => side % 2 == 0 ? 1 : 0.62f);
        static bool IsTip(Vector3 point) => point.Flat().Length() > 0.9f;
        star.ToneBy(point => IsTip(point) ? 1 : Math.Max(point.Y * 0.55f, 0.1f));
        star.Deform(point => (IsTip(point) ? point with { Y = 0.3f } : point) * new Vector3(radius, height, radius));
        Add(star, place, tone);
    }

    /// <summary>A blade of grass: one triangle, seen from both sides and lit like the ground.</summary>
    public void Blade(Matrix4x4 place, float width, float height, Tone tone)
    {
        MeshVertex Corner(float x, float y) => new(
            Vector3.Transform(new Vector3(x, y, 0), place), Vector3.UnitY, y > 0 ? tone.High : tone.Low);
        var left = Corner(-width / 2, 0);
        var right = Corner(width / 2, 0);
        var tip = Corner(0, height);
        builder.AddTriangle(left, right, tip);
        builder.AddTriangle(right, left, tip);
    }

    public void Light(Vector3 position, Vector3 color, float strength, float reach, float haloRadius) =>
        glows.Add(new Glow(position, color, strength, reach, haloRadius));

    public BakedModel Finish(string modelName, Shading shading)
    {
        if (shading == Shading.Fine)
            builder.SplitLongEdges(LongestShadedEdge);
        if (shading != Shading.None)
            builder.BakeOcclusion(new OcclusionOptions(shading == Shading.Fine ? 2.5f : 1.4f) { GlowLimit = 0.5f, Floor = 0.15f });
        foreach (ref var vertex in builder.Vertices)
            vertex.Color *= Scorch(vertex);

        var mesh = builder.ToMesh();
        var vertices = Array.ConvertAll(
            mesh.GetVertices<MeshVertex>().ToArray(),
            vertex => new SceneryVertex(vertex.Position, vertex.Normal, vertex.Color.Gamma.WithAlpha(vertex.Occlusion), vertex.Emissive));
        return new BakedModel(modelName, vertices, [.. Enumerable.Range(0, mesh.IndexCount).Select(mesh.GetIndex)], [.. glows])
        {
            Simpler = hasSheets ? [] : MeshSimplifier.LevelsOf(mesh),
        };
    }

    private static int SeedOf(string name) => name.Aggregate(17, (seed, letter) => (seed * 31 + letter) & 0xFFFFFF);

    private static Paint PaintOf(Tone tone) => new(tone.Low, tone.High) { Emissive = tone.Emission };

    /// <summary>Makes the facets round the top share one point, so that the top is shaded round.</summary>
    private static Shape WithJoinedTip(Shape shape)
    {
        int Joined(int index) => shape.Points.IndexOf(shape.Points[index]);
        for (int k = 0; k < shape.Facets.Count; k++)
            shape.Facets[k] = new Facet(Joined(shape.Facets[k].A), Joined(shape.Facets[k].B), Joined(shape.Facets[k].C));
        return shape;
    }

    private void Add(Shape shape, Matrix4x4 place, Tone tone) => builder.Add(shape, place, PaintOf(tone));

    /// <summary>Damage leaves patches of soot and dims what glows.</summary>
    private float Scorch(in MeshVertex vertex)
    {
        var at = vertex.Position;
        float patch = (float)MapNoise.Value(new MapPoint(at.X + at.Y * 0.6, at.Z - at.Y * 0.5), 1.7, 5);
        return 1 - Damage * (vertex.Emissive > 0 ? DimmingPerLevel : SootPerLevel * Maths.InverseLerp(0.3f, 0.65f, patch));
    }
}
