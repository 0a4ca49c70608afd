namespace Kelvo.Ui;

/// <summary>Runs an action when its element is held, and keeps that press from counting as a click. Letting go hides the tooltip.</summary>
public class HudHoldTip : UiComponent, IPointerDown, IPointerUp, IPointerExit
{
    public Action? Show;
    public float Hold = 0.35f;

    private PointerEvent? press;
    private float downAt;
    private bool shown;

    public void OnPointerDown(PointerEvent pointer)
    {
        End();
        press = pointer;
        downAt = Time.Unscaled;
    }

    public void OnPointerUp(PointerEvent pointer) => End();

    public void OnPointerExit(PointerEvent pointer)
    {
        if (!shown)
            End();
    }

    public void End()
    {
        if (shown)
            MobileTooltip.Hide();
        press = null;
        shown = false;
    }

    protected override void OnFrame()
    {
        if (press is null || shown || Time.Unscaled - downAt < Hold)
            return;

        shown = true;
        press.EligibleForClick = false;
        Show?.Invoke();
    }

    protected override void OnDisable() => End();
}
