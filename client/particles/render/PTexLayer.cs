namespace Kelvo.Client.Particles;

/// <summary>One texture of a renderer: how it lies on the quad and how it mixes with the layer below.</summary>
public sealed class PTexLayer
{
    public const string DefaultTexture = "materials/particle/base_sprite.qtex";

    private static readonly string[] ChannelNames = Prefixed(
        "SPRITECARD_TEXTURE_CHANNEL_MIX_",
        "RGBA RGB A RGB_A RGB_ALPHAMASK RGB_RGBMASK RGBA_RGBALPHA A_RGBALPHA RGB_A_RGBALPHA R G B RALPHA GALPHA BALPHA");

    private static readonly string[] BlendNames =
        Prefixed("SPRITECARD_TEXTURE_BLEND_", "MULTIPLY MOD2X REPLACE ADD SUBTRACT AVERAGE LUMINANCE");

    private readonly Matrix3x2 transform;

    /// <param name="kv">The layer's settings; <see cref="Kv.Null"/> gives the defaults.</param>
    public PTexLayer(PTextures.Entry tex, Kv kv)
    {
        Tex = tex;
        Channels = kv.Enum("m_nTextureChannels", 0, ChannelNames);
        Blend = kv.Enum("m_nTextureBlendMode", 0, BlendNames);
        BlendAmount = Lit(kv["m_flTextureBlend"], 1);

        var controls = kv["m_TextureControls"];
        var center = new Vector2(0.5f);
        var scale = new Vector2(Lit(controls["m_flFinalTextureScaleU"], 1), Lit(controls["m_flFinalTextureScaleV"], 1));
        transform = Matrix3x2.CreateScale(scale / Lit(controls["m_flZoomScale"], 1), center)
            * Matrix3x2.CreateRotation(Lit(controls["m_flFinalTextureUVRotation"], 0) * PMath.Deg2Rad, center)
            * Matrix3x2.CreateTranslation(Lit(controls["m_flFinalTextureOffsetU"], 0), Lit(controls["m_flFinalTextureOffsetV"], 0));
    }

    /// <summary>Stands in where a renderer has no layer: the whole of no texture.</summary>
    public static PTexLayer None { get; } = new(new PTextures.Entry(null, PSheet.Default, false), Kv.Null);

    public PTextures.Entry Tex { get; }
    public int Channels { get; }
    public int Blend { get; }
    public float BlendAmount { get; }

    /// <summary>The one frame of renderers that do not animate.</summary>
    public PSheet.Frame FirstFrame => Tex.Sheet.Sequences[0].Frames[0];

    public static PTexLayer Read(Kv kv) => new(PTextures.Get(kv.String("m_hTexture")) ?? PTextures.Get(DefaultTexture)!, kv);

    /// <summary>Texture coordinates for a point of the quad, which runs from (0, 0) at its top left to (1, 1).</summary>
    public Vector2 Map(PSheet.Frame frame, Vector2 point)
    {
        var inFrame = Vector2.Transform(point, transform);
        var uv = frame.Uv;
        return new Vector2(PMath.Lerp(uv.X, uv.Z, inFrame.X), 1 - PMath.Lerp(uv.Y, uv.W, inFrame.Y));
    }

    private static float Lit(Kv value, float def) => (value.IsObject ? value["m_flLiteralValue"] : value).AsFloat(def);

    private static string[] Prefixed(string prefix, string names) => [.. names.Split(' ').Select(name => prefix + name)];
}
