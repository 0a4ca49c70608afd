using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Kelvo.Engine;

/// <summary>Lists in binary resources: a count, then the elements.</summary>
public static class BinaryLists
{
    public static byte[] ToBytes(Action<BinaryWriter> write)
    {
        using var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        write(writer);
        return stream.ToArray();
    }

    public static void WriteArray<T>(this BinaryWriter writer, ReadOnlySpan<T> values)
        where T : unmanaged
    {
        writer.Write(values.Length);
        writer.Write(MemoryMarshal.AsBytes(values));
    }

    public static T[] ReadArray<T>(this BinaryReader reader)
        where T : unmanaged
    {
        var values = new T[reader.ReadCount(Unsafe.SizeOf<T>())];
        reader.ReadExactly(MemoryMarshal.AsBytes(values.AsSpan()));
        return values;
    }

    public static void WriteList<T>(this BinaryWriter writer, IReadOnlyList<T> items, Action<T, BinaryWriter> write)
    {
        writer.Write(items.Count);
        foreach (var item in items)
            write(item, writer);
    }

    public static T[] ReadList<T>(this BinaryReader reader, Func<BinaryReader, T> read) =>
        [.. Enumerable.Range(0, reader.ReadCount(bytesEach: 1)).Select(_ => read(reader))];

    /// <summary>A damaged file must not make the reader ask for gigabytes.</summary>
    private static int ReadCount(this BinaryReader reader, int bytesEach)
    {
        int count = reader.ReadInt32();
        long left = reader.BaseStream.Length - reader.BaseStream.Position;
        return count >= 0 && (long)count * bytesEach <= left
            ? count
            : throw new InvalidDataException($"A list of {count} elements cannot lie in {left} bytes.");
    }
}
