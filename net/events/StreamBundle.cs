namespace Kelvo.Net;

/// <summary>The events and deletions of a step, which must arrive although its snapshot may not. Pooled.</summary>
public sealed class StreamBundle
{
    private const int PoolLimit = 128;

    private static readonly Stack<StreamBundle> pool = [];

    public readonly List<SimEvent> Sim = [];
    public readonly List<GameEvent> Game = [];
    public readonly List<int> Deleted = [];

    public int Tick;

    public bool Empty => Sim.Count == 0 && Game.Count == 0 && Deleted.Count == 0;

    public static StreamBundle Rent() => pool.TryPop(out var idle) ? idle : new StreamBundle();

    public static void Return(StreamBundle? bundle)
    {
        if (bundle is null)
            return;

        bundle.Clear();
        if (pool.Count < PoolLimit)
            pool.Push(bundle);
    }

    public void Clear()
    {
        Tick = 0;
        Sim.Clear();
        Game.Clear();
        Deleted.Clear();
    }

    public void AddFrom(Snapshot snapshot)
    {
        Tick = snapshot.Tick;
        Sim.AddRange(snapshot.Events);
        Game.AddRange(snapshot.GameEvents);
        Deleted.AddRange(snapshot.Deleted);
    }

    public void AddTo(Snapshot snapshot)
    {
        snapshot.Events.AddRange(Sim);
        snapshot.GameEvents.AddRange(Game);
        snapshot.Deleted.AddRange(Deleted);
    }
}
