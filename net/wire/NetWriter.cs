using System.Buffers.Binary;
using System.Runtime.CompilerServices;
using System.Text;

namespace Kelvo.Net;

/// <summary>A growing buffer of little-endian wire values.</summary>
public sealed class NetWriter(int capacity)
{
    private const int MinCapacity = 16;

    private byte[] data = new byte[Math.Max(capacity, MinCapacity)];

    public byte[] Data => data;

    public int Length { get; private set; }

    public ReadOnlySpan<byte> Written => data.AsSpan(0, Length);

    public void Reset() => Length = 0;

    /// <summary>Starts a new message.</summary>
    public NetWriter Begin(NetMsg message)
    {
        Reset();
        U8((byte)message);
        return this;
    }

    public NetReader Reader() => new(data, 0, Length);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Need(int count)
    {
        if (Length + count > data.Length)
            Grow(Length + count);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void U8(int value)
    {
        Need(1);
        data[Length++] = (byte)value;
    }

    public void Bool(bool value) => U8(value ? 1 : 0);

    public void U16(int value) => BinaryPrimitives.WriteUInt16LittleEndian(Take(2), (ushort)value);

    public void I16(int value) => U16(value);

    public void U32(uint value) => BinaryPrimitives.WriteUInt32LittleEndian(Take(4), value);

    public void U64(ulong value) => BinaryPrimitives.WriteUInt64LittleEndian(Take(8), value);

    public void F32(float value) => U32(BitConverter.SingleToUInt32Bits(value));

    public void Vec(Vector3 value)
    {
        F32(value.X);
        F32(value.Y);
        F32(value.Z);
    }

    /// <summary>A negative value travels as its 32-bit pattern, in five bytes.</summary>
    public void Var(int value) => Var((uint)value);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Var(uint value)
    {
        if (value < 0x80)
            U8((int)value);
        else
            VarL(value);
    }

    public void VarL(ulong value)
    {
        Need(10);
        int at = Length;
        for (; value >= 0x80; value >>= 7)
            data[at++] = (byte)(value | 0x80);
        data[at] = (byte)value;
        Length = at + 1;
    }

    public void ZVar(int value) => Var((value << 1) ^ (value >> 31));

    public void ZVarL(long value) => VarL((ulong)((value << 1) ^ (value >> 63)));

    /// <summary>Null and the empty text are the same on the wire.</summary>
    public void Str(string? text)
    {
        int count = Encoding.UTF8.GetByteCount(text.AsSpan());
        Var(count);
        Encoding.UTF8.GetBytes(text.AsSpan(), Take(count));
    }

    public void Bytes(ReadOnlySpan<byte> source) => source.CopyTo(Take(source.Length));

    public void Bytes(byte[] source, int offset, int length)
    {
        if (length > 0)
            Bytes(source.AsSpan(offset, length));
    }

    public void Bytes(NetWriter source) => Bytes(source.Written);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private Span<byte> Take(int count)
    {
        Need(count);
        var room = data.AsSpan(Length, count);
        Length += count;
        return room;
    }

    private void Grow(int needed)
    {
        int capacity = data.Length;
        while (capacity < needed)
            capacity *= 2;
        Array.Resize(ref data, capacity);
    }
}
