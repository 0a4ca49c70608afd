namespace Kelvo.Ui;

/// <summary>Lights a button's backdrop and icon while it is held. Either may be absent.</summary>
public sealed class MenuPressHighlight : Component, IPointerDown, IPointerUp, IPointerExit
{
    private const float Duration = 0.2f;

    public Graphic? target;
    public Graphic? icon;
    public Color iconIdle = Color.Hex(0xbd5e2d);
    public Color iconHot = Color.Hex(0xff6e41);
    public Color on = Color.White;
    public Color off = Color.White.WithAlpha(0);

    public void OnPointerDown(PointerEvent pointer) => Show(on, iconHot);

    public void OnPointerUp(PointerEvent pointer) => Show(off, iconIdle);

    public void OnPointerExit(PointerEvent pointer) => Show(off, iconIdle);

    private void Show(Color backdrop, Color iconColor)
    {
        MenuTween.Tint(target, backdrop, Duration, Curve.Ease);
        MenuTween.Tint(icon, iconColor, Duration, Curve.Ease);
    }
}
