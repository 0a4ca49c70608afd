namespace Kelvo.Client.Tests;

public sealed class ShadowBakeTests : IDisposable
{
    public void Dispose()
    {
        Scenes.Clear();
        GameWorld.FixedSeed = 0;
    }

    [SkippableTheory]
    [InlineData(false, default(EntityFlags))]
    [InlineData(true, EntityFlags.NoDraw)]
    public void A_tower_that_fell_or_was_taken_away_leaves_the_ground_as_a_whole_new_bake_would(bool alive, EntityFlags flags)
    {
        using var host = OffscreenHost.Open(32, 32);
        Scenes.Clear();
        var match = new WatchedMatch(seed: 1, player: 0);
        match.World.Manual = true;
        match.Show(KelvoQualityLevel.Low);
        host.Step(draw: false);
        var standing = Ground();

        var tower = ClientWorld.All.First(unit => unit.Npc?.Contains("_tower") == true);
        var change = new Snapshot { Team = ClientWorld.LocalTeam };
        change.Entities.Add(
            new EntityState { Id = tower.Id, Kind = tower.Kind, Npc = tower.Npc, Pos = tower.Position, Alive = alive, Flags = flags });
        ClientWorld.Instance!.Enqueue(change);
        ClientWorld.Instance.Flush();
        host.Step(draw: false);
        var gone = Ground();
        Scenes.Find<KelvoMapShadows>()!.Rebake();

        Assert.False(standing.AsSpan().SequenceEqual(gone));
        Assert.Equal(0, Ground().Zip(gone).Count(texel => !texel.First.Equals(texel.Second)));
        Scenes.Clear();
    }

    [SkippableFact]
    public void Along_cliffs_and_ramps_the_ground_shows_the_shadows_of_the_upper_level()
    {
        using var host = OffscreenHost.Open(32, 32);
        Scenes.Clear();
        KelvoQuality.Apply(KelvoQualityLevel.Medium);
        var map = MapScene.Build();
        map.SetUpShadows();
        host.Step(draw: false);
        var baked = (RenderTarget)Shader.Globals.GetTexture("_KelvoGroundShadowMap")!;

        // With a depth buffer the order of drawing doesn't matter.
        using var sorted = new RenderTarget(baked.Width, baked.Height, TextureFormat.Rg8, depthBuffer: true);
        var covered = Shader.Globals.GetVector("_KelvoTreeShadowRect");
        var commands = new CommandList();
        commands.SetTarget(sorted);
        commands.Clear(Color.White);
        commands.SetViewProjection(
            Matrix4x4.Identity, Projections.TopDown(new Rect(covered.X, covered.Y, 1 / covered.Z, 1 / covered.W), -30, 30));
        GroundPainter.TerrainOf(map.Root).ForEach(chunk => commands.Draw(chunk, new Material("Hidden/Kelvo/GroundShadowBake")));
        commands.Execute();

        // Only where the toe of a ramp dips into the lower ground may a few texels differ.
        int wrong = Ground().Zip(sorted.ReadPixels().Pixels).Count(texel => Math.Abs(texel.First.R - texel.Second.R) > 128);
        Assert.InRange(wrong, 0, 50);
        Scenes.Clear();
    }

    private static Color32[] Ground() => ((RenderTarget)Shader.Globals.GetTexture("_KelvoGroundShadowMap")!).ReadPixels().Pixels;
}
