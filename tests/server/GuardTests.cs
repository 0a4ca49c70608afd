using System.Collections.Concurrent;
using System.Net;
using LiteNetLib;
using LiteNetLib.Layers;

namespace Kelvo.Server.Tests;

public class GuardTests : ScratchTest
{
    private const byte Fragment = NetGuardLayer.FragmentFlag | NetGuardLayer.PropChanneled;
    private const byte Merged = NetGuardLayer.PropMerged;

    private static readonly IPAddress Stranger = IPAddress.Parse("192.0.2.1");

    private readonly NetGuardLayer guard = new();

    [Theory]
    [InlineData(0, 10, 800, 400)]
    [InlineData(0, 1024, 128, 64)]
    [InlineData(NetGuardLayer.PropConnectRequest, 10, 30, 2)]
    public void A_flood_is_cut_to_its_rate(byte property, int size, int burst, int perSecond)
    {
        byte[] datagram = [property, .. new byte[size - 1]];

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
    public void A_ban_is_never_shortened_and_outlasts_a_flood_of_forged_senders()
    {
        guard.Ban(Stranger.MapToIPv6(), 600);
        guard.Ban(Stranger, 10);
        for (int sender = 0; sender < 3 * NetGuardLayer.MaxEndpoints; sender++)
            Assert.True(Passes([NetGuardLayer.PropConnectRequest], new IPAddress(sender)));

        Skip(599);
        Assert.False(Passes([0]));
        Skip(2);
        Assert.True(Passes([0]));
    }

    [Fact]
    public void Eight_wrong_codes_ban_an_address_but_never_this_machine()
    {
        var server = new NetServer("ABCD");
        for (int attempt = 1; attempt <= 8; attempt++)
        {
            Assert.False(server.Guard.IsBanned(Stranger));
            server.CodeFailed(Stranger);
            server.CodeFailed(IPAddress.Loopback);
        }

        Assert.True(server.Guard.IsBanned(Stranger));
        Assert.Equal((1, 1L), (server.Guard.BannedCount, SecurityLog.Count(SecurityEvent.AddressBan)));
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

        Assert.Equal(NetGuardLayer.PropConnectRequest, tap.Seen.First()[0] & NetGuardLayer.PropertyMask);
        Assert.Equal(3, BitConverter.ToUInt16(fragment, NetGuardLayer.FragHeaderEnd - 2));
        Assert.True(Passes(fragment) && Passes(merged));
    }

    private bool Passes(byte[] datagram, IPAddress? from = null)
    {
        var sender = new IPEndPoint(from ?? Stranger, 1000);
        int length = datagram.Length;
        guard.ProcessInboundPacket(ref sender, ref datagram, ref length);
        return length > 0;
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
