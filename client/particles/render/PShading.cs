/*
 * Describes a particle material as a value and finds the one material made for it. FindMaterial
 * looks the value up in a shared dictionary and, on a miss, builds a material by setting its
 * textures, colour values and draw state in turn. Equal shadings therefore return the same object,
 * which is what lets PMeshBuffer join neighbouring quads into one batch.
 */
namespace Kelvo.Client.Particles;

/// <summary>How a renderer's quads combine with what lies behind them.</summary>
public enum PBlend : byte
{
    /// <summary>
    /// The order matters: settings are cast to these numbers, and the shader receives them as
    /// _BlendMode.
    /// </summary>
    Alpha,
    Add,
    BlendAdd,
    HalfBlendAdd,
    NegHalfBlendAdd,
    Mod2x,
    Lighten,
}

/// <summary>Everything that a particle material depends on. Renderers with equal shading share one, and so share their draws.</summary>
internal readonly record struct PShading
{
    private const string ShaderName = "KelvoParticleV2";

    // Over the lines round the heroes, under the health bars.
    private const int OnTopQueue = 3008;

    private const int ScreenQueue = 3100;

    /// <summary>
    /// Keys compare by value over all the properties below. A material is shared by every renderer
    /// with an equal key, so changing one after it is made changes them all.
    /// </summary>
    private static readonly Dictionary<PShading, Material> materials = [];

    public Texture? Texture { get; init; }
    public int Channels { get; init; }
    public (Texture? Texture, int Channels, int Blend, float Amount) Layer1 { get; init; }
    public PBlend Blend { get; init; }
    public float AddSelf { get; init; }
    public float Desaturation { get; init; }
    public PRange AlphaRemap { get; init; }
    public bool Saturate { get; init; }
    public bool LinearColors { get; init; }
    public bool DisableZ { get; init; }
    public bool ScreenSpace { get; init; }

    /// <summary>Null while the particle shader is missing.</summary>
    public Material? FindMaterial()
    {
        // The shader is looked up only on a miss. If it is missing nothing is stored, so a later
        // call tries again.
        if (!materials.TryGetValue(this, out var material) && Shader.Find(ShaderName) is { } shader)
        {
            materials[this] = material = new Material(shader);
            SetTextures(material);
            SetColorValues(material);
            SetDrawState(material);
        }
        return material;
    }

    private void SetTextures(Material material)
    {
        material.SetKeyword("UNTEXTURED", Texture is null);
        // White is bound even when the keyword marks the material as untextured, so the slot is
        // never empty.
        material.SetTexture("_MainTex", Texture ?? Texture.White);
        material.SetInt("_Layer0Channels", Channels);
        material.SetKeyword("SECOND_LAYER", Layer1.Texture is not null);
        material.SetTexture("_Tex1", Layer1.Texture ?? Texture.White);
        material.SetInt("_Layer1Channels", Layer1.Channels);
        material.SetInt("_Layer1Blend", Layer1.Blend);
        material.SetFloat("_Layer1Amount", Layer1.Amount);
    }

    private void SetColorValues(Material material)
    {
        material.SetFloat("_AddSelf", AddSelf);
        material.SetFloat("_Desaturate", Desaturation);
        material.SetFloat("_AlphaZero", AlphaRemap.Min);
        material.SetFloat("_AlphaOne", AlphaRemap.Max);
        material.SetInt("_Saturate", Saturate ? 1 : 0);
        material.SetKeyword("LINEAR_COLORS", LinearColors);
    }

    private void SetDrawState(Material material)
    {
        // The default adds the source at full weight over a background dimmed by alpha. Mod2x sums
        // source * background twice, so a source of 0.5 over 0.6 gives 0.3 + 0.3 and leaves the
        // background as it was. Alpha, BlendAdd and HalfBlendAdd share the default and differ only
        // by the _BlendMode number.
        var (source, destination, operation) = Blend switch
        {
            PBlend.Add => (BlendFactor.One, BlendFactor.One, BlendOperation.Add),
            PBlend.NegHalfBlendAdd => (BlendFactor.One, BlendFactor.OneMinusSrcAlpha, BlendOperation.ReverseSubtract),
            PBlend.Mod2x => (BlendFactor.DstColor, BlendFactor.SrcColor, BlendOperation.Add),
            PBlend.Lighten => (BlendFactor.One, BlendFactor.One, BlendOperation.Max),
            _ => (BlendFactor.One, BlendFactor.OneMinusSrcAlpha, BlendOperation.Add),
        };
        material.SetInt("_BlendMode", (int)Blend);
        material.SetInt("_SrcBlend", (int)source);
        material.SetInt("_DstBlend", (int)destination);
        material.SetInt("_BlendOp", (int)operation);
        material.SetInt("_ZTest", (int)(DisableZ || ScreenSpace ? DepthTest.Always : DepthTest.LessEqual));
        material.SetInt("_ScreenSpace", ScreenSpace ? 1 : 0);
        // Screen space is tested first, so a screen effect that also disables depth still gets the
        // later queue.
        material.Queue = this switch
        {
            { ScreenSpace: true } => ScreenQueue,
            { DisableZ: true } => OnTopQueue,
            _ => RenderQueue.Transparent,
        };
    }
}
