namespace Kelvo.Engine;

/// <summary>Which button of a mouse a press came from; a finger is always the primary one.</summary>
public enum PointerButton { Primary, Secondary }

/// <summary>One finger or mouse button from press to release. Positions are screen pixels, y up. Reused: do not keep it.</summary>
public sealed class PointerEvent
{
    /// <summary>The finger's id; negative for the mouse.</summary>
    public int Id { get; internal set; }

    public PointerButton Button { get; internal set; }

    public Vector2 Position { get; internal set; }

    public Vector2 PressPosition { get; internal set; }

    /// <summary>The movement since the event before.</summary>
    public Vector2 Delta { get; internal set; }

    /// <summary>Whether the press has travelled past the drag threshold on something that handles drags.</summary>
    public bool Dragging { get; internal set; }

    /// <summary>Whether this is the rest of a double click. What nobody wants twice at once ignores it.</summary>
    public bool Repeats { get; internal set; }

    /// <summary>A handler clears this to keep the release from counting as a click.</summary>
    public bool EligibleForClick { get; set; }

    /// <summary>Whether the press was taken away instead of let go; the gesture then ends without acting.</summary>
    public bool Cancelled { get; internal set; }

    /// <summary>A handler sets this to have a right click call the press off, and do nothing else.</summary>
    public bool RightClickCancels { get; set; }

    internal PointerAim Aim { get; set; }

    /// <summary>Whether it was meant for what is no longer there, and so reaches nothing.</summary>
    internal bool IsStray { get; set; }

    internal float PressedAt { get; set; }

    internal UiRect? Pressed { get; set; }

    internal UiRect? ClickTarget { get; set; }

    internal UiRect? DragTarget { get; set; }

    internal UiRect? Over { get; set; }
}

/// <summary>What a press is meant for: an element, and what it stood for.</summary>
internal readonly record struct PointerAim(UiRect? Element, object? Subject)
{
    public bool TakesManyClicks => Element?.Get<IPointerSubject>() is { TakesManyClicks: true };

    public static PointerAim At(Vector2 point)
    {
        var hit = Canvases.HitTest(point)?.Rect;
        var element = PointerRouter.Nearest<IPointerDown>(hit) ?? PointerRouter.Nearest<IPointerClick>(hit);
        return new PointerAim(element, element?.Get<IPointerSubject>()?.Subject);
    }
}
