using LiteNetLib;
using LiteNetLib.Layers;

namespace Kelvo.Net;

/// <summary>The reliable-UDP library, set up alike at both ends.</summary>
public static class NetLibrary
{
    /// <summary>Of a longer pause this much counts towards time-outs: what the peers said meanwhile is still unread.</summary>
    private const double LongestUpdateMs = 1000;

    static NetLibrary() => NetDebug.Logger = new CappedLog();

    /// <summary>Its events arrive only while it is polled, and the listener recycles every packet it is given.</summary>
    public static NetManager NewManager(INetEventListener listener, PacketLayerBase? layer = null) => new(listener, layer)
    {
        ChannelsCount = 2,
        DisconnectTimeout = NetConfig.DisconnectTimeoutMs,
        EnableStatistics = true,
        MtuOverride = NetConfig.Mtu,
        MaxFragmentsCount = NetConfig.MaxFragments,
        AutoRecycle = false,
    };

    /// <summary>In place of the library's own thread, sends what is queued or due again, and drops silent peers.</summary>
    /// <param name="manager">Started in manual mode.</param>
    /// <param name="updatedMs">When this was last called.</param>
    public static void Update(this NetManager manager, ref double updatedMs)
    {
        double now = Clock.Milliseconds;
        manager.ManualUpdate((float)Math.Min(now - updatedMs, LongestUpdateMs));
        updatedMs = now;
    }

    public static NetReader ReaderOf(LiteNetLib.Utils.NetDataReader packet) => new(packet.RawData, packet.Position, packet.AvailableBytes);

    /// <summary>The library writes a line for every bad datagram, and anybody can send those.</summary>
    private sealed class CappedLog : INetLogger
    {
        private const int MostLines = 20;

        private long lines;

        public void WriteNet(NetLogLevel level, string format, params object[] args)
        {
            if (level is not (NetLogLevel.Warning or NetLogLevel.Error) || Interlocked.Increment(ref lines) > MostLines)
                return;

            string text = args.Length == 0 ? format : string.Format(format, args);
            Log.Warning($"[Net] UDP: {text.Split('\n')[0].Trim()}");
        }
    }
}
