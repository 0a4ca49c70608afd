using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The heroes to choose from, in a column for each attribute.</summary>
internal sealed class PickGrid
{
    private static readonly HeroColumns.Measures Measures = new(Title: 26, Badge: 36, Padding: 12, ColumnGap: 12, CardGap: 8);
    private static readonly Color Taken = new(0.3f, 0.3f, 0.3f);

    private readonly List<(string Hero, Image Art, Image Selection)> cards = [];

    public PickGrid(UiRect parent, IEnumerable<string> heroes, Action<string> clicked)
    {
        Root = Fill(MobileUi.Rect(parent, "Grid"));
        foreach (var (hero, card) in new HeroColumns(Root, heroes, Measures).Cards)
            AddCard(hero, card, clicked);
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

    private void AddCard(string hero, Image card, Action<string> clicked)
    {
        var selection = Img(card.Rect, "Sel", "m_frame_hi");
        Fill(selection.Rect);
        OnClick(card.Rect, () => clicked(hero));
        cards.Add((hero, card, selection));
    }
}
