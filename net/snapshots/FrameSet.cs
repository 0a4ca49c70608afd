namespace Kelvo.Net;

/// <summary>The five tables of one snapshot. A server has three of them in a frame for the whole side.</summary>
public sealed class FrameSet
{
    public const int MiscGroups = 4;
    public const int EntityGroups = 7;
    public const int ViewerGroups = 1;
    public const int SelfGroups = 1;
    public const int PlayerGroups = 1;

    public readonly DeltaFrame Misc = new();
    public readonly DeltaFrame Entities = new();
    public readonly DeltaFrame Viewers = new();
    public readonly DeltaFrame Self = new();
    public readonly DeltaFrame Players = new();

    /// <summary>In the order in which they travel.</summary>
    public readonly DeltaFrame[] Tables;

    /// <summary>The names whose texts travelled with this snapshot.</summary>
    public readonly List<int> StringIds = [];

    /// <summary>-1 while the set holds nothing valid.</summary>
    public int Tick = -1;

    public FrameSet() => Tables = [Misc, Entities, Viewers, Self, Players];

    /// <summary>Null on a client.</summary>
    internal SideFrame? Side { get; private set; }

    public void Clear(int tick)
    {
        Tick = tick;
        Misc.Clear(tick, MiscGroups);
        Entities.Clear(tick, EntityGroups);
        Viewers.Clear(tick, ViewerGroups);
        Self.Clear(tick, SelfGroups);
        Players.Clear(tick, PlayerGroups);
        StringIds.Clear();
        LetGo();
    }

    internal void Hold(SideFrame side)
    {
        Side = side;
        side.Holders++;
    }

    internal void LetGo()
    {
        if (Side is null)
            return;

        Side.Holders--;
        Side = null;
    }
}
