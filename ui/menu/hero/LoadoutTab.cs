using static Kelvo.Ui.MenuWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The first tab of the hero page: name, abilities and statistics, the hero beside them, and what it can wear.</summary>
internal static class LoadoutTab
{
    public const float ColumnWidth = 700;

    private const float StatsHeight = 212;
    private const float BottomMargin = 30;
    private const float WardrobeTop = 108;
    private const float BadgeSize = 46;
    private const float NameX = 64;
    private const float TraitsTop = 222;
    private const float TraitsHeight = 44;
    private const float PipSize = 24;

    /// <summary>Keeps the pedestal clear of the try-out button, and the hero before the motif of its place.</summary>
    private const float RoomForButton = 330;

    /// <summary>The room in which the hero fills the screen's height at the portrait's own distance.</summary>
    private const float HeroWidth = 864;

    /// <param name="body">What the tab is built into.</param>
    /// <param name="menu">The shell.</param>
    /// <param name="hero">The hero on the stage.</param>
    /// <param name="selected">The entry of the ability strip to begin with; null for the first ability.</param>
    /// <param name="onSelected">Hears each entry that is selected.</param>
    public static void Build(UiRect body, MenuUi menu, HeroDef hero, int? selected, Action<int> onSelected)
    {
        float wardrobeWidth = CosmeticsDef.Enabled ? Wardrobe.WidthOn(body.Width) : 0;
        float left = HeroPage.LeftMargin + ColumnWidth;
        float free = Math.Max(10, body.Width - HeroPage.RightMargin - wardrobeWidth - left);
        float centre = left + (CosmeticsDef.Enabled ? free : free - RoomForButton) / 2;
        menu.FrameHero(centre, Math.Clamp(HeroWidth / free, 1.35f, 2.2f));
        Pos(MenuRotator.Create(body, menu.Stage), left, HeroTabBar.Height, free, body.Height - HeroTabBar.Height - 160);

        var column = Pos(MobileUi.Rect(body, "Left"), HeroPage.LeftMargin, 0, ColumnWidth, body.Height);
        AddName(column, hero);
        AddTraits(column, hero, menu.Tip);
        float statsTop = body.Height - BottomMargin - StatsHeight;
        AddStats(Pos(Panel(column, "Stats").Rect, 0, statsTop, ColumnWidth, StatsHeight), new HeroStats(hero));
        var strip = new AbilityStrip(column, hero, detailsBottom: statsTop - 18, onSelected);
        strip.Select(selected ?? strip.FirstAbility);

        if (CosmeticsDef.Enabled)
        {
            var wardrobe = new Wardrobe(body, menu, hero.Name);
            float height = body.Height - HeroPage.FootHeight - WardrobeTop;
            Pin(wardrobe.Root, Anchor.TR, wardrobeWidth, height, -HeroPage.RightMargin, -WardrobeTop);
        }
    }

    private static void AddName(UiRect column, HeroDef hero)
    {
        Pos(HeroWidgets.AttrBadge(column, hero.PrimaryAttribute, BadgeSize).Rect, 0, 135, BadgeSize, BadgeSize);
        var name = Txt(column, "Name", hero.LocalizedName.ToUpperInvariant(), 84, Color.White, TextAlign.MiddleLeft, Heading, shadow: true);
        Pos(Fitted(name, 48).Rect, NameX, 104, ColumnWidth - NameX, 108);
    }

    private static void AddTraits(UiRect column, HeroDef hero, MenuTip tip)
    {
        var row = Pos(MobileUi.Rect(column, "Traits"), 0, TraitsTop, ColumnWidth, TraitsHeight);
        Line(row, spacing: 2);
        AddComplexity(row, HeroTraits.ComplexityOf(hero), tip);
        AddCaption(L("KELVO_HeroGrid_OptionCategory_AttackType", "Тип атаки:"));
        AddIcon(HeroTraits.Attack(hero.IsMelee));

        var roles = HeroTraits.RolesOf(hero).Select(HeroTraits.Role).Where(role => MenuPictures.Icon(role.Sprite) is not null).ToList();
        if (roles.Count > 0)
            AddCaption(L("KELVO_HeroGrid_OptionCategory_Tags", "Метки:"));
        roles.ForEach(AddIcon);

        void AddIcon(HeroTraits.Trait trait) => Prefer(HeroTraits.Icon(row, trait, HeroPage.Lighter, tip).Rect, 54, TraitsHeight);

        void AddCaption(string text)
        {
            var caption = Txt(row, "Label", text, 21, A(HeroPage.Lightest, 0.75f), TextAlign.MiddleRight, Semi, shadow: true);
            Prefer(caption.Rect, caption.PreferredWidth + 26);
        }
    }

    private static void AddComplexity(UiRect row, int complexity, MenuTip tip)
    {
        var pips = Prefer(TouchArea(row, "Complexity"), 3.6f * PipSize, TraitsHeight);
        tip.Attach(pips.Get<Image>()!, L("KELVO_HeroComplexity", "Сложность"), HeroTraits.Complexity(complexity).Description);
        for (int pip = 0; pip < HeroTraits.MostComplex; pip++)
        {
            var sprite = MenuPictures.Icon(pip < complexity ? "hero_complexity_full" : "hero_complexity_empty");
            Pin(Img(pips, $"D{pip}", sprite, Gold2).Rect, Anchor.ML, PipSize, PipSize, 1.3f * PipSize * pip);
        }
    }

    private static void AddStats(UiRect panel, HeroStats stats)
    {
        const int Columns = 3;
        (string Title, string Value, Color Ink)[] cells =
        [
            .. stats.Attributes.Select(each => (HeroStats.Title(each.Key, each.Name), each.BaseAndGain, each.Color)),
            (HeroStats.Title("Damage", "Урон"), stats.Damage, Ink),
            (HeroStats.Title("Armor", "Броня"), stats.Armor, Ink),
            (HeroStats.Title("MovementSpeed", "Скорость передвижения"), stats.Move, Ink),
            (HeroStats.Title("MaxHealth", "Запас здоровья"), $"{stats.Health} {Colored("+" + stats.HealthRegen, HpRegen)}", Hp),
            (HeroStats.Title("MaxMana", "Запас маны"), $"{stats.Mana} {Colored("+" + stats.ManaRegen, MpRegen)}", Mp),
            (HeroStats.Title("AttackRange", "Дальность атаки"), stats.Range, Ink),
        ];
        foreach (var (index, (title, value, ink)) in cells.Index())
        {
            var cell = Pos(MobileUi.Rect(panel, title), 26 + 224 * (index % Columns), 16 + 62 * (index / Columns), 210, 54);
            TopStrip(Fitted(Txt(cell, "Title", title.ToUpperInvariant(), 18, Muted, TextAlign.MiddleLeft, Semi), 12).Rect, 0, 26);
            BottomStrip(Txt(cell, "Value", value, 22, ink, TextAlign.MiddleLeft, Semi).Rect, 0, 30);
        }
    }
}
