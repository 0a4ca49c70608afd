namespace Kelvo.Engine;

/// <summary>A control that reports clicks.</summary>
public sealed class Button : Control, IPointerClick
{
    /// <summary>Raised for every button, before its own <see cref="Clicked"/>.</summary>
    public static event Action<Button>? AnyClicked;

    public event Action? Clicked;

    public void OnPointerClick(PointerEvent pointer)
    {
        if (!Accepts(pointer))
            return;

        AnyClicked?.Invoke(this);
        Clicked?.Invoke();
    }
}
