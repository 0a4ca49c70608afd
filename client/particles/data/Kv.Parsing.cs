using System.Buffers.Binary;
using System.Text;

namespace Kelvo.Client.Particles;

// The file: "KPK2", one unused byte, a table of strings, one tagged value. Counts and indices are LEB128 numbers.
public sealed partial class Kv
{
    private const int HeaderLength = 5;

    // A damaged file must fail with an exception, not by overflowing the stack.
    private const int MaxDepth = 64;

    public static Kv Parse(byte[]? bytes)
    {
        if (bytes is null || bytes.Length < HeaderLength || !bytes.AsSpan().StartsWith("KPK2"u8))
            throw new FormatException("не KPK2");

        int pos = HeaderLength;
        string[] strings = new string[ReadCount(bytes, ref pos)];
        for (int i = 0; i < strings.Length; i++)
        {
            int length = ReadCount(bytes, ref pos);
            strings[i] = string.Intern(Encoding.UTF8.GetString(bytes, pos, length));
            pos += length;
        }
        return Read(bytes, ref pos, strings);
    }

    public static ulong VarInt(byte[] bytes, ref int pos)
    {
        ulong value = 0;
        for (int shift = 0; ; shift += 7)
        {
            byte next = bytes[pos++];
            value |= (ulong)(next & 0x7F) << shift;
            if (next < 0x80)
                return value;
        }
    }

    public static Kv Read(byte[] bytes, ref int pos, string[] strings, int depth = 0)
    {
        ArgumentOutOfRangeException.ThrowIfGreaterThan(depth, MaxDepth);
        var type = (KvType)bytes[pos++];
        return type switch
        {
            KvType.Null => Null,
            KvType.False or KvType.True => new Kv(type),
            KvType.Int => new Kv(type) { Num = ZigZag(VarInt(bytes, ref pos)) },
            KvType.Float => new Kv(type) { Num = ReadFloat(bytes, ref pos) },
            KvType.String => new Kv(type) { Str = strings[(int)VarInt(bytes, ref pos)] },
            KvType.Array => ReadArray(bytes, ref pos, strings, depth),
            KvType.Object => ReadObject(bytes, ref pos, strings, depth),
            KvType.FloatArray => ReadFloats(bytes, ref pos),
            _ => throw new FormatException($"тег {(int)type}"),
        };
    }

    private static Kv ReadArray(byte[] bytes, ref int pos, string[] strings, int depth)
    {
        var items = new Kv[ReadCount(bytes, ref pos)];
        for (int i = 0; i < items.Length; i++)
            items[i] = Read(bytes, ref pos, strings, depth + 1);
        return new Kv(KvType.Array) { Items = items };
    }

    private static Kv ReadObject(byte[] bytes, ref int pos, string[] strings, int depth)
    {
        string[] keys = new string[ReadCount(bytes, ref pos)];
        var values = new Kv[keys.Length];
        for (int i = 0; i < keys.Length; i++)
        {
            keys[i] = strings[(int)VarInt(bytes, ref pos)];
            values[i] = Read(bytes, ref pos, strings, depth + 1);
        }
        return new Kv(KvType.Object) { Keys = keys, Values = values };
    }

    private static Kv ReadFloats(byte[] bytes, ref int pos)
    {
        float[] floats = new float[ReadCount(bytes, ref pos)];
        for (int i = 0; i < floats.Length; i++)
            floats[i] = ReadFloat(bytes, ref pos);
        return new Kv(KvType.FloatArray) { Floats = floats };
    }

    /// <summary>Whatever is counted takes a byte or more, so a count beyond the rest of the file is damage.</summary>
    private static int ReadCount(byte[] bytes, ref int pos)
    {
        uint count = (uint)VarInt(bytes, ref pos);
        ArgumentOutOfRangeException.ThrowIfGreaterThan(count, (uint)(bytes.Length - pos));
        return (int)count;
    }

    private static float ReadFloat(byte[] bytes, ref int pos)
    {
        float value = BinaryPrimitives.ReadSingleLittleEndian(bytes.AsSpan(pos, sizeof(float)));
        pos += sizeof(float);
        return value;
    }

    private static long ZigZag(ulong value) => (long)(value >> 1) ^ -(long)(value & 1);
}
