using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>Every playable hero as a card, in a column for each attribute. Filters dim cards; they never move them.</summary>
public sealed class HeroGalleryPage : MenuPage
{
    private const float DimSeconds = 0.2f;

    private static readonly HeroColumns.Measures Measures = new(Title: 34, Badge: 46, Padding: 22, ColumnGap: 34, CardGap: 16);
    private static readonly Color Filtered = new(0.17f, 0.25f, 0.28f, 0.55f);

    private readonly List<(HeroDef Hero, Image Art, Label Name)> cards = [];
    private readonly HeroFilterBar filters;

    internal HeroGalleryPage(MenuUi menu) : base(menu, "Heroes")
    {
        filters = new HeroFilterBar(Root, menu.Tip, ApplyFilter);
        var grid = Fill(MobileUi.Rect(Root, "Grid"), 76, 122, 70, 34);
        foreach (var (hero, card) in new HeroColumns(grid, menu.Heroes, Measures).Cards)
            AddCard(hero, card);
    }

    private void AddCard(string hero, Image card)
    {
        MenuWidgets.Pressable(card.Rect, () => Menu.OpenHero(hero));
        cards.Add((GameData.Hero(hero)!, card, card.Rect.Find("Name")!.Get<Label>()!));
    }

    private void ApplyFilter()
    {
        foreach (var (hero, art, name) in cards)
        {
            bool matches = filters.Filter.Matches(hero);
            MenuTween.Tint(art, matches ? Color.White : Filtered, DimSeconds, Curve.Ease);
            MenuTween.Tint(name, matches ? Ink : Dim, DimSeconds, Curve.Ease);
        }
    }
}
