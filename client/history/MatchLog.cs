using System.Text.Json;
using System.Text.Json.Serialization;

namespace Kelvo.Client;

/// <summary>The results of the last matches played on this device, newest first, kept in one file.</summary>
public static partial class MatchLog
{
    public const int MaxMatches = 20;
    public const string FileName = "match_log.json";

    /// <summary>Those that the file has not taken yet, oldest first.</summary>
    private static readonly List<Match> unsaved = [];

    private static List<Match>? cache;
    private static bool fresh;
    private static bool postGameRequested;

    public static string FilePath => Path.Combine(AppInfo.DataFolder, FileName);

    public static List<Match> All => cache ??= Load();

    public static Match? Get(int index) => All.ElementAtOrDefault(index);

    /// <summary>Stores the match that just ended with the client's scoreboard. The difficulty is -1 without bots.</summary>
    public static void Record(Team winner, MatchMode mode, int difficulty, float duration)
    {
        var match = new Match
        {
            Time = DateTimeOffset.UtcNow.ToUnixTimeSeconds(),
            Mode = mode,
            Difficulty = difficulty,
            Duration = Math.Max(0, Maths.RoundEven(duration)),
            Winner = winner,
            Players = [.. GameClient.Players.Where(player => !string.IsNullOrEmpty(player.Npc)).Select(RowOf)],
        };
        AddTo(All, match);
        fresh = true;
        unsaved.Add(match);
        Save();
    }

    /// <summary>
    /// Adds what is not stored yet to the file as it is now: a second game may share it. While that fails, each later call tries again.
    /// </summary>
    public static void Save()
    {
        if (unsaved.Count == 0)
            return;

        try
        {
            using var turn = FileLock.Take(FilePath);
            var stored = Read();
            unsaved.ForEach(match => AddTo(stored, match));
            AtomicFile.Write(FilePath, JsonSerializer.Serialize(stored, Format.Default.ListMatch));
            cache = stored;
            unsaved.Clear();
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"MatchLog: не записывается {FilePath}: {failure.Message}");
        }
    }

    /// <summary>Asks the menu to open on the results, provided a match was recorded since the last request.</summary>
    public static void RequestPostGame()
    {
        postGameRequested = fresh;
        fresh = false;
    }

    public static bool TakePostGameRequest()
    {
        bool requested = postGameRequested;
        postGameRequested = false;
        return requested;
    }

    /// <summary>Drops the list in memory; the next use reads the file again.</summary>
    public static void Unload()
    {
        cache = null;
        unsaved.Clear();
    }

    private static Player RowOf(PlayerMirror player) => new()
    {
        Hero = player.Npc,
        Team = player.Team,
        Bot = player.Bot,
        You = player.IsLocal,
        Level = player.Level,
        Kills = player.Kills,
        Deaths = player.Deaths,
        Assists = player.Assists,
        LastHits = player.LastHits,
        Denies = player.Denies,
        NetWorth = player.NetWorth,
        Items = [.. player.Items],
    };

    private static List<Match> Load()
    {
        try
        {
            return Read();
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"MatchLog: не читается {FilePath}: {failure.Message}");
            return [];
        }
    }

    private static List<Match> Read()
    {
        var matches = JsonFile.Read(FilePath, static text => JsonSerializer.Deserialize(text, Format.Default.ListMatch)) ?? [];
        matches.RemoveAll(static match => match?.Players is null);
        matches.ForEach(static match => match.Players.RemoveAll(static player => player is not { Hero.Length: > 0, Items: not null }));
        return matches;
    }

    private static void AddTo(List<Match> matches, Match match)
    {
        matches.Insert(0, match);
        if (matches.Count > MaxMatches)
            matches.RemoveRange(MaxMatches, matches.Count - MaxMatches);
    }

    /// <summary>One finished match. The fields are what is stored.</summary>
    public sealed class Match
    {
        /// <summary>Unix seconds.</summary>
        public long Time;

        public MatchMode Mode;
        public int Difficulty;
        public int Duration;
        public Team Winner;
        public List<Player> Players = [];

        [JsonIgnore]
        public Player? You => Players.Find(player => player.You);

        [JsonIgnore]
        public bool Won => You?.Team == Winner;

        [JsonIgnore]
        public DateTime LocalTime => DateTimeOffset.FromUnixTimeSeconds(Time).LocalDateTime;

        public int Score(Team team) => Players.Where(player => player.Team == team).Sum(player => player.Kills);
    }

    /// <summary>One row of a final scoreboard.</summary>
    public sealed class Player
    {
        public string? Hero;
        public Team Team;
        public bool Bot;
        public bool You;
        public int Level;
        public int Kills;
        public int Deaths;
        public int Assists;
        public int LastHits;
        public int Denies;
        public int NetWorth;
        public string?[] Items = new string?[HeroState.BagSlots];
    }

    [JsonSourceGenerationOptions(IncludeFields = true, WriteIndented = true, UseStringEnumConverter = true)]
    [JsonSerializable(typeof(List<Match>))]
    private sealed partial class Format : JsonSerializerContext;
}
