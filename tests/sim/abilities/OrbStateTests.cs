namespace Kelvo.Sim.Tests;

public class OrbStateTests
{
    [Theory]
    [InlineData("Q", "Q", new[] { 0 }, null)]
    [InlineData("EWQ", "EWQ", new[] { 0, 1, 2 }, "invoker_deafening_blast")]
    [InlineData("QWEw", "WEW", new[] { 1, 2, 0 }, "invoker_alacrity")]
    [InlineData("WWWWWWWWWWWWWWQEE", "QEE", new[] { 2, 0, 1 }, "invoker_forge_spirit")]
    public void Presses_queue_up_to_three_orbs_that_keep_their_attachments(string presses, string orbs, int[] attachments, string? spell)
    {
        int state = presses.Aggregate(0, InvokerInvoke.WithOrb);
        var places = Enumerable.Range(0, InvokerInvoke.OrbCount(state)).ToList();

        Assert.Equal(orbs, string.Concat(places.Select(i => InvokerInvoke.OrbAt(state, i))));
        Assert.Equal(attachments, places.Select(i => InvokerInvoke.OrbAttachSlot(state, i)));
        Assert.Equal((presses.Length % 16, spell), (InvokerInvoke.OrbPresses(state), InvokerInvoke.SpellFor(orbs)));
    }
}
