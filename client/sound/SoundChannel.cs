namespace Kelvo.Client;

/// <summary>One play of a sound. It goes stale, and harmless, when its channel is used again; the default value is "no sound".</summary>
public readonly struct SoundHandle
{
    private readonly SoundChannel? channel;
    private readonly int number;

    internal SoundHandle(SoundChannel channel)
    {
        this.channel = channel;
        number = channel.Number;
        Clip = channel.Source.Clip;
    }

    /// <summary>What was started; null when nothing was.</summary>
    public AudioClip? Clip { get; }

    internal SoundChannel? Channel => channel?.Number == number ? channel : null;
}

/// <summary>A pooled audio source, with a second one beside it for the loop that follows an opening.</summary>
internal sealed class SoundChannel
{
    private const double ScheduleAhead = 0.05;

    private readonly AudioSource tail;
    private float baseVolume;
    private float fadeLeft;

    public SoundChannel(string name, SceneObject root, AudioGroup group)
    {
        var holder = new SceneObject(name, root);
        Source = holder.Add(new AudioSource { Group = group });
        tail = holder.Add(new AudioSource { Group = group, Loop = true });
    }

    public AudioSource Source { get; }

    public int Number { get; private set; }

    public SoundEvent? Event { get; private set; }

    public SceneObject? Follow { get; private set; }

    public bool IsFading { get; private set; }

    public bool IsPlaying => Source.IsPlaying || tail.IsPlaying;

    public bool IsLooping => tail.IsPlaying || (Source.Loop && Source.IsPlaying);

    /// <summary>Cuts off whatever the channel was playing and makes it ready for another sound.</summary>
    public void Take(SoundEvent sound, AudioClip clip, float volume, float pitch, SceneObject? follow, bool positional)
    {
        Silence();
        Number++;
        Event = sound;
        Follow = follow;
        baseVolume = Maths.Clamp01(volume);
        Source.Clip = clip;
        Source.Loop = false;
        Source.Volume = baseVolume;
        Source.Pitch = tail.Pitch = pitch;
        Source.Positional = tail.Positional = positional;
    }

    public void PlayLooping(float opening, AudioClip? tailClip)
    {
        if (tailClip is null)
        {
            Source.Loop = true;
            Source.Play();
            return;
        }

        double start = Mixer.Clock + ScheduleAhead;
        double joint = start + opening / Source.Pitch;
        Source.PlayScheduled(start, joint);
        tail.Clip = tailClip;
        tail.PlayScheduled(joint);
    }

    public void Stop()
    {
        if (IsFading)
            return;

        fadeLeft = Source.Group == AudioGroup.World ? Event!.FadeOut : 0f;
        IsFading = true;
        if (fadeLeft <= 0f)
            Silence();
    }

    public void Update(float distance, float delta)
    {
        float volume = baseVolume * Event!.Falloff(distance);
        if (IsFading)
        {
            fadeLeft -= delta;
            volume *= fadeLeft / Event.FadeOut;
            if (fadeLeft <= 0f)
                Silence();
        }
        Source.Volume = tail.Volume = volume;
    }

    public void Silence()
    {
        IsFading = false;
        Source.Stop();
        tail.Stop();
    }
}
