namespace Kelvo.Sim;

/// <summary>
/// The server's fog of war: what each side sees, recomputed ten times a second. Without an instance everything is visible.
/// </summary>
public sealed class KelvoVision : SimComponent
{
    public const float Interval = 0.1f;

    // Viewer ids: entities are positive, the map's revealers count down from -1, timed spots from here.
    private const int FirstSpotId = -1000;
    private const int LastSpotId = -1_000_000_000;

    private static readonly List<Spot> spots = [];
    private static int nextSpotId = FirstSpotId;

    private readonly VisionMap map = new();
    private readonly Side radiant = new(Team.Radiant);
    private readonly Side dire = new(Team.Dire);
    private readonly List<Unit> revealed = [];
    private bool treesChanged = true;
    private float nextUpdate;

    public static KelvoVision? Instance { get; private set; }

    /// <summary>Seconds since the horn; negative before it.</summary>
    public static float MatchTime => GameWorld.Instance?.MatchTime ?? SimTime.Now;

    public static bool IsDay => VisionMap.IsDay(MatchTime);

    /// <summary>Grows with every update.</summary>
    public int Version { get; private set; }

    /// <summary>Gives a team vision of a place for a while. The radius is in game units.</summary>
    public static void Reveal(Vector3 pos, float radius, float duration, Team team)
    {
        spots.Add(new Spot(nextSpotId, pos, radius, SimTime.Now + duration, team));
        nextSpotId = nextSpotId == LastSpotId ? FirstSpotId : nextSpotId - 1;
    }

    /// <summary>No fog lies before neutral creeps, but who is invisible is so for them too.</summary>
    public static bool Visible(Unit? unit, Team viewer)
    {
        if (unit is null or BuildingUnit || unit.Team == viewer)
            return true;
        if (GridOf(viewer) is not { } grid)
            return viewer != Team.Neutral || !unit.Invisible;
        if (!grid[VisionMap.Index(unit.Position)])
            return unit.FowPositionFor(viewer);
        return !unit.Invisible || (!unit.TruesightImmune && UnderTrueSight(unit, viewer));
    }

    public static bool VisibleAt(Vector3 world, Team viewer) => GridOf(viewer) is not { } grid || grid[VisionMap.Index(world)];

    /// <summary>Replaces the list's content by the side's viewers of the last update.</summary>
    public static void CopyViewers(Team team, List<FowViewer> into)
    {
        into.Clear();
        if (Instance?.SideOf(team) is { } side)
            into.AddRange(side.Viewers);
    }

    public override void SimTick()
    {
        if (SimTime.Now < nextUpdate)
            return;

        nextUpdate = SimTime.Now + Interval;
        if (treesChanged && map.RebuildTrees())
        {
            radiant.Caches.InvalidateChanged(map);
            dire.Caches.InvalidateChanged(map);
        }

        treesChanged = false;
        spots.RemoveAll(static spot => spot.Until <= SimTime.Now);
        Compute(radiant, IsDay);
        Compute(dire, IsDay);
        Version++;
    }

    protected override void OnCreate()
    {
        Instance = this;
        Trees.Changed += MarkTrees;
    }

    protected override void OnDestroy()
    {
        Trees.Changed -= MarkTrees;
        if (Instance == this)
            Instance = null;
    }

    // The component may outlive its world, and the clock starts over with the next.
    [ClearAtWorldStart]
    private static void Restart()
    {
        spots.Clear();
        nextSpotId = FirstSpotId;
        Instance?.nextUpdate = 0;
    }

    /// <summary>The cells a viewer sees; null for a viewer who sees everything.</summary>
    private static CellSet? GridOf(Team viewer) => HeroDemo.AllVision ? null : Instance?.SideOf(viewer)?.Grid;

    private static bool UnderTrueSight(Unit unit, Team viewer)
    {
        foreach (var watcher in Unit.All)
        {
            if (watcher.Team == viewer && watcher.IsAlive && watcher.TrueSight is > 0 and var radius
                && unit.WithinRadius(watcher.Position, radius))
                return true;
        }

        return false;
    }

    private static float RadiusOf(Unit unit, bool day)
    {
        float defined = day ? unit.Def.DayVision : unit.Def.NightVision;
        float range = unit is IllusionUnit ? IllusionUnit.Vision(day) : defined;
        return (range + unit.BonusVision + (day ? 0 : unit.BonusNightVision)) * unit.VisionMult;
    }

    private Side? SideOf(Team team) => team switch
    {
        Team.Radiant => radiant,
        Team.Dire => dire,
        _ => null,
    };

    private void MarkTrees() => treesChanged = true;

    private void Compute(Side side, bool day)
    {
        side.Grid.Fill(false);
        side.Viewers.Clear();
        foreach (var unit in Unit.All)
        {
            if (unit.Team == side.Team && unit.IsAlive && unit.Def is not null && !unit.Blind)
                Add(side, unit.Id, unit.Position, RadiusOf(unit, day), unit.FlyingVisionNow ? FowViewerType.Flying : FowViewerType.Ground);
        }

        AddPlaces(side);
        AddMapObjects(side, day);
        side.Caches.Purge();
    }

    private void AddPlaces(Side side)
    {
        foreach (var spot in spots)
        {
            if (spot.Team == side.Team)
                Add(side, spot.Id, spot.Pos, spot.Radius);
        }

        for (int i = 0; i < VisionMap.Revealers.Count; i++)
        {
            var (position, radius, team) = VisionMap.Revealers[i];
            if (team == side.Team)
                Add(side, -1 - i, position, radius);
        }
    }

    private void AddMapObjects(Side side, bool day)
    {
        foreach (var mapObject in MapObject.All)
        {
            Add(side, mapObject.Id, mapObject.Position, mapObject.VisionFor(side.Team, day));
            revealed.Clear();
            mapObject.RevealTo(side.Team, revealed);
            foreach (var unit in revealed)
            {
                side.Grid.Add(VisionMap.Index(unit.Position));
                side.Viewers.Add(new FowViewer(0, unit.Position, 0, FowViewerType.Ground));
            }
        }
    }

    private void Add(Side side, int id, Vector3 position, float radius, FowViewerType type = FowViewerType.Ground)
    {
        if (radius <= 0)
            return;

        map.Cast(side.Grid, side.Caches.Use(id), position, radius, type);
        side.Viewers.Add(new FowViewer(id, position, radius, type));
    }

    private readonly record struct Spot(int Id, Vector3 Pos, float Radius, float Until, Team Team);

    private sealed class Side(Team team)
    {
        public readonly Team Team = team;
        public readonly CellSet Grid = new();
        public readonly List<FowViewer> Viewers = new(128);
        public readonly FowCaches Caches = new();
    }
}
