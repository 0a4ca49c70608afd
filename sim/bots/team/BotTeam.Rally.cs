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

    private const int SmallestRally = 3;

    /// <summary>With this many more heroes alive than the enemy, the team does not wait for its next rally.</summary>
    private const int Upperhand = 2;

    private float rallyEnds;
    private float nextRally = FirstRally;

    /// <summary>The lane on which the team's pushers gather from wherever they are.</summary>
    public BotLane? RallyLane { get; private set; }

    /// <summary>Enough enemies are dead to storm their base, and the way to it is open: nothing else is worth the time.</summary>
    public bool HasOpening =>
        RallyLane is { } lane && BotLane.StageOf(Opposite(lane).Exposed) >= BotLane.HighGround
        && LivingHeroes(Team) - LivingHeroes(Enemy.Team) >= Upperhand;

    private void UpdateRally()
    {
        float now = KelvoVision.MatchTime;
        int living = LivingHeroes(Team);
        int lead = living - LivingHeroes(Enemy.Team);
        bool able = living >= SmallestRally && lead >= 0;
        if (RallyLane is not null && (!able || (now >= rallyEnds && lead < Upperhand && !Besieging(RallyLane))))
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

    private bool Besieging(BotLane lane) =>
        Opposite(lane).Exposed is { } objective && HeroesNear(Team, objective.Position, ThreatRadius) >= SmallestRally;

    /// <summary>The open lane whose front is nearest to the bots; a breach in the base counts as being nearer.</summary>
    private BotLane? BestRallyLane()
    {
        const float WayWorthAStage = 2500;
        const float Whim = 3000;
        Nearest<BotLane> best = new();
        foreach (var lane in Lanes)
        {
            if (lane.PushDesire <= 0 || Opposite(lane).Exposed is not { } objective)
                continue;

            float way = objective.DistanceFrom(lane.OwnFrontLocation) - (WayWorthAStage * BotLane.StageOf(objective));
            foreach (var bot in Bots)
                way += bot.Hero.DistanceFrom(lane.OwnFrontLocation) / Bots.Count;

            best.Offer(lane, way + SimRandom.Range(0, Whim));
        }

        return best.Found;
    }
}
