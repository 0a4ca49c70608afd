namespace Kelvo.Net;

/// <summary>The counters of a client's pipeline and of its playout at one moment.</summary>
public record struct NetStatsSnapshot
{
    public long PacketsIn;
    public long BytesIn;
    public long PacketsOut;
    public long BytesOut;
    public int Decoded;
    public int Rejected;
    public int PartsDropped;
    public int Streams;
    public long CmdCopies;
    public long CmdsInvalid;
    public int Released;
    public int Starved;
    public int Jumps;
    public int Late;
    public int BufferTicks;
    public double Lead;
    public double Rate;
    public double StarvedTime;

    /// <summary>The most ticks between two released snapshots.</summary>
    public int MaxGap;
}
