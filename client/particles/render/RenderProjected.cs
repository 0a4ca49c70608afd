/*
 * Lays a textured square flat in the engine's XZ plane for each live particle. LoadOwn takes
 * texture and blending from the first projected material, and Build turns, scales and mirrors the
 * square before writing its corners.
 */
namespace Kelvo.Client.Particles;

/// <summary>Draws each particle as a level square just above it, with a material of the manifest.</summary>
[PClass("C_OP_RenderProjected")]
internal sealed class RenderProjected : PQuadRenderer
{
    private static readonly Vector3 Lift = new(0, 0.02f, 0);

    private float mirror;

    protected override void LoadOwn(Kv kv)
    {
        mirror = kv.Bool("m_bFlipHorizontal") ? -1 : 1;
        string name = kv["m_vecProjectedMaterials"].Elements().FirstOrDefault()?.String("m_hMaterial") ?? "";
        var material = PTextures.Manifest["materials"][name];
        if (material.String("texture") is { Length: > 0 } texture)
        {
            // The layers stay as they were when the material names no texture. Replacing the first
            // also clears the second, so that a single layer is drawn.
            Layer0 = new PTexLayer(PTextures.GetByKey(texture), Kv.Null);
            Layer1 = null;
        }

        bool IsOn(string flag) => material["params"].Float(flag) > 0;
        OverrideBlend(IsOn("F_ADDITIVE_BLENDING") || IsOn("F_ADDITIVE_BLEND"), IsOn("F_MOD_2X") || IsOn("F_MOD2X"));
    }

    protected override void Build(PSystem s, PRenderContext ctx)
    {
        float radiusScale = RadiusScale.EvalSystem(s);
        float alphaScale = AlphaScale.EvalSystem(s);
        var colorScale = ColorScale.EvalSystem(s);
        // Without a texture the loop runs over nothing.
        foreach (ref var p in Layer0 == PTexLayer.None ? [] : s.Live)
        {
            float radius = p.Radius * radiusScale * PMath.UnitToMeter;
            var color = VertexColor(p, colorScale, alphaScale);
            if (radius <= 0 || color.W <= 0)
                continue;

            var (sin, cos) = MathF.SinCos(p.Rotation);
            var right = new Vector3(cos, 0, sin) * (radius * mirror);
            var up = new Vector3(-sin, 0, cos) * radius;
            var quad = ctx.Buffer.AddQuad();
            for (int i = 0; i < quad.Length; i++)
            {
                // Corner coordinates 0 and 1 become -1 and 1, with Y reversed because texture rows
                // run downwards.
                var position = PMath.ToOstra(p.Pos) + Lift + right * (2 * Corners[i].X - 1) + up * (1 - 2 * Corners[i].Y);
                // Both frames get the same coordinates, as the picture stays on the first frame.
                var uv = Layer0.Map(Layer0.FirstFrame, Corners[i]);
                quad[i].Set(position, color, new Vector4(uv, uv.X, uv.Y), PlainUv1);
            }
        }
    }
}
