namespace Kelvo.Engine;

public enum LightShadows
{
    None,
    Hard,
    Soft,
}

/// <summary>Shines along its object's forward axis. The first enabled one is the sun; others have no effect.</summary>
public sealed class DirectionalLight : Component
{
    private static readonly List<DirectionalLight> lights = [];

    public static DirectionalLight? Sun => lights.Count > 0 ? lights[0] : null;

    /// <summary>In sRGB.</summary>
    public Color Color { get; set; } = LightingPreset.Day.Sun;

    public float Intensity { get; set; } = LightingPreset.Day.SunIntensity;

    public LightShadows Shadows { get; set; } = LightShadows.Soft;

    public float ShadowStrength { get; set; } = 1;

    protected override void OnEnable() => lights.Add(this);

    protected override void OnDisable() => lights.Remove(this);
}
