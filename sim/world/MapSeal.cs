namespace Kelvo.Sim;

/// <summary>
/// The checksums of a map's grid and of its heights, kept in eight spare bytes of the grid's header. One wrong bit in either file would
/// otherwise shift the map without a word. A grid whose spare bytes are all zero makes no claim.
/// </summary>
public static class MapSeal
{
    private const int GridSumAt = 8;
    private const int HeightsSumAt = 12;
    private const int End = 16;
    private const uint FnvOffset = 2166136261;
    private const uint FnvPrime = 16777619;

    public static void Write(Span<byte> grid, ReadOnlySpan<byte> heights)
    {
        BitConverter.TryWriteBytes(grid[GridSumAt..], SumOfGrid(grid));
        BitConverter.TryWriteBytes(grid[HeightsSumAt..], Sum(heights));
    }

    public static bool FitsGrid(ReadOnlySpan<byte> grid) => !IsSealed(grid) || BitConverter.ToUInt32(grid[GridSumAt..]) == SumOfGrid(grid);

    public static bool FitsHeights(ReadOnlySpan<byte> grid, ReadOnlySpan<byte> heights) =>
        !IsSealed(grid) || BitConverter.ToUInt32(grid[HeightsSumAt..]) == Sum(heights);

    private static bool IsSealed(ReadOnlySpan<byte> grid) => grid.Length >= End && grid[GridSumAt..End].ContainsAnyExcept((byte)0);

    private static uint SumOfGrid(ReadOnlySpan<byte> grid) => Sum(grid[End..], Sum(grid[..GridSumAt]));

    private static uint Sum(ReadOnlySpan<byte> bytes, uint sum = FnvOffset)
    {
        foreach (byte next in bytes)
            sum = (sum ^ next) * FnvPrime;
        return sum;
    }
}
