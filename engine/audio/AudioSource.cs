namespace Kelvo.Engine;

/// <summary>What a sound belongs to.</summary>
public enum AudioGroup
{
    World,
    Interface,
    Music,
}

/// <summary>
/// Plays one clip at a time. A positional source is panned by where it stands; loudness over distance is its user's business.
/// </summary>
public sealed class AudioSource : Component
{
    private Voice? voice;
    private int voiceSerial;

    public AudioClip? Clip { get; set; }

    public AudioGroup Group { get; set; }

    public bool Loop { get; set; }

    public bool Positional { get; set; }

    public bool Paused { get; set; }

    public float Pitch
    {
        get;
        set => field = MathF.Max(value, 0.01f);
    } = 1f;

    public float Volume
    {
        get;
        set => field = Maths.Clamp01(value);
    } = 1f;

    /// <summary>Also true while waiting for a scheduled start and while paused.</summary>
    public bool IsPlaying => voice?.Serial == voiceSerial;

    /// <summary>The second of the clip that is being heard; 0 while nothing plays.</summary>
    public float Position
    {
        get
        {
            lock (Mixer.Gate)
                return IsPlaying ? (float)(voice!.Cursor / Mixer.SampleRate) : 0;
        }
    }

    // After everything that moves a source or changes its volume.
    protected override int FrameOrder => FrameOrders.WarmUp;

    public void Play(float fromSeconds = 0f) => PlayScheduled(0, double.PositiveInfinity, fromSeconds);

    /// <summary>Starts and ends on the exact samples of these <see cref="Mixer.Clock"/> times.</summary>
    public void PlayScheduled(double start, double end = double.PositiveInfinity, float fromSeconds = 0f)
    {
        Stop();
        if (Clip is null || !IsActiveAndEnabled)
            return;

        lock (Mixer.Gate)
        {
            voice = Mixer.Begin();
            voiceSerial = voice.Serial;
            voice.Clip = Clip;
            voice.Cursor = Math.Max(0, Mixer.ToSamples(fromSeconds));
            voice.StartAt = Mixer.ToSamples(start);
            voice.EndAt = Mixer.ToSamples(end);
            Steer(voice);
        }
    }

    public void Stop()
    {
        lock (Mixer.Gate)
        {
            if (IsPlaying)
                voice!.Released = true;
            voice = null;
        }
        Paused = false;
    }

    protected override void OnLateFrame()
    {
        if (!IsPlaying)
            return;

        lock (Mixer.Gate)
        {
            if (IsPlaying)
                Steer(voice!);
        }
    }

    protected override void OnDisable() => Stop();

    private void Steer(Voice target)
    {
        float pan = Positional ? AudioListener.PanOf(Object.Position) : 0f;
        target.WantedGain = Volume * new Vector2(MathF.Sqrt(1f - pan), MathF.Sqrt(1f + pan));
        target.Pitch = Pitch;
        target.Loop = Loop;
        target.Paused = Paused;
    }
}
