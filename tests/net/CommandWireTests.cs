namespace Kelvo.Net.Tests;

public sealed class CommandWireTests : SimTest, IDisposable
{
    private readonly Wire wire = new();
    private double now = 100;

    public CommandWireTests() => NetTime.Source = () => now;

    private long Submitted => wire.Link.CmdsReceived - wire.Link.CmdsDropped - wire.Link.BadPackets;

    void IDisposable.Dispose()
    {
        NetTime.Source = null;
        Dispose();
    }

    [Fact]
    public void A_copy_stands_in_for_a_late_command_which_then_counts_once()
    {
        wire.Client.Submit(GameCommand.Stop());
        wire.Client.Flush();
        var late = wire.Up.Take();
        for (int frame = 0; frame < 10; frame++)
        {
            now += 0.04;
            wire.Client.Flush();
        }

        var copies = wire.Up.Take();
        Assert.Equal(3, copies.Count);
        wire.ToServer([.. copies, .. late]);
        Assert.Equal((1, 1, 3), (Submitted, wire.Link.CmdsByCopy, wire.Link.CmdsDuplicate));
    }

    [Fact]
    public void A_copy_never_leaves_a_gap()
    {
        wire.ToServer([Batch(NetMsg.CmdsRe, first: 2, GameCommand.Stop())]);
        Assert.Equal((0, 1), (wire.Link.CmdAck, wire.Link.CmdsGapped));
    }

    [Fact]
    public void Directions_of_one_frame_leave_as_one_and_a_long_queue_in_several_packets()
    {
        wire.Client.Submit(GameCommand.MoveDir(Vector3.UnitX));
        wire.Client.Submit(GameCommand.MoveDir(Vector3.UnitZ));
        for (int i = 0; i < 69; i++)
            wire.Client.Submit(GameCommand.Stop());
        wire.Client.Flush();
        var packets = wire.Up.Take();
        wire.ToServer(packets);

        Assert.Equal((3, 70, 70), (packets.Count, wire.Client.LastSubmitSeq, wire.Link.CmdAck));
    }

    [Theory]
    [InlineData(CommandType.MoveDir, 150)]
    [InlineData(CommandType.Pause, 4)]
    [InlineData(CommandType.Stop, 60)]
    public void A_flood_is_acknowledged_and_dropped_beyond_its_burst(CommandType type, int burst)
    {
        for (int seq = 1; seq <= 200; seq++)
            wire.ToServer([Batch(NetMsg.Cmds, seq, new GameCommand { Type = type })]);
        Assert.Equal((200, burst), (wire.Link.CmdAck, Submitted));
    }

    [Fact]
    public void An_invalid_command_is_recorded_and_its_neighbours_pass()
    {
        var forged = GameCommand.MoveTo(new Vector3(float.NaN, 0, 0));
        wire.ToServer([Batch(NetMsg.Cmds, 1, GameCommand.Stop(), forged, GameCommand.Stop())]);

        Assert.Equal((3, 2, SecurityEvent.BadCommand), (wire.Link.CmdAck, Submitted, wire.Link.LastBad));
        Assert.Equal(forged, wire.Link.LastBadCommand);
    }

    [Fact]
    public void The_answer_to_a_refused_item_keeps_its_reason()
    {
        var answers = new List<(GameCommand, CommandResult)>();
        wire.Client.FeedbackOut = (command, result) => answers.Add((command, result));
        var refused = GameCommand.UseItem(2) with { S = "kelvo_hud_error_target_has_disable_help" };
        wire.Link.Feedback(refused, CommandResult.Silenced);
        wire.ToClient();

        Assert.Equal([(refused, CommandResult.Silenced)], answers);
    }

    private static byte[] Batch(NetMsg message, int first, params GameCommand[] commands)
    {
        var w = new NetWriter(0).Begin(message);
        w.Var(first);
        w.U8(commands.Length);
        foreach (var command in commands)
            CommandCodec.Write(w, command);
        return w.Written.ToArray();
    }
}
