namespace Kelvo.Client.Tests;

public sealed class BuildingVeilTests : IDisposable
{
    public void Dispose()
    {
        Scenes.Clear();
        GameWorld.FixedSeed = 0;
    }

    [SkippableFact]
    public void A_tower_is_seen_before_the_hero_behind_it_and_not_before_one_in_front()
    {
        using var host = OffscreenHost.Open(320, 180);
        Scenes.Clear();
        var match = new WatchedMatch(seed: 1, player: 0);
        var hero = MatchServer.Players[0].Hero!;
        hero.Object.Get<BotBrain>()!.Enabled = false;
        var tower = BuildingUnit.AllBuildings.First(building => building.Kind == BuildingKind.Tower && building.Team == hero.Team);
        match.Show(KelvoQualityLevel.Medium);

        Assert.NotEqual(0, PixelsOfVeil(Vector3.UnitZ));
        Assert.Equal(0, PixelsOfVeil(-Vector3.UnitZ));

        int PixelsOfVeil(Vector3 side)
        {
            hero.Teleport(tower.Position + side * 4.2f);
            host.Advance(1);
            var veiled = PictureWithVeils(true);
            return PictureWithVeils(false).Zip(veiled).Count(pixel => !pixel.First.Equals(pixel.Second));
        }

        Color32[] PictureWithVeils(bool drawn)
        {
            Scenes.Find<BuildingVeils>()!.Enabled = drawn;
            host.Step(0, draw: false);
            return host.Capture().Pixels;
        }
    }
}
