using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The bands on a health bar that show what was just lost and just healed.</summary>
internal sealed class BarTrail
{
    private const float Narrowest = 0.0005f;

    private readonly UiRect hurt;
    private readonly UiRect heal;
    private readonly HudBarTicks? ticks;

    public BarTrail(Image fill, bool withTicks)
    {
        var root = Fill(MobileUi.Rect(fill.Rect, "Trail"));
        hurt = Fill(Img(root, "Hurt", "white").Rect);
        heal = Fill(Img(root, "Heal", "white", KelvoHealthBars.HealAlly).Rect);
        ticks = withTicks ? Fill(MobileUi.Rect(root, "Ticks")).Add<HudBarTicks>() : null;
    }

    public void Set(in HealthTrail state, float health, float max)
    {
        float now = HudWidgets.Share(health, max);
        Span(hurt, now, state.HurtEnd(health, max));
        Span(heal, HealthTrail.HealingEffect ? state.HealStart(health, max) : now, now);
        ticks?.Set(health, max);
    }

    private static void Span(UiRect band, float from, float to)
    {
        band.SetActive(to - from > Narrowest);
        if (band.ActiveSelf)
            band.SetAnchors(new Vector2(from, 0f), new Vector2(to, 1f));
    }
}
