namespace Kelvo.Net;

/// <summary>A table that several players are sent, with the difference that was last asked of it.</summary>
internal sealed class SharedTable
{
    public readonly DeltaFrame Rows = new();

    private readonly NetWriter diff = new(256);
    private (DeltaFrame? Source, long Edition) diffBasis;

    public void Clear(int tick, int groups)
    {
        Rows.Clear(tick, groups);
        diff.Reset();
    }

    /// <param name="basis">A player's copy of an earlier shared table; null for all rows in full.</param>
    /// <param name="w">Gets the difference.</param>
    public void WriteDiff(DeltaFrame? basis, NetWriter w)
    {
        var wanted = basis?.Origin ?? default;
        if (diff.Length == 0 || diffBasis != wanted)
        {
            diff.Reset();
            DeltaTable.WriteDiff(Rows, basis, diff);
            diffBasis = wanted;
        }

        w.Bytes(diff);
    }
}
