namespace Kelvo.Sim;

/// <summary>Gives every team one hero for each role.</summary>
public static class BotLineup
{
    public static readonly BotRole[] RoleOrder = [BotRole.MidLane, BotRole.SafeLane, BotRole.OffLane, BotRole.HardSupport, BotRole.Support];

    /// <summary>Seats the humans in their best roles and fills both teams with bots; rnd(n) draws an index below n.</summary>
    public static List<Slot> Pick(
        IReadOnlyList<(string Hero, Team Team)> humans, IReadOnlyList<string> pool, Func<int, int> rnd, int perTeam = 5)
    {
        List<Slot> lineup = [];
        foreach (var team in (ReadOnlySpan<Team>)[Team.Radiant, Team.Dire])
        {
            List<BotRole> open = [.. RoleOrder];
            foreach (var (hero, _) in humans.Where(human => human.Team == team))
            {
                lineup.Add(new Slot(hero, team, HumanRole(hero, open), Human: true));
                open.Remove(lineup[^1].Role);
            }

            lineup.AddRange(open.Take(perTeam - lineup.Count(slot => slot.Team == team)).Select(role => new Slot("", team, role)));
        }

        Fill(lineup, pool, rnd);
        lineup.RemoveAll(slot => slot.Hero == "");
        return lineup;
    }

    /// <summary>
    /// Fills the empty seats, always the one that the fewest free heroes suit, by lot among equals. Team after team would leave the
    /// second with whatever a small pool has left over.
    /// </summary>
    public static void Fill(List<Slot> lineup, IReadOnlyList<string> pool, Func<int, int> rnd)
    {
        HashSet<string> used = [.. lineup.Select(slot => slot.Hero)];
        List<int> empty = [.. Enumerable.Range(0, lineup.Count).Where(seat => lineup[seat].Hero == "")];
        while (empty.Count > 0)
        {
            List<int> scarcest = [.. empty.GroupBy(seat => Choice(lineup[seat].Role)).MinBy(group => group.Key)!];
            int next = scarcest[rnd(scarcest.Count)];
            empty.Remove(next);
            lineup[next] = lineup[next] with { Hero = ChooseHero(lineup[next].Role, pool, used, rnd) ?? "" };
            used.Add(lineup[next].Hero);
        }

        // A seat that nobody suits takes a leftover, so it waits until the others have chosen.
        int Choice(BotRole role) => pool.Count(hero => Suits(hero, role)) is > 0 and int count ? count : int.MaxValue;

        bool Suits(string hero, BotRole role) => !used.Contains(hero) && BotData.Implemented(hero) && (BotData.Roles(hero) & role) != 0;
    }

    public static BotRole BestRole(BotRole has, IReadOnlyList<BotRole> open) =>
        open.FirstOrDefault(role => (has & role) != 0, open.Count > 0 ? open[0] : BotRole.None);

    public static BotRole HumanRole(string hero, IReadOnlyList<BotRole> open) => BestRole(BotData.Roles(hero), open);

    public static string LaneOf(BotRole role, Team team) => role switch
    {
        BotRole.MidLane => "mid",
        BotRole.SafeLane or BotRole.HardSupport => team == Team.Radiant ? "bot" : "top",
        _ => team == Team.Radiant ? "top" : "bot",
    };

    /// <summary>
    /// A free hero: one that bots can play in the role if possible, else one of the role, else any; null when none is free.
    /// </summary>
    private static string? ChooseHero(BotRole role, IEnumerable<string> pool, HashSet<string> used, Func<int, int> rnd)
    {
        List<string> free = [.. pool.Where(hero => !used.Contains(hero))];
        var fitting = free.FindAll(hero => (BotData.Roles(hero) & role) != 0);
        var playable = fitting.FindAll(BotData.Implemented);
        var choices = Array.Find([playable, fitting, free], heroes => heroes.Count > 0);
        return choices?[rnd(choices.Count)];
    }

    /// <summary>One seat of a match.</summary>
    public record struct Slot(string Hero, Team Team, BotRole Role, bool Human = false);
}
