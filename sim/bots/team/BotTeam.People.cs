namespace Kelvo.Sim;

// People go down the lane they like, whatever the line-up meant for them. A bot then takes the place that they leave empty.
public sealed partial class BotTeam
{
    /// <summary>How far down a lane somebody has left the base.</summary>
    private const float BaseEnds = 0.15f;

    private const int SecondsToSettle = 30;

    /// <summary>Each person's lane, and for how many seconds he has stood there, less those that he has spent in others.</summary>
    private readonly Dictionary<HeroUnit, (BotLane Lane, int Seconds)> people = [];

    /// <summary>Runs once a second.</summary>
    private void WatchPeople()
    {
        foreach (var hero in UnitCensus.Heroes)
        {
            if (hero.Team == Team && hero.Brain is null && NearestLane(hero.Position, out float amount) is { } lane && amount > BaseEnds)
                CountStay(hero, lane);
        }
    }

    /// <summary>Who fetches a rune in another lane or helps there keeps his own.</summary>
    private void CountStay(HeroUnit person, BotLane lane)
    {
        var (own, seconds) = people.GetValueOrDefault(person, (lane, 0));
        seconds += lane == own ? 1 : -1;
        people[person] = seconds < 0 ? (lane, 0) : (own, seconds);
        if (seconds == SecondsToSettle)
            MakeRoom(own);
    }

    /// <summary>The middle is for one hero, a side lane for two. Where they are more, a bot leaves for the emptiest lane.</summary>
    private void MakeRoom(BotLane crowded)
    {
        if (Fullness(crowded) > 1)
            Bots.Where(bot => bot.LaningPhase && bot.Lane == crowded).MaxBy(bot => bot.Core)?.Lane = Lanes.MinBy(Fullness);

        float Fullness(BotLane lane) =>
            (people.Values.Count(person => person.Lane == lane) + Bots.Count(bot => bot.Lane == lane)) / (lane == Lanes[1] ? 1f : 2);
    }
}
