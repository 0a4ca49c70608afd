namespace Kelvo.Ui;

/// <summary>Shrinks a button while it is held, by a factor on top of whatever scale it has been given.</summary>
public sealed class MenuPress : UiComponent, IPointerDown, IPointerUp, IPointerExit
{
    private const float DefaultScale = 0.95f;

    public float Pressed = DefaultScale;

    private bool down;
    private float factor = 1;
    private Vector2 restScale;
    private Vector2? shownScale;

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
        MenuTween.Float(this, 0, factor, Pressed, Show, 0.08f, Curve.EaseInOut);
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        down = false;
        MenuTween.Float(this, 0, factor, 1, Show, 0.2f, Curve.EaseOut);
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

    private void Show(float newFactor)
    {
        // A scale that was not written here is the button's own.
        if (Rect.Scale != shownScale)
            restScale = Rect.Scale;
        factor = newFactor;
        Rect.Scale = restScale * factor;
        shownScale = Rect.Scale;
    }
}
