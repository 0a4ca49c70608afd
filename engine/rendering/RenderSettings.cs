namespace Kelvo.Engine;

/// <summary>What the picture may cost. Changes take effect with the next frame.</summary>
public static class RenderSettings
{
    /// <summary>The scene's share of the screen resolution; the interface is always drawn at full size.</summary>
    public static float RenderScale { get; set; } = 1;

    /// <summary>Samples per pixel; 1 switches multisampling off.</summary>
    public static int Samples { get; set; } = 4;

    /// <summary>How far from the camera the sun's shadows are centred at most, in metres; 0 switches them off.</summary>
    public static float ShadowDistance { get; set; } = 70;

    public static int ShadowMapSize { get; set; } = 2048;

    /// <summary>By how many pixels a simpler level of a mesh may be off, to be drawn in its place.</summary>
    public static float MeshErrorPixels { get; set; }

    /// <summary>Anisotropic filtering of textures with mipmaps; 1 switches it off.</summary>
    public static int Anisotropy { get; set; } = 1;
}
