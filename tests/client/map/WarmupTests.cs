using System.Collections;

namespace Kelvo.Client.Tests;

public sealed class WarmupTests : IDisposable
{
    private int readyCalls;

    public void Dispose() => KelvoWarmup.Cancel();

    [Theory]
    [InlineData("ends", 1)]
    [InlineData("fails", 1)]
    [InlineData("hangs", 31)]
    public void The_match_is_released_once_whatever_becomes_of_the_work(string fate, int withinSeconds)
    {
        KelvoWarmup.Begin(Work(fate), () => readyCalls++);
        Assert.True(KelvoWarmup.Busy);

        Run(withinSeconds);

        Assert.Equal((1, false, 1f), (readyCalls, KelvoWarmup.Busy, KelvoWarmup.Progress));
    }

    [Fact]
    public void A_cancelled_warm_up_releases_nothing()
    {
        KelvoWarmup.Begin(Work("hangs"), () => readyCalls++);

        KelvoWarmup.Cancel();
        Run(31);

        Assert.Equal((0, false), (readyCalls, KelvoWarmup.Busy));
    }

    [Fact]
    public void A_hero_brings_its_own_summons_and_no_others()
    {
        GameData.Load();

        var units = KelvoWarmup.UnitsFor(["npc_kelvo_hero_skeleton_king"]);

        Assert.Contains("npc_kelvo_wraith_king_skeleton_warrior", units);
        Assert.Contains("npc_kelvo_courier", units);
        Assert.DoesNotContain("npc_kelvo_juggernaut_healing_ward", units);
    }

    private static void Run(int seconds)
    {
        for (int frame = 0; frame < seconds * 10; frame++)
            FrameLoop.Run(0.1f);
    }

    private static IEnumerator Work(string fate)
    {
        do
            yield return null;
        while (fate == "hangs");
        if (fate == "fails")
            throw new InvalidOperationException("A damaged model.");
    }
}
