namespace Kelvo.Net;

public enum NetRejectReason : byte
{
    None,
    Version,
    Code,
    Full,
    Started,
    Bad,
    Ticket,
    Private,
}

/// <summary>The payload of a connection request.</summary>
public record struct NetJoin
{
    public ushort Protocol;
    public string? Build;

    /// <summary>The room code; empty with a ticket.</summary>
    public string? Room;

    public string? Name;

    /// <summary>What an earlier welcome gave; 0 for a first visit.</summary>
    public ulong Token;

    public byte[]? Ticket;
}

/// <summary>The server's answer to an accepted join; <paramref name="Token"/> lets the player come back.</summary>
public record struct NetWelcome(int MemberId, ulong Token, byte Phase, byte SnapshotEvery);

/// <summary>Joining, being welcomed and being refused, on the wire.</summary>
public static class NetHandshake
{
    public const int MaxTicketBytes = ConnectTicket.MaxBytes;
    public const int MaxNameBytes = ConnectTicket.MaxNameBytes;
    public const int MaxWordBytes = 32;

    public static void WriteJoin(NetWriter w, in NetJoin join)
    {
        w.Str(NetConfig.ConnectionKey);
        w.U16(join.Protocol);
        w.Str(join.Build);
        w.Str(join.Room);
        w.Str(join.Name);
        w.U64(join.Token);
        w.Var(join.Ticket?.Length ?? 0);
        w.Bytes(join.Ticket);
    }

    public static bool ReadJoin(ref NetReader r, out NetJoin join)
    {
        join = default;
        if (r.Str(MaxWordBytes) != NetConfig.ConnectionKey)
            return false;

        join.Protocol = r.U16();
        join.Build = r.Str(MaxWordBytes);
        join.Room = r.Str(MaxWordBytes);
        join.Name = r.Str(MaxNameBytes);
        join.Token = r.U64();
        uint ticketBytes = r.Var();
        if (ticketBytes > MaxTicketBytes)
            return false;

        if (ticketBytes > 0)
            join.Ticket = r.Take((int)ticketBytes).ToArray();
        return !r.Failed;
    }

    /// <summary>Writes the whole message, with its first byte.</summary>
    public static void WriteWelcome(NetWriter w, in NetWelcome welcome)
    {
        w.U8((byte)NetMsg.Welcome);
        w.Var(welcome.MemberId);
        w.U64(welcome.Token);
        w.U8(welcome.Phase);
        w.U8(welcome.SnapshotEvery);
    }

    /// <summary>Reads what follows the first byte.</summary>
    public static bool ReadWelcome(ref NetReader r, out NetWelcome welcome)
    {
        welcome = new NetWelcome(MemberId: r.VarInt(), Token: r.U64(), Phase: r.U8(), SnapshotEvery: r.U8());
        return !r.Failed;
    }

    public static void WriteReject(NetWriter w, NetRejectReason reason, string? text)
    {
        w.U8((byte)reason);
        w.Str(text);
    }

    public static bool ReadReject(ref NetReader r, out NetRejectReason reason, out string? text)
    {
        reason = (NetRejectReason)r.U8();
        text = r.Str();
        return !r.Failed;
    }
}
