using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The first tab of the profile: key figures, best heroes, recent games, form and records.</summary>
internal sealed class ProfileOverview
{
    private const float Gap = 20;
    private const float TileWidth = 388;
    private const float TileHeight = 150;
    private const float TileMargin = 28;
    private const float BlocksY = 180;
    private const float BlocksHeight = 520;
    private const float HeroesWidth = 760;
    private const float RecentWidth = 720;
    private const float FormWidth = 500;
    private const float FormHeight = 220;
    private const float Margin = 24;

    // The rows and columns of the best heroes.
    private const float HeroHeight = 68;
    private const float NameX = 108;
    private const float GamesX = 350;
    private const float RateX = 430;
    private const float AverageX = 580;
    private const float RateBarWidth = 120;

    private const int TopHeroes = 5;
    private const int RecentGames = 6;
    private const int FormGames = 20;
    private const int MostRecords = 4;

    private static readonly Curve OutQuart = new(0.25f, 1, 0.5f, 1);
    private static readonly string[] Captions = ["Игр", "Побед", "Ср. У / С / П", "Серия побед", "Лучшая серия"];

    private readonly List<(Label Value, Label Caption)> figures = [];
    private readonly Action<int> openGame;
    private readonly UiRect heroes;
    private readonly UiRect recent;
    private readonly UiRect form;
    private readonly UiRect records;

    public ProfileOverview(UiRect parent, Action<int> openGame)
    {
        this.openGame = openGame;
        Root = Fill(MobileUi.Rect(parent, "Overview"));
        foreach (var (index, caption) in Captions.Index())
        {
            var tile = Pos(Panel(Root, $"Kpi{index}").Rect, (TileWidth + Gap) * index, 0, TileWidth, TileHeight);
            var value = Fitted(Txt(tile, "V", "", 56, index == 1 ? Radiant : Ink, TextAlign.MiddleLeft, shadow: true), 32);
            Pos(value.Rect, TileMargin, 18, TileWidth - 2 * TileMargin, 70);
            var title = Txt(tile, "Cap", caption, 24, Muted, TextAlign.MiddleLeft, Regular);
            Pos(title.Rect, TileMargin, 90, TileWidth - 2 * TileMargin, 40);
            figures.Add((value, title));
        }

        const float RecentX = HeroesWidth + Gap;
        const float FormX = RecentX + RecentWidth + Gap;
        const float RecordsDrop = FormHeight + Gap;
        heroes = Pos(Panel(Root, "Heroes").Rect, 0, BlocksY, HeroesWidth, BlocksHeight);
        recent = Pos(Panel(Root, "Recent").Rect, RecentX, BlocksY, RecentWidth, BlocksHeight);
        form = Pos(Panel(Root, "Form").Rect, FormX, BlocksY, FormWidth, FormHeight);
        records = Pos(Panel(Root, "Records").Rect, FormX, BlocksY + RecordsDrop, FormWidth, BlocksHeight - RecordsDrop);
    }

    public UiRect Root { get; }

    public void Show(ProfileView view, bool animate)
    {
        CountUp(0, view.Games, "", animate);
        CountUp(1, MenuTexts.Percent(view.Wins, view.Games), "%", animate);
        figures[1].Caption.Text = view.Games == 0 ? Captions[1] : $"{Captions[1]} · {view.Wins}";
        figures[2].Value.Text = Averages.Text(view.Average);
        CountUp(3, view.Streak, "", animate);
        CountUp(4, view.BestStreak, "", animate);
        FillHeroes(view.Heroes);
        FillRecent(view.Matches);
        FillForm([.. view.Matches.Take(FormGames).Reverse()], animate);
        FillRecords(view.Records);
    }

    private static void Begin(UiRect block, string title, string? emptyText)
    {
        Clear(block);
        TopStrip(Txt(block, "Title", title, 22, Muted, TextAlign.MiddleLeft, Semi).Rect, 14, 34, Margin);
        if (emptyText is not null)
            Fill(Txt(block, "Empty", emptyText, 26, Muted, font: Regular).Rect, Margin, 60, Margin, Margin);
    }

    private static void AddHero(UiRect row, ProfileHero hero)
    {
        int rate = MenuTexts.Percent(hero.Wins, hero.Games);
        bool losing = rate < 50;
        Pos(Img(row, "Icon", HeroIcon(hero.Hero) ?? S("slot")).Rect, Margin, 0, HeroHeight, HeroHeight);
        var name = Fitted(Txt(row, "Name", KelvoText.HeroName(hero.Hero), 28, Ink, TextAlign.MiddleLeft, Semi), 18);
        Pos(name.Rect, NameX, 0, 230, HeroHeight);
        Pos(Txt(row, "Games", $"{hero.Games}", 28, Ink, TextAlign.MiddleLeft).Rect, GamesX, 0, 70, HeroHeight);
        Pos(Txt(row, "Wr", $"{rate}%", 26, losing ? Danger : Ink, TextAlign.MiddleLeft).Rect, RateX, 6, 100, 36);
        Pos(Img(row, "WrBack", "white", A(Ink, 0.1f)).Rect, RateX, 48, RateBarWidth, 6);
        Pos(Img(row, "WrBar", "white", losing ? Danger : Radiant).Rect, RateX, 48, RateBarWidth * rate / 100, 6);
        var average = Fitted(Txt(row, "Kda", Averages.Text(hero.Average), 22, A(Ink, 0.85f), TextAlign.MiddleLeft, Regular), 16);
        Pos(average.Rect, AverageX, 19, 170, 30);
    }

    private static void AddRecord(UiRect row, ProfileRecord record)
    {
        var icon = HeroIcon(record.Hero);
        Pos(Img(row, "Icon", icon ?? MenuPictures.Icon("icon_kelvo_logo"), icon is null ? Gold2 : Color.White).Rect, Margin, 4, 44, 44);
        string text = record.Hero is null ? record.Label : $"{record.Label} · {KelvoText.HeroName(record.Hero)}";
        var title = Fitted(Txt(row, "T", text, 22, A(Ink, 0.85f), TextAlign.MiddleLeft, Regular), 16);
        title.Wrap = false;
        Fill(title.Rect, left: 82, right: 140);
        Fill(Txt(row, "V", record.Value, 30, Gold2, TextAlign.MiddleRight).Rect, right: Margin);
    }

    private void CountUp(int index, int target, string unit, bool animate)
    {
        var label = figures[index].Value;
        Print(0);
        bool counts = animate && target > 0;
        MenuTween.Float(label, 0, 0, target, Print, counts ? 0.6f : 0, OutQuart, delay: counts ? 0.04f * index : 0);

        void Print(float value) => label.Print($"{Maths.RoundEven(value)}{unit}");
    }

    private void FillHeroes(IReadOnlyList<ProfileHero> best)
    {
        Begin(heroes, "ЛУЧШИЕ ГЕРОИ", best.Count == 0 ? "Пока ни одной игры" : null);
        if (best.Count == 0)
            return;

        foreach (var (title, x) in ((string, float)[])[("ГЕРОЙ", Margin), ("ИГР", GamesX), ("ПОБЕДЫ", RateX), ("У / С / П", AverageX)])
            Pos(Txt(heroes, "H", title, 18, Dim, TextAlign.MiddleLeft, Semi).Rect, x, 58, 160, 28);
        foreach (var (index, hero) in best.Take(TopHeroes).Index())
            AddHero(TopStrip(MobileUi.Rect(heroes, $"Hero{index}"), 96 + 84 * index, HeroHeight), hero);
    }

    private void FillRecent(IReadOnlyList<ProfileGame> games)
    {
        Begin(recent, "ПОСЛЕДНИЕ ИГРЫ", games.Count == 0 ? "Последние матчи появятся здесь" : null);
        foreach (var (index, game) in games.Take(RecentGames).Index())
            TopStrip(GameRows.Add(recent, $"Game{index}", game, openGame), 56 + 76 * index, GameRows.Height, margin: 8);
    }

    /// <param name="games">Oldest first.</param>
    /// <param name="animate">Whether the bars grow.</param>
    private void FillForm(ProfileGame[] games, bool animate)
    {
        const float BarGap = 4;
        int wins = games.Count(game => game.Won);
        Begin(form, games.Length == 0 ? "ФОРМА" : $"ФОРМА: ПОСЛЕДНИЕ {games.Length} · {wins}–{games.Length - wins}", emptyText: null);
        float step = (form.Width - 2 * Margin + BarGap) / FormGames;
        foreach (var (index, game) in games.Index())
        {
            var bar = Img(form, $"Bar{index}", "white", game.Won ? Radiant : A(Danger, 0.85f)).Rect;
            Pin(bar, Anchor.BL, step - BarGap, game.Won ? 130 : 52, Margin + step * index, Margin);
            if (!animate)
                continue;

            bar.Scale = Vector2.UnitX;
            MenuTween.Float(bar, 0, 0, 1, height => bar.Scale = new Vector2(1, height), 0.3f, OutQuart, delay: 0.15f + 0.02f * index);
        }
    }

    private void FillRecords(IReadOnlyList<ProfileRecord> best)
    {
        Begin(records, "РЕКОРДЫ", best.Count == 0 ? "Нет данных" : null);
        foreach (var (index, record) in best.Take(MostRecords).Index())
            AddRecord(TopStrip(MobileUi.Rect(records, $"Record{index}"), 54 + 54 * index, 52), record);
    }
}
