namespace Kelvo.Client.Tests;

public sealed class MatchLogTests : ClientWorldFixture
{
    [Fact]
    public void The_newest_twenty_matches_survive_a_restart_and_a_damaged_file_starts_afresh()
    {
        string usual = AppInfo.DataFolder;
        AppInfo.DataFolder = Directory.CreateTempSubdirectory().FullName;
        try
        {
            File.WriteAllText(MatchLog.FilePath, "[{\"Time\": ");
            MatchLog.Unload();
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
        }
        finally
        {
            Directory.Delete(AppInfo.DataFolder, recursive: true);
            AppInfo.DataFolder = usual;
            MatchLog.Unload();
        }
    }
}
