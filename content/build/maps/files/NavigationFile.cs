/*
 * Serializes the layout's walkable and on-board fields into a 32-byte header and one flag byte per
 * cell, row by row, so that a cell is found by its position alone.
 */
namespace Kelvo.Content;

/// <summary>Writes the navigation grid: a header and one byte of flags for each cell.</summary>
public static class NavigationFile
{
    private const uint Magic = 0xFADEBEAD;
    private const byte Walkable = 1;
    private const byte ClosedToFlyingHeroes = 4;

    public static byte[] Write(MapLayout layout)
    {
        var grid = layout.Source.Grid;
        int firstCell = (int)(grid.Origin / grid.CellSize);
        using var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        writer.Write(Magic);
        writer.Write((float)grid.CellSize);
        writer.Write(0L);
        writer.Write(grid.Cells);
        writer.Write(grid.Cells);
        writer.Write(firstCell);
        writer.Write(firstCell);
        // The two bits are independent: a walkable cell on the board gives 1, a blocked one 0, and
        // a blocked cell off the board 4.
        foreach (var (i, j) in layout.Walkable.Positions())
            writer.Write((byte)((layout.Walkable[i, j] ? Walkable : 0) | (layout.OnBoard[i, j] ? 0 : ClosedToFlyingHeroes)));
        return stream.ToArray();
    }
}
