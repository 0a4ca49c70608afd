using static Kelvo.Ui.HudWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>
/// Counts the stones gathered towards the next neutral item and glows when one can be crafted. Hidden until the first is found.
/// </summary>
public sealed class HudMadstone : UiComponent
{
    private MobileHud hud = null!;
    private Image fill = null!;
    private Image glow = null!;
    private Label count = null!;

    public static HudMadstone Build(MobileHud hud, UiRect parent, float cx, float cy)
    {
        var ring = Ring(parent, "Madstone", 76, icon: null, rim: "slot_round").PlaceAt(Anchor.BL, cx, cy).Batched();
        Disc(ring, "Bg", "ring", 74, Track);
        var fill = Filled(Disc(ring, "Fill", "ring", 74, Hp), FillMethod.Radial360);
        Center(Img(ring, "Icon", ItemDef.Get("item_madstone_bundle")?.IconSprite).Rect, 54, 40);
        var count = Overprint(ring, "N", 20, Ink, TextAlign.LowerCenter);
        Center(count.Rect, 140, 24, 0, -50);
        var glow = Disc(ring, "Glow", "ring_thin", 96);
        glow.Enabled = false;

        var madstone = ring.Object.Add(new HudMadstone { hud = hud, fill = fill, count = count, glow = glow });
        hud.Hero.NeutralChanged += madstone.Refresh;
        return madstone;
    }

    public void Refresh()
    {
        var state = hud.Hero.Neutral;
        bool priced = state.Price != int.MaxValue;
        bool wasLit = glow.Enabled;
        fill.FillAmount = priced ? Share(state.Current, state.Price) : 0f;
        count.Text = priced ? $"{state.Current}/{state.Price}" : Digits(state.Current);
        glow.Enabled = state.CanCraft || state.PendingTier >= 0;
        SetActive(state.Current > 0 || glow.Enabled);

        if (state.CanCraft && !wasLit && GameData.Localize("KELVO_Chat_MadstoneAlert_CanCraft_Self", "") is { Length: > 0 } alert)
            hud.Toast(MobileHud.Chat(alert.Replace("%s2", "#" + Gold2.ToHex()), Digits(state.CraftTier + 1)));
    }

    protected override void OnFrame()
    {
        if (glow.Enabled)
            Pulse(glow, speed: 2.5f, lowest: 0.2f);
    }

    protected override void OnDestroy() => hud.Hero.NeutralChanged -= Refresh;
}
