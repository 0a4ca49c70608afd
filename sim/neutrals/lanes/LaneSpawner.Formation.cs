namespace Kelvo.Sim;

// Placing a released wave: a line of melee creeps, siege creeps just behind it, ranged creeps far back.
public sealed partial class LaneSpawner
{
    public const float RangedBack = 300;
    public const float LaneSpeedTime = 450;
    public const float LaneSpeedDuration = 3;
    public const float SlowPct = -35;
    public const float HastePct = 30;

    private const float RankSpacingMetres = 1.2f;
    private const float SiegeSpacingMetres = 1.5f;

    private readonly Dictionary<Lane, List<Unit>> alive = [];

    private static Vector3 FormationPlace(Pending wave, int index)
    {
        var lane = wave.Lane;
        var kind = wave.Creeps[index].Kind;
        int first = wave.Creeps.FindIndex(creep => creep.Kind == kind);
        int last = wave.Creeps.FindLastIndex(creep => creep.Kind == kind);
        var forward = lane.Path.Length > 0 ? (lane.Path[0] - lane.Spawn).Normalized().Flat() : Vector3.UnitZ;
        var right = new Vector3(forward.Z, 0, -forward.X);
        return lane.Spawn + kind switch
        {
            CreepKind.Siege => -SiegeSpacingMetres * (forward + ((index - first) * right)),
            CreepKind.Ranged => (KelvoUnits.U(RangedBack) * TowardsBase(lane, forward)) + (RankSpacingMetres * (index - first) * right),
            _ => RankSpacingMetres * (index - ((first + last) / 2f)) * right,
        };
    }

    private static Vector3 TowardsBase(Lane lane, Vector3 forward)
    {
        var ancient = BuildingUnit.AllBuildings.Find(building => building.Kind == BuildingKind.Ancient && building.Team == lane.Team);
        var back = ancient is null ? Vector3.Zero : (ancient.Position - lane.Spawn).Flat().Normalized();
        return back == Vector3.Zero ? -forward : back;
    }

    private static CreepUnit Spawn(SceneObject made, string npc, Lane lane, Vector3 position)
    {
        made.Position = position;
        made.Rotation = Maths.YawRotation(lane.Path.Length > 0 ? Maths.YawOf(lane.Path[0] - position) : 0);
        made.SetActive(true);
        var creep = made.Get<CreepUnit>()!;
        creep.Init(npc, lane.Team);
        creep.Position = creep.Orders.SnapToGround(position);
        creep.PlayGesture(Activities.Spawn);
        if (KelvoVision.MatchTime < LaneSpeedTime && LaneName(lane) is "top" or "bot")
        {
            bool offLane = (LaneName(lane) == "top") == (lane.Team == Team.Radiant);
            creep.AddModifier(new CreepLaneSpeed { Pct = offLane ? SlowPct : HastePct }, creep, null, LaneSpeedDuration);
        }

        return creep;
    }

    private void ReleaseLane(Pending wave)
    {
        while (!wave.Complete)
            wave.Make();

        alive.TryAdd(wave.Lane, []);
        var marching = alive[wave.Lane];
        marching.RemoveAll(creep => !creep.IsAlive);
        for (int i = 0; i < wave.Made.Count; i++)
        {
            if (marching.Count < maxPerLane && Exists(wave.Made[i]))
            {
                marching.Add(Spawn(wave.Made[i], wave.Creeps[i].Npc, wave.Lane, FormationPlace(wave, i)));
            }
            else
            {
                wave.Made[i].Destroy();
            }
        }

        wave.Made.Clear();
    }
}
