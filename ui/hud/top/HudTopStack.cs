namespace Kelvo.Ui;

/// <summary>Gives the courier's panel, the death card, the look chip and the toasts each the next free place under the top bar.</summary>
internal sealed class HudTopStack(HudCourier courier, MobileDeathCard death, HudLookChip look, HudToasts toasts)
{
    private const float StackTop = 104f;
    private const float ToastTop = 112f;
    private const float Gap = 10f;

    public void Arrange()
    {
        float top = MathF.Max(StackTop, courier.RaisedBottom + Gap);
        death.SetTop(top);
        top = Below(top, death.BlockHeight);
        look.SetTop(top);
        top = Below(top, look.BlockHeight);
        toasts.SetTop(MathF.Max(top, ToastTop));
    }

    private static float Below(float top, float height) => height > 0f ? top + height + Gap : top;
}
