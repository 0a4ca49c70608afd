using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>Shows while the camera has left the hero, and brings it back.</summary>
internal sealed class HudLookChip
{
    private const float LookW = 440f;
    private const float LookH = 64f;
    private const float IconSize = 36f;
    private const float IconMargin = 20f;

    private static readonly Vector2 ButtonSize = new(204f, 48f);

    private readonly MobileHud hud;
    private readonly UiRect chip;
    private bool wasAlive = true;

    public HudLookChip(MobileHud hud)
    {
        this.hud = hud;
        chip = Pin(Panel(hud.Controls, "Look", "pill", raycast: true).Rect, Anchor.TC, LookW, LookH);
        Pin(Img(chip, "Icon", "ico_showcase", Muted).Rect, Anchor.ML, IconSize, IconSize, IconMargin);
        Fill(Txt(chip, "T", "ОБЗОР", 22, Muted, TextAlign.MiddleLeft).Rect, left: IconMargin + IconSize + Space10);
        var toHero = Pin(Panel(chip, "ToHero", "btn_gold", raycast: true).Rect, Anchor.MR, ButtonSize.X, ButtonSize.Y, -Space10);
        Fill(Txt(toHero, "T", "К ГЕРОЮ", 22, GoldInk).Rect);
        OnClick(toHero, hud.Rig.Recenter);
        chip.SetActive(false);
    }

    /// <summary>0 while hidden.</summary>
    public float BlockHeight => chip.ActiveSelf ? LookH : 0f;

    public void SetTop(float top) => chip.Position = new Vector2(0f, -top);

    public void Show()
    {
        if (hud.Hero.IsAlive && !wasAlive)
            hud.Rig.Recenter();
        wasAlive = hud.Hero.IsAlive;
        chip.SetActive(!hud.Rig.Locked && hud.Control != ControlTarget.Squad && !hud.PanelOpen && !hud.EditingLayout);
    }
}
