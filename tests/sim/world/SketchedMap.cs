namespace Kelvo.Sim.Tests;

/// <summary>
/// Tiny maps drawn as text, one character per cell of 64 units, starting at the origin. The first line is the lowest row.
/// </summary>
internal static class SketchedMap
{
    public const float Cell = 64;

    private static int maps;

    public static Vector3 Centre(int x, int y) => new Vector3(x + 0.5f, 0, y + 0.5f) * KelvoUnits.U(Cell);

    /// <summary>Selects a new map in which '#' is closed, '^' lies one level higher and '?' has no height.</summary>
    public static void Use(params string[] rows)
    {
        MapData.Select($"sketch{++maps}");
        string cells = string.Concat(rows);
        Write(KelvoNav.FileName, file =>
        {
            file.Write(0xFADEBEAD);
            file.Write(Cell);
            Array.ForEach([0, 0, rows[0].Length, rows.Length, 0, 0], file.Write);
            file.Write([.. cells.Select(cell => (byte)(cell == '#' ? 0 : 1))]);
        });
        Write(KelvoHeight.FileName, file =>
        {
            file.Write("vhcg"u8);
            Array.ForEach([0, 36, rows[0].Length, rows.Length, 3], file.Write);
            Array.ForEach([Cell, 0, 0], file.Write);
            foreach (char cell in cells)
            {
                file.Write(cell switch { '^' => 128, '?' => KelvoHeight.None, _ => 0 });
                file.Write(KelvoHeight.None);
                file.Write(false);
            }
        });
    }

    private static void Write(string name, Action<BinaryWriter> write)
    {
        using var bytes = new MemoryStream();
        using var file = new BinaryWriter(bytes);
        write(file);
        Resources.Override(MapData.Res(name), bytes.ToArray());
    }
}
