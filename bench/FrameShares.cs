namespace Kelvo.Bench;

/// <summary>Books the time and the garbage of frames to the components and systems that cause them.</summary>
internal sealed class FrameShares : IDisposable
{
    private const int RoomForAllParts = 512;

    private readonly Dictionary<Type, Cost> costs = new(RoomForAllParts);
    private Type? current;
    private Cost since;

    public FrameShares() => FrameProbe.Entered += Enter;

    public void Dispose() => FrameProbe.Entered -= Enter;

    /// <summary>What each part has cost since the last call.</summary>
    public Dictionary<Type, Cost> EndFrame()
    {
        Enter(null);
        Dictionary<Type, Cost> frame = new(costs);
        costs.Clear();
        return frame;
    }

    private void Enter(Type? part)
    {
        if (part == current)
            return;

        var now = new Cost(Clock.Milliseconds, GC.GetAllocatedBytesForCurrentThread());
        if (current != null)
            costs[current] = costs.GetValueOrDefault(current) + now - since;
        (current, since) = (part, now);
    }
}

/// <summary>Time spent and memory allocated.</summary>
internal readonly record struct Cost(double Milliseconds, long Bytes)
{
    public static Cost operator +(Cost a, Cost b) => new(a.Milliseconds + b.Milliseconds, a.Bytes + b.Bytes);

    public static Cost operator -(Cost a, Cost b) => new(a.Milliseconds - b.Milliseconds, a.Bytes - b.Bytes);
}
