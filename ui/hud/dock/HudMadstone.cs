using static Kelvo.Ui.HudWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>Counts the stones gathered towards the next neutral item and glows when one can be crafted.</summary>
internal sealed class HudMadstone
{
    private const float MadstoneY = 830f;
    private const float RingSize = 74f;
    private const float GlowSize = 96f;

    private readonly MobileHud hud;
    private readonly Image fill;
    private readonly Image glow;
    private readonly Label count;
    private (int Current, int Price)? shownCount;

    public HudMadstone(MobileHud hud, UiRect dock)
    {
        this.hud = hud;
        var button = Ring(dock, "Madstone", SizeRoundItem, icon: null, rim: "slot_round");
        button.PlaceAt(Anchor.BL, HudInventoryRow.NeutralCentreX, MadstoneY).Batched();
        MenuPress.On(OnClick(button, hud.OpenNeutralPicker));
        Disc(button, "Bg", "ring", RingSize, Track);
        fill = Filled(Disc(button, "Fill", "ring", RingSize, Hp), FillMethod.Radial360);
        Center(Img(button, "Icon", ItemDef.Get(ItemNames.MadstoneBundle)?.IconSprite).Rect, width: 54, height: 40);
        count = Overprint(button, "N", 20, Ink, TextAlign.LowerCenter);
        Center(count.Rect, width: 140, height: 24, dy: -50);
        glow = Disc(button, "Glow", "ring_thin", GlowSize);
        glow.Enabled = false;
        hud.Layout.Register("madstone", GameData.Localize("KELVO_HudLayout_Madstone", "Безумруды"), button);
        hud.Layout.Reserve(button, HudRoom.Dock);
    }

    public void Show()
    {
        var state = hud.Hero.Neutral;
        if (state.CanCraft && !glow.Enabled)
            AnnounceCraft(state.CraftTier);

        glow.Enabled = state.CanCraft || state.PendingTier >= 0;
        if (glow.Enabled)
            Pulse(glow, speed: 2.5f, lowest: 0.2f);
        if (shownCount == (state.Current, state.Price))
            return;

        shownCount = (state.Current, state.Price);
        bool priced = state.Price != int.MaxValue;
        fill.FillAmount = priced ? Share(state.Current, state.Price) : 0f;
        count.Print(priced ? Draft.Of($"{state.Current}/{state.Price}") : Digits(state.Current));
    }

    private void AnnounceCraft(int tier)
    {
        if (GameData.Localize("KELVO_Chat_MadstoneAlert_CanCraft_Self", "") is { Length: > 0 } alert)
            hud.Toast(ChatText.Chat(alert.Replace("%s2", "#" + Gold2.ToHex()), Digits(tier + 1)));
    }
}
