using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The pulsing line round the screen that shows while orders go to the squad.</summary>
internal sealed class HudSquadFrame
{
    private const float Thickness = 6f;

    private readonly OpacityGroup opacity;

    public HudSquadFrame(UiRect parent)
    {
        var frame = Fill(MobileUi.Rect(parent, "SquadFrame")).Batched(clickable: false);
        frame.MoveToBack();
        frame.Add<HudFrame>().Set(ToggleRim, Thickness, Color.Clear);
        opacity = frame.Add<OpacityGroup>();
    }

    public void Show(bool on)
    {
        opacity.SetActive(on);
        if (on)
            opacity.Alpha = 0.55f + 0.25f * MathF.Sin(4f * Time.Unscaled);
    }
}
