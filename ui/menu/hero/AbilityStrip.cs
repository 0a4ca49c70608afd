using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>Buttons for the abilities of a hero, its talents and its upgrades, over the details of the selected one.</summary>
internal sealed class AbilityStrip
{
    private const float Top = 292;
    private const float Gap = 12;
    private const float LargestButton = 96;
    private const float Rim = 4;
    private const float TintSeconds = 0.1f;

    private static readonly Color IdleRim = Color.Hex(0xd6ba80, 0.35f);

    private readonly List<(Image Mark, Color Idle, Action Describe)> entries = [];
    private readonly UiRect column;
    private readonly Action<int> selected;
    private readonly float size;

    public AbilityStrip(UiRect column, HeroDef hero, float detailsBottom, Action<int> selected)
    {
        this.column = column;
        this.selected = selected;
        var byInnate = HeroWidgets.AbilitiesOf(hero).ToLookup(ability => ability.Raw.Int("Innate") == 1);
        AbilityDef[] innate = [.. byInnate[true]];
        AbilityDef[] ordinary = [.. byInnate[false].Where(HeroWidgets.IsOnBar)];
        int gaps = innate.Length + ordinary.Length + (hero.Talents.Count > 0 ? 1 : 0);
        size = Math.Min((LoadoutTab.ColumnWidth - Gap * gaps) / (gaps + 1), LargestButton);
        FirstAbility = ordinary.Length > 0 ? innate.Length : 0;

        var details = new AbilityDetails(column, hero, Top + size + 20, detailsBottom);
        foreach (var ability in innate)
            AddRound("Innate", "innate_icon_large", () => details.ShowAbility(ability, innate: true));
        foreach (var ability in ordinary)
            AddSquare(ability, hero, () => details.ShowAbility(ability, innate: false));
        if (hero.Talents.Count > 0)
            AddRound("Talents", "stat_branch_large", details.ShowTalents);
        AddRound("Aghs", "aghs_off_large", details.ShowUpgrades);
    }

    public int FirstAbility { get; }

    public void Select(int wanted)
    {
        foreach (var (index, (mark, idle, _)) in entries.Index())
            MenuTween.Tint(mark, index == wanted ? Color.White : idle, TintSeconds, Curve.Ease);
        entries[wanted].Describe();
        selected(wanted);
    }

    private void AddSquare(AbilityDef ability, HeroDef hero, Action describe)
    {
        var frame = Img(column, ability.Name, "white", ability.IsUltimate ? Gold2 : IdleRim, raycast: true);
        Fill(Img(frame.Rect, "Black", "white", Color.Black).Rect, 2, 2, 2, 2);
        Fill(Img(frame.Rect, "Icon", SpellIcon(ability.Texture) ?? HeroIcon(hero.Name)).Rect, Rim, Rim, Rim, Rim);
        Add(frame.Rect, frame, describe);
    }

    private void AddRound(string name, string icon, Action describe)
    {
        var button = Panel(column, name, "btn", raycast: true).Rect;
        Center(Img(button, "Icon", MenuPictures.Icon(icon)).Rect, size * 0.68f, size * 0.68f);
        var ring = Img(button, "Sel", "ring_thin", A(Color.White, 0));
        Fill(ring.Rect);
        Add(button, ring, describe);
    }

    private void Add(UiRect button, Image mark, Action describe)
    {
        int index = entries.Count;
        Center(button, size + 2 * Rim, size + 2 * Rim, (size + Gap) * index + size / 2, -Top - size / 2).SetAnchor(Vector2.UnitY);
        MenuWidgets.Pressable(button, () => Select(index));
        entries.Add((mark, mark.Color, describe));
    }
}
