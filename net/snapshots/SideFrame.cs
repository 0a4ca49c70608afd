namespace Kelvo.Net;

/// <summary>
/// What all players of a side are sent alike in one tick. It is encoded once, and kept for as long as one of them may need it as a base.
/// </summary>
internal sealed class SideFrame(NetStrings strings)
{
    public readonly SharedTable Entities = new();
    public readonly SharedTable Viewers = new();
    public readonly SharedTable Players = new();

    /// <summary>The names that the tables refer to.</summary>
    public readonly StringUse Use = new(strings);

    /// <summary>How many hold it; at 0 it may be used again.</summary>
    public int Holders;

    public int Tick => Entities.Rows.Tick;

    public void Clear(int tick)
    {
        Entities.Clear(tick, FrameSet.EntityGroups);
        Viewers.Clear(tick, FrameSet.ViewerGroups);
        Players.Clear(tick, FrameSet.PlayerGroups);
        Use.Clear();
    }
}
