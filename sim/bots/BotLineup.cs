namespace Kelvo.Sim;

/// <summary>Gives every team one hero for each role.</summary>
public static class BotLineup
{
    public static readonly BotRole[] RoleOrder = [BotRole.MidLane, BotRole.SafeLane, BotRole.OffLane, BotRole.HardSupport, BotRole.Support];

    /// <summary>Seats the humans in their best roles and fills both teams with bots; <paramref name="rnd"/> draws an index below n.</summary>
    public static List<Slot> Pick(IReadOnlyList<(string Hero, Team Team)> humans, IReadOnlyList<string> pool, Func<int, int> rnd, int perTeam = 5)
    {
        HashSet<string> used = [.. humans.Select(human => human.Hero)];
        List<Slot> lineup = [];
        foreach (Team team in (ReadOnlySpan<Team>)[Team.Radiant, Team.Dire])
        {
            List<BotRole> open = [.. RoleOrder];
            foreach (var (hero, _) in humans.Where(human => human.Team == team))
            {
                lineup.Add(new Slot(hero, team, HumanRole(hero, open), Human: true));
                open.Remove(lineup[^1].Role);
            }

            foreach (BotRole role in open.Take(perTeam - lineup.Count(slot => slot.Team == team)))
            {
                if (ChooseHero(role, pool, used, rnd) is { } hero)
                {
                    used.Add(hero);
                    lineup.Add(new Slot(hero, team, role));
                }
            }
        }

        return lineup;
    }

    public static BotRole BestRole(BotRole has, IReadOnlyList<BotRole> open) =>
        open.FirstOrDefault(role => (has & role) != 0, open.Count > 0 ? open[0] : BotRole.None);

    public static BotRole HumanRole(string hero, IReadOnlyList<BotRole> open) => BestRole(BotData.Roles(hero), open);

    /// <summary>A free hero: one that bots can play in the role if possible, else one of the role, else any; null when none is free.</summary>
    public static string? ChooseHero(BotRole role, IEnumerable<string> pool, ICollection<string> used, Func<int, int> rnd)
    {
        List<string> free = [.. pool.Where(hero => !used.Contains(hero))];
        List<string> fitting = free.FindAll(hero => (BotData.Roles(hero) & role) != 0);
        List<string> playable = fitting.FindAll(BotData.Implemented);
        List<string> choices = playable.Count > 0 ? playable : fitting.Count > 0 ? fitting : free;
        return choices.Count > 0 ? choices[rnd(choices.Count)] : null;
    }

    public static string LaneOf(BotRole role, Team team) => role == BotRole.MidLane ? "mid"
        : (role is BotRole.SafeLane or BotRole.HardSupport) == (team == Team.Radiant) ? "bot"
        : "top";

    /// <summary>One seat of a match.</summary>
    public record struct Slot(string Hero, Team Team, BotRole Role, bool Human = false);
}
