namespace Kelvo.Engine;

/// <summary>What an element asks of a layout along one axis.</summary>
public readonly record struct LayoutRequest(float Min, float Preferred, float Flexible);

/// <summary>Runs layout groups and size fitters when a rectangle is read after something they depend on has changed.</summary>
public static class Layout
{
    private static readonly List<UiRect> pending = [];
    private static UiRect? running;

    /// <summary>What the element's text, group and <see cref="LayoutElement"/> ask for along an axis (0 = x, 1 = y).</summary>
    public static LayoutRequest RequestOf(UiRect rect, int axis)
    {
        Settle();
        var request = rect.Group is { InUse: true } group ? group.Request(axis) : default;
        var element = rect.Element is { InUse: true } ? rect.Element : null;
        if (rect.Graphic is Label { InUse: true } label && element?.SetsPreferred(axis) != true)
            request = request with { Preferred = Math.Max(request.Preferred, axis == 0 ? label.PreferredWidth : label.PreferredHeight) };
        request = element?.Override(request, axis) ?? request;
        return request with { Preferred = Math.Max(request.Min, request.Preferred) };
    }

    internal static void Settle()
    {
        if (running is not null)
            return;
        Canvases.FollowScreen();
        if (pending.Count > 0)
            RunPending();
    }

    /// <summary>Queues the outermost layout that the element takes part in, if there is one.</summary>
    internal static void MarkDirty(UiRect rect)
    {
        while (rect.Parent is { Group.InUse: true } parent)
            rect = parent;
        if (rect.AwaitsLayout || (rect.Group is null && rect.Fitter is null))
            return;
        rect.AwaitsLayout = true;
        pending.Add(rect);
    }

    private static void RunPending()
    {
        while (pending.Count > 0)
        {
            var root = running = pending[^1];
            pending.RemoveAt(pending.Count - 1);
            try
            {
                // Widths first: the height of wrapped text and of grids depends on them.
                for (int axis = 0; axis < 2 && Exists(root); axis++)
                {
                    Measure(root, axis);
                    Arrange(root, axis);
                }
            }
            finally
            {
                root.AwaitsLayout = false;
                running = null;
            }
        }
    }

    private static void Measure(UiRect rect, int axis)
    {
        if (rect.Group is not { InUse: true } group)
            return;
        for (int i = 0; i < rect.Children.Count; i++)
            Measure(rect.Children[i], axis);
        group.UpdateRequest(axis);
    }

    private static void Arrange(UiRect rect, int axis)
    {
        if (rect.Fitter is { InUse: true } fitter)
            fitter.Apply(axis);
        if (rect.Group is not { InUse: true } group)
            return;
        group.Arrange(axis);
        for (int i = 0; i < rect.Children.Count; i++)
            Arrange(rect.Children[i], axis);
    }
}
