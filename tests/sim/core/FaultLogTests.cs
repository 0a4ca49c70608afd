namespace Kelvo.Sim.Tests;

public sealed class FaultLogTests : SimTest
{
    [Fact]
    public void A_failure_in_every_step_hides_no_other()
    {
        ExpectErrors();
        for (int step = 0; step < 3 * SimLoop.MaxLoggedFailures; step++)
            SimLoop.Guard("noisy", () => throw new InvalidOperationException("old"));
        SimLoop.Guard("quiet", () => throw new InvalidOperationException("new"));

        Assert.Equal(SimLoop.MaxLoggedFailures, Errors.Count(error => error.Contains("old")));
        Assert.Contains("new", Errors[^1]);
    }
}
