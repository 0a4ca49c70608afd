namespace Kelvo.Client.Tests;

public sealed class MatchLogTests : ClientWorldFixture
{
    private readonly string usualFolder = AppInfo.DataFolder;

    public MatchLogTests()
    {
        AppInfo.DataFolder = Directory.CreateTempSubdirectory().FullName;
        MatchLog.Unload();
    }

    public override void Dispose()
    {
        Directory.Delete(AppInfo.DataFolder, recursive: true);
        AppInfo.DataFolder = usualFolder;
        MatchLog.Unload();
        JsonFile.SetAside.Clear();
        base.Dispose();
    }

    [Fact]
    public void The_newest_twenty_matches_survive_a_restart_and_a_damaged_file_is_put_aside()
    {
        File.WriteAllText(MatchLog.FilePath, "[{\"Time\": ");
        var last = Next();
        last.Players.Add(new PlayerInfo { Hero = MyId, Npc = HeroNpc, Team = Team.Dire, Kills = 4 });
        last.Players.Add(new PlayerInfo());
        Send(last);
        for (int i = 0; i <= MatchLog.MaxMatches; i++)
            MatchLog.Record(Team.Dire, MatchMode.AllPick, 2, i);

        MatchLog.Unload();
        Assert.Equal(Enumerable.Range(1, MatchLog.MaxMatches).Reverse(), MatchLog.All.Select(match => match.Duration));
        Assert.Equal((true, 4, 1), (MatchLog.All[0].Won, MatchLog.All[0].Score(Team.Dire), MatchLog.All[0].Players.Count));
        Assert.Contains("\"Mode\": \"AllPick\"", File.ReadAllText(MatchLog.FilePath));
        Assert.Equal(["match_log.json.bad"], JsonFile.SetAside);
    }

    [Fact]
    public void A_match_that_could_not_be_stored_joins_the_others_as_soon_as_the_file_can_be_read()
    {
        MatchLog.Record(Team.Dire, MatchMode.AllPick, 2, 1);
        MatchLog.Unload();
        using (new FileStream(MatchLog.FilePath, FileMode.Open, FileAccess.ReadWrite, FileShare.None))
            MatchLog.Record(Team.Dire, MatchMode.AllPick, 2, 2);

        MatchLog.Save();

        Assert.Equal([2, 1], MatchLog.All.Select(match => match.Duration));
        MatchLog.Unload();
        Assert.Equal([2, 1], MatchLog.All.Select(match => match.Duration));
    }

    [Fact]
    public void Players_without_a_hero_are_left_out()
    {
        const string Rows = """null, {}, { "Hero": "a", "Items": null }, { "Hero": "b", "You": true }""";
        File.WriteAllText(MatchLog.FilePath, $$"""[{ "Players": [{{Rows}}] }, null]""");

        Assert.Equal("b", MatchLog.All.Single().Players.Single().Hero);
    }
}
