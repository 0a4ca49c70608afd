namespace Kelvo.Net;

/// <summary>
/// The latest frames of one side. All its players see the same entities, viewers and scoreboard in a tick, so the first of them encodes
/// these for all. Mostly they have acknowledged the same tick too, and share the difference.
/// </summary>
internal sealed class SideRows(NetStrings strings)
{
    private readonly List<SideFrame> frames = [];
    private SideFrame? latest;
    private int picture;

    /// <summary>The side's frame of the match's present picture. A fresh one is empty, and the caller has to fill it.</summary>
    public SideFrame Take(int tick, out bool fresh)
    {
        fresh = latest is null || latest.Tick != tick || picture != MatchServer.Picture;
        if (!fresh)
            return latest!;

        picture = MatchServer.Picture;
        latest = Idle();
        latest.Clear(tick);
        return latest;
    }

    private SideFrame Idle()
    {
        foreach (var frame in frames)
        {
            if (frame.Holders == 0 && frame != latest)
                return frame;
        }

        frames.Add(new SideFrame(strings));
        return frames[^1];
    }
}
