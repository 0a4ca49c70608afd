namespace Kelvo.Engine;

/// <summary>An element that the player operates. Its graphic lightens under the mouse and darkens while it is held.</summary>
public abstract class Control : UiComponent, IPointerDown, IPointerUp
{
    private static readonly Color PressedTint = new(0.82f, 0.82f, 0.82f);

    public bool Interactable { get; set; } = true;

    /// <summary>Whether a press darkens <see cref="Target"/>.</summary>
    public bool TintsWhenPressed { get; set; } = true;

    /// <summary>The graphic that shows the state; the element's own unless another is set.</summary>
    public Graphic? Target { get => field ?? Rect.Graphic; set; }

    /// <summary>Interactable itself, and not inside a group that is not.</summary>
    public bool IsOperable
    {
        get
        {
            for (var rect = Rect; rect is not null; rect = rect.Parent)
            {
                if (rect.Opacity is { InUse: true, Interactable: false })
                    return false;
            }
            return Interactable;
        }
    }

    public void OnPointerDown(PointerEvent pointer)
    {
        if (!Accepts(pointer))
            return;
        ShowPressed(true);
        OnPress(pointer);
    }

    public void OnPointerUp(PointerEvent pointer) => ShowPressed(false);

    internal void ShowHovered(bool hovered)
    {
        if (TintsWhenPressed && Exists(Target))
            Target.Highlighted = hovered && IsOperable;
    }

    protected bool Accepts(PointerEvent pointer) => pointer.Button == PointerButton.Primary && IsOperable;

    protected virtual void OnPress(PointerEvent pointer)
    {
    }

    protected override void OnDisable()
    {
        ShowPressed(false);
        ShowHovered(false);
    }

    private void ShowPressed(bool pressed)
    {
        if (TintsWhenPressed && Exists(Target))
            Target.Tint = pressed ? PressedTint : Color.White;
    }
}
