using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The strip along the bottom: level, effects, inventory, health and mana.</summary>
internal sealed class HudDock
{
    private const float BarBorder = 6f;
    private const float HealthHeight = 34f;
    private const float ManaHeight = 26f;
    private const float BuffsWidth = 668f;

    private static readonly Vector2 BuffsCentre = new(1024f, 859f);
    private static readonly Vector2 BarsCentre = new(1111f, 1021f);
    private static readonly Vector2 BarsSize = new(842f, 78f);

    private readonly HudLevelBadge badge;
    private readonly HudUpgradeChoice upgradeChoice;
    private readonly HudBuffs buffs;
    private readonly HudMadstone madstone;
    private readonly HudBar health;
    private readonly HudBar mana;
    private readonly BarTrail trailBands;
    private HealthTrail trail;

    public HudDock(MobileHud hud)
    {
        Rect = Fill(MobileUi.Rect(hud.Controls, "Dock"));
        badge = new HudLevelBadge(hud, Rect);
        upgradeChoice = new HudUpgradeChoice(hud);

        var buffRow = At(MobileUi.Rect(Rect, "Buffs"), Anchor.BL, BuffsCentre.X, BuffsCentre.Y, BuffsWidth, SizeBuff);
        buffs = new HudBuffs(buffRow.Batched(clickable: false));
        hud.Layout.Register("buffs", "Эффекты", buffRow);
        hud.Layout.Reserve(buffRow, HudRoom.Dock);

        HudInventoryRow.Build(hud, Rect);
        madstone = new HudMadstone(hud, Rect);

        var bars = At(Panel(Rect, "Bars").Rect, Anchor.BL, BarsCentre.X, BarsCentre.Y, BarsSize.X, BarsSize.Y).Batched(clickable: false);
        var healthBack = TopStrip(Img(bars, "Hp", "bar_bg", HpBg).Rect, BarBorder, HealthHeight, BarBorder);
        var manaBack = BottomStrip(Img(bars, "Mp", "bar_bg", MpBg).Rect, BarBorder, ManaHeight, BarBorder);
        health = new HudBar(healthBack, "bar_hp", HpRegen, fontSize: 23);
        mana = new HudBar(manaBack, "bar_mp", MpRegen, fontSize: 19);
        trailBands = new BarTrail(health.FillImage, withTicks: false);
        hud.Layout.Register("bars", "Здоровье и мана", bars);
        hud.Layout.Reserve(bars, HudRoom.Dock);
    }

    public UiRect Rect { get; }

    /// <summary>What the hero has just lost and gained; the bar over its head shows the same.</summary>
    public ref readonly HealthTrail Trail => ref trail;

    public void Show(HeroMirror hero)
    {
        badge.Show(hero);
        upgradeChoice.Show(hero);
        madstone.Show();

        if (hero.IsAlive)
            trail.Tick(hero.Health, hero.MaxHealth, Time.Now, Time.Delta);
        else
            trail.Reset();
        health.Set(hero.Health, hero.MaxHealth, hero.HealthRegen);
        trailBands.Set(trail, hero.Health, hero.MaxHealth);
        mana.Set(hero.Mana, hero.MaxMana, hero.ManaRegen);
        buffs.Show(hero.Buffs);
    }
}
