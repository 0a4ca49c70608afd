namespace Kelvo.Engine;

/// <summary>A complete light: the game's day and its night. Colours are sRGB.</summary>
public sealed record LightingPreset(
    Vector3 TowardSun, Color Sun, float SunIntensity, Color Sky, Color Equator, Color Ground, Color Rim, float Exposure, float Night)
{
    public static LightingPreset Day { get; } = new(
        TowardSun: Vector3.Normalize(new Vector3(-0.66f, 0.80f, -0.30f)),
        Sun: Encode(1.00f, 0.86f, 0.66f, 1),
        SunIntensity: 2.05f,
        Sky: Encode(0.50f, 0.55f, 0.95f, 1),
        Equator: Encode(0.50f, 0.42f, 0.68f, 0.95f),
        Ground: Encode(0.36f, 0.28f, 0.28f, 0.90f),
        Rim: Encode(0.75f, 0.80f, 1.00f, 0.50f),
        Exposure: 0.50f,
        Night: 0);

    public static LightingPreset Moonlight { get; } = new(
        TowardSun: Vector3.Normalize(new Vector3(-0.50f, 0.95f, -0.30f)),
        Sun: Encode(0.42f, 0.58f, 1.00f, 1),
        SunIntensity: 0.62f,
        Sky: Encode(0.20f, 0.28f, 0.62f, 0.50f),
        Equator: Encode(0.20f, 0.20f, 0.48f, 0.46f),
        Ground: Encode(0.14f, 0.12f, 0.24f, 0.60f),
        Rim: Encode(0.45f, 0.62f, 1.00f, 0.55f),
        Exposure: 0.72f,
        Night: 1);

    /// <summary>Sets the scene's ambient light and grading, and turns and colours a sun.</summary>
    public void Apply(DirectionalLight sun)
    {
        sun.Object.Rotation = Maths.LookRotation(-TowardSun, Vector3.UnitY);
        sun.Color = Sun;
        sun.Intensity = SunIntensity;
        SceneLighting.AmbientSky = Sky;
        SceneLighting.AmbientEquator = Equator;
        SceneLighting.AmbientGround = Ground;
        SceneLighting.Rim = Rim;
        SceneLighting.Exposure = Exposure;
        SceneLighting.Night = Night;
    }

    private static Color Encode(float r, float g, float b, float scale) => new Color(r * scale, g * scale, b * scale, 1).Gamma;
}
