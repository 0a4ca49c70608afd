/*
 * Times the frame loop over 10,000 objects that each carry one component, after a warm-up.
 */
namespace Kelvo.Bench;

/// <summary>What the frame loop itself costs.</summary>
internal sealed class SceneBenchmark : Benchmark
{
    public override string Name => "scene";

    public override string Summary => "a frame of 10,000 components with nothing to do (budget 0.2 ms)";

    public override void Run(CommandLine options)
    {
        for (int i = 0; i < 10_000; i++)
            new SceneObject("idle").Add<Idle>();

        static void Frame() => FrameLoop.Run(1f / 60f);
        WarmUp(Frame);
        Measure("frame", 2000, Frame);
    }

    private sealed class Idle : Component
    {
        /// <summary>
        /// Overridden but empty, so that calling it is the only cost.
        /// </summary>
        protected override void OnFrame() { }
    }
}
