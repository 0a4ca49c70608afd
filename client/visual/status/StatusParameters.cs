using Kelvo.Client.Particles;

namespace Kelvo.Client;

/// <summary>What status effects ask of a body's material. An effect carries them in the attributes of its first particle.</summary>
internal struct StatusParameters
{
    private const float Unset = -1;

    private static readonly PropertyId OnId = "_SEOn";
    private static readonly PropertyId WarpId = "_SEColorWarp";
    private static readonly PropertyId WarpAmountId = "_SEColorWarpAmt";
    private static readonly PropertyId DetailId = "_SEDetail2";
    private static readonly PropertyId DetailModeId = "_SEDetail2Mode";
    private static readonly PropertyId DetailFactorId = "_SEDetail2Factor";
    private static readonly PropertyId DetailTransformId = "_SEDetail2Xform";
    private static readonly PropertyId MetalId = "_SEMetalFull";
    private static readonly PropertyId SelfIlluminationId = "_SESelfIllumFull";
    private static readonly PropertyId SpecularFullId = "_SESpecFull";
    private static readonly PropertyId TintFullId = "_SETintFull";
    private static readonly PropertyId ExponentFullId = "_SESpecExpFull";
    private static readonly PropertyId DiffuseWarpId = "_SEDiffWarpFull";
    private static readonly PropertyId SpecularScaleId = "_SpecularScale";
    private static readonly PropertyId ExponentId = "_SpecularExponent";
    private static readonly PropertyId AmbientId = "_AmbientScale";
    private static readonly PropertyId RimScaleId = "_RimLightScale";
    private static readonly PropertyId SpecularColorId = "_SpecularColor";
    private static readonly PropertyId RimColorId = "_RimLightColor";

    private float? specularScale, exponent, ambient, rimScale;
    private float? exponentFull, specularFull, diffuseWarp, tintFull, metal, selfIllumination;
    private float? warpAmount, detailMode, detailFactor, detailScale, detailRotation;
    private Vector4? specularColor, rimColor;
    private Texture? warp, detail;

    public static bool Supports(Material? material) => material?.HasProperty(OnId) == true;

    /// <summary>Overwrites the parameters that the effect sets and keeps the others.</summary>
    public void Read(FxHandle effect)
    {
        if (!effect.Live || effect.Effect?.Root is not { Count: > 0 } system)
            return;

        ref readonly var first = ref system.P[0];
        Take(ref specularScale, first.Pos.X);
        Take(ref diffuseWarp, first.Pos.Z);
        Take(ref exponent, first.PrevPos.X);
        Take(ref exponentFull, first.PrevPos.Y);
        Take(ref specularFull, first.PrevPos.Z);
        Take(ref tintFull, first.HitboxRel.X);
        Take(ref metal, first.HitboxRel.Y);
        Take(ref selfIllumination, first.HitboxRel.Z);
        Take(ref ambient, first.Yaw);
        Take(ref rimScale, first.Sequence1);
        specularColor = UnlessBlack(first.Color) ?? specularColor;
        rimColor = UnlessBlack(first.GlowRgb) ?? rimColor;
        foreach (var renderer in system.Def.Renderers)
        {
            if (renderer is RenderStatusEffect textures)
                ReadTextures(textures, first);
        }
    }

    /// <summary>Writes every parameter; what no effect sets goes back to the material's own value.</summary>
    public readonly void Write(MaterialBlock block, Material own)
    {
        WriteTextures(block);
        block.SetFloat(MetalId, metal ?? 0);
        block.SetFloat(SelfIlluminationId, selfIllumination ?? 0);
        block.SetFloat(SpecularFullId, specularFull ?? 0);
        block.SetFloat(TintFullId, tintFull ?? 0);
        block.SetFloat(ExponentFullId, exponentFull ?? 0);
        block.SetFloat(DiffuseWarpId, diffuseWarp ?? 0);
        block.SetFloat(SpecularScaleId, specularScale ?? own.GetFloat(SpecularScaleId));
        block.SetFloat(ExponentId, exponent ?? own.GetFloat(ExponentId));
        block.SetFloat(AmbientId, ambient ?? own.GetFloat(AmbientId));
        block.SetFloat(RimScaleId, rimScale ?? own.GetFloat(RimScaleId));
        block.SetVector(SpecularColorId, specularColor ?? own.GetVector(SpecularColorId));
        block.SetVector(RimColorId, rimColor ?? own.GetVector(RimColorId));
    }

    private static void Take(ref float? parameter, float value)
    {
        if (value != Unset)
            parameter = value;
    }

    private static Vector4? UnlessBlack(Vector3 color) => color.LengthSquared() >= 1e-10f ? new Vector4(color, 1) : null;

    private void ReadTextures(RenderStatusEffect textures, in Particle first)
    {
        if (ColorVolumes.Get(textures.ColorWarp) is { } volume)
        {
            warp = volume;
            Take(ref warpAmount, first.Rotation);
        }

        if (string.IsNullOrEmpty(textures.Detail2) || PTextures.Get(textures.Detail2)?.Texture is not { } texture)
            return;

        detail = texture;
        Take(ref detailMode, first.Sequence);
        Take(ref detailFactor, first.Alpha);
        Take(ref detailScale, first.Radius);
        Take(ref detailRotation, first.RotationSpeed);
    }

    private readonly void WriteTextures(MaterialBlock block)
    {
        bool warped = warpAmount > 0;
        bool detailed = detailMode > 0;
        var (sin, cos) = MathF.SinCos((detailRotation ?? 0) * Maths.Deg2Rad);
        block.SetFloat(OnId, warped || detailed ? 1 : 0);
        block.SetFloat(WarpAmountId, warped ? warpAmount ?? 0 : 0);
        block.SetFloat(DetailModeId, detailed ? detailMode ?? 0 : 0);
        block.SetFloat(DetailFactorId, detailed ? detailFactor ?? 0 : 0);
        block.SetVector(DetailTransformId, new Vector4(cos, -sin, sin, cos) * (detailScale ?? 1));
        if (warped)
            block.SetTexture(WarpId, warp);
        if (detailed)
            block.SetTexture(DetailId, detail);
    }
}
