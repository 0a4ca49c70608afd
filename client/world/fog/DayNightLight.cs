namespace Kelvo.Client;

/// <summary>Lets sun and ambient light follow the map's light: its time of day and the region under the camera.</summary>
internal sealed class DayNightLight
{
    private const float MinSunScale = 0.01f;

    private readonly DirectionalLight? sun = DirectionalLight.Sun;
    private readonly float sunIntensity = DirectionalLight.Sun?.Intensity ?? 0;
    private readonly Color sky = SceneLighting.AmbientSky;
    private readonly Color equator = SceneLighting.AmbientEquator;
    private readonly Color ground = SceneLighting.AmbientGround;

    public DayNightLight() => KelvoMapLight.Reset();

    public void Update(bool day)
    {
        KelvoMapLight.Update(Camera.Main?.Object.Position ?? default, day, Time.Delta);
        if (!Exists(sun) || !KelvoMapLight.Ready)
            return;

        // The scene was lit for the map's reference light, so it is tinted by how far the present light departs from that.
        var now = KelvoMapLight.Current;
        var reference = KelvoMapLight.Reference;
        sun.Color = now.Sun;
        sun.Intensity = sunIntensity * now.SunScale / MathF.Max(reference.SunScale, MinSunScale);
        var ambient = Ratio(now.Ambient, now.AmbientScale, reference.Ambient, reference.AmbientScale);
        SceneLighting.AmbientSky = Tinted(sky, ambient);
        SceneLighting.AmbientEquator = Tinted(equator, ambient);
        SceneLighting.AmbientGround =
            Tinted(ground, Ratio(now.Shadow, now.ShadowGroundScale, reference.Shadow, reference.ShadowGroundScale));
        KelvoHeroLighting.SetMap(sun.Intensity);
    }

    private static Color Ratio(Color a, float scaleA, Color b, float scaleB)
    {
        var above = a.Linear * scaleA;
        var below = b.Linear * scaleB;
        return new Color(Divide(above.R, below.R), Divide(above.G, below.G), Divide(above.B, below.B));

        static float Divide(float above, float below) => below > 0 ? above / below : 1;
    }

    private static Color Tinted(Color color, Color ratio) => (color.Linear * ratio).Gamma;
}
