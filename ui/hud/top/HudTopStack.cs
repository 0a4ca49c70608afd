namespace Kelvo.Ui;

/// <summary>
/// Gives the courier's raised panel, the death card, the look chip, the toasts and the network's banner each the next free place under
/// the top bar.
/// </summary>
internal sealed class HudTopStack(
    HudCourier courier, MobileDeathCard death, HudLookChip look, NetBanner? banner, HudSquad squad, HudToasts toasts)
{
    private const float CourierTop = 96f;
    private const float StackTop = 104f;
    private const float ToastTop = 112f;

    /// <summary>Over a sheet there is room for one toast at the very top; a second would cover the score or what can be learned.</summary>
    private const float ToastTopOverSheet = 8f;
    private const float Gap = 10f;

    /// <summary>The banner has a button, so it leaves a fixed room and does not move as toasts come and go.</summary>
    private const float OneToast = 52f;

    public void Arrange(bool sheetOpen)
    {
        float top = MathF.Max(CourierTop, DiagnosticsBox.Bottom + Gap);
        courier.SetTop(top);
        top = MathF.Max(StackTop, Below(top, courier.BlockHeight));
        death.SetTop(top);
        top = Below(top, death.BlockHeight);
        look.SetTop(top);
        top = Below(top, look.BlockHeight);
        toasts.Place(sheetOpen ? ToastTopOverSheet : MathF.Max(top, ToastTop), onlyNewest: sheetOpen);
        banner?.KeepClear(Below(top, OneToast), squad.Area);
    }

    private static float Below(float top, float height) => height > 0f ? top + height + Gap : top;
}
