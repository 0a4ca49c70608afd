using Kelvo.Client;
using Kelvo.Engine;

namespace Kelvo.Bench;

/// <summary>A screen full of the heroes' own effects, each replaced when it ends: simulation and mesh building together.</summary>
internal sealed class ParticlesBenchmark : Benchmark
{
    private const float Frame = 1f / 60;
    private const float LongestPlay = 2;
    private const int MeasuredFrames = 1500;

    public override string Name => "particles";

    public override string Summary => "a frame of 200 effects with 10,000 particles (budget 3 ms, no garbage); --effects N";

    public override void Run(CommandLine options)
    {
        string[] names =
            ["shadowraze.", "crystal_nova", "sniper_shrapnel.", "pudge_rot.", "blade_fury.", "manavoid", "hero_levelup", "dragon_slave."];
        EffectPreview[] previews = [.. names.Select(name => new EffectPreview(EffectPreview.Paths.First(path => path.Contains(name))))];
        new SceneObject("Camera").Add<Camera>().Orbit(Vector3.Zero, 60, 60);
        ParticleWorld.Ground = static position => 0.1f * MathF.Abs(position.X);

        var slots = new Slot[options.Number("effects", 200)];
        for (int i = 0; i < slots.Length; i++)
            slots[i] = new Slot(previews[i % previews.Length], new Vector3(i % 20 - 10, 0, i / 20 % 10 - 5) * 2, i * 0.01f);

        long particles = 0;
        long frames = 0;
        void RunFrame()
        {
            foreach (var slot in slots)
                particles += slot.KeepPlaying();
            frames++;
            FrameLoop.Run(Frame);
        }

        WarmUp(RunFrame, seconds: 4);
        var processorBefore = Environment.CpuUsage.TotalTime;
        Measure("frame", MeasuredFrames, RunFrame);
        Figure("frame, processor time", (Environment.CpuUsage.TotalTime - processorBefore).TotalMilliseconds / MeasuredFrames, "ms");
        Figure("effects", ParticleWorld.LiveCount, "");
        Figure("particles, mean", (double)particles / frames, "");
        Figure("systems drawn", ParticleWorld.LastSystems, "");
        Figure("draws", ParticleWorld.LastDrawCalls, "");
    }

    private sealed class Slot(EffectPreview preview, Vector3 place, float delay)
    {
        private FxHandle fx;
        private float nextAt;

        /// <summary>Returns how many particles the slot's effect has.</summary>
        public int KeepPlaying()
        {
            if (Time.Now > delay && (!fx.Live || Time.Now >= nextAt))
            {
                fx.Release(immediate: true);
                fx = preview.Play(place);
                nextAt = Time.Now + LongestPlay;
            }
            return fx.Effect?.Root.TreeCount ?? 0;
        }
    }
}
