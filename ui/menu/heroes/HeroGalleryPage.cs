using static Kelvo.Ui.HeroWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>Every playable hero as a card, in a column for each attribute. Filters dim cards; they never move them.</summary>
public sealed class HeroGalleryPage : MenuPage
{
    private const float ColumnGap = 34;
    private const float Padding = 24;
    private const float DimSeconds = 0.2f;

    private static readonly Color Filtered = new(0.17f, 0.25f, 0.28f, 0.55f);

    private readonly List<(HeroDef Hero, Image Art, Label Name)> cards = [];
    private readonly HeroFilterBar filters;

    internal HeroGalleryPage(MenuUi menu) : base(menu, "Heroes")
    {
        filters = new HeroFilterBar(Root, menu.Tip, ApplyFilter);
        var grid = Fill(MobileUi.Rect(Root, "Grid"), 76, 122, 70, 34);
        var groups = ByAttribute(menu.Heroes);
        foreach (var (index, group) in groups.Index())
        {
            var column = MenuWidgets.EqualColumn(Panel(grid, group.Key.ToString()).Rect, index, groups.Count, ColumnGap);
            Pos(AttrBadge(column, group.Key, 46).Rect, Padding, 22, 46, 46);
            var title = Fitted(Txt(column, "Title", AttrName(group.Key), 34, Ink, TextAlign.MiddleLeft, Heading, shadow: true), 22);
            Fill(title.Rect, 86, 18, Padding, -72).SetAnchors(Vector2.UnitY, Vector2.One);

            var area = Fill(MobileUi.Rect(column, "Cards"), Padding, 88, Padding, 22);
            var list = CardGrid.Scrolling(area, columns: 3, CardAspect, new Vector2(16));
            foreach (string hero in group)
                AddCard(list, hero);
        }
    }

    private void AddCard(UiRect list, string hero)
    {
        var card = HeroCard(list, hero, nameSize: 20);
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
