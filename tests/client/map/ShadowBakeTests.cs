namespace Kelvo.Client.Tests;

public sealed class ShadowBakeTests : IDisposable
{
    public void Dispose()
    {
        Scenes.Clear();
        GameWorld.FixedSeed = 0;
    }

    [SkippableFact]
    public void A_fallen_tower_leaves_the_ground_as_a_whole_new_bake_would()
    {
        using var host = OffscreenHost.Open(32, 32);
        Scenes.Clear();
        var match = new WatchedMatch(seed: 1, player: 0);
        match.World.Manual = true;
        match.Show(KelvoQualityLevel.Low);
        host.Step(draw: false);
        var standing = Ground();

        var tower = ClientWorld.All.First(unit => unit.Npc?.Contains("_tower") == true);
        var fall = new Snapshot { Team = ClientWorld.LocalTeam };
        fall.Entities.Add(new EntityState { Id = tower.Id, Kind = tower.Kind, Npc = tower.Npc, Pos = tower.Position });
        ClientWorld.Instance!.Enqueue(fall);
        ClientWorld.Instance.Flush();
        var fallen = Ground();
        Scenes.Find<KelvoMapShadows>()!.Rebake();

        Assert.False(standing.AsSpan().SequenceEqual(fallen));
        Assert.Equal(0, Ground().Zip(fallen).Count(texel => !texel.First.Equals(texel.Second)));
        Scenes.Clear();
    }

    private static Color32[] Ground() => ((RenderTarget)Shader.Globals.GetTexture("_KelvoGroundShadowMap")!).ReadPixels().Pixels;
}
