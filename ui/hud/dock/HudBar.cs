using static Kelvo.Ui.HudWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The dock's bar of health or mana, with its numbers and its regeneration.</summary>
internal sealed class HudBar
{
    private readonly Label value;
    private readonly Label regen;
    private (int Now, int Max) shownValue = (-1, -1);
    private int? shownRegen;

    public HudBar(UiRect back, string fillSprite, Color regenColor, float fontSize)
    {
        FillImage = BarFill(back, "Fill", fillSprite);
        value = Outlined(Overprint(back, "V", fontSize, Color.White));
        regen = Outlined(Overprint(back, "R", 18, Color.Lerp(regenColor, Color.White, 0.6f), TextAlign.MiddleRight));
        Fill(regen.Rect, right: 12);
    }

    public Image FillImage { get; }

    public void Set(float now, float max, float regeneration)
    {
        (int Now, int Max) whole = (Maths.Ceil(now), Maths.Ceil(max));
        if (shownValue != whole)
        {
            shownValue = whole;
            value.Print($"{whole.Now} / {whole.Max}");
            FillImage.FillAmount = Share(now, max);
        }

        int tenths = Maths.RoundEven(regeneration * 10f);
        if (shownRegen != tenths)
        {
            shownRegen = tenths;
            regen.Print($"{tenths / 10f:+0.0;-0.0}");
        }
    }
}
