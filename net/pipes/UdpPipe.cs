using LiteNetLib;

namespace Kelvo.Net;

/// <summary>A pipe to one UDP peer. It outlives its peers; without one it drops what it is given.</summary>
public sealed class UdpPipe(NetPeer? peer = null) : INetPipe
{
    public const byte ChUnreliable = 0;
    public const byte ChReliable = 1;

    private const int MeanWaitMs = 1000 / SimTime.Rate / 2;

    public NetPeer? Peer { get; private set; } = peer;

    public bool Connected => Peer?.ConnectionState == ConnectionState.Connected;

    /// <summary>The average round trip in milliseconds.</summary>
    public int Rtt => WithoutWait(Peer?.RoundTripTime ?? 0);

    public int MaxUnreliable => Peer?.GetMaxSinglePacketSize(DeliveryMethod.Unreliable) ?? NetConfig.Mtu - 1;

    /// <summary>A server reads pings and their answers once a step. What they wait for that on average is not the network's.</summary>
    public static int WithoutWait(int roundTrip) => Math.Max(0, roundTrip - MeanWaitMs);

    public void Attach(NetPeer peer) => Peer = peer;

    public void Detach() => Peer = null;

    public void Send(NetChannel channel, byte[] data, int offset, int length)
    {
        if (channel == NetChannel.Reliable)
            Peer?.Send(data, offset, length, ChReliable, DeliveryMethod.ReliableOrdered);
        else
            Peer?.Send(data, offset, length, ChUnreliable, DeliveryMethod.Unreliable);
    }
}
