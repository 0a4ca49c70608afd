/*
 * Sets the stage's own directional light and the global scene lighting from a portrait's values,
 * with a default for each one that is missing. Apply overwrites shared settings, so it has to run
 * again after other code has changed them.
 */
using static Kelvo.Client.KelvoHeroLighting;

namespace Kelvo.Ui;

/// <summary>Lights the stage as a portrait describes it, whatever the last match has left behind.</summary>
internal sealed class StageLight(SceneObject stage)
{
    private const float RimShare = 0.8f;
    private const int FineShadowMap = 4096;

    private readonly DirectionalLight key = new SceneObject("KeyLight", stage).Add(new DirectionalLight { ShadowStrength = 0.6f });

    public void Apply(Json? portrait)
    {
        key.Object.Rotation = CameraPose.SourceAngles(V3(portrait?["PortraitLightAngles"], new Vector3(50, 140, 0)));
        key.Color = Rgb(portrait?["PortraitLightColor"], Color.White);
        // Without a scale the intensity is 1.4; extreme portraits are held between 0.5 and 2.5.
        key.Intensity = Math.Clamp(F(portrait?["PortraitLightScale"], 1.4f), 0.5f, 2.5f);

        var ambient = Rgb(portrait?["PortraitAmbientColor"], new Color(0.3f, 0.36f, 0.36f));
        // The default scale of 3 gives a factor of 0.9.
        SceneLighting.SetFlatAmbient(ambient * Math.Clamp(0.3f * F(portrait?["PortraitAmbientScale"], 3), 0.5f, 2));
        SceneLighting.Rim = ambient * RimShare;
        SceneLighting.Exposure = LightingPreset.Day.Exposure;
        SceneLighting.Night = 0;
        SceneLighting.Vignette = 0;
        // At other quality levels the shadow map keeps the size it had.
        if (KelvoQuality.Current == KelvoQualityLevel.High)
            RenderSettings.ShadowMapSize = FineShadowMap;
        SetPortrait(portrait);
    }
}
