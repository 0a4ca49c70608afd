namespace Kelvo.Sim;

/// <summary>Something the presentation should show or play. <see cref="SimFx"/> shows which fields each kind fills.</summary>
public record struct SimEvent
{
    public SimEventKind Kind;

    /// <summary>The effect, sound, projectile or tree the event is about.</summary>
    public int Id;

    public int Entity;
    public int Target;
    public string? Name;
    public string? Attachment;
    public Vector3 Pos;
    public Vector3 Vec;
    public Quaternion Rot;
    public float Value;
    public int Index;
    public bool Flag;

    /// <summary>The only team to receive the event; None for everybody who can see it.</summary>
    public Team Audience;

    /// <summary>The team that receives the event even where it doesn't see; None for no such team.</summary>
    public Team Witness;

    /// <summary>The only hero whose player receives the event; 0 for no such limit.</summary>
    public int OnlyFor;
}

/// <summary>The simulation events of the current step, waiting to be published.</summary>
public static class SimEvents
{
    private const int Limit = 20000;

    public static readonly List<SimEvent> Pending = [];

    private static int lastId;

    public static event Action<SimEvent>? Emitted;

    /// <summary>A fresh id for an effect, a sound or a projectile.</summary>
    public static int NextId() => ++lastId;

    public static void Emit(in SimEvent simEvent)
    {
        if (Pending.Count > Limit)
            Pending.Clear();
        Pending.Add(simEvent);
        Emitted?.Invoke(simEvent);
    }

    [ClearAtWorldStart]
    public static void Reset()
    {
        Pending.Clear();
        lastId = 0;
    }
}
