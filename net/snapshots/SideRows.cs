namespace Kelvo.Net;

/// <summary>
/// The entity table that was last encoded for one side. All players of a side see the same entities in a tick, so the first of
/// them encodes the table and the others copy it.
/// </summary>
internal sealed class SideRows(NetStrings strings)
{
    public readonly DeltaFrame Table = new();

    /// <summary>The names that the table refers to.</summary>
    public readonly StringUse Use = new(strings);

    private SnapshotEncoder? author;

    /// <summary>True when the caller has to fill the table, which is then empty.</summary>
    public bool Claim(SnapshotEncoder encoder, int tick)
    {
        if (author is not null && author != encoder && Table.Tick == tick)
            return false;

        author = encoder;
        Table.Clear(tick, FrameSet.EntityGroups);
        Use.Clear();
        return true;
    }
}
