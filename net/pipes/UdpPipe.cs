using LiteNetLib;

namespace Kelvo.Net;

/// <summary>A pipe to one UDP peer. It outlives its peers; without one it drops what it is given.</summary>
public sealed class UdpPipe(NetPeer? peer = null) : INetPipe
{
    public const byte ChUnreliable = 0;
    public const byte ChReliable = 1;

    public NetPeer? Peer { get; private set; } = peer;

    public bool Connected => Peer?.ConnectionState == ConnectionState.Connected;

    /// <summary>The average round trip in milliseconds.</summary>
    public int Rtt => Peer?.RoundTripTime ?? 0;

    public int MaxUnreliable => Peer?.GetMaxSinglePacketSize(DeliveryMethod.Unreliable) ?? NetConfig.Mtu - 1;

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
