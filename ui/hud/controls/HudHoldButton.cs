namespace Kelvo.Ui;

/// <summary>A button that acts as it goes down instead of when it is let go, for orders where a moment counts.</summary>
public sealed class HudHoldButton(Action onPress) : UiComponent, IPointerDown
{
    public void OnPointerDown(PointerEvent pointer)
    {
        if (pointer.Button == PointerButton.Primary)
            onPress();
    }
}
