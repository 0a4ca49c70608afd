/*
 * Builds the map once, times its shadow work, then moves one camera from place to place and times
 * whole frames there. Time runs the work at once, and the later steps rely on the shadows that the
 * first one stores. It ends each run with Gpu.Finish, so that queued drawing counts towards the
 * run that issued it.
 */
namespace Kelvo.Bench;

/// <summary>What the map alone costs: building its scene, baking its shadows, and whole frames at a few crowded places.</summary>
internal sealed class MapBenchmark : Benchmark
{
    private static readonly (string Name, Vector3 At)[] Places =
    [
        ("forest", new(-16, 3, -118)),
        ("river", new(-60, 0, 62)),
        ("base", new(138, 6, 135)),
    ];

    public override string Name => "map";

    public override string Summary => "the map at 1280x720 (budget: scene in 1.5 s, 15 fps on a software rasteriser); --quality, --frames";

    public override void Run(CommandLine options)
    {
        using var host = new GameHost(new HostOptions(1280, 720, Offscreen: true));
        KelvoQuality.Apply(options.Choice("quality", KelvoQualityLevel.Low));
        var camera = new SceneObject("Camera").Add(new Camera
        {
            FieldOfView = KelvoCameraRig.VFovNormal(Screen.Height),
            FarClip = KelvoCameraRig.NormalFar,
        });

        KelvoMapShadows? shadows = null;
        Time("building the scene", 1, () => shadows = MapScene.Build().SetUpShadows());
        Time("first bake", 1, FrameLoop.FlushStarts);
        Time("bake after a building fell", 1, () => shadows!.Rebake());
        Time("shadows after a tree fell", 1, () => shadows!.RebuildTreeMask());
        foreach (var (name, at) in Places)
        {
            camera.Orbit(at, KelvoUnits.U(KelvoCameraRig.DistanceNormal), KelvoCameraRig.PitchNormal);
            // An unmeasured frame first, so that what only the first sight of a place costs stays
            // out of the mean.
            host.Step();
            Gpu.Finish();
            Time(name + " frame", options.Number("frames", 20), () => host.Step());
            // RenderStats is read after the runs and so describes the last frame, not a mean.
            Figure(name + " draws", RenderStats.Draws, "");
            Figure(name + " triangles", RenderStats.Triangles, "");
        }
    }

    /// <summary>Waits for the GPU. The time of all cores together tells what a busy machine hides.</summary>
    private static void Time(string name, int runs, Action work)
    {
        double started = Clock.Milliseconds;
        var processorBefore = Environment.CpuUsage.TotalTime;
        for (int run = 0; run < runs; run++)
        {
            work();
            Gpu.Finish();
        }

        Figure(name, (Clock.Milliseconds - started) / runs, "ms");
        // Two cores busy for 10 ms each add up to 20 ms here, so this can exceed the time by the
        // clock.
        Figure(name + ", all cores", (Environment.CpuUsage.TotalTime - processorBefore).TotalMilliseconds / runs, "ms");
    }
}
