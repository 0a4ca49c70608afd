namespace Kelvo.Server;

/// <summary>
/// Counts every security event and keeps each member's suspicion. Only the first events of a kind are also written down, so that a
/// flood cannot fill the disk. Events are recorded on the main thread.
/// </summary>
public static partial class SecurityLog
{
    public const string CappedWhy = "дальше — только счётчики";

    public static readonly int Kinds = Enum.GetValues<SecurityEvent>().Length;

    /// <summary>A burst of evidence must reach the kick score although its first pieces have decayed a little.</summary>
    private const float ScoreTolerance = 0.001f;

    private static readonly long[] counts = new long[Kinds];
    private static readonly int[] addressSeq = new int[Kinds];

    public static AntiCheatConfig Config { get; set; } = new();

    /// <summary>Names this run of the server in every line.</summary>
    public static string Instance { get; set; } = "";

    public static long Total => counts.Sum();

    public static long Count(SecurityEvent kind) => counts[(int)kind];

    public static void Record(SecurityEvent kind, NetMember? member, string? why, GameCommand? command = null) =>
        Record(member, new Entry(kind, why) { Cmd = command });

    /// <summary>An event about somebody who is no member; <paramref name="requester"/> is an address or an end point.</summary>
    public static void RecordAddress(SecurityEvent kind, object? requester, long userId, string why)
    {
        counts[(int)kind]++;
        var entry = new Entry(kind, why) { User = userId, Seq = ++addressSeq[(int)kind], Address = requester?.ToString() };
        EnqueueUpTo(Config.AddressDetail, entry);
    }

    /// <summary>An event that makes its member more suspicious, and in <see cref="AntiCheatConfig.Mode.Enforce"/> may expel it.</summary>
    public static void Evidence(
        SecurityEvent kind, NetMember? member, AntiCheatConfig.Mode mode, float weight, string? why, GameCommand command)
    {
        if (mode == AntiCheatConfig.Mode.Off)
            return;

        float score = member is null ? 0 : AddScore(member, weight);
        Record(member, new Entry(kind, why) { Cmd = command, Score = score });
        if (mode == AntiCheatConfig.Mode.Enforce && score + ScoreTolerance >= Config.KickScore)
            member?.Server?.Expel(member, $"очков подозрительности {score:0.#} из {Config.KickScore:0.#} ({kind})");
    }

    /// <summary>Whether the next such event is still written in full, so that wording its reason is worth the trouble.</summary>
    public static bool WantsDetail(NetMember? member, SecurityEvent kind) =>
        member is null || member.SecCounts[(int)kind] < Config.DetailPerKind;

    public static float AddScore(NetMember member, float weight)
    {
        member.Suspicion = ScoreOf(member) + weight;
        member.SuspicionAt = NetTime.Now;
        member.SuspicionPeak = Math.Max(member.SuspicionPeak, member.Suspicion);
        return member.Suspicion;
    }

    /// <summary>The member's suspicion, which halves every <see cref="AntiCheatConfig.HalfLifeSeconds"/>.</summary>
    public static float ScoreOf(NetMember? member)
    {
        if (member is not { Suspicion: > 0 })
            return 0;

        double halfLives = Math.Max(0, NetTime.Now - member.SuspicionAt) / Math.Max(1, Config.HalfLifeSeconds);
        return (float)(member.Suspicion * Math.Pow(0.5, halfLives));
    }

    /// <summary>Forgets all counts, the waiting entries, the settings and the instance.</summary>
    public static void Reset()
    {
        Array.Clear(counts);
        Array.Clear(addressSeq);
        ForgetQueue();
        Config = new AntiCheatConfig();
        Instance = "";
    }

    private static void Record(NetMember? member, Entry entry)
    {
        counts[(int)entry.Kind]++;
        if (member is null)
        {
            Enqueue(entry);
            return;
        }

        member.SecEvents++;
        entry.Seq = ++member.SecCounts[(int)entry.Kind];
        entry.Member = member.Id;
        entry.User = member.UserId;
        entry.Name = member.Name;
        entry.Address = member.Address;
        EnqueueUpTo(Config.DetailPerKind, entry);
    }

    /// <summary>The first entry beyond the limit says that the rest is only counted.</summary>
    private static void EnqueueUpTo(int limit, Entry entry)
    {
        if (entry.Seq <= limit)
            Enqueue(entry);
        else if (entry.Seq == limit + 1)
            Enqueue(entry with { Why = CappedWhy, Capped = true, Cmd = null });
    }

    /// <summary>An event that waits for the writer; nothing is formatted on the main thread.</summary>
    private struct Entry(SecurityEvent kind, string? why)
    {
        public readonly DateTime Time = DateTime.UtcNow;
        public readonly SecurityEvent Kind = kind;
        public readonly int Tick = MatchServer.Tick;
        public string? Why = why;
        public int Member;
        public long User;
        public string? Name;
        public string? Address;

        /// <summary>Which event of its kind this is for the member, or among those about addresses.</summary>
        public int Seq;

        public float Score;
        public bool Capped;
        public GameCommand? Cmd;
    }
}
