namespace Kelvo.Net;

/// <summary>One end of a simulated network inside the process. A lost reliable packet is only late, as after a resend.</summary>
public sealed class LoopbackPipe : INetPipe
{
    private const float ResendLatencies = 3;
    private const float ResendDelay = 0.02f;
    private const float DuplicateAfter = 0.005f;
    private const float DuplicateSpread = 0.02f;

    /// <summary>Gets the channel, a buffer that is only lent, the offset and the length.</summary>
    public Action<NetChannel, byte[], int, int>? OnReceive;

    private readonly Shared shared;
    private readonly List<Packet> inbox = [];
    private LoopbackPipe peer;
    private float lastReliableDue;

    private LoopbackPipe(Shared shared)
    {
        this.shared = shared;
        peer = this;
    }

    public LoopbackProfile Profile => shared.Profile;

    public float Now => shared.Now;

    public int MaxUnreliable => Profile.Mtu;

    public long SentPackets { get; private set; }

    public long SentBytes { get; private set; }

    public long Dropped { get; private set; }

    public long Duplicated { get; private set; }

    public long DeliveredPackets { get; private set; }

    public static (LoopbackPipe First, LoopbackPipe Second) Pair(LoopbackProfile profile)
    {
        var first = new LoopbackPipe(new Shared(profile));
        first.peer = new LoopbackPipe(first.shared) { peer = first };
        return (first, first.peer);
    }

    public void Send(NetChannel channel, byte[] data, int offset, int length)
    {
        SentPackets++;
        SentBytes += length;
        if (channel == NetChannel.Reliable)
            SendReliable(data.AsSpan(offset, length));
        else
            SendUnreliable(data.AsSpan(offset, length));
    }

    /// <summary>Moves the clock of both ends forward and delivers what is due at this one.</summary>
    public void Poll(float now)
    {
        shared.Now = MathF.Max(shared.Now, now);
        Deliver(now);
    }

    public void DeliverAll() => Deliver(float.PositiveInfinity);

    private float Draw() => shared.Dice.NextSingle();

    private float Arrival() => Now + MathF.Max(0, Profile.Latency + Profile.Jitter * (2 * Draw() - 1));

    private void SendReliable(ReadOnlySpan<byte> bytes)
    {
        float due = Arrival();
        if (Draw() < Profile.Loss)
        {
            Dropped++;
            due += ResendLatencies * Profile.Latency + ResendDelay;
        }

        lastReliableDue = MathF.Max(due, lastReliableDue);
        peer.Enqueue(lastReliableDue, NetChannel.Reliable, bytes);
    }

    private void SendUnreliable(ReadOnlySpan<byte> bytes)
    {
        if (bytes.Length > Profile.Mtu)
            throw new InvalidOperationException($"ненадёжный пакет {bytes.Length} Б больше MTU {Profile.Mtu} Б");

        if (Draw() < Profile.Loss)
        {
            Dropped++;
            return;
        }

        float due = Arrival();
        peer.Enqueue(due, NetChannel.Unreliable, bytes);
        if (Profile.Dup > 0 && Draw() < Profile.Dup)
        {
            Duplicated++;
            peer.Enqueue(due + DuplicateAfter + DuplicateSpread * Draw(), NetChannel.Unreliable, bytes);
        }
    }

    private void Enqueue(float due, NetChannel channel, ReadOnlySpan<byte> bytes)
    {
        byte[] buffer = shared.Rent(bytes.Length);
        bytes.CopyTo(buffer);
        int place = inbox.Count;
        while (place > 0 && inbox[place - 1].Due > due)
            place--;
        inbox.Insert(place, new Packet(due, channel, buffer, bytes.Length));
    }

    private void Deliver(float until)
    {
        while (inbox is [var packet, ..] && packet.Due <= until)
        {
            inbox.RemoveAt(0);
            DeliveredPackets++;
            try
            {
                OnReceive?.Invoke(packet.Channel, packet.Buffer, 0, packet.Length);
            }
            finally
            {
                shared.Return(packet.Buffer);
            }
        }
    }

    private readonly record struct Packet(float Due, NetChannel Channel, byte[] Buffer, int Length);

    private sealed class Shared(LoopbackProfile profile)
    {
        public readonly LoopbackProfile Profile = profile;
        public readonly Random Dice = new(profile.Seed);

        public float Now;

        private readonly Stack<byte[]> pool = [];
        private readonly int bufferSize = Math.Max(2048, profile.Mtu + 16);

        public byte[] Rent(int length) =>
            length <= bufferSize && pool.TryPop(out byte[]? idle) ? idle : new byte[Math.Max(length, bufferSize)];

        public void Return(byte[] buffer)
        {
            if (buffer.Length == bufferSize)
                pool.Push(buffer);
        }
    }
}
