namespace Kelvo.Platform;

/// <summary>The components that want one per-frame hook, by frame order and then by creation.</summary>
internal sealed class TickList(Component.Hook hook)
{
    private readonly SortedList<int, List<Component>> byOrder = [];
    private bool running;

    public void Add(Component component, int order)
    {
        if (!byOrder.TryGetValue(order, out var group))
            byOrder[order] = group = [];

        // A headless run may go without frames for good, so the dead also make room when the list would grow.
        if (!running && group.Count == group.Capacity)
            RemoveDestroyed(group);
        group.Add(component);
    }

    public void Run()
    {
        FrameLoop.FlushStarts();
        running = true;
        for (int i = 0; i < byOrder.Count; i++)
        {
            int order = byOrder.GetKeyAtIndex(i);
            Run(byOrder.GetValueAtIndex(i));
            FrameLoop.FlushStarts();

            // A hook may have brought in a lower order that was not in use before.
            while (byOrder.GetKeyAtIndex(i) < order)
                i++;
        }
        running = false;
    }

    public void Sweep()
    {
        if (running)
            return;

        for (int i = 0; i < byOrder.Count; i++)
            RemoveDestroyed(byOrder.GetValueAtIndex(i));
    }

    private static void RemoveDestroyed(List<Component> group) => group.RemoveAll(static component => component.Destroyed);

    private void Run(List<Component> group)
    {
        bool anyDestroyed = false;
        for (int i = 0, count = group.Count; i < count; i++)
        {
            var component = group[i];
            if (component.IsActiveAndEnabled && component.Started)
            {
                FrameProbe.Enter(component.GetType());
                component.Run(hook);
            }
            anyDestroyed |= component.Destroyed;
        }

        if (anyDestroyed)
            RemoveDestroyed(group);
    }
}
