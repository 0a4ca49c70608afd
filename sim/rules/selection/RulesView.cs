namespace Kelvo.Sim;

/// <summary>One player as another sees it; <paramref name="Hero"/> may be hidden although it is <paramref name="Picked"/>.</summary>
public record struct RulesRow(int Id, Team Team, bool Bot, string? Hero, bool Picked, string? Name);

/// <summary>The state before the match as one player sees it. The object is reused: receivers copy what they keep.</summary>
public sealed class RulesView
{
    public readonly List<RulesRow> Players = [];
    public readonly List<string> Bought = [];
    public GameState State;
    public HeroPickState Pick;
    public float StateLeft;
    public int Player;
    public Team Team;

    /// <summary>Changes whenever <see cref="Players"/> or <see cref="Bought"/> may have.</summary>
    public int Version;

    public int Gold;
    public bool Randomed;
    public MatchMode Mode;
}
