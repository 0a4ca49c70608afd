namespace Kelvo.Tools;

/// <summary>The loading screen of a match. Options: "--seed N" for another line-up.</summary>
internal static class LoadingGallery
{
    [GalleryEntry("loading", "the loading screen of a match", Width = 1280, Height = 720)]
    private static void Show(GalleryStage stage)
    {
        var pool = GameBootstrap.Playable;
        var lineup = BotLineup.Pick([(pool[0], Team.Radiant)], pool, new Random(stage.Options.Number("seed", 1)).Next);

        // A load that never ends.
        LoadingScreen.Show(new SceneLoad(), new MatchSetup { Lineup = lineup });
        stage.Host.Advance(0.4f);
    }
}
