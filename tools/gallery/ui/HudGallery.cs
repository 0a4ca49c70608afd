namespace Kelvo.Tools;

/// <summary>The HUD over a fight. Options: "--seed N", "--player 0..9", "--watch SECONDS" of fighting before the picture.</summary>
internal static class HudGallery
{
    private const float DefaultTime = 700;

    public static void AddHud(KelvoCameraRig rig, KelvoQualityLevel quality)
    {
        MobileUi.EnsureEventSystem();
        Settings.SetInt(KelvoQuality.QualityKey, (int)quality);
        MobileHud.Create(GameClient.Hero, rig);
    }

    [GalleryEntry("hud", "the HUD over a fight of ten heroes at :seconds")]
    private static void Show(GalleryStage stage)
    {
        var match = new WatchedMatch(stage.Options.Number("seed", 1), stage.Options.Number("player", 0));
        match.SkipUntil(stage.Argument.Length > 0 ? float.Parse(stage.Argument) : DefaultTime);
        match.World.Object.Add<StagedBrawl>();
        Watch(stage, match, 2);
    }

    [GalleryEntry("poster", "the README's picture: a staged skirmish at a tower")]
    private static void Poster(GalleryStage stage)
    {
        var match = new WatchedMatch(stage.Options.Number("seed", 1), player: 0, StagedPoster.Lineup());
        match.SkipUntil(StagedPoster.MatchTime);
        match.World.Object.Add<StagedPoster>();
        Watch(stage, match, StagedPoster.PeakSeconds);
    }

    private static void Watch(GalleryStage stage, WatchedMatch match, float seconds)
    {
        AddHud(match.Show(KelvoQualityLevel.High, stage.Camera, stage.Sun), KelvoQualityLevel.High);
        stage.Host.Advance(stage.Options.Number("watch", seconds));
    }
}
