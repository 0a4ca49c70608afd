namespace Kelvo.Net;

/// <summary>
/// The head of one datagram of a snapshot. <paramref name="BaseTick"/> is 0 for a full snapshot, and <paramref name="CmdAck"/> is
/// the number of the last command that the server has taken. A snapshot in a single part names no offset and no total.
/// </summary>
public readonly record struct SnapshotPart(int Tick, int BaseTick, int CmdAck, int Index, int Count, int Offset = 0, int Total = 0)
{
    /// <summary>The room that a datagram keeps for the head.</summary>
    public const int HeaderBytes = 29;

    public const int MaxCount = byte.MaxValue;

    public static SnapshotPart Read(ref NetReader r)
    {
        var part = new SnapshotPart(Tick: r.VarInt(), BaseTick: r.VarInt(), CmdAck: r.VarInt(), Index: r.U8(), Count: r.U8());
        return part.Count > 1 ? part with { Offset = r.VarInt(), Total = r.VarInt() } : part;
    }

    public void Write(NetWriter w)
    {
        w.Var(Tick);
        w.Var(BaseTick);
        w.Var(CmdAck);
        w.U8(Index);
        w.U8(Count);
        if (Count == 1)
            return;

        w.Var(Offset);
        w.Var(Total);
    }
}
