using System.Collections;

namespace Kelvo.Platform.Tests;

public sealed class RoutineTests : PlatformTest
{
    private readonly List<string> steps = [];
    private readonly Owner owner = new SceneObject("owner").Add<Owner>();

    [Fact]
    public void A_nested_routine_runs_to_its_end_before_the_outer_one_goes_on()
    {
        var routine = Routines.Start(owner, Outer(null));
        Assert.Equal(["inner began"], steps);

        RunFrames();

        Assert.Equal(["inner began", "inner cleaned up", "outer went on"], steps);
        Assert.False(routine.IsRunning);
    }

    [Fact]
    public void Only_the_scaled_wait_stands_still_with_the_game()
    {
        Time.Scale = 0f;
        var scaled = Routines.Start(owner, Outer(new WaitSeconds(0.25f)));
        var real = Routines.Start(owner, Outer(new WaitRealSeconds(0.25f)));

        RunFrames(2);
        Assert.True(real.IsRunning);
        RunFrames();
        Assert.False(real.IsRunning);
        Assert.True(scaled.IsRunning);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_routine_that_is_ended_early_cleans_up_and_goes_no_further(bool byHandle)
    {
        var routine = Routines.Start(owner, Outer(null));
        if (byHandle)
            routine.Stop();
        else
            owner.Object.Destroy();

        RunFrames(2);

        Assert.Equal(["inner began", "inner cleaned up"], steps);
    }

    private IEnumerator Outer(object? wait)
    {
        yield return Inner(wait);
        steps.Add("outer went on");
    }

    private IEnumerator Inner(object? wait)
    {
        try
        {
            steps.Add("inner began");
            yield return wait;
        }
        finally
        {
            steps.Add("inner cleaned up");
        }
    }

    private sealed class Owner : Component;
}
