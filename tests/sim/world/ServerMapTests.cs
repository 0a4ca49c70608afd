namespace Kelvo.Sim.Tests;

public sealed class ServerMapTests : SimTest
{
    [Theory]
    [InlineData("map_server", -1)]
    [InlineData("map_server", 5000)]
    [InlineData("map_misc", 20)]
    [InlineData(KelvoNav.FileName, -1)]
    [InlineData(KelvoNav.FileName, 31)]
    [InlineData(KelvoNav.FileName, 5000)]
    [InlineData(KelvoHeight.FileName, -1)]
    [InlineData(KelvoHeight.FileName, 35)]
    [InlineData(KelvoHeight.FileName, 50000)]
    public void No_match_starts_on_a_missing_or_cut_off_map_file(string file, int bytesLeft)
    {
        ExpectErrors();
        string path = MapData.ResFor(MapData.Default, file);
        Resources.Override(path, bytesLeft < 0 ? null : Resources.Bytes(path)![..bytesLeft]);
        NewWorld(map: MapData.Default);
        Assert.Throws<MatchStartException>(() => MatchHost.Start(new MatchConfig()));
        Assert.Contains(file, Assert.Single(Errors));
        Assert.Empty(Unit.All);
    }

    [Theory]
    [InlineData(KelvoNav.FileName, 24)]
    [InlineData(KelvoNav.FileName, 9)]
    [InlineData(KelvoNav.FileName, 40000)]
    [InlineData(KelvoHeight.FileName, 30)]
    public void No_match_starts_on_a_map_file_with_one_wrong_bit(string file, int offset)
    {
        ExpectErrors();
        string path = MapData.ResFor(MapData.Default, file);
        byte[] bytes = [.. Resources.Bytes(path)!];
        bytes[offset] ^= 1;
        Resources.Override(path, bytes);
        NewWorld(map: MapData.Default);
        Assert.Throws<MatchStartException>(() => MatchHost.Start(new MatchConfig()));
        Assert.Contains(file, Assert.Single(Errors));
    }

    [Fact]
    public void No_match_starts_when_none_of_the_buildings_is_defined()
    {
        ExpectErrors();
        Resources.Override(GameData.Folder + "units", "{}"u8.ToArray());
        GameData.Unload();
        try
        {
            NewWorld(map: MapData.Default);
            Assert.Throws<MatchStartException>(() => MatchHost.Start(new MatchConfig()));
            Assert.Contains("units.json", Errors[^1]);
        }
        finally
        {
            GameData.Unload();
        }
    }

    [Fact]
    public void Building_the_map_again_replaces_what_the_first_build_made()
    {
        UseRealMap();
        var first = Census();
        Assert.True(ServerMap.Build());
        Assert.Equal(first, Census());

        static (int, int, int, int) Census() => (Scenes.Roots.Count, BuildingUnit.AllBuildings.Count, MapObject.All.Count, Trees.All.Count);
    }
}
