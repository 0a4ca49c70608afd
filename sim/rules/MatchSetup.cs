namespace Kelvo.Sim;

/// <summary>What the menus or the pick phase hand to the match scene.</summary>
public sealed record MatchSetup
{
    /// <summary>The setup that waits for the match scene.</summary>
    [SurvivesWorld]
    public static MatchSetup? Pending;

    public MatchMode Mode;
    public int BotDifficulty = MatchConfig.DefaultBotDifficulty;
    public Team Team;
    public string? Hero;
    public List<BotLineup.Slot>? Lineup;
    public List<string>? PreBuy;
    public int GoldPenalty;
    public bool Randomed;

    /// <summary>Join a server instead of starting the match here.</summary>
    public bool Remote;

    /// <summary>The player's id on that server.</summary>
    public int LocalPlayer;
}
