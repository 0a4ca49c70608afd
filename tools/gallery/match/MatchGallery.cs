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
    private const float LongestFight = 40;
    private const int ClashHeroes = 8;
    private const float SettlingTime = 1;
    private const float OneFrame = 1 / 30f;

    /// <summary>In shares of the picture's height: between the own hero's health, mana and items and the row of portraits with the messages
    /// below it. Both let touches through.</summary>
    private const float OwnBarsTop = 0.21f;
    private const float MessagesBottom = 0.87f;

    /// <summary>In metres. Whoever is nearer to the watched hero belongs in the picture of its clash.</summary>
    private const float InSight = 29;

    /// <summary>In metres, the ground that the HUD leaves uncovered, and where its middle lies from that of the whole picture.</summary>
    private static readonly Vector3 ClearGround = new(31, 0, 26);

    /// <summary>In metres from where a hero stands.</summary>
    private static readonly Vector3[] HeroOutline =
    [
        new(-1.8f, 0, 0), new(1.8f, 0, 0),
        new(-1.8f, 2.5f, 0), new(1.8f, 2.5f, 0),
        new(-1.8f, 5, 0), new(0, 5, 0), new(1.8f, 5, 0),
    ];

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

    [GalleryEntry("match-clash", "the bots' first team fight after :seconds that fits the picture; \"--night\", \"--day\", \"--heroes N\"")]
    private static void Clash(GalleryStage stage)
    {
        var match = Start(stage);
        var watched = MatchServer.Players[stage.Options.Number("player", 0)].Hero!;
        int wanted = stage.Options.Number("heroes", ClashHeroes);
        match.SkipUntil(match.World.MatchTime + LongestWait, () => IsClash(Living()));
        Watch(stage, match);
        for (float waited = 0; !IsInPicture(); waited += OneFrame)
        {
            if (waited > LongestFight)
                throw new GalleryException("The bots never met like that.");
            stage.Host.Advance(OneFrame);
        }

        // Nobody could tell a hero who is hexed, unseen, whirled through the air or under a button.
        bool IsInPicture()
        {
            if (!IsClash(Shown()) || ClientWorld.All.Exists(IsDisguised))
                return false;
            if (stage.Options.Has("at"))
                return true;

            Vector3[] heroes = [.. Shown().Where(hero => HeroOutline.Any(corner => IsInView(hero + corner)))];
            return heroes.Length >= wanted && heroes.All(hero => HeroOutline.All(corner => IsClear(hero + corner)));
        }

        bool IsInView(Vector3 place)
        {
            var point = stage.Camera.WorldToViewportPoint(place);
            return point is { X: > 0 and < 1, Y: > 0 and < 1, Z: > 0 };
        }

        // Between the buttons the HUD takes touches for the ground.
        bool IsClear(Vector3 place)
        {
            var point = stage.Camera.WorldToViewportPoint(place);
            var covering = Canvases.HitTest(new Vector2(point.X, point.Y) * Screen.Size);
            return IsInView(place) && point.Y is > OwnBarsTop and < MessagesBottom
                && (covering is null || covering.Object.Get<HudTouchArea>() is not null);
        }

        bool IsClash(IEnumerable<Vector3> heroes)
        {
            if (stage.Options.Has(VisionMap.IsDay(match.World.MatchTime) ? "night" : "day") || SizeAround(watched) < wanted)
                return false;

            Vector3[] places = [.. heroes.Where(IsInSight)];
            var extent = places.Aggregate(Vector3.Max) - places.Aggregate(Vector3.Min);
            return places.Length >= wanted && extent.X < ClearGround.X && extent.Z < ClearGround.Z;
        }

        static bool IsDisguised(ClientEntity unit) =>
            unit.LooksLikeHero && unit.Visible && unit.Has(EntityFlags.Hexed | EntityFlags.Invisible | EntityFlags.Lifted);

        bool IsInSight(Vector3 place) => Vector3.Distance(place, watched.Position) < InSight;

        static IEnumerable<Vector3> Living() =>
            MatchServer.Players.Select(player => player.Hero!).Where(hero => hero.IsAlive).Select(hero => hero.Position);

        static IEnumerable<Vector3> Shown() => ClientWorld.All
            .Where(hero => hero is { MarkedAsHero: true, Visible: true, Alive: true })
            .Select(hero => hero.ViewPos);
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
