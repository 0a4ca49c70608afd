namespace Kelvo.Tools;

/// <summary>
/// A bot match from the game's camera. Options: "--seed N", "--player 0..9", "--quality low|medium|high", "--at x,y" in game units,
/// "--zoom 0..1", "--watch SECONDS" before the picture, and "--film FOLDER" with "--frames N" and "--every SECONDS" for a sequence.
/// </summary>
public static class MatchGallery
{
    private const float DefaultTime = 45;
    private const float BeforeTheCreeps = -80;
    private const float LongestWait = 1800;

    [GalleryEntry("match", "a bot match at :seconds after the horn")]
    private static void AtTime(GalleryStage stage) => Watch(stage, Start(stage));

    [GalleryEntry("match-fight", "ten heroes set against each other in the river at :seconds")]
    private static void Fight(GalleryStage stage)
    {
        var match = Start(stage);
        match.World.Object.Add<StagedBrawl>();
        Watch(stage, match);
    }

    [GalleryEntry("match-states", "heroes hexed, lifted, invisible, copied and enchanted, with runes, wards and a dropped item")]
    private static void States(GalleryStage stage)
    {
        var match = Start(stage, BeforeTheCreeps);
        match.World.Object.Add<StagedStates>();
        Watch(stage, match, Vector3.Zero);
    }

    [GalleryEntry("match-siege", "the first building about to fall after :seconds")]
    private static void Siege(GalleryStage stage)
    {
        var match = Start(stage);
        match.SkipUntil(match.World.MatchTime + LongestWait, () => Doomed() is not null);
        Watch(stage, match, Doomed()?.Position ?? throw new GalleryException("No building came near its fall."));

        static BuildingUnit? Doomed() =>
            BuildingUnit.AllBuildings.Find(building => building.IsAlive && building.Health < building.MaxHealth / 12);
    }

    private static WatchedMatch Start(GalleryStage stage, float defaultTime = DefaultTime)
    {
        var match = new WatchedMatch(stage.Options.Number("seed", 1), stage.Options.Number("player", 0));
        match.SkipUntil(stage.Argument.Length > 0 ? float.Parse(stage.Argument) : defaultTime);
        return match;
    }

    private static void Watch(GalleryStage stage, WatchedMatch match, Vector3? place = null)
    {
        var options = stage.Options;
        var rig = match.Show(options.Choice("quality", KelvoQualityLevel.High), stage.Camera, stage.Sun);
        if (options.Text("at")?.Split(',') is [var x, var y])
            place = KelvoHeight.Snap(new Vector3(float.Parse(x), 0, float.Parse(y)) * KelvoUnits.ToOstra);
        if (place is not null)
            rig.LookAt(place.Value);
        rig.SetZoomAmount(options.Number("zoom", 0f), immediate: true);
        stage.Host.Advance(options.Number("watch", 3f));

        if (options.Text("film") is not { } folder)
            return;

        Directory.CreateDirectory(folder);
        for (int frame = 0; frame < options.Number("frames", 12); frame++)
        {
            stage.Host.Screenshot(Path.Combine(folder, $"{frame:000}.png"));
            stage.Host.Advance(options.Number("every", 0.1f));
        }
    }
}
