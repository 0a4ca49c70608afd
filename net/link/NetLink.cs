using System.Diagnostics;

namespace Kelvo.Net;

/// <summary>
/// The server's end of a match for one player: snapshots, events and answers go out; commands come in, are numbered, checked and
/// rationed, and reach the match.
/// </summary>
public sealed class NetLink : IClientLink
{
    public const int SnapHeader = SnapshotPart.HeaderBytes;

    private const int HighestFirstSeq = int.MaxValue - 1024;
    private const int NeverSent = -(1 << 30);

    /// <summary>
    /// Ticks between snapshots for a client that has acknowledged none for a while. Having no base in common, they are full ones, twenty
    /// times as large.
    /// </summary>
    private const int UnheardEvery = SimTime.Rate / 2;

    public static readonly string TooManyWhy = $"больше {NetConfig.CmdsPerPacket} команд в пакете";

    /// <summary>The player in the match; taken from the first snapshot unless it is set.</summary>
    public int PlayerId;

    /// <summary>The number of the last command taken.</summary>
    public int CmdAck;

    private readonly INetPipe pipe;
    private readonly ReliableStrings reliable;
    private readonly int every;
    private readonly NetWriter payload = new(16384);
    private readonly NetWriter packet = new(4096);
    private readonly StreamBundle unsent = new();
    private int firstSnapTick;
    private int lastSnapTick = NeverSent;
    private bool acceptCopies = true;
    private bool reliableInStream;
    private TokenBucket cmdRate;
    private TokenBucket moveRate;
    private TokenBucket pauseRate;

    /// <summary>A link that is not open sends nothing, and keeps the events for <see cref="Open"/>.</summary>
    public NetLink(INetPipe pipe, LinkGroup group, int snapshotEvery, bool open = true)
    {
        this.pipe = pipe;
        Encoder = new SnapshotEncoder(group);
        reliable = new ReliableStrings(group.Names);
        every = Math.Max(1, snapshotEvery);
        IsOpen = open;
    }

    public bool IsNetwork => true;

    public bool IsOpen { get; private set; }

    public SnapshotEncoder Encoder { get; }

    public SecurityEvent LastBad { get; private set; }

    public string? LastBadWhy { get; private set; }

    public bool LastBadHasCommand { get; private set; }

    public GameCommand LastBadCommand { get; private set; }

    /// <summary>Rises with every piece of bad input; the server strikes a member once for each packet that raised it.</summary>
    public long BadPackets { get; private set; }

    public long SnapsSent { get; private set; }

    public long SnapBytes { get; private set; }

    public long SnapPartsSent { get; private set; }

    public long Oversized { get; private set; }

    public long StreamsSent { get; private set; }

    public long StreamBytes { get; private set; }

    public long AcksReceived { get; private set; }

    public long CmdsReceived { get; private set; }

    public long CmdsDuplicate { get; private set; }

    public long CmdsGapped { get; private set; }

    public long CmdsByCopy { get; private set; }

    public long CmdsDropped { get; private set; }

    public long StreamRestarts { get; private set; }

    public double EncodeMs { get; private set; }

    public long EncodeCalls { get; private set; }

    /// <summary>For when the client knows of the match: it would ignore what came earlier, and with it names sent only once.</summary>
    public void Open()
    {
        IsOpen = true;
        SendStream();
    }

    public void Receive(Snapshot snapshot)
    {
        long began = Stopwatch.GetTimestamp();
        if (PlayerId == 0)
            PlayerId = snapshot.Player;
        if (lastSnapTick == NeverSent)
            firstSnapTick = snapshot.Tick;
        bool heard = snapshot.Tick - Math.Max(Encoder.Acked, firstSnapTick) < NetConfig.RingTicks;
        if (IsOpen && snapshot.Tick - lastSnapTick >= (heard ? every : UnheardEvery))
        {
            lastSnapTick = snapshot.Tick;
            SendSnapshot(snapshot.Tick, Encoder.Encode(snapshot, payload));
        }

        unsent.AddFrom(snapshot);
        SendStream();
        EncodeMs += Stopwatch.GetElapsedTime(began).TotalMilliseconds;
        EncodeCalls++;
        Snapshot.Return(snapshot);
    }

    public void Feedback(GameCommand command, CommandResult result)
    {
        CommandCodec.Write(packet.Begin(NetMsg.Feedback), command);
        CommandCodec.Write(packet, result);
        Send(NetChannel.Reliable);
    }

    public void SendPause(PauseInfo pause)
    {
        LobbyCodec.Write(packet.Begin(NetMsg.PauseState), pause);
        Send(NetChannel.Reliable);
    }

    /// <summary>For a client that starts over: the next snapshot is a full one, and all names are sent again.</summary>
    public void Reset()
    {
        Encoder.Reset();
        reliable.Reset();
        lastSnapTick = NeverSent;
    }

    /// <summary>The client numbers its commands from 1 again.</summary>
    public void NewCommandStream()
    {
        CmdAck = 0;
        acceptCopies = true;
        reliableInStream = false;
    }

    /// <summary>Ignores copies until the next command stream: those of the old one may still be on their way.</summary>
    public void HoldCopies() => acceptCopies = false;

    public bool OnPacket(byte[] data, int offset, int length)
    {
        var r = new NetReader(data, offset, length);
        return OnPacket((NetMsg)r.U8(), ref r);
    }

    /// <summary>False for a message that is not the link's.</summary>
    public bool OnPacket(NetMsg message, ref NetReader r)
    {
        if (message is NetMsg.Cmds or NetMsg.CmdsRe)
            ReadCmds(ref r, copies: message == NetMsg.CmdsRe);
        else if (message == NetMsg.Ack)
            ReadAck(ref r);
        else
            return false;
        return true;
    }

    public void Bad(SecurityEvent kind, string why)
    {
        LastBad = kind;
        LastBadWhy = why;
        LastBadHasCommand = false;
        LastBadCommand = default;
        BadPackets++;
    }

    public void BadCommand(in GameCommand command, string why)
    {
        Bad(SecurityEvent.BadCommand, why);
        LastBadHasCommand = true;
        LastBadCommand = command;
    }

    private void Send(NetChannel channel)
    {
        if (IsOpen)
            pipe.Send(channel, packet);
    }

    private void SendSnapshot(int tick, int baseTick)
    {
        int chunk = pipe.MaxUnreliable - SnapHeader;
        int count = Math.Max(1, (payload.Length + chunk - 1) / chunk);
        if (count > SnapshotPart.MaxCount)
        {
            Oversized++;
            return;
        }

        SnapsSent++;
        SnapBytes += payload.Length;
        for (int index = 0; index < count; index++)
        {
            int offset = index * chunk;
            new SnapshotPart(tick, baseTick, CmdAck, index, count, offset, payload.Length).Write(packet.Begin(NetMsg.Snap));
            packet.Bytes(payload.Data, offset, Math.Min(chunk, payload.Length - offset));
            Send(NetChannel.Unreliable);
            SnapPartsSent++;
        }
    }

    private void SendStream()
    {
        if (!IsOpen || unsent.Empty)
            return;

        StreamCodec.Write(packet.Begin(NetMsg.Stream), unsent, reliable);
        unsent.Clear();
        Send(NetChannel.Reliable);
        StreamsSent++;
        StreamBytes += packet.Length;
    }

    private void ReadAck(ref NetReader r)
    {
        int tick = r.VarInt();
        if (r.Failed)
        {
            Bad(SecurityEvent.Malformed, "битый Ack");
            return;
        }

        AcksReceived++;
        Encoder.OnAck(tick);
    }

    private void ReadCmds(ref NetReader r, bool copies)
    {
        int first = r.VarInt();
        int count = r.U8();
        if (r.Failed)
            Bad(SecurityEvent.Malformed, "битый заголовок команд");
        else if (first is < 1 or > HighestFirstSeq)
            Bad(SecurityEvent.BadSeq, "номер команды вне диапазона");
        else if (count > NetConfig.CmdsPerPacket)
            Bad(SecurityEvent.Malformed, TooManyWhy);
        else if (copies && (!acceptCopies || first > CmdAck + 1))
            CmdsGapped++;
        else
            ReadBatch(ref r, first, count, copies);
    }

    private void ReadBatch(ref NetReader r, int first, int count, bool copies)
    {
        if (!copies && first == 1 && reliableInStream)
        {
            CmdAck = 0;
            StreamRestarts++;
        }

        reliableInStream |= !copies;
        double now = NetTime.Now;
        for (int seq = first; seq < first + count; seq++)
        {
            var command = CommandCodec.Read(ref r);
            if (r.Failed)
            {
                Bad(SecurityEvent.Malformed, "битая команда в пакете");
                return;
            }

            if (seq <= CmdAck)
                CmdsDuplicate++;
            else
                Take(seq, command, copies, now);
        }
    }

    private void Take(int seq, in GameCommand command, bool copy, double now)
    {
        CmdAck = seq;
        CmdsReceived++;
        if (NetGuard.WhyInvalid(command) is { } why)
        {
            BadCommand(command, why);
        }
        else if (WithinRate(command.Type, now))
        {
            if (copy)
                CmdsByCopy++;
            MatchServer.Submit(PlayerId, command);
        }
        else
        {
            CmdsDropped++;
        }
    }

    private bool WithinRate(CommandType type, double now) => type switch
    {
        CommandType.MoveDir => moveRate.Take(rate: 150, capacity: 150, now),
        CommandType.Pause or CommandType.Resume => pauseRate.Take(rate: 1, capacity: 4, now),
        _ => cmdRate.Take(rate: 30, capacity: 60, now),
    };
}
