namespace Kelvo.Server;

/// <summary>Words the document that tells the online service how a match went, and owns the queue that delivers it.</summary>
public static class MatchReporter
{
    /// <summary>The most members that the security summary lists.</summary>
    public const int SecurityPlayers = 64;

    /// <summary>Null on a server that does not report.</summary>
    public static MatchReportQueue? Queue { get; private set; }

    public static void Start(string dir, string url, byte[] key)
    {
        Stop();
        Queue = new MatchReportQueue(dir, url, key, log: Log.Info);
        Queue.Start();
    }

    public static void Stop()
    {
        Queue?.Dispose();
        Queue = null;
    }

    /// <param name="match">The facts of the match as a whole.</param>
    /// <param name="seats">The players, in the order in which they are listed.</param>
    /// <param name="security">What <see cref="Security"/> gave, if anything.</param>
    public static string Build(Match match, IEnumerable<Seat> seats, string? security)
    {
        var json = new JsonBuilder().BeginObject();
        json.Key("matchId").Text(match.Id);
        json.Key("port").Number(match.Port);
        json.Key("version").Text(match.Version);
        json.Key("mode").Text(match.Mode.ToString());
        json.Key("startedAt").Number(match.StartedAt);
        json.Key("endedAt").Number(match.EndedAt);
        json.Key("duration").Number(match.Duration);
        json.Key("winner").Number((int)match.Winner);
        json.Key("seed").Number(match.Seed);
        json.Key("players").BeginArray();
        foreach (var seat in seats)
            WriteSeat(json, seat);
        json.EndArray();

        if (match.Lobby != "")
            json.Key("lobby").Text(match.Lobby);
        if (match.BotLevel is { } botLevel)
            json.Key("botLevel").Number(botLevel);
        if (security is not null)
            json.Key("security").Raw(security);
        return json.EndObject().ToString();
    }

    /// <summary>What the security log has seen in this run and who stood out, as a JSON object.</summary>
    public static string Security(IEnumerable<NetMember> members, Func<NetMember, int?> slotOf)
    {
        var json = new JsonBuilder().BeginObject();
        SecurityLog.WriteTotals(json);
        json.Key("players").BeginArray();
        var noticed = members.Where(member => member.SecEvents > 0 || member.Banned);
        foreach (var member in noticed.OrderByDescending(member => member.SecEvents).Take(SecurityPlayers))
            WriteMember(json, member, slotOf(member));
        json.EndArray();

        if (SecurityLog.Instance != "")
            json.Key("instance").Text(SecurityLog.Instance);
        return json.EndObject().ToString();
    }

    private static void WriteSeat(JsonBuilder json, Seat seat)
    {
        json.BeginObject();
        json.Key("slot").Number(seat.Index);
        json.Key("bot").Bool(seat.Bot);
        WriteHero(json, seat.Hero);
        if (!seat.Bot)
        {
            if (seat.UserId > 0)
                json.Key("userId").Number(seat.UserId);
            if (!string.IsNullOrEmpty(seat.Name))
                json.Key("name").Text(seat.Name);
            json.Key("abandoned").Bool(!seat.InGame);
            json.Key("maxIdleSeconds").Number(float.IsFinite(seat.MaxIdle) ? Math.Max(0, (long)seat.MaxIdle) : 0);
        }
        json.EndObject();
    }

    private static void WriteHero(JsonBuilder json, HeroResult hero)
    {
        json.Key("hero").Text(hero.Name);
        json.Key("team").Number((int)hero.Team);
        json.Key("level").Number(hero.Level);
        json.Key("kills").Number(hero.Kills);
        json.Key("deaths").Number(hero.Deaths);
        json.Key("assists").Number(hero.Assists);
        json.Key("lastHits").Number(hero.LastHits);
        json.Key("denies").Number(hero.Denies);
        json.Key("netWorth").Number(Math.Max(0, hero.NetWorth));
        json.Key("items").BeginArray();
        foreach (string? item in hero.Items)
            json.Text(item);
        json.EndArray();

        if (hero.Neutral is not null)
            json.Key("neutral").Text(hero.Neutral);
    }

    private static void WriteMember(JsonBuilder json, NetMember member, int? slot)
    {
        double score = SecurityLog.ScoreOf(member);
        double peak = Math.Max(member.SuspicionPeak, score);
        json.BeginObject();
        json.Key("events").Number(member.SecEvents);
        SecurityLog.WriteKinds(json, member.SecCounts);
        json.Key("score").Number(Math.Round(score, 2), SecurityLog.ScoreFormat);
        json.Key("peak").Number(Math.Round(peak, 2), SecurityLog.ScoreFormat);
        json.Key("expelled").Bool(member.Banned);
        json.Key("review").Bool(member.Banned || peak >= SecurityLog.Config.ReviewScore);
        if (member.UserId > 0)
            json.Key("userId").Number(member.UserId);
        if (slot is not null)
            json.Key("slot").Number(slot.Value);
        if (member.Name != "")
            json.Key("name").Text(member.Name);
        json.EndObject();
    }

    /// <summary>Times are Unix seconds. The lobby is empty for an open room, the bot level null without bots.</summary>
    public sealed record Match(
        string Id, int Port, string Version, MatchMode Mode, string Lobby, int? BotLevel, long StartedAt, long EndedAt, int Duration,
        Team Winner, int Seed);

    /// <summary>One slot of the match. <paramref name="InGame"/>: the player was still there at the end.</summary>
    public readonly record struct Seat(
        int Index, HeroResult Hero, bool Bot, bool InGame = true, long UserId = 0, string? Name = null, float MaxIdle = 0);

    /// <summary>What a hero had achieved at one moment; the hero itself plays on.</summary>
    public sealed record HeroResult(
        string Name, Team Team, int Level, int Kills, int Deaths, int Assists, int LastHits, int Denies, int NetWorth, string?[] Items,
        string? Neutral)
    {
        public static HeroResult Of(HeroUnit hero) => new(
            hero.Def.Name,
            hero.Team,
            hero.Level,
            hero.Kills,
            hero.Deaths,
            hero.Assists,
            hero.LastHits,
            hero.Denies,
            hero.NetWorth,
            [.. hero.Items.Bag.Select(item => item?.Def.Name)],
            hero.Items.Neutral?.Def.Name);
    }
}
