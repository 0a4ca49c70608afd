/*
 * Turns a system's particles into a lit tube. Build asks SampleCurve for points along the spline,
 * then walks them, carrying one normal from point to point and writing a ring of vertices around
 * each. Quads join each ring to the one before, which is why the previous ring is kept. Load must
 * have filled look and tint before MakeMaterial reads them. The sample buffer is static, so a
 * curve holds good just until the next call of SampleCurve.
 */
namespace Kelvo.Client.Particles;

/// <summary>Draws one lit tube along a smooth curve through all particles, in the look of a material of the manifest.</summary>
[PClass("C_OP_RenderCables")]
internal sealed class RenderCables : PGeometryRenderer
{
    public const string ShaderName = "KelvoParticleCable";
    private const int Sides = 6;
    /// <summary>
    /// Five particles make four spans, and so 3 * 4 + 1 = 13 samples; the extra one closes the last
    /// span.
    /// </summary>
    private const int SamplesPerSpan = 3;

    private static Sample[] samples = [];

    private float repeatsAlong;
    private float repeatsAround;
    private Kv look = Kv.Null;
    private Vector3 tint;

    protected override void Load(Kv kv)
    {
        base.Load(kv);
        repeatsAlong = F(kv, "m_flTextureRepeatsPerSegment", 1).Literal;
        repeatsAround = F(kv, "m_flTextureRepeatsCircumference", 1).Literal;
        look = PTextures.Manifest["materials"][kv.String("m_hMaterial") ?? ""];
        tint = look["params"].Vec3("g_vColorTint", Vector3.One);
    }

    /// <summary>
    /// Returns null when the look names no colour texture or the shader is not found. White fills
    /// in for a missing normal or gloss texture, and the _Has flags are 1 when the texture exists
    /// and the manifest also turns the feature on.
    /// </summary>
    protected override Material? MakeMaterial()
    {
        if (TextureOf("texture") is not { } color || Shader.Find(ShaderName) is not { } shader)
            return null;

        var settings = look["params"];
        var normals = TextureOf("normal");
        var gloss = TextureOf("specular");
        var material = new Material(shader) { Name = $"{Def.Path}:{ClassName}" };
        material.SetTexture("_MainTex", color);
        material.SetTexture("_NormalTex", normals ?? Texture.White);
        material.SetTexture("_SpecTex", gloss ?? Texture.White);
        material.SetVector("_Tint", new Vector4(tint, 1));
        material.SetFloat("_BumpStrength", settings.Float("g_flBumpStrength", 1));
        material.SetFloat("_SpecIntensity", settings.Float("g_flSpecularIntensity", 1));
        material.SetFloat("_SpecBloom", settings.Float("g_flSpecularBloom"));
        material.SetFloat("_HasNormal", normals is not null && settings.Float("F_NORMAL_MAP") > 0 ? 1 : 0);
        material.SetFloat("_HasSpec", gloss is not null && settings.Float("F_SPECULAR") > 0 ? 1 : 0);
        return material;
    }

    protected override void Build(PSystem s, PRenderContext ctx)
    {
        // One particle has no span, and the clamp to s.Count - 2 in SampleCurve relies on at least
        // two.
        if (s.Count < 2)
            return;

        var curve = SampleCurve(s);
        Span<PVertex> ring = stackalloc PVertex[Sides + 1];
        Span<PVertex> lastRing = stackalloc PVertex[Sides + 1];
        var normal = Vector3.Zero;
        for (int i = 0; i < curve.Length; i++)
        {
            // The direction runs between the neighbours on both sides, or to the single neighbour
            // at an end. Coinciding points would normalize to NaN, hence the fixed axis.
            var along = curve[Math.Min(i + 1, curve.Length - 1)].Position - curve[Math.Max(i - 1, 0)].Position;
            along = along.LengthSquared() < 1e-12f ? Vector3.UnitZ : Vector3.Normalize(along);
            normal = Carried(normal, along);
            WriteRing(ring, curve[i], normal, Vector3.Cross(normal, along));
            // The first ring has no predecessor to join. The copy into lastRing has to follow the
            // quads, which still need the older ring.
            for (int side = 0; i > 0 && side < Sides; side++)
                ((ReadOnlySpan<PVertex>)[lastRing[side], ring[side], ring[side + 1], lastRing[side + 1]]).CopyTo(ctx.Buffer.AddQuad());
            ring.CopyTo(lastRing);
        }
    }

    /// <summary>The last normal laid across the new direction, so that the tube does not twist; any will do at its start.</summary>
    private static Vector3 Carried(Vector3 normal, Vector3 along)
    {
        normal -= along * Vector3.Dot(normal, along);
        // Nothing is left of the normal on the first ring, where it starts as zero, or when it
        // lies along the tube. The helper axis changes near Y because a cross product with a
        // parallel axis vanishes.
        if (PMath.IsZero(normal))
            normal = Vector3.Cross(along, MathF.Abs(along.Y) < 0.9f ? Vector3.UnitY : Vector3.UnitX);
        return Vector3.Normalize(normal);
    }

    private Texture? TextureOf(string key) => look.String(key) is { Length: > 0 } name ? PTextures.GetByKey(name).Texture : null;

    private Span<Sample> SampleCurve(PSystem s)
    {
        var colorScale = ColorScale.EvalSystem(s) * tint;
        float radiusScale = RadiusScale.EvalSystem(s) * PMath.UnitToMeter;
        float alphaScale = AlphaScale.EvalSystem(s);
        var curve = Scratch.Take(ref samples, SamplesPerSpan * (s.Count - 1) + 1);
        for (int i = 0; i < curve.Length; i++)
        {
            // The clamp keeps the last sample in the last span: with four particles, sample 9
            // gives span min(3, 2) = 2 and t = 3 - 2 = 1.
            int span = Math.Min(i / SamplesPerSpan, s.Count - 2);
            float t = (float)i / SamplesPerSpan - span;
            ref var from = ref s.P[span];
            ref var to = ref s.P[span + 1];
            // The end particles stand in for their own missing neighbours.
            var spline = new CatmullRom(s.P[Math.Max(span - 1, 0)].Pos, from.Pos, to.Pos, s.P[Math.Min(span + 2, s.Count - 1)].Pos);
            // V counts spans, not length, so the texture stretches where particles lie far apart.
            // Sample 4 with two repeats per segment gets (1 + 1/3) * 2 = 2.67.
            curve[i] = new Sample(
                PMath.ToOstra(spline.At(t)),
                Vector4.Lerp(VertexColor(from, colorScale, alphaScale), VertexColor(to, colorScale, alphaScale), t),
                PMath.Lerp(from.Radius, to.Radius, t) * radiusScale,
                (span + t) * repeatsAlong);
        }
        return curve;
    }

    /// <summary>Beside its texture coordinates, a vertex carries the outward normal and the direction round the tube.</summary>
    private void WriteRing(Span<PVertex> ring, in Sample sample, Vector3 normal, Vector3 binormal)
    {
        // Side 6 lies where side 0 does but has U = repeatsAround instead of 0; sharing one vertex
        // would run the texture backwards across the last side.
        for (int side = 0; side <= Sides; side++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * side / Sides);
            var outward = normal * cos + binormal * sin;
            // This is the derivative of outward by the angle, so it is a unit vector at right
            // angles to it. Its three components fill the spare places of both coordinate vectors.
            var around = binormal * cos - normal * sin;
            var uv = new Vector4(repeatsAround * side / Sides, sample.V, around.X, around.Y);
            ring[side].Set(sample.Position + outward * sample.Radius, sample.Color, uv, new Vector4(outward, around.Z));
        }
    }

    private readonly record struct Sample(Vector3 Position, Vector4 Color, float Radius, float V);
}
