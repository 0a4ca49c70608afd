namespace Kelvo.Client;

/// <summary>Lets exposure, rim light and the cool cast of the night follow the map's time of day.</summary>
public sealed class MapGrading : Component
{
    private const float Vignette = 0.42f;

    protected override void OnLateFrame()
    {
        Grade(1 - KelvoMapLight.DayFast);
        SceneLighting.Vignette = KelvoQuality.Current == KelvoQualityLevel.Low ? 0 : Vignette;
    }

    protected override void OnDisable()
    {
        Grade(night: 0);
        SceneLighting.Vignette = 0;
    }

    private static void Grade(float night)
    {
        SceneLighting.Night = night;
        SceneLighting.Exposure = float.Lerp(LightingPreset.Day.Exposure, LightingPreset.Moonlight.Exposure, night);
        SceneLighting.Rim = Color.Lerp(LightingPreset.Day.Rim, LightingPreset.Moonlight.Rim, night);
    }
}
