namespace Kelvo.Net;

/// <summary>The reliable channel delivers once and in order; the other may drop, repeat and reorder.</summary>
public enum NetChannel : byte
{
    Unreliable,
    Reliable,
}

/// <summary>Where an end of the protocol puts its packets.</summary>
public interface INetPipe
{
    /// <summary>The largest packet, in bytes, that the unreliable channel takes.</summary>
    int MaxUnreliable { get; }

    /// <summary>The pipe copies the bytes before it returns.</summary>
    void Send(NetChannel channel, byte[] data, int offset, int length);
}

public static class NetPipes
{
    public static void Send(this INetPipe pipe, NetChannel channel, NetWriter packet) => pipe.Send(channel, packet.Data, 0, packet.Length);
}
