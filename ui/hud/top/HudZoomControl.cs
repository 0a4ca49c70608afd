using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The button that takes the camera close to the hero and back.</summary>
internal sealed class HudZoomControl
{
    private const float Height = 92f;

    private static readonly Vector2 Centre = new(612f, 150f);

    private readonly MobileHud hud;
    private readonly Image rim;

    public HudZoomControl(MobileHud hud)
    {
        this.hud = hud;
        string tip = GameData.Localize("KELVO_InspectHeroInWorld", "Подробный просмотр");
        var ring = HudWidgets.RoundButton(hud.Controls, "Zoom", Height, "ico_showcase", Toggle, tip).PlaceAt(Anchor.TL, Centre.X, Centre.Y);
        rim = ring.Get<Image>()!;
        hud.Layout.Register("zoom", "Приближение камеры", ring);
        hud.Layout.Reserve(ring, HudRoom.Elsewhere);
    }

    public void Show()
    {
        rim.SetActive(ClientWorld.Me is { Alive: true } && !KelvoCameraRig.ZoomDisabled);
        rim.Sprite = S(hud.Rig.ZoomAmount > 0.5f ? "rim_gold" : "btn");
    }

    private void Toggle()
    {
        var result = hud.Rig.ToggleShowcase();
        if (result is ShowcaseResult.NoTarget or ShowcaseResult.Dead)
            KelvoSound.PlayUi("ui.hero_showcase_failed");
        if (result is ShowcaseResult.Dead)
            hud.Toast(GameData.Localize("KELVO_InspectHeroInWorld_Error_Dead", "Мертв"));
    }
}
