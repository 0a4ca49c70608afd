using static Kelvo.Tools.TeamFight;

namespace Kelvo.Tools;

/// <summary>
/// A bot match from the game's camera. Options: "--seed N", "--player 0..9", "--quality low|medium|high", "--at x,y" in game units,
/// "--zoom 0..1", "--watch SECONDS" before the picture, "--with lina,axe" for the heroes of the first seats, and "--film FOLDER" with
/// "--frames N" and "--every SECONDS" for a sequence. "--look N" is the set that the watched hero wears. With "--series" the seed is that
/// of "bench match", which says where to find its largest fights. "--hud" shows the match as its player sees it.
/// </summary>
public static class MatchGallery
{
    private const float DefaultTime = 45;
    private const float BeforeTheCreeps = -80;
    private const float LongestWait = 1800;
    private const int ClashHeroes = 6;
    private const float SettlingTime = 1;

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

    [GalleryEntry("match-siege", "the first building that heroes are about to bring down after :seconds")]
    private static void Siege(GalleryStage stage)
    {
        var match = Start(stage);
        Dictionary<BuildingUnit, float> healthBefore = [];
        BuildingUnit? doomed = null;
        match.SkipUntil(match.World.MatchTime + LongestWait, () => (doomed = BuildingUnit.AllBuildings.Find(IsDoomed)) is not null);
        Watch(stage, match, doomed?.Position ?? throw new GalleryException("No building came near its fall."));

        // Both sides see a building that is being hit: it belongs to one, and the other stands before it.
        bool IsDoomed(BuildingUnit building)
        {
            bool wasHit = building.Health < healthBefore.GetValueOrDefault(building);
            healthBefore[building] = building.Health;
            return wasHit && building.IsAlive && building.Health < building.MaxHealth / 3
                && HeroesAround(building.Position).Count(hero => hero.Team != building.Team) >= 2;
        }
    }

    [GalleryEntry("match-clash", "the first team fight of the watched hero after :seconds; \"--night\", \"--day\", \"--heroes N\"")]
    private static void Clash(GalleryStage stage)
    {
        var match = Start(stage);
        var watched = MatchServer.Players[stage.Options.Number("player", 0)].Hero!;
        int wanted = stage.Options.Number("heroes", ClashHeroes);
        match.SkipUntil(match.World.MatchTime + LongestWait, IsClash);
        if (!IsClash())
            throw new GalleryException("The bots never met like that.");
        Watch(stage, match);

        bool IsClash() => !stage.Options.Has(VisionMap.IsDay(match.World.MatchTime) ? "night" : "day") && SizeAround(watched) >= wanted;
    }

    [GalleryEntry("match-fall", "the fall of the living main building, or with :burnt of the other one")]
    private static void Fall(GalleryStage stage)
    {
        var match = new WatchedMatch(stage.Options.Number("seed", 1), stage.Argument == "burnt" ? 5 : 0);
        var side = stage.Argument == "burnt" ? Team.Dire : Team.Radiant;
        var main = BuildingUnit.AllBuildings.First(building => building.Kind == BuildingKind.Ancient && building.Team == side);
        match.SkipUntil(BeforeTheCreeps);
        Watch(stage, match, main.Position, () => main.Kill(new DamageInfo(null, null, main.Health, DamageType.Pure)));
    }

    private static WatchedMatch Start(GalleryStage stage, float defaultTime = DefaultTime)
    {
        int seed = stage.Options.Number("seed", 1);
        int player = stage.Options.Number("player", 0);
        var match = stage.Options.Has("series")
            ? WatchedMatch.OfSeries(seed, player)
            : new WatchedMatch(seed, player, WatchedMatch.LineupWith(seed, stage.Options.Text("with")?.Split(',') ?? []));
        MatchServer.Players[player].Hero!.Appearance = stage.Options.Number("look", 0);
        match.SkipUntil(stage.Argument.Length > 0 ? float.Parse(stage.Argument) : defaultTime);
        return match;
    }

    private static KelvoCameraRig Watch(GalleryStage stage, WatchedMatch match, Vector3? place = null, Action? cue = null)
    {
        var options = stage.Options;
        var quality = options.Choice("quality", KelvoQualityLevel.High);
        var rig = match.Show(quality, stage.Camera, stage.Sun);
        if (options.Has("hud"))
            HudGallery.AddHud(rig, quality);
        if (options.Text("at")?.Split(',') is [var x, var y])
            place = KelvoHeight.Snap(new Vector3(float.Parse(x), 0, float.Parse(y)) * KelvoUnits.ToOstra);
        if (place is not null)
            rig.LookAt(place.Value);
        rig.SetZoomAmount(options.Number("zoom", 0f), immediate: true);
        if (cue is not null)
        {
            stage.Host.Advance(SettlingTime);
            cue();
        }

        stage.Host.Advance(options.Number("watch", 3f));

        if (options.Text("film") is not { } folder)
            return rig;

        Directory.CreateDirectory(folder);
        for (int frame = 0; frame < options.Number("frames", 12); frame++)
        {
            stage.Host.Screenshot(Path.Combine(folder, $"{frame:000}.png"));
            stage.Host.Advance(options.Number("every", 0.1f));
        }

        return rig;
    }
}
