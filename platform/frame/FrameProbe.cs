namespace Kelvo.Platform;

/// <summary>Tells a profiler whose turn it is within the frame. Costs next to nothing while nobody listens.</summary>
public static class FrameProbe
{
    /// <summary>From now until the next call, the frame is in the hands of this type.</summary>
    public static event Action<Type>? Entered;

    public static void Enter(Type part) => Entered?.Invoke(part);
}
