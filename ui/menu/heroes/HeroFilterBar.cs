using static Kelvo.Ui.MenuWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The row of filter icons and the search box over the hero gallery.</summary>
internal sealed class HeroFilterBar
{
    private const float Top = 35;
    private const float Height = 48;
    private const float IconWidth = 60;
    private const float GroupGap = 32;

    private static readonly Color Idle = Color.Hex(0x616d7e);
    private static readonly Color On = Color.Hex(0xc5dcff);
    private static readonly Color TitleInk = Color.Hex(0x808fa6, 0.76f);
    private static readonly string[] FarmRoles = ["Carry", "Support"];

    private readonly List<(Image Icon, Func<bool> IsOn)> icons = [];
    private readonly UiRect row;
    private readonly MenuTip tip;
    private readonly Action changed;

    public HeroFilterBar(UiRect page, MenuTip tip, Action changed)
    {
        this.tip = tip;
        this.changed = changed;
        row = Pos(MobileUi.Rect(page, "Filters"), 76, Top, 1340, Height);
        Line(row, spacing: 4);

        AddTitle(L("KELVO_HeroGrid_FarmPriority", "Тип"));
        foreach (string role in FarmRoles)
            AddRole(role);

        AddTitle(L("KELVO_HeroComplexity", "Сложность"));
        foreach (int level in Enumerable.Range(1, HeroTraits.MostComplex))
            Add(HeroTraits.Complexity(level), () => Filter.ToggleComplexity(level), () => Filter.Complexity >= level);

        AddTitle(L("KELVO_HeroTags", "Метки"));
        foreach (bool melee in (bool[])[true, false])
            Add(HeroTraits.Attack(melee), () => Filter.ToggleAttack(melee), () => Filter.Melee == melee);
        foreach (string role in HeroTraits.AllRoles.Except(FarmRoles).Order(StringComparer.Ordinal))
            AddRole(role);

        var search = SearchField(page, "Search", L("KELVO_Hero_Selection_Search_Field_Default", "Поиск героя"));
        Pin(search.Rect, Anchor.TR, 420, 58, -70, -30);
        search.CaretColor = Gold2;
        search.SelectionColor = A(Gold2, 0.35f);
        search.Changed += text =>
        {
            Filter.Query = text;
            changed();
        };
    }

    public HeroFilter Filter { get; } = new();

    private void AddTitle(string text)
    {
        if (icons.Count > 0)
            Prefer(MobileUi.Rect(row, "Gap"), GroupGap);
        var title = GroupTitle(row, text);
        title.Color = TitleInk;
        Prefer(title.Rect, title.PreferredWidth + 12);
    }

    private void AddRole(string role) => Add(HeroTraits.Role(role), () => Filter.ToggleRole(role), () => Filter.AsksFor(role));

    private void Add(HeroTraits.Trait trait, Action toggle, Func<bool> isOn)
    {
        var icon = HeroTraits.Icon(row, trait, Idle, tip);
        icons.Add((icon, isOn));
        Pressable(Prefer(icon.Rect, IconWidth, Height), () =>
        {
            toggle();
            foreach (var (each, eachIsOn) in icons)
                each.Color = eachIsOn() ? On : Idle;
            changed();
        });
    }
}
