using System.Net;
using Kelvo.Server;

namespace Kelvo.Tools;

/// <summary>The reports that servers have sent, in memory, and each player's statistics from them. Usable from any thread.</summary>
internal sealed class MatchArchive(byte[] masterKey)
{
    public const int MaxReportBytes = 256 * 1024;

    private const int MaxClockSkewSeconds = 300;

    private readonly Lock gate = new();
    private readonly Dictionary<string, (byte[] Body, Report Report)> byId = [];

    public int Count
    {
        get
        {
            lock (gate)
                return byId.Count;
        }
    }

    /// <summary>The same report again is a success and counts once: its first answer may have been lost.</summary>
    public object Take(string? timestamp, string? signature, byte[] body)
    {
        bool fresh = MatchReportSignature.TryParseTimestamp(timestamp, out long sentAt)
            && Math.Abs(DateTimeOffset.UtcNow.ToUnixTimeSeconds() - sentAt) <= MaxClockSkewSeconds;
        if (!fresh || !MatchReportSignature.Verify(masterKey, timestamp, body, signature))
            throw new RefusalException(HttpStatusCode.Unauthorized, "Неверная подпись");
        if (OnlineService.Parse<Report>(System.Text.Encoding.UTF8.GetString(body)) is not { WellFormed: true } report)
            throw new RefusalException(HttpStatusCode.BadRequest, "Неверный итог");

        lock (gate)
        {
            bool first = byId.TryAdd(report.MatchId, (body, report));
            if (!byId[report.MatchId].Body.SequenceEqual(body))
                throw new RefusalException(HttpStatusCode.Conflict, "Другой итог этого матча уже принят");

            return new { report.MatchId, Duplicate = !first };
        }
    }

    public object Profile(Account account)
    {
        var games = GamesOf(account);
        int streak = 0;
        int bestStreak = 0;
        foreach (var game in games)
        {
            streak = game.Won ? streak + 1 : 0;
            bestStreak = Math.Max(bestStreak, streak);
        }

        int? Best(Func<Player, int?> figure) => games.Max(game => figure(game.Player));
        double? Mean(Func<Player, int?> figure) => games.Average(game => figure(game.Player));
        return new
        {
            UserId = account.Id,
            account.Name,
            account.AvatarHero,
            account.CreatedAt,
            Games = games.Count,
            Wins = games.Count(game => game.Won),
            Streak = streak,
            BestStreak = bestStreak,
            Best = new { Kills = Best(player => player.Kills), Assists = Best(player => player.Assists), Streak = bestStreak },
            Average = new
            {
                Kills = Mean(player => player.Kills),
                Deaths = Mean(player => player.Deaths),
                Assists = Mean(player => player.Assists),
            },
        };
    }

    public object Heroes(Account account) => new
    {
        Heroes = GamesOf(account).GroupBy(game => game.Player.Hero).Select(games => new
        {
            Hero = games.Key,
            Games = games.Count(),
            Wins = games.Count(game => game.Won),
            AvgKills = games.Average(game => game.Player.Kills),
            AvgDeaths = games.Average(game => game.Player.Deaths),
            AvgAssists = games.Average(game => game.Player.Assists),
        }),
    };

    public object Matches(Account account, int limit) => new
    {
        Matches = Enumerable.Reverse(GamesOf(account)).Take(limit).Select(game => new
        {
            EndedAt = DateTimeOffset.FromUnixTimeSeconds(game.Report.EndedAt),
            game.Report.Duration,
            game.Player.Kills,
            game.Player.Deaths,
            game.Player.Assists,
            game.Player.LastHits,
            game.Player.NetWorth,
            game.Report.ModeName,
            game.Player.Hero,
            game.Result,
            game.Player.Items,
        }),
    };

    /// <summary>Oldest first.</summary>
    private List<Game> GamesOf(Account account)
    {
        lock (gate)
        {
            return
            [
                .. from stored in byId.Values
                   from player in stored.Report.Players
                   where player.UserId == account.Id
                   orderby stored.Report.EndedAt
                   select new Game(stored.Report, player),
            ];
        }
    }

    private sealed record Report(string MatchId, string Mode, long EndedAt, int Duration, int Winner, Player[] Players)
    {
        public bool WellFormed => MatchReportQueue.ValidId(MatchId) && EndedAt is > 0 and <= uint.MaxValue
            && (Team)Winner is Team.Radiant or Team.Dire && Players is { Length: > 0 } && Players.All(player => player?.Hero is not null);

        public string ModeName => Mode switch
        {
            nameof(MatchMode.Mid1v1) => "1 на 1 · мид",
            nameof(MatchMode.BotsCoop) => "Против ботов",
            _ => "Обычная игра",
        };
    }

    private sealed record Player(
        long UserId, string Hero, int Team, int Kills, int Deaths, int Assists, int LastHits, int NetWorth, string?[]? Items,
        bool Abandoned);

    private sealed record Game(Report Report, Player Player)
    {
        public bool Won => Result == "win";

        public string Result => Player switch
        {
            { Abandoned: true } => "abandon",
            _ when Player.Team == Report.Winner => "win",
            _ => "loss",
        };
    }
}
