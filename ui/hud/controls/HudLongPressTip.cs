namespace Kelvo.Ui;

/// <summary>Explains a button in a few words when it is held.</summary>
public sealed class HudLongPressTip : HudHoldTip
{
    private const float Delay = 0.45f;

    public string Text = "";

    public static HudLongPressTip Add(Component target, string text)
    {
        var tip = target.Object.Add(new HudLongPressTip { Text = text, Hold = Delay });
        tip.Show = () => MobileTooltip.ShowText(tip.Text, tip.Rect);
        return tip;
    }
}
