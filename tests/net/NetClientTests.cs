using System.Net;
using System.Net.Sockets;
using LiteNetLib;
using LiteNetLib.Layers;

namespace Kelvo.Net.Tests;

/// <summary>The client's connection over real datagrams, against a server that only does what a test tells it.</summary>
public sealed class NetClientTests : IDisposable
{
    private const double PatienceSeconds = 60;

    private readonly EventBasedNetListener listener = new();
    private readonly Parrot parrot = new();
    private readonly NetManager server;
    private readonly UdpRelay relay;
    private readonly NetClient client = new();
    private readonly NetWriter w = new(0);
    private NetPeer? member;

    public NetClientTests()
    {
        server = NetLibrary.NewManager(listener, parrot);
        server.AutoRecycle = true;
        server.Start(IPAddress.Loopback, IPAddress.IPv6Loopback, 0);
        relay = new UdpRelay(server.LocalPort);
    }

    public void Dispose()
    {
        client.Stop();
        server.Stop();
        relay.Dispose();
    }

    [Theory]
    [InlineData("", NetRejectReason.Bad, "Отказ")]
    [InlineData("0305", NetRejectReason.Bad, "Отказ")]
    [InlineData("03024E6F", NetRejectReason.Full, "No")]
    public void A_refusal_is_told_in_the_servers_words_and_stays(string data, NetRejectReason reason, string text)
    {
        listener.ConnectionRequestEvent += request => request.Reject(Convert.FromHexString(data));
        Connect();
        client.Stop();

        Assert.Equal((NetClientState.Rejected, reason, text), (client.State, client.RejectReason, client.RejectText));
    }

    [Fact]
    public void A_disconnection_by_the_server_is_told_by_its_reason()
    {
        WelcomeEverybody();
        Connect();
        Assert.Equal((NetClientState.Connected, 42ul), (client.State, client.Welcome.Token));

        member!.Disconnect([LeaveReason.Kicked]);
        Until(() => client.State == NetClientState.Lost);
        Assert.Equal("Хозяин исключил из лобби", client.RejectText);
    }

    [Fact]
    public void A_name_that_is_slow_to_be_found_holds_nothing_up()
    {
        WelcomeEverybody();
        string[] names = ["other.example", "home.example", "nowhere.example"];
        var answers = names.ToDictionary(name => name, _ => new TaskCompletionSource<IPAddress[]>());
        var named = new NetClient { Resolve = name => answers[name].Task.GetAwaiter().GetResult() };
        void Reach(NetClientState state) => Until(() =>
        {
            named.Poll();
            return named.State == state;
        });

        named.Connect("other.example", relay.Port, "", "A");
        named.Disconnect();
        Assert.Equal(NetClientState.Idle, named.State);
        named.Connect("home.example", relay.Port, "", "A");
        Assert.Equal(NetClientState.Connecting, named.State);
        answers["other.example"].SetException(new SocketException());
        answers["home.example"].SetResult([IPAddress.Loopback]);
        Reach(NetClientState.Connected);

        // On the way back the name service is silent, but the address is known.
        var silent = answers["home.example"] = new TaskCompletionSource<IPAddress[]>();
        named.Connect("home.example", relay.Port, "", "A");
        Reach(NetClientState.Connected);
        silent.SetCanceled();

        answers["nowhere.example"].SetException(new SocketException());
        named.Connect("nowhere.example", relay.Port, "", "A");
        Reach(NetClientState.Lost);
        Assert.Equal("Адрес сервера не найден", named.RejectText);
    }

    [Fact]
    public void Where_nobody_answers_at_a_names_first_address_the_next_is_tried()
    {
        WelcomeEverybody();
        client.Resolve = _ => [IPAddress.IPv6Loopback, IPAddress.Loopback];
        client.Connect("home.example", relay.Port, "", "A");
        Until(() => client.State != NetClientState.Connecting);
        Assert.Equal(NetClientState.Connected, client.State);
    }

    [Fact]
    public void A_server_that_has_moved_is_found_on_the_way_back()
    {
        const int PollsPerAttempt = 300;
        WelcomeEverybody();
        int asked = 0;
        int polls = 0;
        var named = new NetClient
        {
            Resolve = _ =>
            {
                Thread.Sleep(50);
                return [asked++ == 0 ? IPAddress.IPv6Loopback : IPAddress.Loopback];
            },
        };
        Until(() =>
        {
            if (polls++ % PollsPerAttempt == 0)
                named.Connect("home.example", relay.Port, "", "A");
            named.Poll();
            return named.State == NetClientState.Connected;
        });
        named.Stop();
    }

    [Fact]
    public void A_connection_that_is_already_up_is_measured_as_often_as_the_diagnostics_ask()
    {
        WelcomeEverybody();
        Connect();
        int usual = NetClient.PingIntervalMs;
        NetClient.PingIntervalMs = 100;
        double asked = Clock.Seconds;
        Until(() => client.RttMs.Total >= 10);
        NetClient.PingIntervalMs = usual;

        Assert.InRange(Clock.Seconds - asked, 0, 5);
    }

    [Theory]
    [InlineData(70000)]
    [InlineData(-1)]
    public void A_port_that_cannot_be_is_a_failure_to_connect(int port)
    {
        client.Connect("127.0.0.1", port, "", "A");
        Assert.Equal(NetClientState.Lost, client.State);
    }

    [Fact]
    public void A_million_forged_datagrams_raise_nothing_and_fill_neither_memory_nor_log()
    {
        const int Batch = 100;
        List<byte[]> real = [];
        WelcomeEverybody();
        relay.Eavesdrop = datagram => real.Add(datagram[..^Seal.Size]);
        Connect();
        SendSomeWorlds();
        relay.Eavesdrop = null;

        int lines = 0;
        void Count(LogLevel level, string line) => Interlocked.Increment(ref lines);
        Log.Written += Count;
        var vandal = new Vandal();
        long settled = 0;
        long reached = 0;
        for (int i = 0; i < 1_000_000; i++)
        {
            if (i == 100_000)
                settled = GC.GetTotalMemory(forceFullCollection: true);
            relay.Forge([.. vandal.Damaged(real[i % real.Count]), .. BitConverter.GetBytes(parrot.Mark)]);
            if (i % Batch != 0)
                continue;

            Pump();
            client.Pipeline!.Update(1);
            if (client.State == NetClientState.Connected)
                continue;

            // A forged datagram can end the connection.
            reached += client.Pipeline.Stats.PacketsIn;
            Connect();
        }

        Log.Written -= Count;
        Assert.InRange(reached + client.Pipeline!.Stats.PacketsIn, 10_000, long.MaxValue);
        Assert.InRange(lines, 0, 30);
        Assert.InRange(GC.GetTotalMemory(forceFullCollection: true) - settled, long.MinValue, 32 << 20);
    }

    [Fact]
    public void A_datagram_without_the_connections_mark_changes_nothing()
    {
        byte[] peerNotFound = [15, 1];
        byte[] otherSeal = [Seal.Telling, .. new byte[Seal.Size]];
        WelcomeEverybody();
        Connect();
        foreach (byte[] forged in new[] { peerNotFound, otherSeal })
        {
            relay.Forge(forged);
            relay.Forge([.. forged, .. new byte[Seal.Size]]);
        }

        SendSomeWorlds();
        Assert.Equal(NetClientState.Connected, client.State);
        relay.Forge([.. peerNotFound, .. BitConverter.GetBytes(parrot.Mark)]);
        Until(() => client.State == NetClientState.Lost);
    }

    private void WelcomeEverybody()
    {
        listener.ConnectionRequestEvent += request => request.Accept();
        listener.PeerConnectedEvent += peer =>
        {
            member = peer;
            w.Reset();
            NetHandshake.WriteWelcome(w, new NetWelcome(MemberId: 1, Token: 42, Phase: 0, SnapshotEvery: 1));
            new UdpPipe(peer).Send(NetChannel.Reliable, w);
        };
    }

    /// <summary>Snapshots in one part and in several, with event streams that fit a datagram and that do not.</summary>
    private void SendSomeWorlds()
    {
        var link = new NetLink(new UdpPipe(member), new LinkGroup(), 1);
        for (int tick = 1; tick <= 10; tick++)
        {
            var world = Wire.World(tick, entities: 5 * tick);
            world.Events.AddRange(Enumerable.Repeat(Records.Filled<SimEvent>(tick), 4 * tick));
            link.Receive(world);
            Until(() => client.Pipeline!.Stats.Streams == tick);
        }
    }

    private void Connect()
    {
        client.Pipeline = new ClientPipeline(client.Pipe);
        client.Connect("127.0.0.1", relay.Port, "ABCD", "A");
        Until(() => client.State != NetClientState.Connecting);
    }

    private void Pump()
    {
        relay.Pump();
        server.PollEvents();
        client.Poll();
    }

    private void Until(Func<bool> condition)
    {
        for (double end = Clock.Seconds + PatienceSeconds; !condition(); Thread.Sleep(1))
        {
            Assert.True(Clock.Seconds < end, "The condition never came true.");
            Pump();
        }
    }

    /// <summary>Marks its datagrams as the client marked its last, and asks for no seal.</summary>
    private sealed class Parrot() : PacketLayerBase(Seal.Size)
    {
        public ulong Mark { get; private set; }

        public override void ProcessInboundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int length)
        {
            Mark = Seal.Take(data, ref length);
            Seal.Take(data, ref length);
        }

        public override void ProcessOutBoundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int offset, ref int length) =>
            Seal.Put(Mark, data, offset, ref length);
    }
}
