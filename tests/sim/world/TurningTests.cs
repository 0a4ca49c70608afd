namespace Kelvo.Sim.Tests;

public sealed class TurningTests
{
    [Theory]
    [InlineData(0.1f, 0, 180)]
    [InlineData(0.45f, 359, 1)]
    [InlineData(0.6f, 10, 250)]
    [InlineData(5, 200, 30)]
    public void A_turn_takes_the_short_way_and_lands_exactly(float rate, float yaw, float ideal)
    {
        var turning = KelvoTurn.For(rate);
        float speed = 0;
        for (int step = 0; step < 45 && yaw != ideal; step++)
        {
            float before = MathF.Abs(KelvoTurn.AngleDiff(ideal, yaw));
            KelvoTurn.Step(ref yaw, ref speed, ideal, turning, SimTime.Dt);
            Assert.InRange(before - MathF.Abs(KelvoTurn.AngleDiff(ideal, yaw)), 0, turning.MaxSpeed * SimTime.Dt + 0.001f);
            Assert.InRange(yaw, 0, 359.9999f);
        }

        Assert.Equal((ideal, 0), (yaw, speed));
    }
}
