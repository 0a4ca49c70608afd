using System.Buffers.Binary;
using System.Net;
using LiteNetLib.Layers;

namespace Kelvo.Server;

/// <summary>
/// Screens every datagram before the library parses it. It drops, without an answer, what comes from banned
/// addresses, floods of datagrams and of connection requests, and fragments of messages that would be too large.
/// </summary>
public sealed class NetGuardLayer() : PacketLayerBase(extraPacketSizeForLayer: 0)
{
    /// <summary>Datagrams a second from one end point. Here and for <see cref="ByteRate"/> a burst may be twice that.</summary>
    public const float PacketRate = 400;

    public const float ByteRate = 65536;

    /// <summary>Connection requests a second from one address.</summary>
    public const float ConnectRate = 2;

    public const float ConnectBurst = 30;

    /// <summary>Bounds both tables, whatever number of senders a flood pretends to have.</summary>
    public const int MaxEndpoints = 8192;

    // The library keeps its datagram layout to itself; a test pins these numbers on real datagrams.
    internal const int PropChanneled = 1;
    internal const int PropConnectRequest = 6;
    internal const int PropMerged = 13;
    internal const int PropertyMask = 0x1F;
    internal const int FragmentFlag = 0x80;
    internal const int FragHeaderEnd = 10;

    private const double SweepSeconds = 5;
    private const double EndpointIdleSeconds = 30;
    private const double HostIdleSeconds = 60;

    private readonly Dictionary<Key, Endpoint> endpoints = [];
    private readonly Dictionary<Key, Host> hosts = [];

    /// <summary>Shared by all addresses that find the table full of bans.</summary>
    private readonly Host overflow = new();

    private double nextSweep;

    /// <summary>The share of datagrams to lose on purpose.</summary>
    public double SimulatedLoss { get; set; }

    public long Passed { get; private set; }

    public long DroppedFlood { get; private set; }

    public long DroppedFragments { get; private set; }

    public long DroppedConnect { get; private set; }

    public long DroppedBanned { get; private set; }

    public long DroppedMalformed { get; private set; }

    public long Seen => Passed + Dropped;

    public long Dropped => DroppedFlood + DroppedFragments + DroppedConnect + DroppedBanned + DroppedMalformed;

    public int BannedCount
    {
        get
        {
            double now = NetTime.Now;
            return hosts.Values.Count(host => host.BannedUntil > now);
        }
    }

    /// <summary>Never shortens an earlier ban.</summary>
    public void Ban(IPAddress address, double seconds)
    {
        double now = NetTime.Now;
        var host = HostOf(KeyOf(address, 0), now);
        host.BannedUntil = Math.Max(host.BannedUntil, now + seconds);
    }

    public bool IsBanned(IPAddress address) => IsBanned(KeyOf(address, 0), NetTime.Now);

    public override void ProcessInboundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int length)
    {
        if (length <= 0)
            return;

        if (Passes(endPoint, data, length) && Random.Shared.NextDouble() >= SimulatedLoss)
            Passed++;
        else
            length = 0;
    }

    public override void ProcessOutBoundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int offset, ref int length)
    {
    }

    /// <summary>An IPv4 address has the same key as its IPv6 form.</summary>
    private static Key KeyOf(IPAddress address, int port)
    {
        Span<byte> bytes = stackalloc byte[16];
        address.TryWriteBytes(bytes, out int size);
        if (size == bytes.Length)
            return new Key(BinaryPrimitives.ReadUInt128BigEndian(bytes), port);

        const ulong MappedPrefix = 0xFFFFUL << 32;
        return new Key(MappedPrefix | BinaryPrimitives.ReadUInt32BigEndian(bytes), port);
    }

    private static bool FragmentsOk(ReadOnlySpan<byte> packet, bool nested) => (packet[0] & PropertyMask) switch
    {
        PropMerged => !nested && MergedPartsOk(packet[1..]),
        PropChanneled when (packet[0] & FragmentFlag) != 0 => packet.Length >= FragHeaderEnd
            && BinaryPrimitives.ReadUInt16LittleEndian(packet[(FragHeaderEnd - sizeof(ushort))..]) is >= 1 and <= NetConfig.MaxFragments,
        _ => true,
    };

    /// <summary>Each part follows its 16-bit length; a length of 0 ends the list.</summary>
    private static bool MergedPartsOk(ReadOnlySpan<byte> parts)
    {
        while (BinaryPrimitives.TryReadUInt16LittleEndian(parts, out ushort size) && size > 0)
        {
            parts = parts[sizeof(ushort)..];
            if (size > parts.Length || !FragmentsOk(parts[..size], nested: true))
                return false;

            parts = parts[size..];
        }
        return true;
    }

    private bool Passes(IPEndPoint sender, byte[]? data, int length)
    {
        double now = NetTime.Now;
        if (now >= nextSweep)
            Sweep(now);

        var key = KeyOf(sender.Address, sender.Port);
        var hostKey = key with { Port = 0 };
        if (data is null || data.Length < length)
            DroppedMalformed++;
        else if (IsBanned(hostKey, now))
            DroppedBanned++;
        else if (!EndpointOf(key).Take(length, now))
            DroppedFlood++;
        else if ((data[0] & PropertyMask) == PropConnectRequest && !HostOf(hostKey, now).TakeConnect(now))
            DroppedConnect++;
        else if (!FragmentsOk(data.AsSpan(0, length), nested: false))
            DroppedFragments++;
        else
            return true;
        return false;
    }

    private bool IsBanned(Key hostKey, double now) => hosts.TryGetValue(hostKey, out var host) && host.BannedUntil > now;

    private Endpoint EndpointOf(Key key)
    {
        if (endpoints.TryGetValue(key, out var endpoint))
            return endpoint;

        if (endpoints.Count >= MaxEndpoints)
            endpoints.Clear();
        return endpoints[key] = new Endpoint();
    }

    private Host HostOf(Key key, double now)
    {
        if (hosts.TryGetValue(key, out var host))
            return host;

        if (hosts.Count >= MaxEndpoints)
            DropUnbannedHosts(now, seenBefore: now - HostIdleSeconds);
        if (hosts.Count >= MaxEndpoints)
            DropUnbannedHosts(now, seenBefore: double.PositiveInfinity);
        if (hosts.Count >= MaxEndpoints)
            return overflow;

        return hosts[key] = new Host { Seen = now };
    }

    private void Sweep(double now)
    {
        nextSweep = now + SweepSeconds;
        foreach (var (key, endpoint) in endpoints)
        {
            if (now - endpoint.Seen > EndpointIdleSeconds)
                endpoints.Remove(key);
        }
        DropUnbannedHosts(now, seenBefore: now - HostIdleSeconds);
    }

    private void DropUnbannedHosts(double now, double seenBefore)
    {
        foreach (var (key, host) in hosts)
        {
            if (host.BannedUntil <= now && host.Seen < seenBefore)
                hosts.Remove(key);
        }
    }

    private readonly record struct Key(UInt128 Address, int Port);

    private sealed class Endpoint
    {
        public double Seen;
        private TokenBucket packets;
        private TokenBucket bytes;

        public bool Take(int length, double now)
        {
            Seen = now;
            return packets.Take(PacketRate, 2 * PacketRate, now) && bytes.Take(ByteRate, 2 * ByteRate, now, length);
        }
    }

    private sealed class Host
    {
        public double Seen;
        public double BannedUntil;
        private TokenBucket connects;

        public bool TakeConnect(double now)
        {
            Seen = now;
            return connects.Take(ConnectRate, ConnectBurst, now);
        }
    }
}
