namespace Kelvo.Platform;

/// <summary>Whom a stretch of the frame is booked to: a component or system, and within its turn perhaps a named sample.</summary>
public readonly record struct FramePart(Type? Owner, string? Sample = null)
{
    public string Name => Sample ?? Owner?.Name ?? "";
}

/// <summary>Tells a profiler whose turn it is within the frame. Costs next to nothing while nobody listens.</summary>
public static class FrameProbe
{
    private static FramePart current;

    /// <summary>From now until the next call, the frame is in the hands of this part.</summary>
    public static event Action<FramePart>? Entered;

    public static void Enter(Type owner) => Enter(new FramePart(owner));

    /// <summary>Books the rest of a block under a name of its own: <c>using (FrameProbe.Sample("Client.Events"))</c>.</summary>
    public static Scope Sample(string name)
    {
        var outer = current;
        Enter(outer with { Sample = name });
        return new Scope(outer);
    }

    private static void Enter(FramePart part) => Entered?.Invoke(current = part);

    /// <summary>Hands the frame back to the part that began a sample.</summary>
    public readonly ref struct Scope(FramePart outer)
    {
        public void Dispose() => Enter(outer);
    }
}
