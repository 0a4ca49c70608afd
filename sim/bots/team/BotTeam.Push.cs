using static Kelvo.Sim.BotEstimate;

namespace Kelvo.Sim;

// How much each lane is worth pushing, and who should push it.
public sealed partial class BotTeam
{
    private const float MostPushDesire = 0.95f;
    private const float EnemyPowerShare = 0.85f;
    private const float PushGroupSpread = 2000;
    private const float FreshSighting = 5;
    private const float TeleportThreat = 0.65f;

    /// <summary>Until this match time the outer towers are taken ring by ring; later a team goes on where it has broken through.</summary>
    private const float RingByRingUntil = 20 * 60;

    /// <summary>From this match time on weak bots push in ever larger groups: three of them cannot finish a defended base.</summary>
    private const float GroupsGrowFrom = 36 * 60;

    /// <summary>After so many seconds each, the groups grow by another bot.</summary>
    private const float GroupGrowth = 10 * 60;

    /// <summary>How much power a push needs, by <see cref="BotLane.StageOf"/> of the building ahead.</summary>
    private static readonly float[] PushTierMult = [1, 1, 1.1f, 1.3f, 1.2f, 1.6f, 1.4f];

    /// <summary>Weaker bots push in smaller groups: those who joined last are left out until the group is small enough.</summary>
    private static void LimitGroup(List<HeroUnit> group, int size, BotDifficulty needed)
    {
        for (int i = group.Count - 1; i >= 0 && group.Count > size; i--)
        {
            if (group[i].Brain?.Diff < needed)
                group.RemoveAt(i);
        }
    }

    private void UpdatePushLaneDesires()
    {
        int lowest = int.MaxValue;
        foreach (var lane in Enemy.Lanes)
            lowest = lane.Exposed is { } building ? Math.Min(lowest, BotLane.StageOf(building)) : lowest;

        bool anyWayIn = lowest >= BotLane.HighGround || KelvoVision.MatchTime >= RingByRingUntil;
        float enemyPower = Enemy.TeamPower();
        foreach (var lane in Lanes)
        {
            lane.PushDesire = 0;
            lane.PushAssignees.Clear();

            if (LateGame && Opposite(lane).Exposed is { } objective && (anyWayIn || BotLane.StageOf(objective) == lowest))
                PlanPush(lane, objective, need: enemyPower * EnemyPowerShare * PushTierMult[BotLane.StageOf(objective)]);
        }
    }

    private void PlanPush(BotLane lane, BuildingUnit objective, float need)
    {
        using var candidates = RentedList<Unit>.Rent();
        foreach (var bot in Bots)
        {
            if (bot.Hero.IsAlive)
                BotBrain.InsertByDistance(candidates, bot.Hero, lane.OwnFrontLocation);
        }

        if (candidates.Count == 0)
            return;

        float closest = candidates[0].DistanceFrom(lane.OwnFrontLocation);
        float net = Assign(lane, candidates, closest, need, -ThreatAt(lane.OwnFrontLocation));
        int grown = Math.Max(0, 1 + (int)MathF.Floor((KelvoVision.MatchTime - GroupsGrowFrom) / GroupGrowth));
        LimitGroup(lane.PushAssignees, 3 + grown, BotDifficulty.Medium);
        LimitGroup(lane.PushAssignees, 4 + grown, BotDifficulty.Hard);

        float desire = Ripeness(lane, objective) * Remap(closest, 2000, 8000, 1, 0.7f) * Remap(net, need, -250, 1, 0.3f);
        lane.PushDesire = MathF.Min(MostPushDesire, desire);
    }

    /// <summary>Keeps those who already push the lane, then adds those with nothing better to do. Returns the resulting power.</summary>
    private float Assign(BotLane lane, List<Unit> candidates, float closest, float need, float net)
    {
        for (int pass = 0; pass < 2; pass++)
        {
            foreach (var candidate in candidates)
            {
                var bot = candidate.Brain!;
                float behind = candidate.DistanceFrom(lane.OwnFrontLocation) - closest;
                bool joins = pass == 0
                    ? bot.Mode == BotModes.Push(lane.Number) && behind < PushGroupSpread
                    : bot.ModeDesire <= Remap(net, need - 1200, need, 1, 0.85f) * 0.9f * Remap(behind, 0, PushGroupSpread, 1, 0.85f);
                if (joins && !lane.PushAssignees.Contains(bot.Hero))
                {
                    lane.PushAssignees.Add(bot.Hero);
                    net += Power(bot.Hero);
                }
            }
        }

        return net;
    }

    /// <summary>1 when a strong wave stands at a nearly fallen building, less otherwise.</summary>
    private float Ripeness(BotLane lane, BuildingUnit objective)
    {
        float creepDps = 0;
        foreach (var creep in UnitCensus.SideCreeps)
            creepDps += creep.Team == Team && creep.DistanceFrom(lane.OwnFrontLocation) < SiegeRadius ? AttackDps(creep, objective) : 0;

        float gap = MathF.Abs(lane.Beyond(objective.Position, lane.OwnFront));
        return Remap(gap, 5000, 10000, 1, 0.7f) * Remap(creepDps, 100, 10, 1, 0.8f) * Remap(objective.HealthPct, 10, 40, 1, 0.9f);
    }

    /// <summary>The power of the enemies, each weighed by how soon it could be at a point.</summary>
    private float ThreatAt(Vector3 point)
    {
        float threat = 0;
        foreach (var (enemy, (position, at)) in LastSeen)
        {
            float nearness = Remap(KelvoUnits.Flat(position, point), 1000, 6000, 1, 0.1f);
            bool fresh = SimTime.Now - at < FreshSighting;
            threat += Power(enemy) * (fresh ? MathF.Max(nearness, enemy.Items.Tp is not null ? TeleportThreat : 0) : nearness / 2);
        }

        return threat;
    }
}
