/*
 * Runs a frame for renderers that add quads to the context's buffer. Render gets the material
 * through Warm, lets the derived Build add its quads, then closes them as one batch under that
 * material. Load reads the scales and the colour setting beforehand, and VertexColor uses that
 * setting when it turns a particle into a vertex colour.
 */
namespace Kelvo.Client.Particles;

/// <summary>The base of the renderers that build their own geometry: one material, and scales for the particles' size and colour.</summary>
internal abstract class PGeometryRenderer : PRenderer
{
    private Material? material;

    protected FloatInput RadiusScale { get; private set; } = FloatInput.Zero;
    protected FloatInput AlphaScale { get; private set; } = FloatInput.Zero;
    protected VecInput ColorScale { get; private set; } = VecInput.Zero;
    protected bool LinearColors { get; private set; }

    public sealed override void Render(PSystem s, PRenderContext ctx)
    {
        Warm();
        if (material is not null)
        {
            Build(s, ctx);
            ctx.EndBatch(material);
        }
    }

    public override void Warm() => material ??= MakeMaterial();

    /// <summary>Null draws nothing, and has the next frame ask again.</summary>
    protected abstract Material? MakeMaterial();

    protected abstract void Build(PSystem s, PRenderContext ctx);

    protected override void Load(Kv kv)
    {
        RadiusScale = F(kv, "m_flRadiusScale", 1);
        AlphaScale = F(kv, "m_flAlphaScale", 1);
        ColorScale = V(kv, "m_vecColorScale", Vector3.One);
        LinearColors = kv.Bool("m_bGammaCorrectVertexColors", true);
    }

    protected Vector4 VertexColor(in Particle p, Vector3 colorScale, float alphaScale)
    {
        var color = p.Color * colorScale;
        float alpha = p.Alpha * p.Alpha2 * alphaScale;
        // The comparison also turns a NaN alpha into 0, which MathF.Max would pass on.
        return new Vector4(LinearColors ? ToLinear(color) : color, alpha > 0 ? alpha : 0);
    }

    private static Vector3 ToLinear(Vector3 color)
    {
        // A cubic approximation of the sRGB curve follows: 0.5 gives about 0.215 and 1 stays 1.
        // Negative channels are cut to 0 first, as the curve is meant for 0 and up.
        color = Vector3.Max(color, Vector3.Zero);
        return color * (color * (color * 0.30530602f + new Vector3(0.6821711f)) + new Vector3(0.012522878f));
    }
}
