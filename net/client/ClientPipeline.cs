namespace Kelvo.Net;

/// <summary>
/// The client's end of a match. Commands leave numbered, once a frame. Snapshots are put together, decoded and buffered, and are
/// released with the events that came for them on the reliable channel. Nothing received is trusted: what is malformed is only counted.
/// </summary>
public sealed class ClientPipeline : ICommandSink
{
    private const int MaxWaitingStreams = 1024;
    private const int InvalidLogs = 5;

    public static bool CopyCommands = true;

    /// <summary>Takes over the released snapshots.</summary>
    public Action<Snapshot>? Output;

    public Action<GameCommand, CommandResult>? FeedbackOut;

    private readonly INetPipe pipe;
    private readonly NetStrings strings = new();
    private readonly PartAssembler parts = new();
    private readonly Queue<StreamBundle> streams = [];
    private readonly List<GameCommand> commands = [];
    private readonly CommandCopies copies = new();
    private readonly NetWriter packet = new(1024);
    private readonly (int Tick, int CmdAck)[] acks = new (int, int)[NetConfig.RingTicks];
    private readonly Action<Snapshot> release;
    private NetStatsSnapshot stats;
    private int lastAcked;
    private int lastReleased;

    public ClientPipeline(INetPipe pipe)
    {
        this.pipe = pipe;
        Decoder = new SnapshotDecoder(strings);
        release = Release;
    }

    public SnapshotDecoder Decoder { get; }

    public SnapshotPlayout Playout { get; } = new();

    public ClientNetMetrics Metrics { get; } = new();

    /// <summary>The number that the command submitted last will carry.</summary>
    public int LastSubmitSeq { get; private set; } = -1;

    public PauseInfo Pause { get; private set; }

    /// <summary>When <see cref="Pause"/> arrived, by <see cref="NetTime"/>.</summary>
    public double PauseAt { get; private set; }

    public int PauseVersion { get; private set; }

    public NetStatsSnapshot Stats => stats with
    {
        PartsDropped = parts.Dropped,
        Released = Playout.Released,
        Starved = Playout.Starved,
        Jumps = Playout.Jumps,
        Late = Playout.Late,
        BufferTicks = Playout.BufferTicks,
        Lead = Playout.Lead,
        Rate = Playout.Rate,
        StarvedTime = Playout.StarvedTime,
    };

    /// <summary>The last command that the server had taken at that tick; -1 when that is no longer known.</summary>
    public int AckOfTick(int tick) => acks[tick & FrameRing.Mask] is var (known, ack) && known == tick ? ack : -1;

    public void Submit(GameCommand command)
    {
        if (NetGuard.WhyInvalid(command) is { } why)
        {
            ReportInvalid(command, why);
            return;
        }

        if (command.Type == CommandType.MoveDir && commands is [.., { Type: CommandType.MoveDir } last] && last.Flags == command.Flags)
        {
            commands[^1] = command;
        }
        else
        {
            Metrics.OnSubmit(commands.Count, NetTime.Now);
            commands.Add(command);
        }

        LastSubmitSeq = Metrics.NextSeq + commands.Count - 1;
    }

    /// <summary>Sends what is due. True when commands or copies of them left, which should not wait in the transport.</summary>
    public bool Flush()
    {
        double now = NetTime.Now;
        bool copied = CopyCommands && SendCopies(now);
        bool sent = commands.Count > 0;
        if (sent)
            SendCommands(Metrics.OnFlush(commands.Count, now));
        if (Decoder.LastComplete != lastAcked)
        {
            lastAcked = Decoder.LastComplete;
            packet.Begin(NetMsg.Ack).Var(lastAcked);
            Send(NetChannel.Unreliable);
        }

        return sent || copied;
    }

    public void Update(float dt) => Playout.Update(dt, release);

    /// <summary>Shows the first world without waiting for the buffer to fill.</summary>
    public void Prime() => Playout.ReleaseFirst(release);

    public void Freeze(bool on) => Playout.Freeze(on);

    public void CountIn(int length)
    {
        stats.PacketsIn++;
        stats.BytesIn += length;
    }

    public void OnPacket(NetChannel channel, byte[] data, int offset, int length)
    {
        CountIn(length);
        var r = new NetReader(data, offset, length);
        OnPacket((NetMsg)r.U8(), ref r);
    }

    /// <summary>False for a message that is not the pipeline's.</summary>
    public bool OnPacket(NetMsg message, ref NetReader r)
    {
        if (message is not (NetMsg.Snap or NetMsg.Stream or NetMsg.Feedback or NetMsg.PauseState))
            return false;

        bool wellFormed = message switch
        {
            NetMsg.Snap => ReadPart(ref r),
            NetMsg.Stream => ReadStream(ref r),
            NetMsg.Feedback => ReadFeedback(ref r),
            _ => ReadPause(ref r),
        };
        if (!wellFormed)
            stats.Rejected++;
        return true;
    }

    private void ReportInvalid(in GameCommand c, string why)
    {
        if (stats.CmdsInvalid++ < InvalidLogs)
            Log.Warning($"[Net] Команда {c.Type} не отправлена: {why} (A {c.A}, B {c.B}, V {c.V}, V2 {c.V2}, флаги {c.Flags})");
    }

    private bool SendCopies(double now)
    {
        int count = copies.WriteDue(packet, now);
        if (count == 0)
            return false;

        stats.CmdCopies += count;
        Send(NetChannel.Unreliable);
        return true;
    }

    private void SendCommands(int firstSeq)
    {
        for (int first = 0; first < commands.Count; first += NetConfig.CmdsPerPacket)
        {
            int count = Math.Min(NetConfig.CmdsPerPacket, commands.Count - first);
            packet.Begin(NetMsg.Cmds).Var(firstSeq + first);
            packet.U8(count);
            for (int i = first; i < first + count; i++)
            {
                CommandCodec.Write(packet, commands[i]);
                if (CopyCommands)
                    copies.Add(firstSeq + i, commands[i]);
            }

            Send(NetChannel.Reliable);
        }

        commands.Clear();
    }

    private void Send(NetChannel channel)
    {
        stats.PacketsOut++;
        stats.BytesOut += packet.Length;
        pipe.Send(channel, packet);
    }

    private bool ReadPart(ref NetReader r)
    {
        var part = SnapshotPart.Read(ref r);
        if (r.Failed || part.Index >= part.Count || part.Tick <= Decoder.LastComplete)
            return false;

        var outcome = part.Count == 1 ? PartAssembler.Outcome.Complete : parts.Add(part, ref r, Decoder.LastComplete);
        return outcome == PartAssembler.Outcome.Complete ? Finish(part, r) : outcome == PartAssembler.Outcome.Incomplete;
    }

    private bool Finish(in SnapshotPart part, NetReader payload)
    {
        if (Decoder.Decode(part.Tick, part.BaseTick, payload) is not { } snapshot)
            return false;

        stats.Decoded++;
        Metrics.OnSnapshot(part.Tick, part.CmdAck, NetTime.Now);
        acks[part.Tick & FrameRing.Mask] = (part.Tick, part.CmdAck);
        if (part.CmdAck < Metrics.NextSeq)
            copies.Acknowledge(part.CmdAck);
        Playout.Push(snapshot);
        return true;
    }

    private bool ReadStream(ref NetReader r)
    {
        var bundle = StreamBundle.Rent();
        bool wellFormed = StreamCodec.Read(ref r, strings, bundle);
        if (wellFormed)
            stats.Streams++;
        if (wellFormed && !bundle.Empty)
            streams.Enqueue(bundle);
        else
            StreamBundle.Return(bundle);
        if (streams.Count > MaxWaitingStreams)
            StreamBundle.Return(streams.Dequeue());
        return wellFormed;
    }

    private bool ReadFeedback(ref NetReader r)
    {
        var command = CommandCodec.Read(ref r);
        var result = CommandCodec.ReadResult(ref r);
        if (!r.Failed)
            FeedbackOut?.Invoke(command, result);
        return !r.Failed;
    }

    private bool ReadPause(ref NetReader r)
    {
        var pause = LobbyCodec.ReadPause(ref r);
        if (r.Failed)
            return false;

        Pause = pause;
        PauseAt = NetTime.Now;
        PauseVersion++;
        Freeze(pause.Paused);
        return true;
    }

    private void Release(Snapshot snapshot)
    {
        if (lastReleased != 0)
            stats.MaxGap = Math.Max(stats.MaxGap, snapshot.Tick - lastReleased);
        lastReleased = snapshot.Tick;
        Metrics.OnRelease(snapshot.Tick, NetTime.Now);
        while (streams.TryPeek(out var bundle) && bundle.Tick <= snapshot.Tick)
        {
            Metrics.OnStreamAttached(bundle.Tick, snapshot.Tick);
            bundle.AddTo(snapshot);
            StreamBundle.Return(streams.Dequeue());
        }

        if (Output is null)
            Snapshot.Return(snapshot);
        else
            Output(snapshot);
    }
}
