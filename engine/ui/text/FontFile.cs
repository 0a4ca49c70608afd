namespace Kelvo.Engine;

/// <summary>
/// A baked typeface: glyph metrics and one picture of signed distances to the outlines (128 = on the outline, more = inside),
/// from which text of any size is drawn sharp. Lengths are fractions of the font size.
/// </summary>
public sealed record FontFile
{
    /// <summary>Stands in for every character that the font lacks.</summary>
    public const char Replacement = '?';

    /// <summary>The font size in the units of <see cref="Kerning"/>.</summary>
    public const int KerningUnits = 1000;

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

    /// <summary>What is added to an advance: a row for each character, and in it a value for each character that may follow.</summary>
    public required short[] Kerning { get; init; }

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
            Characters = reader.ReadArray<char>(),
            Glyphs = reader.ReadArray<Glyph>(),
            Kerning = reader.ReadArray<short>(),
            AtlasWidth = reader.ReadInt32(),
            Atlas = reader.ReadArray<byte>(),
        };
    }

    public byte[] ToBytes() => BinaryLists.ToBytes(writer =>
    {
        writer.Write(Ascent);
        writer.Write(Descent);
        writer.Write(DistanceRange);
        writer.Write(Bold);
        writer.Write(Small);
        writer.Write(SmallBelow);
        writer.WriteArray<char>(Characters);
        writer.WriteArray<Glyph>(Glyphs);
        writer.WriteArray<short>(Kerning);
        writer.Write(AtlasWidth);
        writer.WriteArray<byte>(Atlas);
    });
}
