namespace Kelvo.Sim.Tests;

public sealed class WorldResetTests : SimTest
{
    [Fact]
    public void A_new_world_resets_every_static_whatever_it_held()
    {
        var first = Statics.Describe();
        Scenes.Clear(includeKept: true);
        FrameLoop.FlushDestroyed();
        var repairs = Statics.Spoil();
        try
        {
            NewWorld();
            AssertAsIn(first);
        }
        finally
        {
            repairs.ForEach(repair => repair());
        }
    }

    [Fact]
    public void A_busy_match_leaves_no_state_and_no_listener_behind()
    {
        var first = Statics.Describe();
        MapData.Select(MapData.Default);
        using (var match = new HeadlessMatch(seed: 5))
        {
            foreach (var bot in match.Bots)
            {
                bot.Hero.AddXp(KelvoRules.XpTable[^1], forced: true);
                bot.Hero.RefundGold(20_000);
            }
            match.Play(1);
        }

        NewWorld();
        AssertAsIn(first);
    }

    private static void AssertAsIn(Dictionary<string, string> first)
    {
        string[] changed =
            [.. Statics.Describe().Where(now => now.Value != first[now.Key]).Select(now => $"{now.Key}: {first[now.Key]} -> {now.Value}")];
        Assert.True(
            changed.Length == 0,
            "Reset these in a [ClearAtWorldStart] method, or mark them [SurvivesWorld]; listeners join in a [SubscribeOnce] method:\n"
            + string.Join('\n', changed));
    }
}
