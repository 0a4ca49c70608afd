namespace Kelvo.Sim;

// Hero selection.
public static partial class GameRules
{
    /// <summary>Gold lost for each second of overtime.</summary>
    public const int PenaltyCost = 2;

    /// <summary>Given to a player whose hero was drawn at random.</summary>
    public static readonly IReadOnlyList<string> RandomBonusItems = [ItemNames.Mango, ItemNames.FaerieFire];

    private static readonly HashSet<string> taken = [];
    private static List<string> pool = [];

    /// <summary>The seconds of overtime that have been charged for.</summary>
    private static int penaltySeconds;

    private static bool AllPicked => Players.Count > 0 && Players.TrueForAll(static player => player.Hero is not null);

    private static void ThinkSelection()
    {
        bool humanWaiting = Players.Exists(static player => player is { Bot: false, Hero: null });
        foreach (var player in Players)
        {
            if (player is { Bot: true, Hero: null } && (!humanWaiting || Clock - SelectionStart > player.BotPickAt))
                BotPick(player);
        }

        bool overtime = Pick == HeroPickState.SelectPenalty;
        if (overtime)
            ChargePenalty();

        if (AllPicked || (overtime && Clock > StateEnd))
        {
            FinishSelection();
        }
        else if (!overtime && Clock >= StateEnd)
        {
            Pick = HeroPickState.SelectPenalty;
            StateEnd = Clock + PenaltyTime;
            penaltySeconds = 0;
        }
    }

    private static void ChargePenalty()
    {
        int seconds = (int)Math.Min(PenaltyTime, Clock - StateEnd + PenaltyTime);
        int cost = PenaltyCost * (seconds - penaltySeconds);
        if (cost == 0)
            return;

        penaltySeconds = seconds;
        foreach (var player in Players.Where(player => player is { Hero: null, Penalty: < StartingGold }))
        {
            player.Penalty = Math.Min(StartingGold, player.Penalty + cost);
            version++;
        }
    }

    private static void FinishSelection()
    {
        foreach (var player in Players.Where(player => player.Hero is null))
        {
            if (player.Bot)
            {
                BotPick(player);
            }
            else
            {
                TakeRandom(player);
            }
        }

        Enter(GameState.StrategyTime, StrategyTime);
    }

    private static bool IsFree(string hero) => Duplicates || !taken.Contains(hero);

    private static CommandResult TakeNamed(Player player, string? hero) =>
        hero is not null && pool.Contains(hero) && IsFree(hero) ? Take(player, hero, randomed: false) : CommandResult.Failed;

    private static CommandResult TakeRandom(Player player)
    {
        var free = pool.FindAll(IsFree);
        return free.Count > 0 ? Take(player, free[SimRandom.Range(0, free.Count)], randomed: true) : CommandResult.Failed;
    }

    /// <summary>Bots choose with the open seats of both teams in mind, or the last ones would get heroes whom bots can't play.</summary>
    private static void BotPick(Player player)
    {
        List<BotLineup.Slot> lineup = [.. OpenSeats(player.Team), .. OpenSeats(player.Team.Other()), .. Lineup()];
        BotLineup.Fill(lineup, pool, static count => SimRandom.Range(0, count));
        player.Role = lineup[0].Role;
        if (lineup[0].Hero != "")
            Take(player, lineup[0].Hero, randomed: false);
    }

    private static IEnumerable<BotLineup.Slot> OpenSeats(Team team) => OpenRoles(team)
        .Take(Players.Count(player => player.Team == team && player.Hero is null))
        .Select(role => new BotLineup.Slot("", team, role));

    private static CommandResult Take(Player player, string hero, bool randomed)
    {
        if (!player.Bot)
            player.Role = BotLineup.HumanRole(hero, OpenRoles(player.Team));

        player.Hero = hero;
        player.Randomed = randomed;
        taken.Add(hero);
        version++;
        return CommandResult.Ok;
    }

    private static List<BotRole> OpenRoles(Team team) =>
        [.. BotLineup.RoleOrder.Except(
            Players.Where(player => player.Team == team && player.Hero is not null).Select(player => player.Role))];
}
