namespace Kelvo.Net.Tests;

/// <summary>A real match of ten bots, watched through one of them over the protocol.</summary>
public sealed class BadNetworkTests : SimTest
{
    private const int WorstLevel = 3;

    private readonly Dictionary<int, Snapshot> published = [];

    public BadNetworkTests()
    {
        UseRealMap();
        MatchHost.Start(new MatchConfig { Lineup = BotLineup.Pick([], HeroPool.Ported(), new Random(1).Next), PreGame = 0 });
    }

    [Fact]
    public void Five_minutes_of_the_worst_network_show_what_was_published_and_every_event_once()
    {
        var (serverEnd, clientEnd) = LoopbackPipe.Pair(LoopbackProfile.FromSetting(WorstLevel)!);
        var link = new NetLink(serverEnd, new LinkGroup(), 1);
        var client = new ClientPipeline(clientEnd);
        serverEnd.OnReceive = (_, data, offset, length) => link.OnPacket(data, offset, length);
        clientEnd.OnReceive = client.OnPacket;
        var sent = new StreamBundle();
        var shown = new StreamBundle();
        client.Output = snapshot =>
        {
            MoveEvents(snapshot, shown);
            published.Remove(snapshot.Tick, out var original);
            Assert.Null(Records.Difference(original, snapshot));
            Snapshot.Return(snapshot);
        };
        MatchServer.Rebind(MatchServer.Players[0], new Witness(link, copy => Remember(copy, sent)));

        const int Steps = 5 * 60 * SimTime.Rate;
        for (int step = 0; step < Steps; step++)
        {
            Step();
            serverEnd.Poll(step * SimTime.Dt);
            clientEnd.Poll(step * SimTime.Dt);
            client.Update(SimTime.Dt);
            client.Flush();
        }

        // What the last second brought is still on its way.
        Assert.InRange(sent.Sim.Count - shown.Sim.Count, 0, sent.Sim.Count / 50);
        Assert.Equal(sent.Sim.Take(shown.Sim.Count).Select(e => e with { OnlyFor = 0, Witness = Team.None }), shown.Sim);
        Assert.Equal(sent.Game.Take(shown.Game.Count), shown.Game);
        Assert.Equal(sent.Deleted.Take(shown.Deleted.Count), shown.Deleted);
        Assert.True(shown.Sim.Count > 1000 && shown.Game.Count > 0 && shown.Deleted.Count > 100);
        Assert.InRange(client.Stats.Released, Steps / 2, Steps - 1);
    }

    [Fact]
    public void The_wire_makes_no_garbage_once_a_match_is_under_way()
    {
        var (serverEnd, clientEnd) = LoopbackPipe.Pair(LoopbackProfile.FromSetting(1)!);
        var link = new NetLink(serverEnd, new LinkGroup(), 1);
        var client = new ClientPipeline(clientEnd);
        serverEnd.OnReceive = (_, data, offset, length) => link.OnPacket(data, offset, length);
        clientEnd.OnReceive = client.OnPacket;
        var held = new Held();
        MatchServer.Rebind(MatchServer.Players[0], held);
        int framesWithGarbage = 0;
        for (int step = 0; step < 90 * SimTime.Rate; step++)
        {
            Step();
            long before = GC.GetAllocatedBytesForCurrentThread();
            link.Receive(held.Snapshot!);
            serverEnd.Poll(SimTime.Now);
            clientEnd.Poll(SimTime.Now);
            client.Update(SimTime.Dt);
            client.Flush();
            if (step > 60 * SimTime.Rate && GC.GetAllocatedBytesForCurrentThread() > before)
                framesWithGarbage++;
        }

        // A name that is heard for the first time is a new string.
        Assert.InRange(framesWithGarbage, 0, 45);
    }

    [Fact]
    public void A_million_damaged_packets_at_each_end_raise_nothing_and_leave_nothing()
    {
        var wire = new Wire();
        var (down, up) = Record(wire);
        var vandal = new Vandal();
        var link = new NetLink(wire.Down, new LinkGroup(), 1);
        var client = NewClient();
        long settled = 0;
        int decoded = 0;
        for (int i = 0; i < 1_000_000; i++)
        {
            if (i == 100_000)
                settled = GC.GetTotalMemory(forceFullCollection: true);

            // A forged tick far ahead would make the client refuse all the rest unread.
            if (i % down.Count == 0 || client.Decoder.LastComplete > MatchServer.Tick)
            {
                decoded += client.Stats.Decoded;
                client.Playout.Clear();
                client = NewClient();
            }

            byte[] intact = down[i % down.Count];
            byte[] toClient = vandal.Damaged(intact);
            client.OnPacket(NetChannel.Unreliable, toClient, 0, toClient.Length);

            // In some rounds the real packets arrive too, so that damaged differences find their bases.
            if (i / down.Count % 20 == 0)
                client.OnPacket(NetChannel.Unreliable, intact, 0, intact.Length);
            client.Update(SimTime.Dt);
            byte[] toServer = vandal.Damaged(up[i % up.Count]);
            link.OnPacket(toServer, 0, toServer.Length);
        }

        Assert.True(decoded > 1000 && link.BadPackets > 1000 && link.CmdsReceived > 0, $"{decoded} decoded, {link.BadPackets} bad");
        Assert.InRange(GC.GetTotalMemory(forceFullCollection: true) - settled, long.MinValue, 32 << 20);

        ClientPipeline NewClient() => new(wire.Up);
    }

    private static void MoveEvents(Snapshot from, StreamBundle to)
    {
        to.AddFrom(from);
        from.Events.Clear();
        from.GameEvents.Clear();
        from.Deleted.Clear();
    }

    /// <summary>A few dozen real packets of each direction, from a first full snapshot on.</summary>
    private (List<byte[]> Down, List<byte[]> Up) Record(Wire wire)
    {
        List<byte[]> down = [];
        List<byte[]> up = [];
        Run(20);
        MatchServer.Rebind(MatchServer.Players[0], wire.Link);
        while (down.Count < 40)
        {
            Step();
            wire.Client.Submit(GameCommand.CastAt(1, At(100, 200), target: 5, Vector3.One));
            wire.Client.Submit(GameCommand.Buy("item_tango"));
            var sent = wire.Down.Take();
            wire.ToClient(sent);
            wire.Client.Flush();
            var answered = wire.Up.Take();
            wire.ToServer(answered);
            down.AddRange(sent);
            up.AddRange(answered);
        }

        return (down, up);
    }

    private void Remember(Snapshot copy, StreamBundle events)
    {
        MoveEvents(copy, events);
        copy.Entities.Sort((a, b) => a.Id.CompareTo(b.Id));
        List<FowViewer> viewers = [.. copy.Viewers.OrderBy(viewer => viewer.Id)];
        copy.Viewers.Clear();
        copy.Viewers.AddRange(viewers);
        published[copy.Tick] = copy;
        published.Remove(copy.Tick - NetConfig.RingTicks);
    }

    private sealed class Held : IClientLink
    {
        public Snapshot? Snapshot { get; private set; }

        public void Receive(Snapshot snapshot) => Snapshot = snapshot;

        public void Feedback(GameCommand command, CommandResult result)
        {
        }
    }

    private sealed class Witness(NetLink link, Action<Snapshot> see) : IClientLink
    {
        public void Receive(Snapshot snapshot)
        {
            see(Records.Copy(snapshot));
            link.Receive(snapshot);
        }

        public void Feedback(GameCommand command, CommandResult result) => link.Feedback(command, result);
    }
}
