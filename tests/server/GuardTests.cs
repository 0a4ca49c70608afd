using System.Collections.Concurrent;
using System.Net;
using LiteNetLib;
using LiteNetLib.Layers;

namespace Kelvo.Server.Tests;

public class GuardTests : ScratchTest
{
    private const byte Fragment = NetGuardLayer.FragmentFlag | NetGuardLayer.PropChanneled;
    private const byte Merged = NetGuardLayer.PropMerged;
    private const ulong Mark = 1;

    private static readonly IPAddress Stranger = IPAddress.Parse("192.0.2.1");

    private readonly NetGuardLayer guard = new();

    [Theory]
    [InlineData(10, 800, 400)]
    [InlineData(1024, 128, 64)]
    public void A_flood_is_cut_to_its_rate(int size, int burst, int perSecond)
    {
        byte[] datagram = new byte[size];

        Assert.Equal(burst, Enumerable.Range(0, 1000).Count(_ => Passes(datagram)));
        Skip(1);
        Assert.Equal(perSecond, Enumerable.Range(0, 1000).Count(_ => Passes(datagram)));
        Assert.True(Passes(datagram, IPAddress.Parse("192.0.2.2")));
        Assert.Equal(2000 - burst - perSecond, guard.Dropped);
    }

    [Theory]
    [InlineData(true, new byte[] { Fragment, 0, 0, 0, 0, 0, 0, 0, 64, 0 })]
    [InlineData(false, new byte[] { Fragment, 0, 0, 0, 0, 0, 0, 0, 65, 0 })]
    [InlineData(false, new byte[] { Fragment, 0, 0, 0, 0, 0, 0, 0, 0, 0 })]
    [InlineData(false, new byte[] { Fragment, 0, 0, 0, 0, 0, 0, 0, 1 })]
    [InlineData(true, new byte[] { Merged, 1, 0, 0, 2, 0, 0, 7 })]
    [InlineData(false, new byte[] { Merged, 1, 0, 0, 1, 0, Merged })]
    [InlineData(false, new byte[] { Merged, 5, 0, 0 })]
    [InlineData(false, new byte[] { Merged, 10, 0, Fragment, 0, 0, 0, 0, 0, 0, 0, 0, 1 })]
    public void Fragments_and_merged_packets_are_checked(bool passes, byte[] datagram) => Assert.Equal(passes, Passes(datagram));

    [Fact]
    public void Only_who_receives_what_is_sent_to_an_address_can_speak_for_it()
    {
        byte[] request = [.. Enumerable.Range(0, 1 + Seal.TellingBytes).Select(number => (byte)number)];
        byte[] mark = request[^Seal.Size..];
        var home = new IPEndPoint(Stranger, 1000);
        List<byte[]> answers = [];
        guard.Send = (message, to) => answers.Add(Sent([NetGuardLayer.PropUnconnected, .. message], to));

        Assert.False(Arrives(request, home));
        byte[] answer = Assert.Single(answers);
        Assert.Equal((Seal.Telling, Seal.TellingBytes), (answer[0], answer.Length));
        Assert.Equal(mark, answer[^Seal.Size..]);

        // As from another server, in whose name somebody has asked.
        Assert.False(Arrives(answer, new IPEndPoint(Stranger, NetConfig.DefaultPort)));
        Assert.Single(answers);

        byte[] sealedOne = [7, .. answer[1..]];
        Assert.True(Arrives(sealedOne, home) && Arrives(sealedOne, new IPEndPoint(Stranger.MapToIPv6(), 1000)));
        Assert.Equal([7, .. mark], Sent([7], home));
        Assert.False(Arrives(sealedOne, new IPEndPoint(Stranger, 1001)));
        Assert.False(Arrives(sealedOne, new IPEndPoint(IPAddress.Parse("192.0.2.2"), 1000)));
        sealedOne[^1]++;
        Assert.False(Arrives(sealedOne, home));
    }

    [Fact]
    public void The_mark_of_a_member_survives_any_number_of_strangers_until_it_leaves()
    {
        byte[] mark = BitConverter.GetBytes(Mark);
        var member = new IPEndPoint(Stranger, 1000);
        void Crowd()
        {
            for (int port = 2000; port <= 2000 + NetGuardLayer.MaxStrangers; port++)
                Assert.True(Passes([7], port: port));
        }

        Assert.True(Passes([7]));
        guard.Keep(member);
        Crowd();
        Assert.Equal([7, .. mark], Sent([7], member));

        guard.Release(member);
        Assert.Equal([7, .. mark], Sent([7], member));
        Crowd();
        Assert.NotEqual([7, .. mark], Sent([7], member));
    }

    [Fact]
    public void A_client_from_before_the_seals_learns_at_once_that_it_is_outdated()
    {
        var server = new NetServer("ABCD");
        server.Start(0);
        DisconnectReason? told = null;
        var listener = new EventBasedNetListener();
        listener.PeerDisconnectedEvent += (_, info) => told = info.Reason;
        var client = NetLibrary.NewManager(listener);
        client.Start();
        client.Connect(new IPEndPoint(IPAddress.Loopback, server.Port), "");
        for (double end = Clock.Seconds + 30; told is null && Clock.Seconds < end; Thread.Sleep(10))
        {
            server.Poll();
            client.PollEvents();
        }

        client.Stop();
        server.Stop();
        Assert.Equal(DisconnectReason.InvalidProtocol, told);
    }

    [Fact]
    public void Eight_wrong_codes_ban_an_address_but_never_this_machine()
    {
        var server = new NetServer("ABCD");
        for (int attempt = 1; attempt <= 8; attempt++)
        {
            Assert.Equal(0, server.BannedCount);
            server.CodeFailed(Stranger);
            server.CodeFailed(IPAddress.Loopback);
        }

        Assert.Equal((1, 1L), (server.BannedCount, SecurityLog.Count(SecurityEvent.AddressBan)));
    }

    [Fact]
    public void The_library_lays_out_its_datagrams_as_the_guard_believes()
    {
        var tap = new Tap();
        var listener = new EventBasedNetListener();
        listener.ConnectionRequestEvent += request => request.Accept();
        var server = NetLibrary.NewManager(listener, tap);
        var client = NetLibrary.NewManager(new EventBasedNetListener());
        server.Start(IPAddress.Loopback, IPAddress.IPv6Loopback, 0);
        client.Start();
        var pipe = new UdpPipe(client.Connect(new IPEndPoint(IPAddress.Loopback, server.LocalPort), ""));

        byte[] Await(Func<byte[], bool> wanted, Action? send = null)
        {
            for (double end = Clock.Seconds + 30; !tap.Seen.Any(wanted) && Clock.Seconds < end; Thread.Sleep(20))
            {
                server.PollEvents();
                if (pipe.Connected)
                    send?.Invoke();
            }
            return tap.Seen.First(wanted);
        }

        byte[] fragment = Await(datagram => datagram[0] == Fragment, () => pipe.Send(NetChannel.Reliable, new byte[3000], 0, 3000));
        byte[] merged = Await(datagram => datagram is [Merged, 3, 0, 0, 7, 7, ..], () =>
        {
            pipe.Send(NetChannel.Unreliable, [7, 7], 0, 2);
            pipe.Send(NetChannel.Unreliable, [7, 7], 0, 2);
        });
        client.Stop();
        server.Stop();

        Assert.Equal(3, BitConverter.ToUInt16(fragment, NetGuardLayer.FragHeaderEnd - 2));
        Assert.True(Passes(fragment) && Passes(merged));
    }

    private bool Passes(byte[] datagram, IPAddress? from = null, int port = 1000)
    {
        var sender = new IPEndPoint(from ?? Stranger, port);
        return Arrives([.. datagram, .. BitConverter.GetBytes(guard.SealOf(sender, Mark)), .. BitConverter.GetBytes(Mark)], sender);
    }

    private bool Arrives(byte[] datagram, IPEndPoint sender)
    {
        int length = datagram.Length;
        guard.ProcessInboundPacket(ref sender, ref datagram, ref length);
        return length > 0;
    }

    /// <summary>As it leaves the server.</summary>
    private byte[] Sent(byte[] datagram, IPEndPoint to)
    {
        int offset = 0;
        int length = datagram.Length;
        byte[] data = [.. datagram, .. new byte[Seal.Size]];
        guard.ProcessOutBoundPacket(ref to, ref data, ref offset, ref length);
        return data[..length];
    }

    private sealed class Tap() : PacketLayerBase(0)
    {
        public ConcurrentQueue<byte[]> Seen { get; } = new();

        public override void ProcessInboundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int length) => Seen.Enqueue(data[..length]);

        public override void ProcessOutBoundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int offset, ref int length)
        {
        }
    }
}
