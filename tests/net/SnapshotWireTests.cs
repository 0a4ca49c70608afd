namespace Kelvo.Net.Tests;

public class SnapshotWireTests
{
    private const int Rounds = 8;

    [Fact]
    public void Every_field_of_every_record_survives_the_wire_in_full_and_as_a_difference()
    {
        var wire = new Wire();
        for (int round = 0; round < Rounds; round++)
        {
            var sent = Records.Filled<Snapshot>(round);
            sent.Tick = 5000 + round;
            Assert.Null(Records.Difference(sent, wire.Carry(Records.Copy(sent))));
        }

        Assert.Equal(5000 + Rounds - 1, wire.Link.Encoder.Acked);
    }

    [Fact]
    public void Every_field_of_the_other_messages_survives_the_wire()
    {
        for (int round = 0; round < Rounds; round++)
        {
            Survives<GameCommand>(round, (w, sent) => CommandCodec.Write(w, sent), r => CommandCodec.Read(ref r));
            Survives<RulesCommand>(round, (w, sent) => CommandCodec.Write(w, sent), r => CommandCodec.ReadRules(ref r));
            Survives<LobbyCmd>(round, LobbyCodec.Write, r => LobbyCodec.ReadCmd(ref r));
            Survives<PauseInfo>(round, LobbyCodec.Write, r => LobbyCodec.ReadPause(ref r));
            Survives<LobbyState>(round, LobbyCodec.Write, r => new LobbyState() is var into && LobbyCodec.Read(ref r, into) ? into : null);
            Survives<RulesView>(round, RulesCodec.Write, r => new RulesView() is var into && RulesCodec.Read(ref r, into) ? into : null);
            Survives<MatchStartInfo>(
                round, LobbyCodec.Write, r => new MatchStartInfo() is var into && LobbyCodec.Read(ref r, into) ? into : null);
        }

        static void Survives<T>(int round, Action<NetWriter, T> write, Func<NetReader, T?> read)
        {
            var sent = Records.Filled<T>(round);
            var w = new NetWriter(0);
            write(w, sent);
            Assert.Null(Records.Difference(sent, read(w.Reader())));
        }
    }

    [Fact]
    public void An_unchanged_world_costs_a_few_bytes_and_a_base_out_of_reach_a_full_snapshot()
    {
        var encoder = new SnapshotEncoder(new LinkGroup());
        var payload = new NetWriter(0);
        var world = Wire.World(100, entities: 50);
        Assert.Equal(0, encoder.Encode(world, payload));
        encoder.OnAck(100);

        world.Tick = 163;
        Assert.Equal(100, encoder.Encode(world, payload));
        Assert.Equal(15, payload.Length);

        world.Tick = 164;
        Assert.Equal(0, encoder.Encode(world, payload));
    }

    [Fact]
    public void A_client_that_acknowledges_nothing_is_soon_sent_only_two_snapshots_a_second_until_it_does_or_starts_over()
    {
        const int Second = SimTime.Rate;
        var wire = new Wire();
        Assert.Equal(NetConfig.RingTicks, Sent(from: 1000, NetConfig.RingTicks));
        Assert.Equal(2 * 10, Sent(from: 1000 + NetConfig.RingTicks, 10 * Second));

        wire.Carry(Wire.World(2000));
        Assert.Equal(Second, Sent(from: 2001, Second));
        Assert.Equal(2, Sent(from: 3000, Second));
        wire.Link.Reset();
        Assert.Equal(Second, Sent(from: 4000, Second));

        long Sent(int from, int count)
        {
            long before = wire.Link.SnapsSent;
            for (int tick = from; tick < from + count; tick++)
                wire.Link.Receive(Wire.World(tick));
            return wire.Link.SnapsSent - before;
        }
    }

    [Fact]
    public void Teammates_see_the_same_world_whichever_tick_each_has_acknowledged()
    {
        var group = new LinkGroup();
        Wire[] team = [new(group: group), new(group: group), new(group: group)];
        for (int tick = 1; tick <= Rounds; tick++)
        {
            // Two ticks in a row are alike, so a difference from the wrong one is empty.
            var sent = Records.Filled<Snapshot>(tick / 2);
            sent.Tick = 5000 + tick;
            sent.Team = Team.Radiant;
            foreach (var wire in team)
            {
                bool missesIt = wire == team[^1] && tick % 2 == 0;
                if (!missesIt)
                    Assert.Null(Records.Difference(sent, wire.Carry(Records.Copy(sent))));
            }
        }
    }

    [Fact]
    public void A_name_is_repeated_until_a_snapshot_that_carried_it_is_acknowledged()
    {
        var wire = new Wire();
        wire.Carry(Wire.World(1));
        wire.Link.Receive(Wire.World(2, npc: "newcomer"));
        wire.Down.Take();

        Assert.Equal("newcomer", wire.Carry(Wire.World(3, npc: "newcomer")).Entities[0].Npc);
        wire.Link.Receive(Wire.World(4, npc: "newcomer"));
        Assert.Equal(-1, wire.Down.Take().Single().AsSpan().IndexOf("newcomer"u8));
    }

    [Fact]
    public void Parts_come_together_in_any_order_and_the_oldest_unfinished_snapshot_gives_way()
    {
        var wire = new Wire();
        var firstParts = new List<byte[]>();
        for (int tick = 1; tick <= 7; tick++)
        {
            wire.Link.Receive(Wire.World(tick, entities: 100));
            firstParts = wire.Down.Take();
            wire.ToClient(firstParts.Skip(1).Reverse().Append(firstParts[1]));
        }

        Assert.Equal((0, 1), (wire.Client.Stats.Decoded, wire.Client.Stats.PartsDropped));
        wire.ToClient([firstParts[0]]);
        wire.Client.Prime();
        Assert.Equal((7, 100), (wire.Shown.Single().Tick, wire.Shown[0].Entities.Count));
    }

    [Fact]
    public void A_closed_link_keeps_the_first_events_and_their_names_for_its_opening()
    {
        var wire = new Wire(open: false);
        var first = Wire.World(1);
        first.Player = 7;
        first.Events.Add(new SimEvent { Kind = SimEventKind.Sound, Name = "horn" });
        wire.Link.Receive(first);
        Assert.Empty(wire.Down.Take());
        Assert.Equal(7, wire.Link.PlayerId);

        wire.Link.Open();
        var second = Wire.World(2);
        second.Events.Add(new SimEvent { Kind = SimEventKind.Sound, Name = "horn" });
        Assert.Equal(["horn", "horn"], wire.Carry(second).Events.Select(e => e.Name));
    }

    [Theory]
    [InlineData("01" + "0A00" + "00")] // a new row without its group
    [InlineData("02" + "0A010141" + "00010142" + "00")] // one key twice
    [InlineData("02" + "0A010141" + "01010142" + "00")] // keys that fall
    [InlineData("01" + "FEFFFFFFFFFFFFFFFF01" + "00" + "00")] // the largest key, as if it were in the base
    [InlineData("01" + "0A010541" + "00")] // a group that runs past the end
    [InlineData("FFFFFFFF0F")]
    public void A_forged_difference_is_refused(string hex)
    {
        byte[] bytes = Convert.FromHexString(hex);
        var r = new NetReader(bytes, 0, bytes.Length);
        var target = new DeltaFrame();
        target.Clear(1, groups: 1);
        Assert.False(DeltaTable.ApplyDiff(ref r, null, target));
    }

    [Fact]
    public void A_forged_name_id_does_not_grow_the_table()
    {
        var strings = new NetStrings();
        var w = new NetWriter(0);
        w.Var(2 * (NetStrings.MaxId + 1) + 1);
        w.Str("x");
        var r = w.Reader();

        Assert.Null(ReliableStrings.Read(ref r, strings));
        Assert.Equal((true, 1), (r.Failed, strings.Count));
    }
}
