using static Kelvo.Ui.HeroWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>
/// A card for each hero, in a panel for each attribute. The panels share the width by how many heroes they hold, so that the cards
/// are as large as the room allows, and they are only as high as the fullest needs.
/// </summary>
internal sealed class HeroColumns
{
    /// <summary>A narrower panel would have no room for its title.</summary>
    private const int FewestAcross = 2;

    private const float TitleGap = 10;
    private const float SmallestTitle = 14;

    private readonly List<(UiRect Panel, GridLayout Grid, int Count)> columns = [];
    private readonly List<(string Hero, Image Art)> cards = [];
    private readonly UiRect area;
    private readonly Measures measures;

    public HeroColumns(UiRect area, IEnumerable<string> heroes, Measures measures)
    {
        this.area = area;
        this.measures = measures;
        foreach (var group in ByAttribute(heroes))
            AddColumn(group);
        if (columns.Count > 0)
            MenuWidgets.WhenResized(area, Fit);
    }

    public IReadOnlyList<(string Hero, Image Art)> Cards => cards;

    private float HeadHeight => measures.Badge + 2 * measures.Padding;

    private static int Across(int count, int rows) => Math.Max(FewestAcross, Maths.Ceil((float)count / rows));

    private void AddColumn(IGrouping<HeroAttribute, string> group)
    {
        float padding = measures.Padding;
        var panel = Panel(area, group.Key.ToString()).Rect;
        var head = TopStrip(MobileUi.Rect(panel, "Head"), padding, measures.Badge, padding);
        Pin(AttrBadge(head, group.Key, measures.Badge).Rect, Anchor.ML, measures.Badge, measures.Badge);
        var title = Txt(head, "Title", AttrName(group.Key), measures.Title, Ink, TextAlign.MiddleLeft, Heading, shadow: true);
        Fill(Fitted(title, SmallestTitle).Rect, left: measures.Badge + TitleGap);

        var list = Fill(MobileUi.Rect(panel, "Cards"), padding, HeadHeight, padding, padding);
        var grid = list.Object.Add(new GridLayout { Spacing = new Vector2(measures.CardGap), Align = TextAlign.UpperCenter });
        cards.AddRange(group.Select(hero => (hero, HeroCard(list, hero))));
        columns.Add((panel, grid, group.Count()));
    }

    private void Fit()
    {
        int rows = Enumerable.Range(1, columns.Max(column => column.Count)).MaxBy(CardWidth);
        var card = CardWidth(rows) * new Vector2(1, 1 / CardAspect);
        float height = HeadHeight + rows * (card.Y + measures.CardGap) - measures.CardGap + measures.Padding;
        float share = WidthForCard(rows);
        float x = 0;
        foreach (var (panel, grid, count) in columns)
        {
            grid.Columns = Across(count, rows);
            grid.CellSize = card;
            float width = grid.Columns * (share + measures.CardGap) - measures.CardGap + 2 * measures.Padding;
            Pin(panel, Anchor.ML, width, height, x);
            x += width + measures.ColumnGap;
        }
    }

    private float CardWidth(int rows)
    {
        float heightForCard = (area.Height - HeadHeight - measures.Padding - (rows - 1) * measures.CardGap) / rows;
        return Math.Min(WidthForCard(rows), heightForCard * CardAspect);
    }

    private float WidthForCard(int rows)
    {
        int across = columns.Sum(column => Across(column.Count, rows));
        float margins = columns.Count * 2 * measures.Padding + (columns.Count - 1) * measures.ColumnGap;
        return (area.Width - margins - (across - columns.Count) * measures.CardGap) / across;
    }

    /// <param name="Title">The size of a panel's title.</param>
    /// <param name="Badge">The size of the attribute's badge beside it.</param>
    /// <param name="Padding">The margin inside a panel.</param>
    /// <param name="ColumnGap">The room between panels.</param>
    /// <param name="CardGap">The room between cards.</param>
    public sealed record Measures(float Title, float Badge, float Padding, float ColumnGap, float CardGap);
}
