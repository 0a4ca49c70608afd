/*
 * Fills a grid of slots with effects and runs the frame loop without a host. RunFrame lets the
 * slots restart what has ended, advances the loop by a fixed step and adds to the running totals
 * of particles and vertices. The means of these totals size a PlainPass, so they have to be
 * gathered before Compare sets the two side by side. Profiling comes last because it leaves its
 * switches on.
 */
using Kelvo.Client;
using Kelvo.Client.Particles;
using Kelvo.Engine;

namespace Kelvo.Bench;

/// <summary>A screen full of the heroes' own effects, each replaced when it ends: simulation and mesh building together.</summary>
internal sealed class ParticlesBenchmark : Benchmark
{
    private const float Frame = 1f / 60;
    /// <summary>
    /// Seconds after which a slot replaces an effect that is still live.
    /// </summary>
    private const float LongestPlay = 2;
    private const int MeasuredFrames = 1500;

    public override string Name => "particles";

    public override string Summary =>
        "a frame of 200 effects beside a plain pass over their memory (budget 12 times that, no garbage); --effects N, --profile";

    public override void Run(CommandLine options)
    {
        string[] names =
            ["shadowraze.", "crystal_nova", "sniper_shrapnel.", "pudge_rot.", "blade_fury.", "manavoid", "hero_levelup", "dragon_slave."];
        // The first path that contains the name is taken, and First throws if there is none. A dot
        // at the end of a name keeps out longer names that merely begin with it.
        EffectPreview[] previews = [.. names.Select(name => new EffectPreview(EffectPreview.Paths.First(path => path.Contains(name))))];
        new SceneObject("Camera").Add<Camera>().Orbit(Vector3.Zero, 60, 60);
        // A valley along the z axis: at x = -20 the ground is 2 high.
        ParticleWorld.Ground = static position => 0.1f * MathF.Abs(position.X);

        var slots = new Slot[options.Number("effects", 200)];
        // Twenty to a row and ten rows, 2 apart: slot 25 stands at (-10, 0, -8), plays the second
        // preview and may start after 0.25 s. From slot 200 on the places repeat.
        for (int i = 0; i < slots.Length; i++)
            slots[i] = new Slot(previews[i % previews.Length], new Vector3(i % 20 - 10, 0, i / 20 % 10 - 5) * 2, i * 0.01f);

        // The warm-up adds to these three alike, so the means cover its frames too.
        long particles = 0;
        long vertices = 0;
        long frames = 0;
        void RunFrame()
        {
            foreach (var slot in slots)
                particles += slot.KeepPlaying();
            frames++;
            FrameLoop.Run(Frame);
            vertices += ParticleWorld.LastVertices;
        }

        WarmUp(RunFrame, seconds: 4);
        Measure("frame", MeasuredFrames, RunFrame);
        Figure("effects", ParticleWorld.LiveCount, "");
        Figure("particles, mean", (double)particles / frames, "");
        Figure("vertices, mean", (double)vertices / frames, "");
        Figure("systems drawn", ParticleWorld.LastSystems, "");
        Figure("draws", ParticleWorld.LastDrawCalls, "");
        Compare(RunFrame, new PlainPass((int)(particles / frames), (int)(vertices / frames)).Run);
        if (options.Has("profile"))
            Profile(RunFrame);
    }

    /// <summary>The two take turns, so that whatever else loads the machine weighs on both.</summary>
    private static void Compare(Action frame, Action plainPass)
    {
        const int Turns = 10;
        WarmUp(plainPass);
        double inFrames = 0;
        double inPasses = 0;
        for (int turn = 0; turn < Turns; turn++)
        {
            // With 1500 frames and 10 turns this is 150 runs a turn. ProcessorTime returns the
            // time of one run, so a tenth of it from each turn adds up to the mean.
            inFrames += ProcessorTime(frame, MeasuredFrames / Turns) / Turns;
            inPasses += ProcessorTime(plainPass, MeasuredFrames / Turns) / Turns;
        }

        Figure("frame, processor time", inFrames, "ms");
        Figure("plain pass, processor time", inPasses, "ms");
        Figure("frame over plain pass", inFrames / inPasses, "times");
    }

    private static double ProcessorTime(Action work, int runs)
    {
        var before = Environment.CpuUsage.TotalTime;
        for (int run = 0; run < runs; run++)
            work();
        return (Environment.CpuUsage.TotalTime - before).TotalMilliseconds / runs;
    }

    private static void Profile(Action frame)
    {
        ParticleWorld.Profile = true;
        PProf.On = true;
        for (int run = 0; run < MeasuredFrames; run++)
            frame();

        foreach (var marker in PProf.Markers.OrderByDescending(marker => marker.Spent))
            Figure(marker.Name, marker.Spent.TotalMilliseconds / ParticleWorld.ProfileFrames, "ms");
        foreach (var (path, cost) in ParticleWorld.ProfileStats)
        {
            string name = $"{Path.GetFileNameWithoutExtension(path)} ({cost.Spawns} plays, {cost.Ticks} ticks)";
            Figure($"{name}, ticking", cost.TickMs / ParticleWorld.ProfileFrames, "ms");
            Figure($"{name}, drawing", cost.DrawMs / ParticleWorld.ProfileFrames, "ms");
        }
    }

    /// <summary>The least that a frame could do: read and write every particle and every vertex once.</summary>
    private sealed class PlainPass(int particleCount, int vertexCount)
    {
        private readonly Particle[] particles = new Particle[particleCount];
        private readonly PVertex[] vertices = new PVertex[vertexCount];

        public void Run()
        {
            // By reference, so that the writes reach the array and not a copy.
            foreach (ref var p in particles.AsSpan())
            {
                p.Age += Frame;
                // Carries the last step on: from 1 to 3 leads to 5.
                p.Place(2 * p.Pos - p.PrevPos, p.Pos - p.PrevPos);
            }

            foreach (ref var vertex in vertices.AsSpan())
                vertex.Set(vertex.Pos + Vector3.One, -vertex.Color, -vertex.Uv0, -vertex.Uv1);
        }
    }

    private sealed class Slot(EffectPreview preview, Vector3 place, float delay)
    {
        private FxHandle fx;
        private float nextAt;

        /// <summary>Returns how many particles the slot's effect has.</summary>
        public int KeepPlaying()
        {
            // nextAt starts at 0, so the first play begins once the delay is over, whatever the
            // empty handle says.
            if (Time.Now > delay && (!fx.Live || Time.Now >= nextAt))
            {
                fx.Release(immediate: true);
                fx = preview.Play(place);
                nextAt = Time.Now + LongestPlay;
            }
            // A slot without an effect counts as 0.
            return fx.Effect?.Root.TreeCount ?? 0;
        }
    }
}
