namespace Kelvo.Ui;

/// <summary>Shows something while its element is held, and keeps that press from counting as a click.</summary>
public class HoldTip : UiComponent, IPointerDown, IPointerUp, IPointerExit
{
    public Action? Show;
    public Action? Hide;
    public float Hold = 0.35f;

    /// <summary>Whether a shown tip goes as soon as the pointer leaves the element, and not only when it is let go.</summary>
    public bool EndsOnExit;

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
        if (EndsOnExit || !shown)
            End();
    }

    public void End()
    {
        if (shown)
            Hide?.Invoke();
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
