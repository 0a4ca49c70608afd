namespace Kelvo.Sim;

/// <summary>What a travelling thing shows its side: a circle that follows it, and stays a while where it arrives.</summary>
public struct WaveSight(float radius, float glimpseTime, float lingerTime = 0)
{
    private Pulse glimpse = new(0.1f);

    public float Radius { get; set; } = radius;

    /// <summary>Call in every step. Each glimpse lasts a little longer than the pause to the next.</summary>
    public void Follow(Vector3 head, Team team)
    {
        if (Radius > 0 && glimpse.IsDue())
            KelvoVision.Reveal(KelvoHeight.Snap(head), Radius, glimpseTime, team);
    }

    public readonly void Linger(Vector3 end, Team team)
    {
        if (Radius > 0 && lingerTime > 0)
            KelvoVision.Reveal(KelvoHeight.Snap(end), Radius, lingerTime, team);
    }
}
