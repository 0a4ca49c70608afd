using System.Buffers.Binary;
using System.Text;

namespace Kelvo.Net;

/// <summary>
/// A cursor over received bytes; a copy is an independent cursor, so decoders take it by reference. It never throws: a bad read sets
/// <see cref="Failed"/> for good and gives zero.
/// </summary>
public struct NetReader
{
    private readonly byte[] data;
    private readonly int end;
    private int pos;

    public NetReader(byte[]? data, int offset, int length)
    {
        Failed = data is null || offset < 0 || length < 0 || length > data.Length - offset;
        this.data = data ?? [];
        if (Failed)
            return;

        pos = offset;
        end = offset + length;
    }

    public bool Failed { get; private set; }

    public readonly int Remaining => end - pos;

    public readonly bool End => pos >= end;

    /// <summary>Refuses what is left, for a value that was readable but is not allowed.</summary>
    public void Fail()
    {
        Failed = true;
        pos = end;
    }

    public byte U8()
    {
        if (pos < end)
            return data[pos++];

        Failed = true;
        return 0;
    }

    public bool Bool() => U8() != 0;

    public ushort U16() => BinaryPrimitives.TryReadUInt16LittleEndian(Take(2), out ushort value) ? value : default;

    public short I16() => (short)U16();

    public uint U32() => BinaryPrimitives.TryReadUInt32LittleEndian(Take(4), out uint value) ? value : 0;

    public ulong U64() => BinaryPrimitives.TryReadUInt64LittleEndian(Take(8), out ulong value) ? value : 0;

    public float F32() => BitConverter.UInt32BitsToSingle(U32());

    public Vector3 Vec() => new(F32(), F32(), F32());

    public uint Var() => (uint)Groups(5);

    /// <summary>A <see cref="Var"/> as the signed number with the same bits.</summary>
    public int VarInt() => (int)Var();

    public ulong VarL() => Groups(10);

    public int ZVar()
    {
        uint code = Var();
        return (int)(code >> 1) ^ -(int)(code & 1);
    }

    public long ZVarL()
    {
        ulong code = VarL();
        return (long)(code >> 1) ^ -(long)(code & 1);
    }

    public string? Str(int maxBytes = int.MaxValue)
    {
        uint count = Var();
        if (Failed || count == 0)
            return null;

        if (count > maxBytes)
        {
            Fail();
            return null;
        }

        var bytes = Take((int)count);
        return Failed ? null : Encoding.UTF8.GetString(bytes);
    }

    public void Bytes(byte[] destination, int offset, int length) => Take(length).CopyTo(destination.AsSpan(offset));

    public void Skip(int count) => Take(count);

    /// <summary>The next bytes; none when there are not that many.</summary>
    public ReadOnlySpan<byte> Take(int count)
    {
        if (count < 0 || count > Remaining)
        {
            Fail();
            return [];
        }

        pos += count;
        return data.AsSpan(pos - count, count);
    }

    private ulong Groups(int most)
    {
        ulong value = 0;
        for (int i = 0; i < most && pos < end; i++)
        {
            byte group = data[pos++];
            value |= (ulong)(group & 0x7F) << (7 * i);
            if (group < 0x80)
                return value;
        }

        Failed = true;
        return 0;
    }
}
