using System.Net;
using LiteNetLib;
using LiteNetLib.Layers;

namespace Kelvo.Net;

/// <summary>Seals what a client sends, and drops what comes without its mark.</summary>
internal sealed class ClientSeal() : PacketLayerBase(Seal.Size + Seal.Size)
{
    private const int RepeatRequestMs = 500;

    private NetManager? manager;
    private ulong mark;
    private ulong seal;

    /// <summary>The share of incoming datagrams to lose on purpose.</summary>
    public int LossPercent { get; set; }

    /// <summary>For a new connection.</summary>
    public void Renew(NetManager connecting)
    {
        manager = connecting;
        mark = NetGuard.RandomU64();
        seal = 0;
    }

    public override void ProcessInboundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int length)
    {
        bool meant = Seal.Take(data, ref length) == mark;
        bool lost = LossPercent > 0 && Random.Shared.Next(100) < LossPercent;
        if (!meant || lost)
        {
            length = 0;
        }
        else if (data[0] == Seal.Telling)
        {
            Learn(Seal.Take(data, ref length));
            length = 0;
        }
    }

    public override void ProcessOutBoundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int offset, ref int length)
    {
        Seal.Put(seal, data, offset, ref length);
        Seal.Put(mark, data, offset, ref length);
        manager!.ReconnectDelay = RepeatRequestMs;
    }

    private void Learn(ulong told)
    {
        if (told == seal)
            return;

        // The library repeats the request, which the server did not take, at once, and then at the usual pace.
        seal = told;
        manager!.ReconnectDelay = 0;
        manager.TriggerUpdate();
    }
}
