namespace Kelvo.Sim;

/// <summary>What the bots of one team know together. Every bot calls <see cref="Think"/> each step; timers keep the work rare.</summary>
public sealed partial class BotTeam
{
    /// <summary>How near to a lane's path something counts as being on it.</summary>
    public const float LaneWidth = 1200;

    /// <summary>For how many seconds an enemy is expected where it was last seen.</summary>
    public const float RecentSeconds = 20;

    /// <summary>A team has about 2,400 at the horn and this much at minute 13.</summary>
    private const float LateGamePower = 6000;

    private const float EstimateSeconds = 5;

    private static readonly string[] LaneNames = ["", "top", "mid", "bot"];
    private static readonly Dictionary<Team, BotTeam> teams = [];
    private static readonly Dictionary<HeroUnit, float> estimates = [];
    private static Cadence estimating;

    public readonly Team Team;
    public readonly List<BotBrain> Bots = [];
    public readonly Dictionary<HeroUnit, (Vector3 Position, float At)> LastSeen = [];

    /// <summary>Top, mid and bottom.</summary>
    public readonly BotLane[] Lanes;

    private readonly Dictionary<Unit, float> disabledUntil = [];
    private Cadence looking;
    private Cadence measuringFronts;
    private Cadence weighingPower;
    private Cadence planningPush;
    private Vector3? gathering;

    private BotTeam(Team team)
    {
        Team = team;
        var spawn = MapData.SpawnPoints.GetValueOrDefault(team) is { Count: > 0 } points
            ? points.Aggregate(Vector3.Add) / points.Count
            : ServerMap.Spawn(team);
        Fountain = BuildingUnit.AllBuildings.Find(building => building.Kind == BuildingKind.Fountain && building.Team == team);
        HomePoint = Fountain is null ? spawn : (spawn + Fountain.Position) / 2;
        Lanes = [.. Enumerable.Range(1, 3).Select(lane => new BotLane(lane, team, PathOf(lane), HomePoint))];
        Unit.AnyDamaged += OnDamaged;
    }

    public BotTeam Enemy => For(Team == Team.Radiant ? Team.Dire : Team.Radiant);
    public BuildingUnit? Fountain { get; }
    public Vector3 HomePoint { get; }

    /// <summary>Set for good once either team is strong enough to push.</summary>
    public bool LateGame { get; private set; }

    /// <summary>Where the team waits for the horn.</summary>
    public Vector3 GatheringSpot => gathering ??= MapData.BotSpots.GetValueOrDefault(
        $"bot_pregame_gathering_spot_{(Team == Team.Radiant ? "radiant" : "dire")}_{SimRandom.Range(1, 3)}", HomePoint);

    public static BotTeam For(Team team) => teams.TryGetValue(team, out var known) ? known : teams[team] = new BotTeam(team);

    [ClearAtWorldStart]
    public static void Reset()
    {
        foreach (var team in teams.Values)
            Unit.AnyDamaged -= team.OnDamaged;

        teams.Clear();
        estimates.Clear();
        estimating = default;
        BotEstimate.Forget();
        BotWardSpots.Reset();
    }

    /// <summary>1, 2 or 3 for a name that ends in "top", "mid" or "bot"; else 0.</summary>
    public static int LaneIndex(string? name) => Math.Max(0, Array.FindLastIndex(LaneNames, (name ?? "").EndsWith));

    public static string LaneName(int lane) => LaneNames[lane];

    /// <summary>The damage that a hero could deal in five seconds, refreshed twice a second.</summary>
    public static float Estimate(HeroUnit? hero) => hero is not null && estimates.TryGetValue(hero, out float damage) ? damage : 0;

    /// <summary>A hidden companion, which only takes an ultimate's place on the panel for a while, doesn't count.</summary>
    public static bool UltimateReady(HeroUnit hero) => hero.Abilities.Exists(static slot =>
        slot is { Def: { IsUltimate: true, Visible: true }, Level: > 0 } && (slot.Passive || slot.CooldownLeft <= 0));

    public BotLane Lane(int lane) => Lanes[lane - 1];

    /// <summary>The same lane as the enemy sees it.</summary>
    public BotLane Opposite(BotLane lane) => Enemy.Lane(lane.Number);

    public BotLane? LaneForRole(BotRole role) => role == BotRole.None ? null : Lane(LaneIndex(BotLineup.LaneOf(role, Team)));

    /// <summary>The lane that passes nearest to a point, if nearer than the radius.</summary>
    public BotLane? NearestLane(Vector3 point, out float amount, float radius = LaneWidth)
    {
        BotLane? nearest = null;
        amount = 0;
        foreach (var lane in Lanes)
        {
            if (lane.Project(point) is var (along, distance) && distance < radius)
            {
                nearest = lane;
                amount = along;
                radius = distance;
            }
        }

        return nearest;
    }

    public int CountRecentEnemies(Vector3 point, float radius, float maxAge = RecentSeconds)
    {
        int count = 0;
        foreach (var (_, (position, at)) in LastSeen)
            count += SimTime.Now - at <= maxAge && KelvoUnits.Flat(position, point) < radius ? 1 : 0;

        return count;
    }

    public float TeamPower()
    {
        float power = 0;
        foreach (var hero in UnitCensus.Heroes)
            power += hero.Team == Team ? BotEstimate.Power(hero) : 0;

        return power;
    }

    /// <summary>Tells the team that one of its bots is taking care of an enemy until a time.</summary>
    public void MarkDisabled(Unit unit, float until) => disabledUntil[unit] = MathF.Max(until, DisabledUntil(unit));

    public float DisabledUntil(Unit unit) => disabledUntil.TryGetValue(unit, out float until) ? until : 0;

    public void Think()
    {
        if (estimating.Due(0.5f))
            UpdateEstimates();

        if (looking.Due(0.25f))
        {
            UpdateObjects();
            UpdateSeen();
            UpdateTeamfight();
        }

        if (measuringFronts.Due(0.8f, 1))
            UpdateFronts();

        if (weighingPower.Due(1))
        {
            LateGame = LateGame || Enemy.TeamPower() > LateGamePower || TeamPower() > LateGamePower;
            UpdateTeamDefense();
            if (KelvoVision.MatchTime > 0)
                WatchPeople();
        }

        if (planningPush.Due(0.4f, 0.6f))
        {
            UpdatePushLaneDesires();
            UpdateRally();
            UpdateHunt();
        }

        UpdateWardLocations();
    }

    private static void UpdateEstimates()
    {
        foreach (var hero in UnitCensus.Heroes)
        {
            if (hero.IsAlive)
                estimates[hero] = BotEstimate.Damage(hero, null, EstimateSeconds);
        }
    }

    private Vector3[] PathOf(int lane) =>
        LaneSpawner.Instance?.lanes.FindLast(record =>
            record.Team == Team && record.Path.Length > 1 && LaneIndex(record.Name) == lane)?.Path ?? [];

    private void UpdateSeen()
    {
        foreach (var hero in UnitCensus.Heroes)
        {
            if (hero.Team != Team && (!hero.IsAlive || KelvoVision.Visible(hero, Team)))
                LastSeen[hero] = (hero.IsAlive ? hero.Position : (Enemy.Fountain?.Position ?? hero.Position), SimTime.Now);
        }
    }

    private void UpdateFronts()
    {
        foreach (var lane in Lanes)
        {
            lane.OwnFront = 0;
            lane.EnemyFront = 1;
        }

        foreach (var creep in UnitCensus.SideCreeps)
        {
            if (creep.IsLaneCreep && KelvoVision.Visible(creep, Team) && NearestLane(creep.Position, out float amount) is { } lane)
            {
                lane.OwnFront = creep.Team == Team ? MathF.Max(lane.OwnFront, amount) : lane.OwnFront;
                lane.EnemyFront = creep.Team != Team ? MathF.Min(lane.EnemyFront, amount) : lane.EnemyFront;
            }
        }

        foreach (var lane in Lanes)
        {
            float ownTower = lane.Outermost is { } own ? lane.Amount(own.Position) : 0;
            float enemyTower = Opposite(lane).Outermost is { } enemy ? lane.Amount(enemy.Position) : 1;
            lane.OwnFrontLocation = lane.LocationAlong(MathF.Max(lane.OwnFront, ownTower));
            lane.EnemyFrontLocation = lane.LocationAlong(MathF.Min(lane.EnemyFront, enemyTower));
        }
    }
}
