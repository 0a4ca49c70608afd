namespace Kelvo.Engine;

/// <summary>Turns presses, moves and releases into events on interface elements. It knows nothing of devices.</summary>
public sealed class PointerRouter
{
    private readonly List<PointerEvent> down = [];
    private readonly Stack<PointerEvent> spare = [];
    private readonly DoubleClickRule doubleClicks = new();
    private Control? hovered;

    /// <summary>How many pixels a press must travel to become a drag.</summary>
    public float DragThreshold { get; set; } = 10;

    public void BeginFrame() => doubleClicks.BeginFrame();

    public void EndFrame()
    {
        foreach (var held in down)
        {
            if (!doubleClicks.IsMeantAfterAll(held))
                continue;

            var position = held.Position;
            Press(held.Id, held.PressPosition);
            Move(held.Id, position);
            return;
        }
    }

    public void Press(int id, Vector2 position, PointerButton button = PointerButton.Primary)
    {
        Cancel(id);
        if (button == PointerButton.Secondary && down.Find(static held => held.RightClickCancels) is { } calledOff)
        {
            Cancel(calledOff.Id);
            return;
        }

        var pointer = spare.Count > 0 ? spare.Pop() : new PointerEvent();
        pointer.Id = id;
        pointer.Button = button;
        pointer.Position = pointer.PressPosition = position;
        pointer.PressedAt = Time.Unscaled;
        pointer.Delta = Vector2.Zero;
        pointer.Dragging = false;
        pointer.Cancelled = false;
        pointer.RightClickCancels = false;
        pointer.Aim = PointerAim.At(position);
        doubleClicks.Judge(pointer);
        pointer.EligibleForClick = !pointer.IsStray;
        var hit = pointer.IsStray ? null : Canvases.HitTest(position)?.Rect;
        pointer.Over = hit;
        pointer.ClickTarget = Nearest<IPointerClick>(hit);
        pointer.DragTarget = Nearest<IPointerDrag>(hit);
        pointer.Pressed = Nearest<IPointerDown>(hit) ?? pointer.ClickTarget;
        down.Add(pointer);
        TextField.PressedOn(pointer.Pressed);
        Send(pointer.Pressed, pointer, static (IPointerDown handler, PointerEvent e) => handler.OnPointerDown(e));
    }

    public void Move(int id, Vector2 position)
    {
        if (Find(id) is not { } pointer || pointer.Position == position)
            return;
        pointer.Delta = position - pointer.Position;
        pointer.Position = position;
        MoveOver(pointer, Canvases.HitTest(position)?.Rect);
        if (!pointer.Dragging && pointer.DragTarget is not null && Vector2.Distance(position, pointer.PressPosition) >= DragThreshold)
            BeginDrag(pointer);
        if (pointer.Dragging)
            Send(pointer.DragTarget, pointer, static (IPointerDrag handler, PointerEvent e) => handler.OnDrag(e));
    }

    public void Release(int id, Vector2 position)
    {
        Move(id, position);
        if (Find(id) is not { } pointer)
            return;
        down.Remove(pointer);
        if (pointer is { Button: PointerButton.Primary, EligibleForClick: true, Dragging: false, Aim.Element: not null })
            doubleClicks.Remember(pointer);
        var releasedOn = Nearest<IPointerClick>(Canvases.HitTest(position)?.Rect);
        SendUp(pointer);
        if (pointer.EligibleForClick && releasedOn == pointer.ClickTarget)
            Send(releasedOn, pointer, static (IPointerClick handler, PointerEvent e) => handler.OnPointerClick(e));
        if (pointer.Dragging)
            Send(pointer.DragTarget, pointer, static (IPointerDrag handler, PointerEvent e) => handler.OnDragEnd(e));
        MoveOver(pointer, null);
        pointer.ClickTarget = pointer.DragTarget = null;
        spare.Push(pointer);
    }

    /// <summary>Ends a press without a click.</summary>
    public void Cancel(int id)
    {
        if (Find(id) is not { } pointer)
            return;
        pointer.EligibleForClick = false;
        pointer.Cancelled = true;
        Release(id, pointer.Position);
    }

    /// <summary>A press and release at one point.</summary>
    public void Tap(Vector2 position)
    {
        Press(0, position);
        Release(0, position);
    }

    /// <summary>Lights the control under a mouse that moves with no button held.</summary>
    public void Hover(Vector2 position)
    {
        var control = Nearest<IPointerDown>(Canvases.HitTest(position)?.Rect)?.Get<Control>();
        if (hovered != control)
            hovered?.ShowHovered(false);
        hovered = control;
        hovered?.ShowHovered(true);
    }

    /// <summary>Returns whether an element took the wheel.</summary>
    public bool Wheel(Vector2 position, float notches)
    {
        var target = Nearest<IPointerWheel>(Canvases.HitTest(position)?.Rect);
        Send(target, notches, static (IPointerWheel handler, float turned) => handler.OnWheel(turned));
        return target is not null;
    }

    private static void BeginDrag(PointerEvent pointer)
    {
        pointer.Dragging = true;
        if (pointer.Pressed == pointer.DragTarget)
            return;
        pointer.EligibleForClick = false;
        SendUp(pointer);
    }

    private static void SendUp(PointerEvent pointer)
    {
        Send(pointer.Pressed, pointer, static (IPointerUp handler, PointerEvent e) => handler.OnPointerUp(e));
        pointer.Pressed = null;
    }

    private static void MoveOver(PointerEvent pointer, UiRect? hit)
    {
        for (var left = pointer.Over; Exists(left) && left != hit && hit?.Object.IsChildOf(left.Object) != true; left = left.Parent)
            Send(left, pointer, static (IPointerExit handler, PointerEvent e) => handler.OnPointerExit(e));
        pointer.Over = hit;
    }

    internal static UiRect? Nearest<T>(UiRect? rect)
    {
        for (; rect is not null; rect = rect.Parent)
        {
            var components = rect.Object.Components;
            for (int i = 0; i < components.Count; i++)
            {
                if (components[i] is T && components[i].IsActiveAndEnabled)
                    return rect;
            }
        }
        return null;
    }

    private static void Send<THandler, TArgument>(UiRect? target, TArgument argument, Action<THandler, TArgument> call)
    {
        for (int i = 0; Exists(target) && i < target.Object.Components.Count; i++)
        {
            var component = target.Object.Components[i];
            if (component is not THandler handler || !component.IsActiveAndEnabled)
                continue;
            try
            {
                call(handler, argument);
            }
            catch (Exception exception)
            {
                Log.Exception(exception, $"[Ui] {component.GetType().Name} на «{target.Name}»");
            }
        }
    }

    private PointerEvent? Find(int id)
    {
        foreach (var pointer in down)
        {
            if (pointer.Id == id)
                return pointer;
        }
        return null;
    }
}
