namespace Kelvo.Engine;

/// <summary>A control that reports clicks.</summary>
public sealed class Button : Control, IPointerClick
{
    public event Action? Clicked;

    public void OnPointerClick(PointerEvent pointer)
    {
        if (Accepts(pointer))
            Clicked?.Invoke();
    }
}
