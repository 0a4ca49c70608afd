namespace Kelvo.Ui;

/// <summary>Works a profile out from the matches that this device remembers.</summary>
public static class LocalProfile
{
    /// <param name="history">Newest first.</param>
    /// <param name="name">The player's name.</param>
    /// <param name="avatar">The hero whose icon stands for the player.</param>
    public static ProfileView From(IReadOnlyList<MatchLog.Match> history, string name, string avatar)
    {
        List<ProfileGame> games =
            [.. history.Index().Where(entry => entry.Item.You is not null).Select(entry => GameOf(entry.Item, entry.Index))];
        int streak = games.TakeWhile(game => game.Won).Count();
        return new ProfileView
        {
            Name = name,
            Avatar = avatar,
            Sub = games.Count > 0 ? ProfileView.StreakText(streak) : "Сыграй матч — здесь появится статистика",
            Note = $"По журналу на этом компьютере — последние {MatchLog.MaxMatches} игр",
            Games = games.Count,
            Wins = games.Count(game => game.Won),
            Streak = streak,
            BestStreak = LongestRun(games),
            Average = AverageOf(games),
            Heroes = [.. games.GroupBy(game => game.Hero).Select(HeroOf)],
            Matches = games,
            Records = games.Count > 0 ? RecordsOf(games) : [],
        };
    }

    private static ProfileGame GameOf(MatchLog.Match match, int index) => new()
    {
        Hero = match.You!.Hero ?? "",
        Mode = MenuTexts.ModeName(match, "Боты"),
        Won = match.Won,
        When = match.LocalTime,
        Kills = match.You.Kills,
        Deaths = match.You.Deaths,
        Assists = match.You.Assists,
        LastHits = match.You.LastHits,
        NetWorth = match.You.NetWorth,
        Seconds = match.Duration,
        Items = match.You.Items,
        Local = index,
    };

    private static ProfileHero HeroOf(IGrouping<string, ProfileGame> games) =>
        new(games.Key, games.Count(), games.Count(game => game.Won), AverageOf([.. games]));

    private static Averages? AverageOf(List<ProfileGame> games) => games.Count == 0 ? null : new Averages(
        games.Average(game => (float)game.Kills), games.Average(game => (float)game.Deaths), games.Average(game => (float)game.Assists));

    private static int LongestRun(List<ProfileGame> games)
    {
        int run = 0;
        int longest = 0;
        foreach (var game in games)
        {
            run = game.Won ? run + 1 : 0;
            longest = Math.Max(longest, run);
        }

        return longest;
    }

    private static ProfileRecord[] RecordsOf(List<ProfileGame> games) =>
    [
        Best(games, "Убийств за матч", game => game.Kills),
        Best(games, "Помощи за матч", game => game.Assists),
        Best(games, "Ценность", game => game.NetWorth),
        Best(games, "Добиваний", game => game.LastHits),
    ];

    private static ProfileRecord Best(List<ProfileGame> games, string label, Func<ProfileGame, int> figure)
    {
        var best = games.MaxBy(figure)!;
        return new ProfileRecord(label, MobileUi.Num(figure(best)), best.Hero);
    }
}
