namespace Kelvo.Client.Tests;

/// <summary>The sky and the painted ground, which both follow the camera into its close view.</summary>
public sealed class CloseViewTests : IDisposable
{
    private static Vector4 Fog => Shader.Globals.GetVector("_KelvoCamFog");

    private static float FogEnd => (1 - Fog.Y) / Fog.X;

    private static float PaintedWeight => Shader.Globals.GetVector("_KelvoPaintedParams").X;

    public void Dispose()
    {
        Scenes.Clear();
        KelvoQuality.Apply(KelvoQualityLevel.High);
        GameWorld.FixedSeed = 0;
    }

    [Fact]
    public void The_sky_and_the_near_fog_come_with_the_close_view_and_do_not_outlive_the_match()
    {
        var rig = Watch(KelvoQualityLevel.Medium);
        Zoom(rig, 0);
        var usualFog = Fog;
        Assert.Equal((false, 0), (rig.Cam.ClearsToSky, KelvoInstancedRenderer.HideTreesNearCamera));

        Zoom(rig, 1);
        Assert.Equal((true, KelvoSky.HideTreesNear), (rig.Cam.ClearsToSky, KelvoInstancedRenderer.HideTreesNearCamera));
        Assert.Equal(KelvoUnits.U(KelvoSky.InspectorFogEnd), FogEnd, 0.01f);
        Assert.IsType<CubeMap>(SceneLighting.Sky!.GetTexture("_SkyCube"));

        Zoom(rig, 0);
        Assert.Equal((false, usualFog), (rig.Cam.ClearsToSky, Fog));

        Zoom(rig, 1);
        Scenes.Clear();
        Assert.Equal((Vector4.Zero, null, 0), (Fog, SceneLighting.Sky, KelvoInstancedRenderer.HideTreesNearCamera));
    }

    [SkippableFact]
    public void The_painted_ground_stands_in_only_on_low_quality_from_afar_and_until_a_base_has_fallen()
    {
        using var host = OffscreenHost.Open(32, 32);
        var rig = Watch(KelvoQualityLevel.Low);
        var mosaic = Scenes.Find<KelvoPaintedGround>()!.MapRoot!.Find("Decals/living_mosaic")!.Get<Renderer>()!;
        Zoom(rig, 0);
        Assert.Equal((1, false), (PaintedWeight, mosaic.Enabled));

        Zoom(rig, 0.5f);
        Assert.Equal((0.5f, true), (PaintedWeight, mosaic.Enabled));

        Zoom(rig, 0);
        KelvoQuality.Apply(KelvoQualityLevel.Medium);
        Assert.Equal((0, true), (PaintedWeight, mosaic.Enabled));

        Scenes.Find<KelvoWorldLayers>()!.Show(KelvoWorldLayers.LayerName(Team.Dire, destroyed: true), visible: true);
        KelvoQuality.Apply(KelvoQualityLevel.Low);
        Assert.Equal((0, true), (PaintedWeight, mosaic.Enabled));
        Scenes.Clear();
    }

    [Fact]
    public void Who_stands_between_the_hero_and_the_close_camera_is_not_drawn()
    {
        var rig = Watch(KelvoQualityLevel.Low);
        Zoom(rig, 1);
        var hero = MatchServer.Players[0].Hero!;
        var towardsCamera = (rig.Cam.Object.Position - hero.Position).Flat().Normalized();
        HeroUnit[] neighbours = [MatchServer.Players[1].Hero!, MatchServer.Players[2].Hero!];
        neighbours[0].Position = hero.Position + towardsCamera * 3;
        neighbours[1].Position = hero.Position - towardsCamera * 3;
        GameWorld.Instance!.Step();
        for (int i = 0; i < 5; i++)
            RunFrames();

        Assert.Equal([0, 1], neighbours.Select(neighbour => ClientWorld.Get(neighbour.Id)!.Fade));
    }

    [Fact]
    public void Whoever_looks_elsewhere_from_the_close_view_sees_that_place()
    {
        var rig = Watch(KelvoQualityLevel.Low);
        Zoom(rig, 0.4f);
        rig.LookAt(Vector3.Zero);
        RunFrames();
        Assert.True(rig.ScreenToGround(new Vector2(Screen.Width, Screen.Height) / 2, out var seen));
        Assert.True(seen.Length() < 2, $"The camera shows {seen}.");

        Zoom(rig, 0.5f);
        Assert.True(rig is { Locked: true, CloseBlend: 0.5f });
    }

    private static KelvoCameraRig Watch(KelvoQualityLevel quality)
    {
        Scenes.Clear();
        var rig = new WatchedMatch(seed: 1, player: 0).Show(quality);
        RunFrames();
        return rig;
    }

    private static void Zoom(KelvoCameraRig rig, float amount)
    {
        rig.SetZoomAmount(amount, immediate: true);
        RunFrames();
    }

    private static void RunFrames()
    {
        for (int frame = 0; frame < 3; frame++)
            FrameLoop.Run(0.05f);
    }
}
