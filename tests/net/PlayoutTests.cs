namespace Kelvo.Net.Tests;

public class PlayoutTests
{
    private const float Frame = 1f / 60;

    private readonly List<int> released = [];

    [Fact]
    public void Snapshots_leave_in_order_and_late_or_repeated_ones_never()
    {
        var playout = Pushed(PlayoutPolicy.Adaptive, 100, 102, 101, 102);
        Run(playout, frames: 12);
        playout.Push(new Snapshot { Tick = 101 });
        Run(playout, frames: 12);

        Assert.Equal([100, 101, 102], released);
        Assert.Equal(1, playout.Late);
    }

    [Fact]
    public void The_next_snapshot_takes_the_place_of_a_lost_one()
    {
        var playout = Pushed(PlayoutPolicy.Adaptive, 100, 102, 103);
        while (playout.PlayTick < 101)
            Run(playout, frames: 1);

        Assert.Equal([100, 102], released);
        Assert.Equal(1, playout.Skipped);
    }

    [Theory]
    [InlineData(Frame)]
    [InlineData(20)]
    public void After_a_stall_of_many_seconds_it_jumps_to_the_present_and_keeps_its_buffer(float frame)
    {
        var playout = Pushed(PlayoutPolicy.Adaptive, [.. Enumerable.Range(1, 600)]);
        Run(playout, frames: 1, frame);

        Assert.Equal((1, 600 - playout.BufferTicks), (playout.Jumps, released[^1]));
    }

    [Theory]
    [InlineData(PlayoutPolicy.Adaptive, Frame, 3)]
    [InlineData(PlayoutPolicy.Adaptive, 0.06f, 2)]
    [InlineData(PlayoutPolicy.Classic, 0.06f, 3)]
    public void Running_dry_grows_the_buffer_unless_the_frame_was_to_blame(PlayoutPolicy policy, float dt, int ticks)
    {
        var playout = Pushed(policy, 1);
        Run(playout, frames: 20, dt);

        Assert.Equal((1, ticks), (playout.Starved, playout.BufferTicks));
    }

    [Fact]
    public void The_buffer_makes_room_for_bursts_of_loss_and_gives_it_back()
    {
        var playout = new SnapshotPlayout(PlayoutPolicy.Adaptive);
        int tick = 0;
        Stream(seconds: 10, lost: () => tick % 30 < 3);
        int starved = playout.Starved;
        Stream(seconds: 10, lost: () => tick % 30 < 3);
        Assert.InRange(playout.Target, 4, 4.5);
        Assert.Equal(starved, playout.Starved);

        Stream(seconds: 30, lost: () => false);
        Assert.Equal(2, playout.Target);

        void Stream(int seconds, Func<bool> lost)
        {
            for (int end = tick + seconds * SimTime.Rate; ++tick < end; Run(playout, frames: 2))
            {
                if (!lost())
                    playout.Push(new Snapshot { Tick = tick });
            }

            tick--;
        }
    }

    private static SnapshotPlayout Pushed(PlayoutPolicy policy, params int[] ticks)
    {
        var playout = new SnapshotPlayout(policy);
        foreach (int tick in ticks)
            playout.Push(new Snapshot { Tick = tick });
        return playout;
    }

    private void Run(SnapshotPlayout playout, int frames, float dt = Frame)
    {
        for (int i = 0; i < frames; i++)
            playout.Update(dt, snapshot => released.Add(snapshot.Tick));
    }
}
