namespace Kelvo.Ui;

/// <summary>Shrinks a button while it is held.</summary>
public sealed class MenuPress : UiComponent, IPointerDown, IPointerUp, IPointerExit
{
    private const float DefaultScale = 0.95f;

    public float Pressed = DefaultScale;

    private bool down;

    public static MenuPress On(Component button, float scale = DefaultScale)
    {
        var press = button.Object.GetOrAdd<MenuPress>();
        press.Pressed = scale;
        return press;
    }

    public void OnPointerDown(PointerEvent pointer)
    {
        if (Object.Get<Control>() is { IsOperable: false })
            return;
        down = true;
        MenuTween.Float(this, 0, Rect.PressScale, Pressed, Show, 0.08f, Curve.EaseInOut);
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        down = false;
        MenuTween.Float(this, 0, Rect.PressScale, 1, Show, 0.2f, Curve.EaseOut);
    }

    public void OnPointerExit(PointerEvent pointer)
    {
        if (down)
            OnPointerUp(pointer);
    }

    protected override void OnDisable()
    {
        down = false;
        MenuTween.Stop(this);
        Show(1);
    }

    private void Show(float scale) => Rect.PressScale = scale;
}
