namespace Kelvo.Sim;

// People go down the lane they like, whatever the line-up meant for them. A bot then takes the place that they leave empty.
public sealed partial class BotTeam
{
    /// <summary>How far down a lane somebody has left the base.</summary>
    private const float BaseEnds = 0.15f;

    private const int SecondsToSettle = 30;

    /// <summary>Each person's lane, and for how many seconds he has stood there, less those that he has since spent in others.</summary>
    private readonly Dictionary<HeroUnit, (BotLane Lane, int Seconds)> people = [];

    /// <summary>Runs once a second.</summary>
    private void WatchPeople()
    {
        foreach (var hero in UnitCensus.Heroes)
        {
            bool person = hero is { IsAlive: true, Brain: null } && hero.Team == Team;
            if (person && NearestLane(hero.Position, out float amount) is { } lane && amount > BaseEnds)
                CountStay(hero, lane);
        }
    }

    /// <summary>Who fetches a rune in another lane or helps there keeps his own.</summary>
    private void CountStay(HeroUnit person, BotLane lane)
    {
        var (own, seconds) = people.GetValueOrDefault(person, (lane, 0));
        seconds = Math.Min(seconds + (lane == own ? 1 : -1), SecondsToSettle);
        people[person] = seconds < 0 ? (lane, 0) : (own, seconds);
        if (seconds == SecondsToSettle)
            MakeRoom(own);
    }

    /// <summary>The middle is for one hero, a side lane for two. Where more have settled, a bot leaves for the emptiest lane.</summary>
    private void MakeRoom(BotLane crowded)
    {
        if (Fullness(crowded, SecondsToSettle) <= 1)
            return;

        var emptiest = Lanes.MinBy(lane => Fullness(lane, 0));
        bool hasCore = Bots.Exists(bot => bot.Core && bot.Lane == emptiest);
        Bots.Where(bot => bot.LaningPhase && bot.Lane == crowded).MaxBy(bot => bot.Core != hasCore)?.Lane = emptiest;

        float Fullness(BotLane lane, int stay)
        {
            int heroes = people.Values.Count(person => person.Lane == lane && person.Seconds >= stay) + Bots.Count(bot => bot.Lane == lane);
            return heroes / (lane == Lanes[1] ? 1f : 2);
        }
    }
}
