using System.Buffers.Binary;
using System.Net;
using System.Security.Cryptography;
using LiteNetLib.Layers;

namespace Kelvo.Server;

/// <summary>
/// Screens every datagram before the library parses it. It drops what lacks its sender's <see cref="Seal"/>, floods, and fragments of
/// messages that would be too large. Of senders without a seal it keeps nothing.
/// </summary>
public sealed class NetGuardLayer() : PacketLayerBase(Seal.Size)
{
    /// <summary>Datagrams a second from one end point. Here and for <see cref="ByteRate"/> a burst may be twice that.</summary>
    public const float PacketRate = 400;

    public const float ByteRate = 65536;

    /// <summary>Bounds the table of strangers, however many addresses somebody has.</summary>
    public const int MaxStrangers = 8192;

    // The library keeps its datagram layout to itself; a test pins these numbers on real datagrams.
    internal const int PropChanneled = 1;
    internal const int PropUnconnected = 9;
    internal const int PropMerged = 13;
    internal const int PropertyMask = 0x1F;
    internal const int FragmentFlag = 0x80;
    internal const int FragHeaderEnd = 10;

    private const double SweepSeconds = 5;
    private const double EndpointIdleSeconds = 30;

    /// <summary>Whoever has a seal. To fill this table is cheap, so that it may be emptied at any time.</summary>
    private readonly Dictionary<Key, Endpoint> strangers = [];

    private readonly Dictionary<Key, Endpoint> members = [];
    private readonly byte[] secret = RandomNumberGenerator.GetBytes(32);
    private double nextSweep;

    /// <summary>Sends the library's unconnected messages, which nobody else uses.</summary>
    public Action<byte[], IPEndPoint>? Send { get; set; }

    /// <summary>The share of datagrams to lose on purpose.</summary>
    public double SimulatedLoss { get; set; }

    public long Passed { get; private set; }

    public long DroppedFlood { get; private set; }

    public long DroppedFragments { get; private set; }

    /// <summary>The first datagram of every client is among them.</summary>
    public long DroppedUnsealed { get; private set; }

    public long Seen => Passed + Dropped;

    public long Dropped => DroppedFlood + DroppedFragments + DroppedUnsealed;

    public override void ProcessInboundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int length)
    {
        if (length <= 0)
            return;

        if (Random.Shared.NextDouble() >= SimulatedLoss && Passes(endPoint, data, ref length))
            Passed++;
        else
            length = 0;
    }

    public override void ProcessOutBoundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int offset, ref int length)
    {
        if (data[offset] == PropUnconnected)
            data[offset] = Seal.Telling;
        else
            Seal.Put(Find(KeyOf(endPoint))?.Mark ?? 0, data, offset, ref length);
    }

    /// <summary>Keeps the mark of a member, however many strangers come, until <see cref="Release"/>.</summary>
    public void Keep(IPEndPoint member)
    {
        var key = KeyOf(member);
        members[key] = strangers.Remove(key, out var endpoint) ? endpoint : new Endpoint();
    }

    /// <summary>The connection from there is over. Its last words still need their mark.</summary>
    public void Release(IPEndPoint member)
    {
        var key = KeyOf(member);
        if (members.Remove(key, out var endpoint))
            AddStranger(key, endpoint);
    }

    internal ulong SealOf(IPEndPoint endPoint, ulong mark) => SealOf(KeyOf(endPoint), mark);

    /// <summary>An IPv4 address has the same key as its IPv6 form.</summary>
    private static Key KeyOf(IPEndPoint endPoint)
    {
        Span<byte> bytes = stackalloc byte[16];
        endPoint.Address.TryWriteBytes(bytes, out int size);
        if (size == bytes.Length)
            return new Key(BinaryPrimitives.ReadUInt128BigEndian(bytes), endPoint.Port);

        const ulong MappedPrefix = 0xFFFFUL << 32;
        return new Key(MappedPrefix | BinaryPrimitives.ReadUInt32BigEndian(bytes), endPoint.Port);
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

    private bool Passes(IPEndPoint sender, byte[] data, ref int length)
    {
        double now = NetTime.Now;
        if (now >= nextSweep)
            Sweep(now);

        if (Identify(sender, data, ref length) is not { } endpoint)
            DroppedUnsealed++;
        else if (!endpoint.Take(length, now))
            DroppedFlood++;
        else if (!FragmentsOk(data.AsSpan(0, length), nested: false))
            DroppedFragments++;
        else
            return true;
        return false;
    }

    /// <summary>Takes mark and seal off a datagram. Whoever has the wrong seal is told the right one, and remains unknown.</summary>
    private Endpoint? Identify(IPEndPoint sender, byte[] data, ref int length)
    {
        int size = length;
        ulong mark = Seal.Take(data, ref length);
        ulong given = Seal.Take(data, ref length);
        var key = KeyOf(sender);
        var endpoint = Find(key);
        if (endpoint is not null && endpoint.Mark == mark && endpoint.Seal == given)
            return endpoint;

        ulong seal = SealOf(key, mark);
        if (given == seal)
        {
            endpoint ??= AddStranger(key, new Endpoint());
            endpoint.Mark = mark;
            endpoint.Seal = seal;
            return endpoint;
        }

        // Less than was sent: the sender may be forged, and two servers must not go on answering each other.
        if (size > Seal.TellingBytes)
            Send?.Invoke([.. BitConverter.GetBytes(seal), .. BitConverter.GetBytes(mark)], sender);
        return null;
    }

    private ulong SealOf(in Key key, ulong mark)
    {
        Span<byte> sender = stackalloc byte[28];
        BinaryPrimitives.WriteUInt128BigEndian(sender, key.Address);
        BinaryPrimitives.WriteInt32BigEndian(sender[16..], key.Port);
        BinaryPrimitives.WriteUInt64BigEndian(sender[20..], mark);
        Span<byte> hash = stackalloc byte[HMACSHA256.HashSizeInBytes];
        HMACSHA256.HashData(secret, sender, hash);
        return BinaryPrimitives.ReadUInt64LittleEndian(hash);
    }

    private Endpoint? Find(in Key key) => members.GetValueOrDefault(key) ?? strangers.GetValueOrDefault(key);

    private Endpoint AddStranger(in Key key, Endpoint endpoint)
    {
        if (strangers.Count >= MaxStrangers)
            strangers.Clear();
        return strangers[key] = endpoint;
    }

    private void Sweep(double now)
    {
        nextSweep = now + SweepSeconds;
        foreach (var (key, endpoint) in strangers)
        {
            if (now - endpoint.Seen > EndpointIdleSeconds)
                strangers.Remove(key);
        }
    }

    private readonly record struct Key(UInt128 Address, int Port);

    private sealed class Endpoint
    {
        public ulong Mark;
        public ulong Seal;
        public double Seen;
        private TokenBucket packets;
        private TokenBucket bytes;

        public bool Take(int length, double now)
        {
            Seen = now;
            return packets.Take(PacketRate, 2 * PacketRate, now) && bytes.Take(ByteRate, 2 * ByteRate, now, length);
        }
    }
}
