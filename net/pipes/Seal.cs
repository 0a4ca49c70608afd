using System.Buffers.Binary;

namespace Kelvo.Net;

/// <summary>
/// What datagrams end with, so that nobody can speak for an address who doesn't receive what is sent there. A client draws a mark for
/// each connection and ends its datagrams with a seal and that mark; the server's to it end with the mark. The server makes the seal
/// from the mark, the address and port, and a secret, and tells it to whoever comes without.
/// </summary>
public static class Seal
{
    /// <summary>Of a mark as well.</summary>
    public const int Size = sizeof(ulong);

    /// <summary>
    /// The first byte of the datagram that tells a seal. To the library it means "another protocol", which is just what a client from
    /// before the seals is to be told.
    /// </summary>
    public const byte Telling = 16;

    public const int TellingBytes = 1 + Size + Size;

    public static void Put(ulong number, byte[] data, int offset, ref int length)
    {
        BinaryPrimitives.WriteUInt64LittleEndian(data.AsSpan(offset + length), number);
        length += Size;
    }

    /// <summary>Takes a number off the end. Nothing is left of a datagram that is too short to have one.</summary>
    public static ulong Take(byte[] data, ref int length)
    {
        length = Math.Max(0, length - Size);
        return length == 0 ? 0 : BinaryPrimitives.ReadUInt64LittleEndian(data.AsSpan(length));
    }
}
