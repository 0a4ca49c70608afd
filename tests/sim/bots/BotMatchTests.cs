using System.Runtime.CompilerServices;

namespace Kelvo.Sim.Tests;

/// <summary>The first minutes of real ten-bot matches. Whole matches are the business of the "match" benchmark.</summary>
public sealed class BotMatchTests : SimTest
{
    public BotMatchTests() => MapData.Select(MapData.Default);

    [Fact]
    public void Bots_spread_over_their_lanes_learn_shop_and_farm_with_little_garbage()
    {
        using var match = new HeadlessMatch(seed: 5);
        match.Play(2);
        long allocated = GC.GetAllocatedBytesForCurrentThread();
        int firstStep = SimTime.Tick;
        match.Play(4);

        Assert.InRange((GC.GetAllocatedBytesForCurrentThread() - allocated) / (SimTime.Tick - firstStep), 0, 2048);
        Assert.Equal(10, match.Bots.Select(bot => bot.Hero.Def).Distinct().Count());
        Assert.InRange(match.Bots.Count(bot => bot.Team.NearestLane(bot.Hero.Position, out _) == bot.Lane), 7, 10);
        Assert.All(match.Bots, bot => Assert.Contains(bot.Hero.Items.Bag, item => item is not null));
        Assert.All(match.Bots, bot => Assert.InRange(bot.Hero.SkillPoints, 0, 1));
        Assert.InRange(match.Bots.Where(bot => bot.Core).Average(bot => bot.Hero.LastHits), 6, 40);
    }

    [Fact]
    public void A_seed_plays_the_same_match_again_in_one_process()
    {
        uint[] checksums = [.. ((int[])[1, 2, 1]).Select(seed =>
        {
            using var match = new HeadlessMatch(seed, BotDifficulty.Medium);
            match.Play(1.5f);
            return match.Checksum;
        })];

        Assert.Equal(checksums[0], checksums[2]);
        Assert.NotEqual(checksums[0], checksums[1]);
    }

    [Fact]
    public void Nothing_keeps_the_units_of_an_earlier_match_alive()
    {
        var units = PlayAndLeave();
        using var next = new HeadlessMatch(seed: 2);
        next.Play(-1);

        GC.Collect();

        Assert.Empty(units.Select(unit => unit.Target).OfType<Unit>().Select(unit => unit.Def.Name));
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private static List<WeakReference> PlayAndLeave()
    {
        using var match = new HeadlessMatch(seed: 1);
        match.Play(2.2f);
        Assert.Contains(Unit.All, unit => unit.Find<FlagbearerAura>() is not null);
        return Unit.All.ConvertAll(unit => new WeakReference(unit));
    }
}
