namespace Kelvo.Sim;

/// <summary>How somebody moves in one step. The speed is game units a second; <paramref name="Now"/> is the walker's own clock.</summary>
public readonly record struct Pace(Team Team, float Speed, float TurnRate, float Now)
{
    public Flight Flight { get; init; }

    /// <summary>It turns towards its heading and stays where it is.</summary>
    public bool Rooted { get; init; }

    /// <summary>It goes where a player holds the stick, and so past what is in the way.</summary>
    public bool Steered { get; init; }
}

/// <summary>Whether somebody passes over closed ground; some places are closed even to flying heroes.</summary>
public enum Flight
{
    None,
    Free,
    Hero,
}

/// <summary>What came of one step of walking.</summary>
public enum Stride
{
    /// <summary>Rooted, or without a way.</summary>
    None,

    /// <summary>Under way, but still turning on the spot.</summary>
    Turned,

    Walked,
}
