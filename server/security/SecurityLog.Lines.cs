namespace Kelvo.Server;

// How events and counts are worded.
public static partial class SecurityLog
{
    internal const string ScoreFormat = "0.##";

    private const int MaxCommandText = 96;

    /// <summary>The counts in one line for the server's log; empty before the first event.</summary>
    public static string LogLine()
    {
        var seen = Enum.GetValues<SecurityEvent>().Where(kind => Count(kind) > 0).Select(kind => $"{kind} {Count(kind)}");
        return Total == 0 ? "" : $"безопасность: событий {Total} ({string.Join(", ", seen)}), потеряно строк {Dropped}";
    }

    /// <summary>Adds the member "security" to the status file's object.</summary>
    public static void StatusJson(JsonBuilder json, IEnumerable<NetMember> members)
    {
        json.Key("security").BeginObject();
        WriteTotals(json);
        json.Key("review");
        WriteMembers(json, members.Where(member => member.Banned || (member.SecEvents > 0 && ScoreOf(member) >= Config.ReviewScore)));
        json.EndObject();
    }

    public static string SummaryLine(IEnumerable<NetMember> members)
    {
        var json = BeginLine(new JsonBuilder(), DateTime.UtcNow, "Summary");
        json.Key("events").Number(Total);
        json.Key("dropped").Number(Dropped);
        WriteKinds(json, counts);
        json.Key("members");
        WriteMembers(json, members.Where(member => member.SecEvents > 0));
        return json.EndObject().EndLine().ToString();
    }

    internal static void WriteTotals(JsonBuilder json)
    {
        json.Key("events").Number(Total);
        json.Key("dropped").Number(Dropped);
        json.Key("expelled").Number(Count(SecurityEvent.Expelled));
        WriteKinds(json, counts);
    }

    internal static void WriteKinds<T>(JsonBuilder json, T[] countByKind)
        where T : IBinaryInteger<T>
    {
        json.Key("byKind").BeginObject();
        foreach (var kind in Enum.GetValues<SecurityEvent>())
            WriteUnlessZero(json, kind.ToString(), long.CreateChecked(countByKind[(int)kind]));
        json.EndObject();
    }

    private static string LimitLine()
    {
        var json = BeginLine(new JsonBuilder(), DateTime.UtcNow, "Limit");
        json.Key("why").Text($"файл журнала упёрся в предел {Config.MaxFileMB:0.##} МБ — дальше только счётчики");
        return json.EndObject().EndLine().ToString();
    }

    private static JsonBuilder BeginLine(JsonBuilder json, DateTime time, string kind) =>
        json.BeginObject().Key("t").Text($"{time:yyyy-MM-ddTHH:mm:ss.fffZ}").Key("inst").Text(Instance).Key("kind").Text(kind);

    private static void WriteEvent(JsonBuilder json, in Entry entry)
    {
        BeginLine(json, entry.Time, entry.Kind.ToString());
        WriteUnlessZero(json, "member", entry.Member);
        WriteUnlessZero(json, "user", entry.User);
        WriteUnlessNull(json, "name", entry.Name);
        WriteUnlessNull(json, "addr", entry.Address);
        json.Key("tick").Number(entry.Tick);
        WriteUnlessZero(json, "n", entry.Seq);
        if (entry.Score > 0)
            json.Key("score").Number(entry.Score, ScoreFormat);
        if (entry.Capped)
            json.Key("capped").Bool(true);
        WriteUnlessNull(json, "why", entry.Why);
        if (entry.Cmd is { } command)
            WriteCommand(json.Key("cmd"), command);
        json.EndObject().EndLine();
    }

    private static void WriteCommand(JsonBuilder json, in GameCommand command)
    {
        json.BeginObject();
        json.Key("type").Text(command.Type.ToString());
        WriteUnlessZero(json, "a", command.A);
        WriteUnlessZero(json, "b", command.B);
        WriteUnlessZero(json, "flags", command.Flags);
        WriteUnlessZero(json, "v", command.V);
        WriteUnlessZero(json, "v2", command.V2);
        WriteUnlessNull(json, "s", command.S?[..Math.Min(command.S.Length, MaxCommandText)]);
        json.EndObject();
    }

    private static void WriteMembers(JsonBuilder json, IEnumerable<NetMember> members)
    {
        json.BeginArray();
        foreach (var member in members)
        {
            json.BeginObject();
            json.Key("member").Number(member.Id);
            WriteUnlessZero(json, "user", member.UserId);
            json.Key("name").Text(member.Name);
            json.Key("events").Number(member.SecEvents);
            json.Key("score").Number(ScoreOf(member), ScoreFormat);
            json.Key("expelled").Bool(member.Banned);
            WriteKinds(json, member.SecCounts);
            json.EndObject();
        }
        json.EndArray();
    }

    private static void WriteUnlessNull(JsonBuilder json, string key, string? text)
    {
        if (text is not null)
            json.Key(key).Text(text);
    }

    private static void WriteUnlessZero(JsonBuilder json, string key, long number)
    {
        if (number != 0)
            json.Key(key).Number(number);
    }

    // JSON has no number for NaN and the infinities, and they are just what a forged command holds.
    private static void WriteUnlessZero(JsonBuilder json, string key, Vector3 vector)
    {
        if (vector == Vector3.Zero)
            return;

        json.Key(key).BeginArray();
        foreach (float part in (ReadOnlySpan<float>)[vector.X, vector.Y, vector.Z])
            json.Raw(float.IsFinite(part) ? $"{part:R}" : $"\"{part}\"");
        json.EndArray();
    }
}
