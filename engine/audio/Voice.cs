namespace Kelvo.Engine;

/// <summary>One play of a clip inside the mixer. Every change of loudness is ramped, because a step is heard as a click.</summary>
internal sealed class Voice
{
    private const float RampPerSample = 1f / (0.005f * Mixer.SampleRate);
    private const float SampleScale = 1f / short.MaxValue;

    public AudioClip? Clip;
    public double Cursor;
    public long StartAt;
    public long EndAt;
    public float Pitch;
    public bool Loop;
    public bool Paused;
    public bool Released;

    /// <summary>The left and right gain that the source asks for.</summary>
    public Vector2 WantedGain;

    /// <summary>Changes when the voice ends, so that its source can tell it from a later play.</summary>
    public int Serial;

    private Vector2 gain;
    private bool sounding;

    private ReadOnlySpan<short> Samples => Clip is null ? default : Clip.Samples;

    public void Reset()
    {
        Serial++;
        Clip = null;
        sounding = false;
        Paused = false;
        Released = false;
    }

    /// <summary>Adds itself to the block that begins at the clock value <paramref name="now"/>; false when it has ended.</summary>
    public bool MixInto(Span<Vector2> block, long now)
    {
        var target = Released || Paused ? Vector2.Zero : WantedGain;
        if (!sounding && (Released || Paused || StartAt >= now + block.Length))
            return !Released;

        // A clip begins softly by itself and a scheduled loop must join its opening without a dip; only a start in mid-wave is ramped.
        if (!sounding)
            gain = Cursor > 0 ? Vector2.Zero : target;
        sounding = true;

        var samples = Samples;
        int last = (int)Math.Clamp(EndAt - now, 0, block.Length);
        for (int i = (int)Math.Max(0, StartAt - now); i < last; i++)
        {
            gain += Vector2.Clamp(target - gain, new Vector2(-RampPerSample), new Vector2(RampPerSample));
            if ((Released || Paused) && gain == Vector2.Zero)
                return !Released;
            if (!WrapCursor(samples.Length))
                return false;

            block[i] += gain * SampleFrom(samples);
            Cursor += Pitch;
        }
        return last == block.Length;
    }

    /// <summary>Moves on as if that many samples had been mixed.</summary>
    public bool Skip(int count, long now)
    {
        if (!Paused)
            Cursor += Math.Max(0, now + count - Math.Max(now, StartAt)) * (double)Pitch;
        return !Released && now + count < EndAt && WrapCursor(Samples.Length);
    }

    private bool WrapCursor(int length)
    {
        if (Loop && Cursor >= length && length > 0)
            Cursor %= length;
        return Cursor < length;
    }

    private float SampleFrom(ReadOnlySpan<short> samples)
    {
        int index = (int)Cursor;
        float afterLast = Loop ? samples[0] : 0f;
        float next = index + 1 < samples.Length ? samples[index + 1] : afterLast;
        return Maths.LerpUnclamped(samples[index], next, (float)(Cursor - index)) * SampleScale;
    }
}
