namespace Kelvo.Ui;

/// <summary>An unseen area over the stage: a drag turns the hero, and a double tap turns it back.</summary>
public sealed class MenuRotator(MenuStage stage) : UiComponent, IPointerDrag, IPointerClick
{
    private const float DegreesPerUnit = -0.35f;
    private const float DoubleTapSeconds = 0.35f;

    private float lastTap = float.NegativeInfinity;

    public static UiRect Create(UiRect parent, MenuStage stage) =>
        MenuWidgets.TouchArea(parent, "Rotator").Object.Add(new MenuRotator(stage)).Rect;

    public void OnDrag(PointerEvent pointer) => stage.Rotate(DegreesPerUnit * pointer.Delta.X / Math.Max(Rect.ToScreen.M11, 0.01f));

    public void OnPointerClick(PointerEvent pointer)
    {
        if (pointer.Dragging)
            return;

        if (Time.Unscaled - lastTap < DoubleTapSeconds)
            stage.ResetRotation();
        lastTap = Time.Unscaled;
    }
}
