namespace Kelvo.Sim;

/// <summary>A shrine of wisdom. It stands on the map but gives nothing yet.</summary>
public sealed class WisdomShrine : MapObject
{
    public override MapObjectKind Kind => MapObjectKind.WisdomShrine;
}

/// <summary>A lotus pool. It stands on the map but grows nothing yet.</summary>
public sealed class LotusPool : MapObject
{
    public override MapObjectKind Kind => MapObjectKind.LotusPool;
}

/// <summary>A watcher. It stands on the map but cannot be lit yet.</summary>
public sealed class Watcher : MapObject
{
    public override MapObjectKind Kind => MapObjectKind.Watcher;
}

/// <summary>An outpost. It stands on the map but cannot be captured yet, so its event is never raised.</summary>
public sealed class Outpost : MapObject
{
    public static event Action<Outpost, Team>? Captured { add { } remove { } }

    public override MapObjectKind Kind => MapObjectKind.Outpost;
}

/// <summary>One of the twin gates. It stands on the map but leads nowhere yet.</summary>
public sealed class TwinGate : MapObject
{
    public override MapObjectKind Kind => MapObjectKind.TwinGate;
}
