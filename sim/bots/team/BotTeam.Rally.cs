namespace Kelvo.Sim;

// Bots that push only where they happen to be never break a base. Now and then the team therefore rallies on one lane.
public sealed partial class BotTeam
{
    private const float FirstRally = 14 * 60;
    private const float RallySeconds = 130;
    private const float LongestRest = 200;
    private const float ShortestRest = 20;

    /// <summary>The match time from which the rests between rallies are shortest.</summary>
    private const float RestlessFrom = 26 * 60;

    private const float LastStormFrom = 39 * 60;
    private const int SmallestRally = 3;

    /// <summary>With this many more heroes alive than the enemy, the team does not wait for its next rally.</summary>
    private const int Upperhand = 2;

    private float rallyEnds;
    private float nextRally = FirstRally;

    /// <summary>
    /// So late in a match a bot in the enemy's base leaves it only when it is spent, however the fight looks,
    /// and strikes the buildings rather than going after defenders.
    /// </summary>
    public static bool StormsToTheEnd => KelvoVision.MatchTime >= LastStormFrom;

    /// <summary>The lane on which the team's pushers gather from wherever they are.</summary>
    public BotLane? RallyLane { get; private set; }

    /// <summary>Enough enemies are dead to storm their base, and the way to it is open: nothing else is worth the time.</summary>
    public bool HasOpening =>
        RallyLane is { } lane && BotLane.StageOf(Opposite(lane).Exposed) >= BotLane.HighGround
        && LivingHeroes(Team) - LivingHeroes(Enemy.Team) >= Upperhand;

    /// <summary>Whether enough of the team stands at the building that is next on a lane, with or without a wave.</summary>
    public bool Besieges(BotLane lane) =>
        Opposite(lane).Exposed is { } objective && HeroesNear(Team, objective.Position, ThreatRadius) >= SmallestRally;

    private void UpdateRally()
    {
        float now = KelvoVision.MatchTime;
        int living = LivingHeroes(Team);
        int lead = living - LivingHeroes(Enemy.Team);
        bool able = living >= SmallestRally && lead >= 0;
        if (RallyLane is not null && (!able || (now >= rallyEnds && lead < Upperhand && !Besieges(RallyLane))))
        {
            RallyLane = null;
            nextRally = now + BotEstimate.Remap(now, FirstRally, RestlessFrom, LongestRest, ShortestRest);
        }
        else if (RallyLane is { PushDesire: 0 })
        {
            RallyLane = BestRallyLane();
        }
        else if (RallyLane is null && able && (now >= nextRally || lead >= Upperhand))
        {
            RallyLane = BestRallyLane();
            rallyEnds = now + RallySeconds;
        }
    }

    /// <summary>
    /// The open lane whose front is nearest to the bots; a breach in the base counts as being nearer.
    /// A team that stands at a building already needs no wave to lead it there.
    /// </summary>
    private BotLane? BestRallyLane()
    {
        const float WayWorthAStage = 2500;
        const float Whim = 3000;
        Nearest<BotLane> best = new();
        foreach (var lane in Lanes)
        {
            if (lane.PushDesire <= 0 || Opposite(lane).Exposed is not { } objective)
                continue;

            var front = Besieges(lane) ? objective.Position : lane.OwnFrontLocation;
            float way = objective.DistanceFrom(front) - (WayWorthAStage * BotLane.StageOf(objective));
            foreach (var bot in Bots)
                way += bot.Hero.DistanceFrom(front) / Bots.Count;

            best.Offer(lane, way + SimRandom.Range(0, Whim));
        }

        return best.Found;
    }
}
