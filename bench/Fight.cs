namespace Kelvo.Bench;

/// <summary>Ten heroes fighting in the middle of the map, seen with the HUD and warmed up like a match after its loading screen.</summary>
internal sealed class Fight
{
    private const float StartsAt = 60;

    private readonly GameWorld world;
    private int frames;

    public Fight(GameHost host, int seed, KelvoQualityLevel quality)
    {
        var match = new WatchedMatch(seed, player: 0);
        match.SkipUntil(StartsAt);
        world = match.World;
        world.Manual = true;
        var rig = match.Show(quality);
        MobileHud.Create(GameClient.Hero, rig);
        KelvoWarmup.BeginLoading([], ready: null);
        while (KelvoWarmup.Busy)
            host.Step(draw: false);
        host.Step();
        world.Object.Add<StagedBrawl>();
    }

    /// <summary>To be called before each frame: steps the simulation at its own rate.</summary>
    public void Advance()
    {
        if (frames++ % 2 == 0)
            world.Step();
    }
}
