namespace Kelvo.Net;

/// <summary>
/// The tables that were last encoded for one side. All players of a side see the same entities, viewers and scoreboard in a tick, so
/// the first of them encodes these and the others copy them. Mostly they have acknowledged the same tick too, and share the difference.
/// </summary>
internal sealed class SideRows(NetStrings strings)
{
    public readonly SharedTable Entities = new();
    public readonly SharedTable Viewers = new();
    public readonly SharedTable Players = new();

    /// <summary>The names that the tables refer to.</summary>
    public readonly StringUse Use = new(strings);

    private SnapshotEncoder? author;

    /// <summary>True when the caller has to fill the tables, which are then empty.</summary>
    public bool Claim(SnapshotEncoder encoder, int tick)
    {
        if (author is not null && author != encoder && Entities.Rows.Tick == tick)
            return false;

        author = encoder;
        Entities.Clear(tick, FrameSet.EntityGroups);
        Viewers.Clear(tick, FrameSet.ViewerGroups);
        Players.Clear(tick, FrameSet.PlayerGroups);
        Use.Clear();
        return true;
    }
}
