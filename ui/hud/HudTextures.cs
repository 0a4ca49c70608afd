namespace Kelvo.Ui;

/// <summary>Small textures that are quicker described than drawn.</summary>
internal static class HudTextures
{
    /// <summary>Asks for the colour at each pixel's centre, as fractions from the lower left.</summary>
    public static Texture Make(string name, int width, int height, Func<float, float, Color> colorAt)
    {
        var pixels = new Color32[width * height];
        for (int i = 0; i < pixels.Length; i++)
            pixels[i] = colorAt((i % width + 0.5f) / width, (i / width + 0.5f) / height);

        var texture = new Texture(width, height, TextureFormat.Rgba8) { Name = name, Wrap = TextureWrap.Clamp };
        texture.SetPixels<Color32>(pixels);
        return texture;
    }
}
