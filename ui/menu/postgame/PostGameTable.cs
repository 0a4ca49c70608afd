using static Kelvo.Ui.MenuWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The lines of the post-game page for one team: its name, the legend, and its heroes.</summary>
internal static class PostGameTable
{
    private const string LegendKey = "kelvo_page_match_details_legend_";
    private const float TeamHeight = 58;
    private const float LegendHeight = 40;
    private const float RowHeight = 88;
    private const float NameX = 166;
    private const float NameWidth = 410;
    private const float ItemsX = 1110;
    private const float ItemStep = 92;
    private const float CreepsX = 1650;
    private const float CreepsWidth = 250;

    private static readonly Figure[] Figures =
    [
        new("level", "Ур.", 600, 84, player => player.Level),
        new("kills", "У", 690, 76, player => player.Kills),
        new("deaths", "С", 768, 76, player => player.Deaths),
        new("assists", "П", 846, 76, player => player.Assists),
        new("net_worth", "Цен", 930, 160, player => player.NetWorth, IsGold: true),
    ];

    public static void AddTeam(UiRect table, MatchLog.Match match, Team side)
    {
        AddTeamRow(NewLine(table, $"{side}Team", TeamHeight), match, side);
        AddLegend(NewLine(table, "Legend", LegendHeight));
        foreach (var player in match.Players.Where(player => player.Team == side))
            AddPlayer(NewLine(table, "Player", RowHeight), player);
    }

    private static UiRect NewLine(UiRect table, string name, float height) => Prefer(MobileUi.Rect(table, name), height: height);

    private static void AddTeamRow(UiRect line, MatchLog.Match match, Team side)
    {
        string name = MenuTexts.TeamName(side).ToUpperInvariant();
        Pos(Txt(line, "Name", name, 34, MenuTexts.TeamColor(side), TextAlign.LowerLeft, Heading, shadow: true).Rect, 8, 0, 420, 52);
        Pos(Txt(line, "Score", ScoreText(match, side), 26, Muted, TextAlign.LowerLeft, Semi).Rect, 440, 0, 300, 48);
        if (match.Winner == side)
            Pos(Txt(line, "Winner", Caps("KELVOTournamentGameWinner", "Победа"), 26, Gold2, TextAlign.LowerLeft).Rect, 760, 0, 300, 48);
    }

    // The text table marks colours up as HTML does.
    private static string ScoreText(MatchLog.Match match, Team side)
    {
        string team = side.Word();
        string place = $"{{d:{team}_team_score}}";
        return L($"kelvo_page_match_details_{team}_score", $"Счет: <font color='#ffffff'><b>{place}</b></font>")
            .Replace(place, $"{match.Score(side)}")
            .Replace("<font color='", "<color=")
            .Replace("'>", ">")
            .Replace("</font>", "</color>");
    }

    private static void AddLegend(UiRect line)
    {
        Add(Caps(LegendKey + "hero", "Герой"), 8, 300, TextAlign.MiddleLeft);
        foreach (var figure in Figures)
            Add(Caps(LegendKey + figure.Key, figure.Title), figure.X, figure.Width, figure.Align);
        Add(Caps(LegendKey + "items", "Предметы"), ItemsX, 544, TextAlign.MiddleLeft);
        Add($"{Caps(LegendKey + "last_hits", "ДК")} / {Caps(LegendKey + "denies", "НО")}", CreepsX, CreepsWidth, TextAlign.MiddleCenter);

        void Add(string text, float x, float width, TextAlign align) =>
            Pos(Txt(line, "H", text, 21, Muted, align).Rect, x, 0, width, LegendHeight);
    }

    private static void AddPlayer(UiRect line, MatchLog.Player player)
    {
        Fill(Panel(line, "Frame", player.You ? "card_gold" : "card").Rect);
        Pos(Img(line, "Hero", HeroPortrait(player.Hero) ?? S("slot")).Rect, 10, 6, 135, 76);
        var name = Txt(line, "Name", KelvoText.HeroName(player.Hero), 30, player.You ? Gold2 : Ink, TextAlign.MiddleLeft, Semi);
        Pos(name.Rect, NameX, 0, NameWidth, player.You ? 60 : RowHeight);
        if (player.You)
            Pos(Txt(line, "You", MenuTexts.You, 22, Gold, TextAlign.UpperLeft).Rect, NameX, 50, NameWidth, 30);

        foreach (var (index, figure) in Figures.Index())
        {
            var ink = figure.IsGold ? Gold : Ink;
            var value = Txt(line, $"V{index}", Num(figure.Of(player)), 30, ink, figure.Align, index == 0 ? Semi : Bold);
            Pos(value.Rect, figure.X, 0, figure.Width, RowHeight);
        }

        for (int slot = 0; slot < HeroState.BagSlots; slot++)
            Pos(Img(line, $"Item{slot}", ItemIcon(player.Items, slot) ?? S("slot")).Rect, ItemsX + ItemStep * slot, 13.5f, 84, 61);
        string creeps = $"{player.LastHits} {Colored("/", Dim)} {player.Denies}";
        Pos(Txt(line, "CS", creeps, 30, Ink).Rect, CreepsX, 0, CreepsWidth, RowHeight);
    }

    private sealed record Figure(string Key, string Title, float X, float Width, Func<MatchLog.Player, int> Of, bool IsGold = false)
    {
        public TextAlign Align => IsGold ? TextAlign.MiddleRight : TextAlign.MiddleCenter;
    }
}
