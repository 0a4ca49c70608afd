using System.Runtime.InteropServices;

namespace Kelvo.Sim;

/// <summary>Some of a <see cref="VisionMap"/>'s cells, one bit each: a viewer lights most of its rows with a word or two.</summary>
public sealed class CellSet
{
    private const int WordSize = 64;

    // The map's 296 × 296 cells fill their words exactly.
    private readonly ulong[] words = new ulong[VisionMap.N * VisionMap.N / WordSize];

    public bool this[int cell] => (words[cell / WordSize] & Bit(cell)) != 0;

    public void Add(int cell) => words[cell / WordSize] |= Bit(cell);

    /// <summary>Makes this the set of all cells or of none.</summary>
    public void Fill(bool all) => Array.Fill(words, all ? ulong.MaxValue : 0);

    /// <summary>Takes over another set and appends the cells in which the two differed.</summary>
    public void Follow(CellSet other, List<int> changed)
    {
        for (int i = 0; i < words.Length; i++)
        {
            for (ulong left = words[i] ^ other.words[i]; left != 0; left &= left - 1)
                changed.Add(i * WordSize + BitOperations.TrailingZeroCount(left));
            words[i] = other.words[i];
        }
    }

    /// <summary>Appends the cells from <paramref name="start"/> up to <paramref name="end"/> as parts of a set's words.</summary>
    internal static void AddRun(int start, int end, List<(int Word, ulong Cells)> parts)
    {
        while (start < end)
        {
            int word = start / WordSize;
            int length = Math.Min(end, (word + 1) * WordSize) - start;
            parts.Add((word, ulong.MaxValue >> (WordSize - length) << (start % WordSize)));
            start += length;
        }
    }

    internal void Add(List<(int Word, ulong Cells)> parts)
    {
        foreach (var (word, cells) in CollectionsMarshal.AsSpan(parts))
            words[word] |= cells;
    }

    private static ulong Bit(int cell) => 1UL << (cell % WordSize);
}
