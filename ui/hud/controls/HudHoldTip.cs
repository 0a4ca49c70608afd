namespace Kelvo.Ui;

/// <summary>A hold that opens the HUD's tooltip.</summary>
public class HudHoldTip : HoldTip
{
    public HudHoldTip() => Hide = MobileTooltip.Hide;
}
