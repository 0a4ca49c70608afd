namespace Kelvo.Tools;

/// <summary>The sandbox with a few spawned units. Options: "--hero NAME", "--x N" and "--y N" for the place to look at.</summary>
internal static class SandboxGallery
{
    [GalleryEntry("sandbox", "the hero sandbox; :panel, :spawning or :settings opens its sheets", Width = 1280, Height = 720)]
    private static void Show(GalleryStage stage)
    {
        Settings.SetInt(KelvoQuality.QualityKey, (int)KelvoQualityLevel.Medium);
        var hud = SandboxMatch.Start(
            HeroDef.NamePrefix + (stage.Options.Text("hero") ?? "lina"), KelvoQualityLevel.Medium, stage.Camera, stage.Sun);
        GameClient.Send(GameCommand.Demo(DemoAction.AllVision));
        GameClient.Send(GameCommand.Demo(DemoAction.SpawnEnemy, npc: DemoCatalog.DefaultEnemy));
        GameClient.Send(GameCommand.Demo(DemoAction.SpawnDummy));
        GameClient.Send(GameCommand.Demo(DemoAction.SpawnUnit, npc: DemoCatalog.NeutralUnits[1][0]));
        stage.Host.Advance(1f);

        if (stage.Options.Text("x") is not null)
            hud.Rig.LookAt(KelvoHeight.Snap(HudMinimap.InWorld(new Vector2(stage.Options.Number("x", 0), stage.Options.Number("y", 0)))));
        if (stage.Argument.Length > 0)
            Tap(hud.Part("HeroDemoButton")!);
        if (stage.Argument is "spawning" or "settings")
        {
            string header = stage.Argument == "spawning" ? "SpawnUnits_ButtonCategory" : "Global_ButtonCategory";
            Tap(hud.Overlays.Find($"HeroDemo/Sheet/List/Content/{header}/More")!);
        }
        stage.Host.Advance(0.5f);
    }

    private static void Tap(UiRect element) => new PointerRouter().Tap(element.ScreenArea.Center);
}
