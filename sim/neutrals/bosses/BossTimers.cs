namespace Kelvo.Sim;

/// <summary>What each side may know of the bosses. Every death is public; that the main boss is back must be seen or heard.</summary>
public static class BossTimers
{
    private static RoshanUnit? lastRoshan;
    private static bool seenByRadiant;
    private static bool seenByDire;

    public static BossState Roshan(Team side)
    {
        var state = new BossState { Pos = RoshanUnit.PitNow, Top = RoshanUnit.PitNow == RoshanUnit.TopPit };
        if (RoshanSpawner.Instance is not { } spawner)
            return state;

        float now = KelvoVision.MatchTime;
        bool alive = RoshanUnit.Instance is { IsAlive: true };
        if (RoshanUnit.Kills == 0 || (alive && (HasSeenRoshan(side) || now >= spawner.RespawnMax)))
            return state with { Status = BossStatus.Alive };
        if (!alive && now < spawner.RespawnMin)
            return state with { Status = BossStatus.Dead, From = spawner.DiedAt, Until = spawner.RespawnMin };
        return state with { Status = BossStatus.MaybeAlive, From = spawner.RespawnMin, Until = spawner.RespawnMax };
    }

    /// <summary>The same for every side.</summary>
    public static BossState Tormentor(Team side)
    {
        if (TormentorSpawner.Instance is not { NextSpawn: var next })
            return default;
        if (TormentorUnit.Instance is { IsAlive: true } boss)
            return TormentorAt(boss.Position) with { Status = BossStatus.Alive };

        var awaited = TormentorAt(TormentorUnit.SpotAt(next)) with { Status = BossStatus.NotSpawned, Until = next };
        return TormentorUnit.Kills == 0 ? awaited : awaited with { Status = BossStatus.Dead, From = next - TormentorUnit.RespawnTime };
    }

    [ClearAtWorldStart]
    public static void Reset()
    {
        lastRoshan = null;
        seenByRadiant = seenByDire = false;
    }

    public static void Tick()
    {
        if (RoshanUnit.Instance is not { IsAlive: true } boss)
        {
            Reset();
            return;
        }

        if (boss != lastRoshan)
        {
            lastRoshan = boss;
            seenByRadiant = seenByDire = RoshanUnit.Kills == 0;
        }

        seenByRadiant = seenByRadiant || boss.HasRoared || KelvoVision.Visible(boss, Team.Radiant);
        seenByDire = seenByDire || boss.HasRoared || KelvoVision.Visible(boss, Team.Dire);
    }

    private static bool HasSeenRoshan(Team side) => side switch
    {
        Team.Radiant => seenByRadiant,
        Team.Dire => seenByDire,
        _ => true,
    };

    private static BossState TormentorAt(Vector3 place) =>
        new() { Pos = place, Top = place.Z > (TormentorUnit.RadiantSpot.Z + TormentorUnit.DireSpot.Z) / 2 };
}
