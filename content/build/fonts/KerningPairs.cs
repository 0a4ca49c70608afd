/*
 * Yields one value for each ordered pair of characters, by comparing the advance of the left one
 * when shaped beside the right one with its advance alone. Measure sets up one font and one
 * buffer, which Between reuses for pair after pair, so the pairs must be shaped one at a time.
 */
using HarfBuzzSharp;
using SkiaSharp;
using Buffer = HarfBuzzSharp.Buffer;
using Font = HarfBuzzSharp.Font;

namespace Kelvo.Content;

/// <summary>Finds a typeface's kerning by having every pair of characters shaped.</summary>
internal static class KerningPairs
{
    /// <summary>The features that would put other glyphs in the place of those in the atlas, switched off.</summary>
    private static readonly Feature[] NoSubstitutes = Array.ConvertAll(["-calt", "-ccmp", "-liga", "-locl"], Feature.Parse);

    /// <inheritdoc cref="FontFile.Kerning"/>
    public static short[] Measure(SKTypeface typeface, char[] characters)
    {
        using var face = new Face((_, table) => TableOf(typeface, table)) { UnitsPerEm = typeface.UnitsPerEm };
        using var font = new Font(face);
        using var buffer = new Buffer();
        font.SetScale(FontFile.KerningUnits, FontFile.KerningUnits);
        // With n characters, the pair of left l and right r stands at l × n + r.
        return [.. characters.SelectMany(left => characters.Select(right => Between(font, buffer, left, right)))];
    }

    private static unsafe Blob? TableOf(SKTypeface typeface, uint tag)
    {
        if (!typeface.TryGetTableData(tag, out byte[] table))
            return null;
        // The array is pinned only within this statement, so the blob must take its own copy.
        fixed (byte* start = table)
            return new Blob((nint)start, table.Length, MemoryMode.Duplicate);
    }

    private static short Between(Font font, Buffer buffer, char left, char right)
    {
        buffer.ClearContents();
        buffer.AddUtf16([left, right]);
        buffer.GuessSegmentProperties();
        font.Shape(buffer, NoSubstitutes);
        // Anything but two glyphs with an advancing first one counts as no kerning. Otherwise 590
        // shaped against 620 alone gives -30.
        return buffer.GetGlyphPositionSpan() is [{ XAdvance: > 0 } first, _]
            ? (short)(first.XAdvance - font.GetHorizontalGlyphAdvance(buffer.GetGlyphInfoSpan()[0].Codepoint))
            : default;
    }
}
