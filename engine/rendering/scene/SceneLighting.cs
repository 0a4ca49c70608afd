namespace Kelvo.Engine;

/// <summary>The light of the scene apart from the sun, and the grading of the picture. Colours are sRGB.</summary>
public static class SceneLighting
{
    private static readonly PropertyId SunDirectionId = "_SunDirection";
    private static readonly PropertyId SunColorId = "_SunColor";
    private static readonly PropertyId SkyId = "_AmbientSky";
    private static readonly PropertyId EquatorId = "_AmbientEquator";
    private static readonly PropertyId GroundId = "_AmbientGround";
    private static readonly PropertyId RimId = "_RimColor";
    private static readonly PropertyId GradeId = "_Grade";

    public static Color AmbientSky { get; set; } = LightingPreset.Day.Sky;

    public static Color AmbientEquator { get; set; } = LightingPreset.Day.Equator;

    public static Color AmbientGround { get; set; } = LightingPreset.Day.Ground;

    public static Color Rim { get; set; } = LightingPreset.Day.Rim;

    public static float Exposure { get; set; } = LightingPreset.Day.Exposure;

    /// <summary>0 by day, 1 by night: cools the picture and lets lamps and crystals glow more.</summary>
    public static float Night { get; set; }

    /// <summary>How much the corners of the picture are darkened; 0.42 is the look of a match.</summary>
    public static float Vignette { get; set; }

    /// <summary>What covers the picture of a camera that clears to the sky.</summary>
    public static Material? Sky { get; set; }

    /// <summary>The same ambient light from all sides.</summary>
    public static void SetFlatAmbient(Color color) => AmbientSky = AmbientEquator = AmbientGround = color;

    /// <summary>Writes a light into a block, for draws that must not depend on the light of the scene.</summary>
    public static void Write(ShaderValues target, LightingPreset light)
    {
        WriteSun(target, light.TowardSun, light.Sun, light.SunIntensity);
        WriteAmbient(target, light.Sky, light.Equator, light.Ground, light.Rim);
        target.SetVector(GradeId, new Vector4(light.Exposure, light.Night, 0, 0));
    }

    internal static void Publish()
    {
        var sun = DirectionalLight.Sun;
        WriteSun(Shader.Globals, -sun?.Object.Forward ?? Vector3.UnitY, sun?.Color ?? default, sun?.Intensity ?? 0);
        WriteAmbient(Shader.Globals, AmbientSky, AmbientEquator, AmbientGround, Rim);
        Shader.Globals.SetVector(GradeId, new Vector4(Exposure, Night, Vignette, 0));
    }

    private static void WriteSun(ShaderValues target, Vector3 toward, Color color, float intensity)
    {
        var linear = color.Linear;
        target.SetVector(SunDirectionId, new Vector4(toward, 0));
        target.SetVector(SunColorId, new Vector4(linear.R, linear.G, linear.B, 0) * intensity);
    }

    private static void WriteAmbient(ShaderValues target, Color sky, Color equator, Color ground, Color rim)
    {
        target.SetColor(SkyId, sky.Linear);
        target.SetColor(EquatorId, equator.Linear);
        target.SetColor(GroundId, ground.Linear);
        target.SetColor(RimId, rim.Linear);
    }
}
