using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The button that takes the camera close to the hero and back.</summary>
public sealed class HudZoomControl : UiComponent
{
    private const float Height = 92f;

    private MobileHud hud = null!;
    private Image rim = null!;
    private OpacityGroup group = null!;

    public static HudZoomControl Build(MobileHud hud, UiRect parent, float cx, float cy)
    {
        var control = new HudZoomControl { hud = hud };
        string tip = GameData.Localize("KELVO_InspectHeroInWorld", "Подробный просмотр");
        var ring = HudWidgets.RoundButton(parent, "Zoom", Height, "ico_showcase", control.Toggle, tip).PlaceAt(Anchor.TL, cx, cy);
        control.rim = ring.Get<Image>()!;
        control.group = ring.Add<OpacityGroup>();
        return ring.Object.Add(control);
    }

    public void Toggle()
    {
        var result = hud.Rig.ToggleShowcase();
        if (result is ShowcaseResult.NoTarget or ShowcaseResult.Dead)
            KelvoSound.PlayUi("ui.hero_showcase_failed");
        if (result is ShowcaseResult.Dead)
            hud.Toast(GameData.Localize("KELVO_InspectHeroInWorld_Error_Dead", "Мертв"));
    }

    protected override void OnFrame()
    {
        bool usable = ClientWorld.Me is { Alive: true } && !KelvoCameraRig.ZoomDisabled;
        group.Alpha = usable ? 1f : 0f;
        group.Interactable = group.BlocksPointers = usable;
        rim.Sprite = S(hud.Rig.ZoomAmount > 0.5f ? "rim_gold" : "btn");
    }
}
