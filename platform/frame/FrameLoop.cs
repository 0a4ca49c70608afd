using System.Reflection;

namespace Kelvo.Platform;

/// <summary>Runs one frame of all components. Whoever owns the window, or a test, calls it.</summary>
public static class FrameLoop
{
    private static readonly TickList frame = new(Component.Hook.OnFrame);
    private static readonly TickList lateFrame = new(Component.Hook.OnLateFrame);
    private static readonly Queue<Component> starting = new();
    private static readonly Queue<Component> finishing = new();
    private static readonly Dictionary<Type, (bool Frame, bool LateFrame)> hooksByType = [];

    /// <summary>Raised between the frame and the late frame, so that late code sees this frame's poses.</summary>
    public static event Action? Animate;

    public static void Run(float unscaledDelta)
    {
        Time.Advance(unscaledDelta);
        Scenes.AdvanceLoad();
        frame.Run();
        FrameProbe.Enter(typeof(FrameLoop));
        Routines.Resume();
        FlushStarts();
        Guard.Raise(Animate, "[Frame] Animate");
        lateFrame.Run();
        FlushDestroyed();
    }

    /// <summary>Runs the start hooks that are waiting. The simulation calls this before each phase of a step.</summary>
    public static void FlushStarts()
    {
        while (starting.TryDequeue(out var component))
            component.StartIfEnabled();
    }

    /// <summary>Runs the destroy hooks that are waiting. The simulation calls this at the end of each step.</summary>
    public static void FlushDestroyed()
    {
        while (finishing.TryDequeue(out var component))
            component.Finish();
    }

    internal static void StartLater(Component component) => starting.Enqueue(component);

    internal static void FinishLater(Component component) => finishing.Enqueue(component);

    /// <summary>Only components that override a frame hook are listed for it; the others cost nothing per frame.</summary>
    internal static void Enlist(Component component, int order)
    {
        var type = component.GetType();
        if (!hooksByType.TryGetValue(type, out var hooks))
            hooksByType[type] = hooks = (Overrides(type, Component.Hook.OnFrame), Overrides(type, Component.Hook.OnLateFrame));

        if (hooks.Frame)
            frame.Add(component, order);
        if (hooks.LateFrame)
            lateFrame.Add(component, order);
    }

    /// <summary>Lets go of everything destroyed right now, without waiting for the next frame.</summary>
    internal static void DropDestroyed()
    {
        FlushDestroyed();
        for (int waiting = starting.Count; waiting > 0; waiting--)
        {
            var component = starting.Dequeue();
            if (!component.Destroyed)
                starting.Enqueue(component);
        }
        frame.Sweep();
        lateFrame.Sweep();
        Routines.EndOrphans();
    }

    private static bool Overrides(Type type, Component.Hook hook) =>
        type.GetMethod(hook.ToString(), BindingFlags.Instance | BindingFlags.NonPublic, Type.EmptyTypes)!.DeclaringType
            != typeof(Component);
}
