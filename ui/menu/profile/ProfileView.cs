namespace Kelvo.Ui;

/// <summary>Kills, deaths and assists in an average game.</summary>
public readonly record struct Averages(float Kills, float Deaths, float Assists)
{
    public static string Text(Averages? averages) =>
        averages is var (kills, deaths, assists) ? $"{kills:0.0} / {deaths:0.0} / {assists:0.0}" : "—";
}

/// <summary>How the player has done with one hero.</summary>
public sealed record ProfileHero(string Hero, int Games, int Wins, Averages? Average);

/// <summary>A personal best; <paramref name="Hero"/> is null when it is not known who set it.</summary>
public sealed record ProfileRecord(string Label, string Value, string? Hero = null);

/// <summary>One game of a profile.</summary>
public sealed record ProfileGame
{
    public required string Hero { get; init; }

    public required string Mode { get; init; }

    public bool Won { get; init; }

    public bool Abandon { get; init; }

    /// <summary>Local time.</summary>
    public DateTime When { get; init; }

    public int Kills { get; init; }

    public int Deaths { get; init; }

    public int Assists { get; init; }

    public int LastHits { get; init; }

    public int NetWorth { get; init; }

    public int Seconds { get; init; }

    public IReadOnlyList<string?>? Items { get; init; }

    /// <summary>Its place in this device's history; null for a game that only the service knows.</summary>
    public int? Local { get; init; }
}

/// <summary>All that the profile page shows, from this device's history or from the online service.</summary>
public sealed record ProfileView
{
    public required string Name { get; init; }

    /// <summary>The hero whose icon stands for the player.</summary>
    public required string Avatar { get; init; }

    public string Sub { get; init; } = "";

    public string Note { get; init; } = "";

    public int Games { get; init; }

    public int Wins { get; init; }

    public int Streak { get; init; }

    public int BestStreak { get; init; }

    public Averages? Average { get; init; }

    /// <summary>Kept in the order of games played, then of wins.</summary>
    public IReadOnlyList<ProfileHero> Heroes
    {
        get;
        init => field = [.. value.OrderByDescending(hero => hero.Games).ThenByDescending(hero => hero.Wins)];
    } = [];

    /// <summary>Newest first.</summary>
    public IReadOnlyList<ProfileGame> Matches { get; init; } = [];

    public IReadOnlyList<ProfileRecord> Records { get; init; } = [];

    public static string StreakText(int wins) => wins switch
    {
        < 1 => "Последний матч — поражение",
        1 => "Последний матч — победа",
        _ => $"Серия: {wins} {MenuTexts.Plural(wins, "победа", "победы", "побед")} подряд",
    };
}
