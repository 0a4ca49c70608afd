namespace Kelvo.Sim;

/// <summary>Something that happened in the match. <see cref="GameEventFeed"/> shows which fields each kind fills.</summary>
public record struct GameEvent
{
    public GameEventKind Kind;
    public int Entity;
    public string? Name;
    public Team Team;

    /// <summary>The other party: the killer or the attacker.</summary>
    public int Other;

    public string? OtherName;
    public Team OtherTeam;
    public EntityKind OtherKind;
    public int Value;
    public float Amount;
    public string? Detail;
    public byte Type;
    public bool Flag;
    public Vector3 Pos;

    /// <summary>The only player to receive the event; 0 for no such limit.</summary>
    public int Player;

    /// <summary>The only team to receive the event; None for both.</summary>
    public Team Audience;
}

/// <summary>The game events of the current step, waiting to be published.</summary>
public static class GameEvents
{
    private const int Limit = 5000;

    public static readonly List<GameEvent> Pending = [];

    public static void Emit(in GameEvent gameEvent)
    {
        if (Pending.Count > Limit)
            Pending.Clear();
        Pending.Add(gameEvent);
    }

    [ClearAtWorldStart]
    public static void Reset() => Pending.Clear();
}
