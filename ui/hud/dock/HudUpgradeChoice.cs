using static Kelvo.Ui.HudWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The pulsing button that shows while the hero has to choose what a scepter or a shard improves.</summary>
internal sealed class HudUpgradeChoice
{
    private const float Size = 84f;
    private const float GlowSize = 108f;
    private const float HintWidth = 480f;

    private static readonly Vector2 Centre = new(760f, 780f);

    private readonly UiRect button;
    private readonly Image glow;
    private readonly Image icon;
    private readonly Label hint;
    private string? shownUpgrade;

    public HudUpgradeChoice(MobileHud hud)
    {
        button = RoundButton(
            hud.Controls, "UpgradeChoice", Size, icon: null, () => hud.OpenUpgradePicker(hud.Hero.NeedsScepterChoice), "Выбрать улучшение");
        button.PlaceAt(Anchor.BL, Centre.X, Centre.Y).Batched();
        glow = Disc(button, "Glow", "ring_thin", GlowSize);
        icon = Img(button, "Icon");
        Center(icon.Rect, width: 66, height: 48);
        hint = Overprint(button, "Hint", 22, Gold, TextAlign.MiddleLeft);
        Center(hint.Rect, HintWidth, height: 30, dx: (GlowSize + HintWidth) / 2);
        button.SetActive(false);
        hud.Layout.Reserve(button, HudRoom.Elsewhere);
    }

    public void Show(HeroMirror hero)
    {
        string? upgrade = DueUpgrade(hero);
        if (upgrade is not null)
            Pulse(glow, speed: 3f, lowest: 0.3f);
        if (shownUpgrade == upgrade)
            return;

        shownUpgrade = upgrade;
        var item = ItemDef.Get(upgrade);
        string key = hero.NeedsScepterChoice ? "KELVO_ChooseUpgrade_ScepterUpgrade" : "KELVO_ChooseUpgrade_ShardUpgrade";
        button.SetActive(upgrade is not null);
        icon.Sprite = item?.IconSprite;
        hint.Text = GameData.Localize(key, $"Выберите улучшение: {item?.LocalizedName}");
    }

    private static string? DueUpgrade(HeroMirror hero)
    {
        if (hero.NeedsScepterChoice)
            return ItemNames.Scepter;
        return hero.NeedsShardChoice ? ItemNames.Shard : null;
    }
}
