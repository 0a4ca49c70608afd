namespace Kelvo.Ui;

/// <summary>Tells a tap from a hold; a press that was held is no tap when it ends.</summary>
internal sealed class HudSquadButton(Action onTap, Action onHold) : UiComponent, IPointerDown, IPointerUp
{
    private const float HoldTime = 0.4f;

    /// <summary>Null when no press is under way, or its hold has fired.</summary>
    private float? downAt;

    public void OnPointerDown(PointerEvent pointer)
    {
        if (pointer.Button == PointerButton.Primary)
            downAt = Time.Unscaled;
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        if (pointer.Button != PointerButton.Primary)
            return;

        if (downAt is not null && !pointer.Cancelled)
            onTap();
        downAt = null;
    }

    protected override void OnFrame()
    {
        if (downAt is not { } since || Time.Unscaled - since < HoldTime)
            return;

        downAt = null;
        onHold();
    }

    protected override void OnDisable() => downAt = null;
}
