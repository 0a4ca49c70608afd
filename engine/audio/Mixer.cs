namespace Kelvo.Engine;

/// <summary>
/// Adds all playing sounds into one stereo signal, on the device's thread. Without a device it follows the frames silently, so
/// sounds still start, loop and end on time.
/// </summary>
public static class Mixer
{
    public const int SampleRate = 44100;

    /// <summary>The limiter lets no sample exceed this.</summary>
    public const float Ceiling = 0.84f;

    private const int UsualVoices = 64;
    private const float LimiterRecovery = 1f / (0.12f * SampleRate);

    private static readonly List<Voice> playing = new(UsualVoices);
    private static readonly Stack<Voice> spare = new(Enumerable.Range(0, UsualVoices).Select(_ => new Voice()));
    private static long now;
    private static float limiterGain = 1f;

    static Mixer() => FrameLoop.Animate += FollowFrame;

    /// <summary>Seconds of sound mixed so far: the clock for scheduled starts and ends.</summary>
    public static double Clock => Interlocked.Read(ref now) / (double)SampleRate;

    /// <summary>Somebody calls <see cref="Render"/>: a device, or a recording.</summary>
    public static bool IsHeard { get; set; }

    /// <summary>Guards every voice: the main thread writes them and the device's thread reads them.</summary>
    internal static Lock Gate { get; } = new();

    /// <summary>Fills the block with the next left and right samples.</summary>
    public static void Render(Span<Vector2> block)
    {
        block.Clear();
        lock (Gate)
        {
            for (int i = playing.Count - 1; i >= 0; i--)
            {
                if (!playing[i].MixInto(block, now))
                    End(i);
            }
            now += block.Length;
        }
        Limit(block);
    }

    /// <summary>The caller holds <see cref="Gate"/>.</summary>
    internal static Voice Begin()
    {
        var voice = spare.TryPop(out var reused) ? reused : new Voice();
        playing.Add(voice);
        return voice;
    }

    internal static long ToSamples(double seconds) => (long)Math.Round(seconds * SampleRate);

    private static void FollowFrame()
    {
        if (IsHeard)
            return;

        int count = (int)ToSamples(Time.UnscaledDelta);
        lock (Gate)
        {
            for (int i = playing.Count - 1; i >= 0; i--)
            {
                if (!playing[i].Skip(count, now))
                    End(i);
            }
            now += count;
        }
    }

    private static void End(int index)
    {
        playing[index].Reset();
        spare.Push(playing[index]);
        playing.RemoveAt(index);
    }

    private static void Limit(Span<Vector2> block)
    {
        foreach (ref var sample in block)
        {
            float peak = MathF.Max(MathF.Abs(sample.X), MathF.Abs(sample.Y));
            limiterGain += (1f - limiterGain) * LimiterRecovery;
            if (peak * limiterGain > Ceiling)
                limiterGain = Ceiling / peak;
            sample *= limiterGain;
        }
    }
}
