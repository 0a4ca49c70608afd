/*
 * Gathers the raw figures of a benchmark run: a series of milliseconds for each measured part of a
 * frame, plus totals of garbage, collections and drawing work. Creating the object fixes the zero
 * point of the clock and of both memory counters, so it has to be made at the moment the measuring
 * begins. From then on Sample is to be called once a frame, and BenchText puts the result into
 * words.
 */
using Kelvo.Client.Particles;

namespace Marvessa;

/// <summary>What the benchmark notes of each frame from its creation on.</summary>
internal sealed class BenchRecording(int matchSeconds)
{
    public const float HitchMs = 50;

    private const int HeatForecastSeconds = 10;

    private readonly float startedAt = Time.Unscaled;
    /// <summary>
    /// The runtime counts these bytes per thread, so the object must be created on the thread that
    /// calls Sample.
    /// </summary>
    private readonly long allocatedBefore = GC.GetAllocatedBytesForCurrentThread();
    private readonly int collectionsBefore = GC.CollectionCount(0);

    public int MatchSeconds { get; } = matchSeconds;

    public (int Status, float Headroom) HeatBefore { get; } = Heat;

    /// <summary>
    /// Asks the device anew at each read, whereas HeatBefore keeps the answer from creation.
    /// BenchText takes -1 and NaN as unknown.
    /// </summary>
    public static (int Status, float Headroom) Heat => (
        DeviceQuery.Or(-1, static () => Device.Services.ThermalStatus),
        DeviceQuery.Or(float.NaN, static () => Device.Services.ThermalHeadroom(HeatForecastSeconds)));

    public Samples FrameMs { get; } = new();

    /// <summary>The components' time.</summary>
    public Samples MainMs { get; } = new();

    /// <summary>The time for issuing the draws. Here that is the main thread's work too.</summary>
    public Samples RenderMs { get; } = new();

    public Samples GpuMs { get; } = new();

    public Samples SimMs { get; } = new();

    public Samples FxMs { get; } = new();

    public List<(float At, float Ms)> Hitches { get; } = [];

    public float Seconds { get; private set; }

    public long Garbage { get; private set; }

    public int Collections { get; private set; }

    public long Draws { get; private set; }

    public long ProgramSwitches { get; private set; }

    public long Triangles { get; private set; }

    public void Sample(float simulationMs)
    {
        Seconds = Time.Unscaled - startedAt;
        float frameMs = Time.UnscaledDelta * 1000;
        FrameMs.Add(frameMs);
        if (frameMs > HitchMs)
            Hitches.Add((Seconds, frameMs));

        // Without a host the figure is 0, which AddIfKnown drops, so this series can hold fewer
        // values than FrameMs.
        MainMs.AddIfKnown(GameHost.Current?.UpdateMilliseconds ?? 0);
        RenderMs.AddIfKnown(GameHost.Current?.RenderMilliseconds ?? 0);
        GpuMs.AddIfKnown(GpuTimer.Milliseconds);
        SimMs.Add(simulationMs);
        FxMs.Add(ParticleWorld.LastMs);
        // Garbage and Collections are replaced by the whole difference since creation, while the
        // drawing counts below are summed frame by frame.
        Garbage = GC.GetAllocatedBytesForCurrentThread() - allocatedBefore;
        Collections = GC.CollectionCount(0) - collectionsBefore;
        Draws += RenderStats.Draws;
        ProgramSwitches += RenderStats.ProgramSwitches;
        Triangles += RenderStats.Triangles;
    }
}
