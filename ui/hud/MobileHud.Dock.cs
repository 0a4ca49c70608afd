using static Kelvo.Ui.HudWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

// The strip along the bottom: level, effects, inventory, health and mana.
public sealed partial class MobileHud
{
    private const float DockX = 690f;
    private const float ItemsY = 935f;
    private const float ItemsW = 762f;
    private const float ItemPitch = 112f;
    private const float NeutralX = 686f;
    private const float EnchantmentX = 770f;
    private const float MadstoneY = 830f;

    private UiRect dock = null!;
    private Label lvlText = null!;
    private Label badgeTip = null!;
    private Image badgeGlow = null!;
    private Image xpRing = null!;
    private UiRect upgradeButton = null!;
    private Image upgradeIcon = null!;
    private Image upgradeGlow = null!;
    private Label upgradeHint = null!;
    private HudBuffs buffs = null!;
    private UiRect neutralSlot = null!;
    private UiRect enchantmentSlot = null!;
    private HudMadstone madstone = null!;
    private HudBar hpBar = null!;
    private HudBar mpBar = null!;
    private BarTrail hpTrail = null!;
    private HealthTrail heroTrail;
    private int shownPoints;
    private string? shownUpgrade;

    private void BuildDock()
    {
        dock = Fill(MobileUi.Rect(Controls, "Dock"));
        BuildLevelBadge();
        BuildUpgradeChoice();
        buffs = new HudBuffs(At(MobileUi.Rect(dock, "Buffs"), Anchor.BL, 1024, 859, 668, SizeBuff).Batched(clickable: false));
        BuildInventory();

        var bars = At(Panel(dock, "Bars").Rect, Anchor.BL, 1111, 1021, 842, 78).Batched(clickable: false);
        hpBar = new HudBar(Pos(Img(bars, "Hp", "bar_bg", HpBg).Rect, 6, 6, 830, 34), "bar_hp", HpRegen, 23);
        mpBar = new HudBar(Pos(Img(bars, "Mp", "bar_bg", MpBg).Rect, 6, 46, 830, 26), "bar_mp", MpRegen, 19);
        hpTrail = new BarTrail(hpBar.FillImage, withTicks: false);
    }

    private void BuildLevelBadge()
    {
        var badge = RoundButton(
            dock, "Level", 132, icon: null, () => Open(heroPanel), "Герой: способности, таланты и характеристики", "btn_fill");
        badgeGlow = Disc(badge.PlaceAt(Anchor.BL, 606, 992).Batched(), "Glow", "ring_thin", 150);
        Disc(badge, "XpBg", "ring", 124, Track);
        xpRing = Filled(Disc(badge, "Xp", "ring", 124, Xp), FillMethod.Radial360);
        lvlText = Overprint(badge, "Lvl", 50, Gold2, font: Heading);
        badgeTip = Overprint(badge, "Tip", 22, Gold);
        Center(badgeTip.Rect, 240, 30, 0, 88);
    }

    private void BuildUpgradeChoice()
    {
        upgradeButton = RoundButton(
            Controls, "UpgradeChoice", 84, icon: null, () => OpenUpgradePicker(Hero.NeedsScepterChoice), "Выбрать улучшение");
        upgradeGlow = Disc(upgradeButton.PlaceAt(Anchor.BL, 760, 780).Batched(), "Glow", "ring_thin", 108);
        upgradeIcon = Img(upgradeButton, "Icon");
        Center(upgradeIcon.Rect, 66, 48);
        upgradeHint = Overprint(upgradeButton, "Hint", 22, Gold, TextAlign.MiddleLeft);
        Center(upgradeHint.Rect, 480, 30, 294);
        upgradeButton.SetActive(false);
    }

    private void BuildInventory()
    {
        var row = At(MobileUi.Rect(dock, "Items"), Anchor.BL, DockX + ItemsW / 2, ItemsY, ItemsW, SizeItemH).Batched();
        foreach (int i in Enumerable.Range(0, Hero.Items.Bag.Length))
        {
            var back = Pos(Img(row, $"Slot{i}", "slot", raycast: true).Rect, ItemPitch * i, 0, SizeItemW, SizeItemH);
            HudItemSlot.Build(this, back, () => Hero.Items.Bag[i], round: false, rim: false).HasMenu = true;
        }

        neutralSlot = Pos(Img(row, "Slot6", "slot_round", raycast: true).Rect, NeutralX, 0, SizeRoundItem, SizeRoundItem);
        HudItemSlot.Build(this, neutralSlot, () => Hero.Items.Neutral, round: true, rim: false);
        enchantmentSlot = Ring(dock, "Enchantment", SizeRoundItem, icon: null, rim: "slot_round");
        enchantmentSlot.PlaceAt(Anchor.BL, DockX + EnchantmentX + SizeRoundItem / 2, ItemsY).Batched();
        HudItemSlot.Build(this, enchantmentSlot, () => Hero.Items.NeutralPassive, round: true, rim: false);
        madstone = HudMadstone.Build(this, dock, DockX + NeutralX + SizeRoundItem / 2, MadstoneY);
    }

    private void UpdateDock()
    {
        UpdateLevelBadge();
        UpdateUpgradeChoice();
        neutralSlot.SetActive(Hero.Items.Neutral is not null);
        enchantmentSlot.SetActive(Hero.Items.NeutralPassive is not null);

        if (Hero.IsAlive)
            heroTrail.Tick(Hero.Health, Hero.MaxHealth, Time.Now, Time.Delta);
        else
            heroTrail.Reset();
        hpBar.Set(Hero.Health, Hero.MaxHealth, Hero.HealthRegen);
        hpTrail.Set(heroTrail, Hero.Health, Hero.MaxHealth);
        mpBar.Set(Hero.Mana, Hero.MaxMana, Hero.ManaRegen);
        buffs.Show(Hero.Buffs);
    }

    private void UpdateLevelBadge()
    {
        lvlText.Text = Digits(Hero.Level);
        xpRing.FillAmount = Hero.XpToNext > 0f ? Hero.XpInLevel / Hero.XpToNext : 1f;

        int points = Hero.Abilities.Exists(static ability => ability.CanLearn) ? Hero.SkillPoints : 0;
        if (Change(ref shownPoints, points))
        {
            string levelUp = GameData.Localize("KELVO_Hud_Level_Up", "Уровень +{d:points_to_spend}");
            badgeTip.Print(points > 0 ? Draft.Upper(Draft.Filled(levelUp, "{d:points_to_spend}", Digits(points))) : "");
        }

        badgeGlow.Enabled = points > 0 || AnyTalentLearnable();
        if (badgeGlow.Enabled)
            Pulse(badgeGlow, speed: 2.5f, lowest: 0.55f);
    }

    private bool AnyTalentLearnable()
    {
        for (int i = 0; Hero.TalentPoints >= 1 && i < Hero.Talents.Count; i++)
        {
            if (Hero.CanLearnTalent(i))
                return true;
        }
        return false;
    }

    private void UpdateUpgradeChoice()
    {
        string? upgrade = Hero.NeedsScepterChoice ? ItemNames.Scepter : Hero.NeedsShardChoice ? ItemNames.Shard : null;
        if (Change(ref shownUpgrade, upgrade))
        {
            var item = ItemDef.Get(upgrade);
            string key = Hero.NeedsScepterChoice ? "KELVO_ChooseUpgrade_ScepterUpgrade" : "KELVO_ChooseUpgrade_ShardUpgrade";
            upgradeButton.SetActive(upgrade is not null);
            upgradeIcon.Sprite = item?.IconSprite;
            upgradeHint.Text = GameData.Localize(key, $"Выберите улучшение: {item?.LocalizedName}");
        }

        if (upgrade is not null)
            Pulse(upgradeGlow, speed: 3f, lowest: 0.3f);
    }
}
