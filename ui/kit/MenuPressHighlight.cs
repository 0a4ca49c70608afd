namespace Kelvo.Ui;

/// <summary>Lights a button's backdrop and icon while it is held. Either may be absent.</summary>
public sealed class MenuPressHighlight : Component, IPointerDown, IPointerUp, IPointerExit
{
    private const float Duration = 0.2f;

    public Graphic? Target;
    public Graphic? Icon;
    public Color IconIdle = Color.Hex(0xbd5e2d);
    public Color IconHot = Color.Hex(0xff6e41);
    public Color On = Color.White;
    public Color Off = Color.White.WithAlpha(0);

    public void OnPointerDown(PointerEvent pointer) => Show(On, IconHot);

    public void OnPointerUp(PointerEvent pointer) => Show(Off, IconIdle);

    public void OnPointerExit(PointerEvent pointer) => Show(Off, IconIdle);

    private void Show(Color backdrop, Color iconColor)
    {
        MenuTween.Tint(Target, backdrop, Duration, Curve.Ease);
        MenuTween.Tint(Icon, iconColor, Duration, Curve.Ease);
    }
}
