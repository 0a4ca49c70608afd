/*
 * Steps a fight without drawing it and renders the matching stretch of sound after each step, one
 * after another into a single buffer, then works out its level.
 */
using System.Runtime.InteropServices;

namespace Kelvo.Bench;

/// <summary>Records the mix of a team fight and measures how loud it is.</summary>
internal sealed class SoundBenchmark : Benchmark
{
    private const int FrameRate = 60;
    private const int Seconds = 36;

    public override string Name => "sound";

    public override string Summary => "the level of a ten-hero fight: about -21 dB, off the limiter. --seed N, --raw FILE (stereo floats)";

    public override void Run(CommandLine options)
    {
        using var host = new GameHost(new HostOptions(640, 360, Offscreen: true));
        var fight = new Fight(host, options.Number("seed", 1), KelvoQualityLevel.Low);
        var mix = new Vector2[Seconds * Mixer.SampleRate];
        // Has to divide evenly, so that the last stretch still fits the buffer; at 48,000 samples
        // a second it would be 800.
        const int SamplesPerFrame = Mixer.SampleRate / FrameRate;
        Mixer.IsHeard = true;
        for (int at = 0; at < mix.Length; at += SamplesPerFrame)
        {
            fight.Advance();
            host.Step(1f / FrameRate, draw: false);
            Mixer.Render(mix.AsSpan(at, SamplesPerFrame));
        }

        // The mean square over both channels: 0.01 gives -20 dB, and silence gives minus infinity.
        Figure("level", 10 * Math.Log10(mix.Average(sample => sample.LengthSquared() / 2)), "dB");
        // The louder channel decides, and 0.999 leaves room for rounding.
        Figure("at the limiter's ceiling", mix.Count(sample => Math.Max(Math.Abs(sample.X), Math.Abs(sample.Y)) >= 0.999f * Mixer.Ceiling),
            "samples");
        if (options.Text("raw") is { } file)
            File.WriteAllBytes(file, MemoryMarshal.AsBytes(mix.AsSpan()));
    }
}
