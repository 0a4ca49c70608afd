namespace Marvessa;

/// <summary>Times the simulation's steps of each frame: it runs just before them, and <see cref="KelvoBenchSimEnd"/> just after.</summary>
internal sealed class KelvoBenchSimStart : Component
{
    private double startedAt;

    public float LastMs { get; private set; }

    protected override int FrameOrder => FrameOrders.WorldStep - 5;

    public void Stop() => LastMs = (float)(Clock.Milliseconds - startedAt);

    protected override void OnFrame() => startedAt = Clock.Milliseconds;
}

internal sealed class KelvoBenchSimEnd(KelvoBenchSimStart watch) : Component
{
    protected override int FrameOrder => FrameOrders.WorldStep + 2;

    protected override void OnFrame() => watch.Stop();
}
