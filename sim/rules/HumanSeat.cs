namespace Kelvo.Sim;

/// <summary>One human player of a <see cref="MatchConfig"/>.</summary>
public sealed class HumanSeat
{
    public string Hero = "";
    public string? Name;
    public Team Team;
    public BotRole Role;
    public IClientLink? Link;
    public List<string>? PreBuy;
    public int GoldPenalty;

    /// <summary>The hero was drawn at random, which earns the bonus items.</summary>
    public bool Randomed;

    public int Appearance;

    /// <summary>Where the hero stands when the map has no spawn for its team.</summary>
    public Vector3? At;

    /// <summary>Filled when the match starts.</summary>
    public MatchServer.Player? Player;

    /// <summary>Filled when the match starts.</summary>
    public HeroUnit? Unit;
}
