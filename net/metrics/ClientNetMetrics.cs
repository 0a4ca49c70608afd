namespace Kelvo.Net;

/// <summary>Follows each command from the tap to the snapshot that shows its effect, and each snapshot from arrival to release.</summary>
public sealed class ClientNetMetrics
{
    private const int Ring = 256;
    private const int TickRing = 128;
    private const double RateInterval = 2;

    public readonly LatencyWindow InputToSend = new(256);
    public readonly LatencyWindow CmdToSnap = new(256);
    public readonly LatencyWindow CmdToShow = new(256);
    public readonly LatencyWindow BufferWait = new(512);
    public readonly LatencyWindow SnapGap = new(512);
    public readonly LatencyWindow SnapTransit = new(512);

    /// <summary>Told the tick and the arrival time of every snapshot.</summary>
    public Action<int, double>? TraceArrive;

    private readonly (int Tick, double At)[] arrivals = new (int, double)[TickRing];
    private readonly double[] flushAt = new double[Ring];
    private readonly int[] effectTick = new int[Ring];
    private readonly double[] pendingSubmit = new double[Ring];
    private int pendingCount;
    private int ackHead = 1;
    private int showHead = 1;
    private (int Tick, double At)? rateStart;

    public long SnapsDecoded { get; private set; }

    public long SnapTicksMissed { get; private set; }

    public long LateStreams { get; private set; }

    public int LateStreamMaxTicks { get; private set; }

    public long CmdsSent { get; private set; }

    public long CmdsAcked { get; private set; }

    public long CmdsShown { get; private set; }

    public double LastSnapAt { get; private set; } = -1;

    public int LastSnapTick { get; private set; }

    public double ServerTickRate { get; private set; }

    /// <summary>The number that the next command sent will carry.</summary>
    public int NextSeq { get; private set; } = 1;

    public double SnapLoss => SnapTicksMissed / (double)Math.Max(1, SnapsDecoded + SnapTicksMissed);

    public void OnSubmit(int index, double now)
    {
        if (index >= Ring)
            return;

        pendingSubmit[index] = now;
        pendingCount = Math.Max(pendingCount, index + 1);
    }

    /// <summary>Numbers the commands that leave now, and gives the first number.</summary>
    public int OnFlush(int count, double now)
    {
        int first = NextSeq;
        for (int i = 0; i < count; i++)
        {
            flushAt[(first + i) % Ring] = now;
            InputToSend.Add(i < pendingCount ? Ms(now - pendingSubmit[i]) : 0);
        }

        pendingCount = 0;
        NextSeq += count;
        CmdsSent += count;
        ackHead = Math.Max(ackHead, NextSeq - (Ring - 1));
        showHead = Math.Max(showHead, NextSeq - (Ring - 1));
        return first;
    }

    public void OnSnapshot(int tick, int cmdAck, double now)
    {
        SnapsDecoded++;
        TraceArrive?.Invoke(tick, now);
        if (LastSnapTick > 0 && tick > LastSnapTick)
            SnapTicksMissed += tick - LastSnapTick - 1;
        if (LastSnapAt >= 0)
            SnapGap.Add(Ms(now - LastSnapAt));
        SnapTransit.Add(Ms(now - (double)tick / SimTime.Rate));
        LastSnapAt = now;
        LastSnapTick = tick;
        arrivals[tick & (TickRing - 1)] = (tick, now);
        MeasureTickRate(tick, now);
        for (; ackHead <= Math.Min(cmdAck, NextSeq - 1); ackHead++)
        {
            effectTick[ackHead % Ring] = tick;
            CmdToSnap.Add(Ms(now - flushAt[ackHead % Ring]));
            CmdsAcked++;
        }
    }

    public void OnRelease(int tick, double now)
    {
        var arrival = arrivals[tick & (TickRing - 1)];
        if (arrival.Tick == tick)
            BufferWait.Add(Ms(now - arrival.At));
        for (; showHead < ackHead && effectTick[showHead % Ring] <= tick; showHead++)
        {
            CmdToShow.Add(Ms(now - flushAt[showHead % Ring]));
            CmdsShown++;
        }
    }

    public void OnStreamAttached(int streamTick, int shownTick)
    {
        if (streamTick >= shownTick)
            return;

        LateStreams++;
        LateStreamMaxTicks = Math.Max(LateStreamMaxTicks, shownTick - streamTick);
    }

    private static double Ms(double seconds) => seconds * 1000;

    private void MeasureTickRate(int tick, double now)
    {
        var start = rateStart ??= (tick, now);
        if (now - start.At < RateInterval)
            return;

        ServerTickRate = (tick - start.Tick) / (now - start.At);
        rateStart = (tick, now);
    }
}
