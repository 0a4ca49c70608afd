/*
 * Packs the terrain into a header, one nine-byte record per square and, after all records, the
 * sample blocks of the uneven squares. Those blocks have no index: they follow in the order of the
 * squares flagged uneven, so a reader has to count the flags.
 */
namespace Kelvo.Content;

/// <summary>Writes the height field: squares with a water height and either one ground height or a block of samples.</summary>
public static class HeightFile
{
    /// <summary>
    /// Four bytes of tag and eight fields of four bytes make 36, so a new header field must raise
    /// this number.
    /// </summary>
    private const int HeaderSize = 36;
    private const int CellsPerSquare = 8;
    /// <summary>
    /// Neighbouring squares share their edge points: square 0 covers points 0 to 8 and square 1
    /// covers 8 to 16.
    /// </summary>
    private const int Samples = CellsPerSquare + 1;
    private const float NoWater = -16384;

    public static byte[] Write(MapLayout layout)
    {
        var grid = layout.Source.Grid;
        int count = grid.Cells / CellsPerSquare;
        using var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        writer.Write("vhcg"u8);
        writer.Write(0);
        writer.Write(HeaderSize);
        writer.Write(count);
        writer.Write(count);
        writer.Write(Samples);
        writer.Write((float)(grid.CellSize * CellsPerSquare));
        writer.Write((float)grid.Origin);
        writer.Write((float)grid.Origin);

        var details = new List<float>();
        for (int square = 0; square < count * count; square++)
        {
            float[] heights = Square(layout.Terrain.Heights, square % count, square / count);
            bool uneven = heights.Any(height => height != heights[0]);
            writer.Write(heights[0]);
            // One point of level 0 among the 81 is enough to give the whole square the water
            // surface.
            writer.Write(
                Square(layout.Terrain.Levels, square % count, square / count).Contains(0) ? (float)layout.Source.Water.Surface : NoWater);
            writer.Write(uneven);
            if (uneven)
                details.AddRange(heights);
        }

        details.ForEach(writer.Write);
        return stream.ToArray();
    }

    private static T[] Square<T>(Field<T> points, int x, int y)
        where T : struct =>
        [.. Enumerable.Range(0, Samples * Samples).Select(k => points[x * CellsPerSquare + k % Samples, y * CellsPerSquare + k / Samples])];
}
