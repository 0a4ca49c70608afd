namespace Kelvo.Bench;

/// <summary>Books the time and the garbage of frames to the components, systems and named samples that cause them.</summary>
internal sealed class FrameShares : IDisposable
{
    private const int RoomForAllParts = 512;

    private readonly Dictionary<FramePart, Cost> costs = new(RoomForAllParts);
    private FramePart current;
    private Cost since;

    public FrameShares() => FrameProbe.Entered += Enter;

    public void Dispose() => FrameProbe.Entered -= Enter;

    /// <summary>What each part has cost since the last call.</summary>
    public Dictionary<FramePart, Cost> EndFrame()
    {
        Enter(default);
        Dictionary<FramePart, Cost> frame = new(costs);
        costs.Clear();
        return frame;
    }

    private void Enter(FramePart part)
    {
        if (part == current)
            return;

        var now = new Cost(Clock.Milliseconds, GC.GetAllocatedBytesForCurrentThread());
        if (current != default)
            costs[current] = costs.GetValueOrDefault(current) + now - since;
        current = part;
        since = now;
    }
}

/// <summary>Time spent and memory allocated.</summary>
internal readonly record struct Cost(double Milliseconds, long Bytes)
{
    public static Cost operator +(Cost a, Cost b) => new(a.Milliseconds + b.Milliseconds, a.Bytes + b.Bytes);

    public static Cost operator -(Cost a, Cost b) => new(a.Milliseconds - b.Milliseconds, a.Bytes - b.Bytes);
}
