namespace Kelvo.Server.Tests;

public class SecurityLogTests : ScratchTest
{
    private readonly NetMember member = new() { Id = 3, UserId = 77, Name = "A\"B", Address = "192.0.2.1:5", Server = new NetServer("") };

    public SecurityLogTests() => SecurityLog.Open(In("security.jsonl"), background: false);

    [Fact]
    public void Only_the_first_events_of_a_kind_are_written_but_all_are_counted()
    {
        var command = new GameCommand { Type = (CommandType)99, V = new(float.NaN, 0.1f, float.NegativeInfinity), S = new('x', 200) };
        SecurityLog.Config.AddressDetail = 0;
        for (int i = 0; i < 22; i++)
        {
            SecurityLog.Record(SecurityEvent.BadCommand, member, "a\"\n", command);
            SecurityLog.RecordAddress(SecurityEvent.BadCode, "192.0.2.9", 0, "код");
        }

        var lines = Close().ToLookup(line => line.Str("kind"));
        var written = lines["BadCommand"].ToList();
        Assert.Equal(21, written.Count);
        Assert.Equal(("a\"\n", "A\"B", 20), (written[19].Str("why"), written[19].Str("name"), written[19].Int("n")));
        Assert.Equal($$"""{"type":"99","v":["NaN",0.1,"-Infinity"],"s":"{{new string('x', 96)}}"}""", $"{written[19]["cmd"]}");
        Assert.Equal((SecurityLog.CappedWhy, false), (written[20].Str("why"), written[20].Has("cmd")));
        Assert.True(lines["BadCode"].Single().Bool("capped"));
        Assert.Equal("""{"BadCommand":22,"BadCode":22}""", $"{lines["Summary"].Single()["byKind"]}");
    }

    [Fact]
    public void A_full_queue_and_a_full_file_lose_lines_and_say_so()
    {
        SecurityLog.Config = new AntiCheatConfig { Buffer = 256, MaxFileMB = 0.01f };
        for (int i = 0; i < 300; i++)
            SecurityLog.Record(SecurityEvent.Malformed, null, "пустой пакет");
        Assert.Equal(44, SecurityLog.Dropped);
        SecurityLog.Flush();
        SecurityLog.Record(SecurityEvent.Malformed, null, "пустой пакет");

        Assert.Equal(["Limit", "Summary"], Close().Select(line => line.Str("kind")));
        Assert.Equal("безопасность: событий 301 (Malformed 301), потеряно строк 301", SecurityLog.LogLine());
    }

    [Fact]
    public void Lines_that_the_disk_refuses_count_as_lost()
    {
        File.Delete(In("security.jsonl"));
        Directory.CreateDirectory(In("security.jsonl"));
        for (int i = 0; i < 3; i++)
            SecurityLog.Record(SecurityEvent.Malformed, null, "пустой пакет");

        SecurityLog.Close(null);

        Assert.Equal(3, SecurityLog.Dropped);
    }

    [Theory]
    [InlineData(AntiCheatConfig.Mode.Enforce, 30, 0, true)]
    [InlineData(AntiCheatConfig.Mode.Enforce, 29, 0, false)]
    [InlineData(AntiCheatConfig.Mode.Enforce, 100, 10, true)]
    [InlineData(AntiCheatConfig.Mode.Enforce, 100, 60, false)]
    [InlineData(AntiCheatConfig.Mode.Observe, 100, 0, false)]
    public void Suspicion_fades_and_expels_only_when_enforced(AntiCheatConfig.Mode mode, int pieces, int secondsApart, bool expelled)
    {
        for (int i = 0; i < pieces; i++)
        {
            SecurityLog.Evidence(SecurityEvent.UnknownEntity, member, mode, 1, null, GameCommand.Attack(5));
            Skip(secondsApart);
        }

        Assert.Equal(expelled, member.Banned);
        var listed = Json.Parse(MatchReporter.Security([new NetMember(), member], _ => 4))["players"]!.Items.Single();
        Assert.Equal((expelled, true, 4), (listed.Bool("expelled"), listed.Bool("review"), listed.Int("slot")));
    }

    [Fact]
    public void Strikes_count_within_a_minute_of_the_first()
    {
        void Strike(int times)
        {
            for (int i = 0; i < times; i++)
                member.Server!.Strike(member, SecurityEvent.Malformed, "");
        }

        Strike(19);
        Skip(61);
        Strike(19);
        Assert.False(member.Banned);
        Skip(59);
        Strike(1);
        Assert.True(member.Banned);
    }

    [Theory]
    [InlineData(
        """{"KickScore": 10, "kickscore": 20, "UnknownEntity": "enforce"}""", null,
        "Enforce (вес 1); очки: полураспад 300 с, на разбор от 5, исключение от 20")]
    [InlineData("""{"buffer": 1000.5}""", "«buffer»: нужно целое число — оставлено 4096")]
    [InlineData("""{"buffer": 100}""", "«buffer»: 100 вне 256…1048576 — оставлено 4096")]
    [InlineData("""{"halflifeseconds": "600"}""", "«halflifeseconds»: нужно число — оставлено 300")]
    [InlineData("""{"unknownentity": "7"}""", "«unknownentity»: нужно Off, Observe или Enforce — оставлено Observe")]
    [InlineData("""{"speed": 1}""", "неизвестное поле «speed» — пропущено")]
    [InlineData("[]", "не JSON (")]
    [InlineData("{", "не JSON (")]
    public void Faulty_settings_warn_and_keep_the_default(string json, string? warning, string? ending = null)
    {
        var warnings = new List<string>();

        var config = AntiCheatConfig.Parse(json, warnings);

        Assert.StartsWith(warning ?? "none", warnings.SingleOrDefault("none"));
        Assert.EndsWith(ending ?? new AntiCheatConfig().ToString(), config.ToString());
    }

    private List<Json> Close()
    {
        SecurityLog.Close([member]);
        return [.. File.ReadLines(In("security.jsonl")).Select(line => Json.Parse(line))];
    }
}
