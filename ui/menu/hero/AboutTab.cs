using static Kelvo.Ui.MenuWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The second tab of the hero page: who the hero is, what it is good for, and all its statistics.</summary>
internal static class AboutTab
{
    private const float Top = 118;

    /// <summary>The room that the large pedestal takes at the portrait's own distance, so far from the middle of the picture.</summary>
    private const float HeroWidth = 1040;

    private const float RoleHeight = 40;
    private const int RoleRows = 4;
    private const int RolePips = 3;
    private const float StatsGap = 40;

    private static readonly Color BiographyInk = Color.Hex(0xc4bdb0);
    private static readonly (Color, Color) HealthBar = (Color.Hex(0x5aa15e), Color.Hex(0x406c55));
    private static readonly (Color, Color) ManaBar = (Color.Hex(0x3782a4), Color.Hex(0x235777));
    private static readonly Color PipOn = Color.Hex(0x8fa5a3, 0.85f);
    private static readonly Color PipOff = new(0.09f, 0.1f, 0.11f, 0.55f);

    public static void Build(UiRect body, MenuUi menu, HeroDef hero)
    {
        float height = body.Height - Top - 40;
        float heroWidth = Math.Clamp(0.22f * body.Width, 380, 520);
        menu.FrameHero(HeroPage.LeftMargin + heroWidth / 2, HeroWidth / heroWidth);
        Pos(MenuRotator.Create(body, menu.Stage), HeroPage.LeftMargin, Top, heroWidth, height);

        float storyLeft = HeroPage.LeftMargin + heroWidth + 24;
        float storyWidth = Math.Clamp(0.28f * body.Width, 520, 660);
        AddStory(Scroll(Pos(MobileUi.Rect(body, "Left"), storyLeft, Top, storyWidth, height), spacing: 16, rightPadding: 16), hero);

        float statsLeft = storyLeft + storyWidth + 48;
        var area = Pos(MobileUi.Rect(body, "Right"), statsLeft, Top, body.Width - HeroPage.RightMargin - statsLeft, height);
        var stats = new HeroStats(hero);
        AddOffense(new StatColumn(EqualColumn(MobileUi.Rect(area, "Col1"), 0, 2, StatsGap)), stats, hero.IsMelee);
        AddDefense(new StatColumn(EqualColumn(MobileUi.Rect(area, "Col2"), 1, 2, StatsGap)), stats);
    }

    private static void AddStory(UiRect list, HeroDef hero)
    {
        Paragraph(list, KelvoText.Html(L(hero.Name + "_hype", "")), 24, HeroPage.Lighter, Semi).LineSpacing = 1.15f;
        AddHeading(list, Caps("KELVO_HeroLoadout_Roles", "Роли"));
        var roles = Prefer(MobileUi.Rect(list, "RoleDetails"), height: RoleHeight * RoleRows);
        foreach (var (index, half) in HeroTraits.AllRoles.Chunk(RoleRows).Index())
        {
            var column = EqualColumn(MobileUi.Rect(roles, $"Column{index}"), index, 2, gap: 24);
            foreach (var (row, role) in half.Index())
                AddRole(TopStrip(MobileUi.Rect(column, role), RoleHeight * row, RoleHeight), role, HeroTraits.RoleLevel(hero, role));
        }

        if (L(hero.Name + "_bio", "") is { Length: > 0 } biography)
        {
            AddHeading(list, Caps("KELVO_HeroLoadout_Biography", "Биография"));
            Paragraph(list, KelvoText.Html(biography), 22, BiographyInk, Regular).LineSpacing = 1.2f;
        }
    }

    private static void AddHeading(UiRect list, string text)
    {
        Prefer(Img(list, "Divider", "white", A(Color.White, 0.08f)).Rect, height: 2);
        Paragraph(list, text, 24, HeroPage.Lightest, Semi);
    }

    private static void AddRole(UiRect cell, string role, int level)
    {
        const float LabelShare = 0.55f;
        var ink = A(HeroPage.Lighter, level > 0 ? 0.85f : 0.5f);
        Share(Fitted(Txt(cell, "Label", HeroTraits.Role(role).Title, 21, ink, TextAlign.MiddleLeft, Semi), 16).Rect, 0, LabelShare, gap: 6);
        var pips = Share(MobileUi.Rect(cell, "Pips"), LabelShare, 1, gap: 6);
        var band = TopStrip(MobileUi.Rect(pips, "Band"), 13.5f, 13);
        for (int pip = 0; pip < RolePips; pip++)
        {
            var box = EqualColumn(Img(band, $"Pip{pip}", "white", pip < level ? PipOn : PipOff).Rect, pip, RolePips, gap: 4);
            TopStrip(Img(box, "Edge", "white", Color.Hex(0xcfd9e0, 0.06f)).Rect, 0, 2);
        }
    }

    private static void AddOffense(StatColumn column, HeroStats stats, bool melee)
    {
        column.Header("Attributes", "Атрибуты");
        foreach (var attribute in stats.Attributes)
            column.Attribute(attribute);
        column.Header("Attack", "Атака");
        column.Row(HeroStats.Title("Damage", "Урон"), "icon_damage", stats.Damage);
        column.Row(L("KELVO_DerivedStatsHelp_Tooltip_BaseAttackTime", "Базовый интервал атак"), "icon_attack_speed2", stats.AttackTime);
        column.Row(HeroStats.Title("AttackRange", "Дальность атаки"), "icon_attack_range", stats.Range);
        if (!melee)
            column.Row(HeroStats.Title("ProjectileSpeed", "Скорость полёта снаряда"), "icon_projectile_speed", stats.Projectile);
    }

    private static void AddDefense(StatColumn column, HeroStats stats)
    {
        column.Header("Defense", "Защита");
        column.Row(HeroStats.Title("Armor", "Броня"), "icon_armor", stats.Armor);
        column.Row(HeroStats.Title("MagicResistance", "Сопротивление магии"), "icon_magic_resist", stats.MagicResist + "%");
        column.Header("Mobility", "Мобильность");
        column.Row(HeroStats.Title("MovementSpeed", "Скорость передвижения"), "icon_speed", stats.Move);
        column.Row(HeroStats.Title("TurnRate", "Скорость поворота"), "icon_turn_rate", stats.Turn);
        column.Row(HeroStats.Title("SightRange", "Дальность обзора"), "minimap_ward_obs", stats.Vision);
        column.Header("HealthMana", "Здоровье и мана");
        column.Pool(HeroStats.Title("MaxHealth", "Запас здоровья"), stats.Health, stats.HealthRegen, HealthBar);
        column.Pool(HeroStats.Title("MaxMana", "Запас маны"), stats.Mana, stats.ManaRegen, ManaBar);
    }
}
