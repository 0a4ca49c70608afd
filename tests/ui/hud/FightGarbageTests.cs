namespace Kelvo.Ui.Tests;

public sealed class FightGarbageTests : IDisposable
{
    private const float FrameTime = SimTime.Dt;
    private const int SecondsOfOneWave = 30;
    private const int MostSpans = 30;

    public void Dispose()
    {
        KelvoWarmup.Cancel();
        GameWorld.FixedSeed = 0;
    }

    // Nothing is drawn, which would take a software rasteriser minutes; the frame benchmark covers that part.
    [SkippableFact]
    public void A_fight_of_ten_heroes_with_its_waves_of_creeps_makes_no_garbage_once_it_is_under_way()
    {
        using var host = OffscreenHost.Open(1280, 720);
        Scenes.Clear();
        KelvoWarmup.Cancel();
        var match = new WatchedMatch(seed: 1, player: 0);
        match.SkipUntil(60);
        match.World.Manual = true;
        var rig = match.Show(KelvoQualityLevel.Low);
        MobileHud.Create(GameClient.Hero, rig);
        Assert.True(KelvoWarmup.BeginLoading([], ready: null));
        while (KelvoWarmup.Busy)
            host.Step(draw: false);
        match.World.Object.Add<StagedBrawl>();
        foreach (var line in GameClient.Players.SelectMany(player => TalkerDef.For(player.Npc)).SelectMany(rule => rule.Lines))
            KelvoSound.Preload(line.Sound);

        // First uses thin out. What comes with every frame, blow, death or wave would be in each span.
        GarbageOf(match.World, seconds: 60);
        List<long> spans = [];
        int newest = 0;
        while (spans.Count < MostSpans && !spans.Contains(0))
        {
            newest = ClientWorld.All.Max(entity => entity.Id);
            spans.Add(GarbageOf(match.World, SecondsOfOneWave));
        }

        bool spawned = ClientWorld.All.Exists(entity => entity.Id > newest);
        Scenes.Clear();

        Assert.True(spawned);
        Assert.True(spans.Contains(0), $"Bytes in each span: {string.Join(", ", spans)}. \"bench frame --worst 9\" names who makes them.");
    }

    private static long GarbageOf(GameWorld world, int seconds)
    {
        long garbage = 0;
        for (int frame = 0; frame < seconds * SimTime.Rate; frame++)
        {
            world.Step();
            long before = GC.GetAllocatedBytesForCurrentThread();
            FrameLoop.Run(FrameTime);
            garbage += GC.GetAllocatedBytesForCurrentThread() - before;
        }

        return garbage;
    }
}
