namespace Kelvo.Engine;

/// <summary>A control that reports clicks.</summary>
public sealed class Button : Control, IPointerClick
{
    /// <summary>Raised for every button, before its own <see cref="Clicked"/>.</summary>
    public static event Action<Button>? AnyClicked;

    public event Action? Clicked;

    /// <summary>Whether a double click counts once, because a second click would undo the first or do too much.</summary>
    public bool Once { get; set; }

    public void OnPointerClick(PointerEvent pointer)
    {
        if (!Accepts(pointer) || (Once && pointer.Repeats))
            return;

        AnyClicked?.Invoke(this);
        Clicked?.Invoke();
    }
}
