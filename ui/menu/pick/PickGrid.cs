using static Kelvo.Ui.HeroWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The heroes to choose from, in a column for each attribute.</summary>
internal sealed class PickGrid
{
    private const float ColumnGap = 22;
    private const float Padding = 18;

    private static readonly Color Taken = new(0.3f, 0.3f, 0.3f);

    private readonly List<(string Hero, Image Art, Image Selection)> cards = [];

    public PickGrid(UiRect parent, IEnumerable<string> heroes, Action<string> clicked)
    {
        Root = Fill(MobileUi.Rect(parent, "Grid"));
        var groups = ByAttribute(heroes);
        foreach (var (index, group) in groups.Index())
        {
            var column = Panel(Root, group.Key.ToString()).Rect;
            MenuWidgets.EqualColumn(column, index, groups.Count, ColumnGap);
            Pos(AttrBadge(column, group.Key, 40).Rect, Padding, Padding, 40, 40);
            var title = Fitted(Txt(column, "Title", AttrName(group.Key), 26, Ink, TextAlign.MiddleLeft, Heading, shadow: true), 14);
            Fill(title.Rect, 68, Padding, 10, -58).SetAnchors(Vector2.UnitY, Vector2.One);

            var area = Fill(MobileUi.Rect(column, "Cards"), Padding, 78, Padding, Padding);
            var list = CardGrid.Scrolling(area, columns: 2, CardAspect, new Vector2(12));
            foreach (string hero in group)
                AddCard(list, hero, clicked);
        }
    }

    public UiRect Root { get; }

    public void ShowSelected(string selected)
    {
        foreach (var (hero, _, selection) in cards)
            selection.SetActive(hero == selected);
    }

    public void ShowTaken(Func<string, bool> isTaken)
    {
        foreach (var (hero, art, _) in cards)
            art.Color = isTaken(hero) ? Taken : Color.White;
    }

    private void AddCard(UiRect list, string hero, Action<string> clicked)
    {
        var card = HeroCard(list, hero, nameSize: 20);
        var selection = Img(card.Rect, "Sel", "m_frame_hi");
        Fill(selection.Rect);
        OnClick(card.Rect, () => clicked(hero));
        cards.Add((hero, card, selection));
    }
}
