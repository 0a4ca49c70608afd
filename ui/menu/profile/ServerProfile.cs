using System.Collections;

namespace Kelvo.Ui;

/// <summary>Fetches the account's statistics from the online service.</summary>
public static class ServerProfile
{
    private const int GamesAsked = 20;

    /// <param name="usualAvatar">Stands for an account that has no avatar.</param>
    /// <param name="done">Not called when the profile cannot be had; heroes or games that cannot are left out.</param>
    public static IEnumerator Load(string usualAvatar, Action<ProfileView> done)
    {
        Profile? profile = null;
        HeroList? heroes = null;
        GamePage? games = null;
        yield return Get<Profile>("/v1/users/me/profile", reply => profile = reply);
        if (profile is null)
            yield break;

        yield return Get<HeroList>("/v1/users/me/heroes", reply => heroes = reply);
        yield return Get<GamePage>($"/v1/matches?user=me&limit={GamesAsked}", reply => games = reply);
        Settings.SetString(OnlineMenu.AccountNameKey, profile.Name ?? "");
        done(ViewOf(profile, usualAvatar) with
        {
            Heroes = [.. (heroes?.Heroes ?? []).OfType<HeroLine>().Select(HeroOf)],
            Matches = [.. (games?.Matches ?? []).OfType<GameLine>().Take(GamesAsked).Select(GameOf)],
        });
    }

    private static IEnumerator Get<T>(string path, Action<T?> got)
        where T : class => OnlineService.GetJson(path, (body, _) => got(OnlineService.Parse<T>(body)));

    private static ProfileView ViewOf(Profile profile, string usualAvatar) => new()
    {
        Name = Nickname.OrNobody(profile.Name),
        Avatar = string.IsNullOrEmpty(profile.AvatarHero) ? usualAvatar : profile.AvatarHero,
        Sub = $"В игре с {profile.CreatedAt.LocalDateTime:dd.MM.yyyy} · ID {profile.UserId}"
            + (profile.Streak >= 2 ? $" · {ProfileView.StreakText(profile.Streak)}" : ""),
        Games = profile.Games,
        Wins = profile.Wins,
        Streak = profile.Streak,
        BestStreak = profile.BestStreak,
        Average = profile.Average is { Kills: { } kills } mean ? new Averages(kills, mean.Deaths ?? 0, mean.Assists ?? 0) : null,
        Records = RecordsOf(profile.Best),
    };

    private static ProfileRecord[] RecordsOf(Bests? best)
    {
        (string Label, int? Value)[] records =
        [
            ("Убийств за матч", best?.Kills),
            ("Помощи за матч", best?.Assists),
            ("Золота в минуту", best?.Gpm),
            ("Опыта в минуту", best?.Xpm),
        ];
        return [.. records.Where(record => record.Value is not null).Select(record => new ProfileRecord(record.Label, $"{record.Value}"))];
    }

    private static ProfileHero HeroOf(HeroLine line) =>
        new(line.Hero ?? "", line.Games, line.Wins, new Averages(line.AvgKills, line.AvgDeaths, line.AvgAssists));

    private static ProfileGame GameOf(GameLine line) => new()
    {
        Hero = line.Hero ?? "",
        Mode = line.ModeName ?? "",
        Won = line.Result == "win",
        Abandon = line.Result == "abandon",
        When = line.EndedAt.LocalDateTime,
        Kills = line.Kills,
        Deaths = line.Deaths,
        Assists = line.Assists,
        LastHits = line.LastHits,
        NetWorth = line.NetWorth,
        Seconds = line.Duration,
        Items = line.Items,
    };

    private sealed record Profile(
        long UserId, string? Name, string? AvatarHero, DateTimeOffset CreatedAt, int Games, int Wins, int Streak, int BestStreak,
        Bests? Best, Means? Average);

    private sealed record Bests(int? Kills, int? Assists, int? Gpm, int? Xpm);

    private sealed record Means(float? Kills, float? Deaths, float? Assists);

    private sealed record HeroList(HeroLine?[]? Heroes);

    private sealed record HeroLine(string? Hero, int Games, int Wins, float AvgKills, float AvgDeaths, float AvgAssists);

    private sealed record GamePage(GameLine?[]? Matches);

    private sealed record GameLine(
        DateTimeOffset EndedAt, int Duration, int Kills, int Deaths, int Assists, int LastHits, int NetWorth, string? ModeName,
        string? Hero, string? Result, string?[]? Items);
}
