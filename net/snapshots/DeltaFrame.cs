namespace Kelvo.Net;

/// <summary>One table of one tick: rows in ascending order of their keys, each a fixed number of byte runs, all in one buffer.</summary>
public sealed class DeltaFrame
{
    private const int FirstRows = 16;

    private readonly NetWriter arena = new(256);
    private long[] keys = new long[FirstRows];

    // Group g of row r lies between entries r * Groups + g and the next.
    private int[] start = new int[FirstRows];
    private int group;

    public int Tick { get; private set; }

    public int Count { get; private set; }

    public int Groups { get; private set; }

    public ReadOnlySpan<long> Keys => keys.AsSpan(0, Count);

    public int ArenaLength => arena.Length;

    public int AllGroups => (1 << Groups) - 1;

    public void Clear(int tick, int groups)
    {
        Tick = tick;
        Groups = groups;
        Count = 0;
        group = 0;
        arena.Reset();
    }

    /// <summary>Gives the writer for the row's groups, each of which the caller closes with <see cref="EndGroup"/>.</summary>
    public NetWriter BeginRow(long key)
    {
        if (Count == keys.Length)
            Array.Resize(ref keys, 2 * Count);
        int needed = (Count + 1) * Groups + 1;
        if (needed > start.Length)
            Array.Resize(ref start, Math.Max(needed, 2 * start.Length));
        keys[Count] = key;
        group = 0;
        return arena;
    }

    public void EndGroup()
    {
        start[Count * Groups + ++group] = arena.Length;
        if (group == Groups)
            Count++;
    }

    /// <summary>Appends a row of another table with as many groups.</summary>
    public void CopyRow(long key, DeltaFrame source, int row)
    {
        BeginRow(key);
        var from = source.start.AsSpan(row * Groups, Groups + 1);
        var to = start.AsSpan(Count * Groups, Groups + 1);
        int shift = arena.Length - from[0];
        for (int i = 1; i < from.Length; i++)
            to[i] = from[i] + shift;
        arena.Bytes(source.Row(row));
        Count++;
    }

    public int GroupStart(int row, int index) => start[row * Groups + index];

    public int GroupLength(int row, int index) => GroupStart(row, index + 1) - GroupStart(row, index);

    public ReadOnlySpan<byte> Group(int row, int index) => arena.Data.AsSpan(GroupStart(row, index), GroupLength(row, index));

    public NetReader Read(int row, int index) => new(arena.Data, GroupStart(row, index), GroupLength(row, index));

    /// <summary>Quicker than comparing group by group, for tables with as many groups.</summary>
    public bool RowEquals(int row, DeltaFrame other, int otherRow)
    {
        var bounds = start.AsSpan(row * Groups, Groups + 1);
        var otherBounds = other.start.AsSpan(otherRow * Groups, Groups + 1);
        int shift = otherBounds[0] - bounds[0];
        for (int i = 1; i < bounds.Length; i++)
        {
            if (otherBounds[i] - bounds[i] != shift)
                return false;
        }

        return Row(row).SequenceEqual(other.Row(otherRow));
    }

    private ReadOnlySpan<byte> Row(int row) => arena.Data.AsSpan(GroupStart(row, 0), GroupStart(row + 1, 0) - GroupStart(row, 0));
}
