using System.Runtime.InteropServices;

namespace Kelvo.Engine;

/// <summary>
/// A baked typeface: glyph metrics and one picture of signed distances to the outlines (128 = on the outline, more = inside),
/// from which text of any size is drawn sharp. Lengths are fractions of the font size.
/// </summary>
public sealed record FontFile
{
    /// <summary>Stands in for every character that the font lacks.</summary>
    public const char Replacement = '?';

    public required float Ascent { get; init; }

    public required float Descent { get; init; }

    /// <summary>The distance between the values 0 and 255.</summary>
    public required float DistanceRange { get; init; }

    /// <summary>The resource that draws bold text; empty when this font does.</summary>
    public string Bold { get; init; } = "";

    /// <summary>The resource that draws sizes below <see cref="SmallBelow"/>.</summary>
    public string Small { get; init; } = "";

    public float SmallBelow { get; init; }

    public required char[] Characters { get; init; }

    public required Glyph[] Glyphs { get; init; }

    public required int AtlasWidth { get; init; }

    /// <summary>Rows from the bottom up.</summary>
    public required byte[] Atlas { get; init; }

    public static FontFile FromBytes(byte[] bytes)
    {
        using var reader = new BinaryReader(new MemoryStream(bytes));
        return new FontFile
        {
            Ascent = reader.ReadSingle(),
            Descent = reader.ReadSingle(),
            DistanceRange = reader.ReadSingle(),
            Bold = reader.ReadString(),
            Small = reader.ReadString(),
            SmallBelow = reader.ReadSingle(),
            Characters = ReadArray<char>(reader),
            Glyphs = ReadArray<Glyph>(reader),
            AtlasWidth = reader.ReadInt32(),
            Atlas = ReadArray<byte>(reader),
        };
    }

    public byte[] ToBytes()
    {
        var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        writer.Write(Ascent);
        writer.Write(Descent);
        writer.Write(DistanceRange);
        writer.Write(Bold);
        writer.Write(Small);
        writer.Write(SmallBelow);
        WriteArray(writer, Characters);
        WriteArray(writer, Glyphs);
        writer.Write(AtlasWidth);
        WriteArray(writer, Atlas);
        return stream.ToArray();
    }

    private static T[] ReadArray<T>(BinaryReader reader) where T : struct
    {
        var items = new T[reader.ReadInt32()];
        reader.ReadExactly(MemoryMarshal.AsBytes(items.AsSpan()));
        return items;
    }

    private static void WriteArray<T>(BinaryWriter writer, T[] items) where T : struct
    {
        writer.Write(items.Length);
        writer.Write(MemoryMarshal.AsBytes(items.AsSpan()));
    }
}
