namespace Kelvo.Net;

/// <summary>A table that several players are sent, with the difference that was last asked of it.</summary>
internal sealed class SharedTable
{
    public readonly DeltaFrame Rows = new();

    private readonly NetWriter diff = new(256);
    private DeltaFrame? diffBasis;

    public void Clear(int tick, int groups)
    {
        Rows.Clear(tick, groups);
        diff.Reset();
    }

    /// <param name="basis">Null for all rows in full.</param>
    /// <param name="w">Gets the difference.</param>
    public void WriteDiff(SharedTable? basis, NetWriter w)
    {
        if (diff.Length == 0 || diffBasis != basis?.Rows)
        {
            diff.Reset();
            DeltaTable.WriteDiff(Rows, basis?.Rows, diff);
            diffBasis = basis?.Rows;
        }

        w.Bytes(diff);
    }
}
