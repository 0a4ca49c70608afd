namespace Kelvo.Sim;

/// <summary>One lane as one team's bots see it. Places along it are amounts: 0 at the own base, 1 at the enemy's.</summary>
public sealed class BotLane
{
    /// <summary>The stage of <see cref="StageOf"/> at which the base begins.</summary>
    public const int HighGround = 3;

    /// <summary>The stage at which only the main building and its own towers are left.</summary>
    public const int LastTowers = 5;

    private const int BarracksStage = 4;
    private const int LastTowerTier = 4;
    private const int AncientStage = 6;

    private readonly Vector3[] path;
    private readonly float[] distances;
    private readonly Vector3 home;

    /// <summary>The team's buildings in the order in which an enemy coming down this lane must take them.</summary>
    private readonly List<BuildingUnit> defenses;

    internal BotLane(int number, Team team, Vector3[] path, Vector3 home)
    {
        Number = number;
        this.path = path;
        this.home = home;
        distances = new float[path.Length];
        for (int i = 1; i < path.Length; i++)
            distances[i] = distances[i - 1] + KelvoUnits.Flat(path[i - 1], path[i]);

        Length = 1 + distances.LastOrDefault();
        string name = BotTeam.LaneName(number);
        defenses =
        [
            .. BuildingUnit.AllBuildings
                .Where(building =>
                    building.Team == team && StageOf(building) > 0 && (building.Lane == name || StageOf(building) >= LastTowers))
                .OrderBy(StageOf)
                .ThenByDescending(building => building.MeleeBarracks)
                .ThenBy(building => Project(building.Position).Distance),
        ];
    }

    /// <summary>1 top, 2 mid, 3 bottom.</summary>
    public int Number { get; }

    public float Length { get; }
    public bool HasPath => path.Length > 1;

    /// <summary>The amount of the foremost own creep; 0 without one.</summary>
    public float OwnFront { get; internal set; }

    /// <summary>The amount of the foremost enemy creep in sight; 1 without one.</summary>
    public float EnemyFront { get; internal set; } = 1;

    /// <summary>The own creep front, but never behind the own outermost tower.</summary>
    public Vector3 OwnFrontLocation { get; internal set; }

    /// <summary>The enemy creep front, but never behind the enemy's outermost tower.</summary>
    public Vector3 EnemyFrontLocation { get; internal set; }

    /// <summary>How much the team wants this lane pushed, 0 to 0.95.</summary>
    public float PushDesire { get; internal set; }

    public List<HeroUnit> PushAssignees { get; } = [];

    /// <summary>The team's building that the enemy has to take next on this lane, down to the main building.</summary>
    public BuildingUnit? Exposed => defenses.Find(static building => building.IsAlive);

    /// <summary>The team's standing tower of the lowest tier.</summary>
    public BuildingUnit? Outermost => defenses.Find(static building => building is { IsAlive: true, Kind: BuildingKind.Tower });

    /// <summary>Where defenders are needed: at the building that was hit, or else at the next in line.</summary>
    public BuildingUnit? Besieged => LastAttack.Building is { IsAlive: true } hit ? hit : Exposed;

    /// <summary>Which own building of the lane was last hit, when, and how many enemy heroes stood near it.</summary>
    internal (BuildingUnit? Building, float At, int Heroes) LastAttack { get; set; } = (null, float.NegativeInfinity, 0);

    /// <summary>How deep in the defense a building stands: towers 1 to 3, barracks, last towers, main building; 0 for the rest.</summary>
    public static int StageOf(BuildingUnit? building) => building?.Kind switch
    {
        BuildingKind.Tower => building.Tier < LastTowerTier ? building.Tier : LastTowers,
        BuildingKind.Barracks => BarracksStage,
        BuildingKind.Ancient => AncientStage,
        _ => 0,
    };

    /// <summary>The amount of the lane's point nearest to a position.</summary>
    public float Amount(Vector3 point) => Project(point).Amount;

    /// <summary>The lane's point nearest to a position: its amount, and how far the position is from it.</summary>
    public (float Amount, float Distance) Project(Vector3 point)
    {
        float along = 0f;
        float nearest = float.PositiveInfinity;
        for (int i = 1; i < path.Length; i++)
        {
            float share = BotGeometry.Along(point, path[i - 1], path[i]);
            float distance = KelvoUnits.FlatMetresSquared(point, Vector3.Lerp(path[i - 1], path[i], share));
            if (distance < nearest)
            {
                along = Maths.Lerp(distances[i - 1], distances[i], share);
                nearest = distance;
            }
        }

        return (along / Length, MathF.Sqrt(nearest) * KelvoUnits.FromOstra);
    }

    /// <summary>The point at an amount, moved <paramref name="delta"/> game units towards the enemy.</summary>
    public Vector3 LocationAlong(float amount, float delta = 0)
    {
        float distance = (Length * amount) + delta;
        for (int i = 1; i < path.Length; i++)
        {
            if (distance <= distances[i])
                return Vector3.Lerp(path[i - 1], path[i], Maths.InverseLerp(distances[i - 1], distances[i], distance));
        }

        return HasPath ? path[^1] : home;
    }

    /// <summary>How far a position lies beyond an amount, in game units along the lane.</summary>
    public float Beyond(Vector3 point, float amount) => (Amount(point) - amount) * Length;

    internal bool Guards(BuildingUnit building) => defenses.Contains(building);
}
