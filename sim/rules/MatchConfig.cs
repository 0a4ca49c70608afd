namespace Kelvo.Sim;

/// <summary>What a match starts from.</summary>
public sealed class MatchConfig
{
    public const int DefaultBotDifficulty = 2;

    public MatchMode Mode;
    public int BotDifficulty = DefaultBotDifficulty;

    /// <summary>Seconds from the start until the horn.</summary>
    public float PreGame = GameWorld.PreGameTime;

    public List<BotLineup.Slot>? Lineup;
    public List<HumanSeat> Humans = [];

    /// <summary>The world does not step until <see cref="MatchHost.Release"/>.</summary>
    public bool Hold;

    /// <summary>The match that the finished hero selection describes.</summary>
    public static MatchConfig FromRules(Func<GameRules.Player, IClientLink?>? linkOf, int botDifficulty)
    {
        List<HumanSeat> humans = [.. GameRules.Players.Where(player => player is { Bot: false, Hero: not null }).Select(SeatOf)];
        var teamMode = humans.Exists(seat => seat.Team != humans[0].Team) ? MatchMode.AllPick : MatchMode.BotsCoop;
        return new MatchConfig
        {
            Mode = GameRules.Mode == MatchMode.Mid1v1 ? MatchMode.Mid1v1 : teamMode,
            BotDifficulty = botDifficulty,
            Lineup = GameRules.Lineup(),
            Humans = humans,
        };

        HumanSeat SeatOf(GameRules.Player player) => new()
        {
            Hero = player.Hero!,
            Name = player.Name,
            Team = player.Team,
            Role = player.Role,
            Link = linkOf?.Invoke(player),
            PreBuy = player.PreBuy.ConvertAll(bought => bought.Item),
            GoldPenalty = player.Penalty + player.SellLoss,
            Randomed = player.Randomed,
            Appearance = player.Look,
        };
    }
}
