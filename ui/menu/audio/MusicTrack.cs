namespace Kelvo.Ui;

/// <summary>One piece of music that is playing: once through, or an intro that hands over to a loop without a gap.</summary>
internal sealed class MusicTrack
{
    /// <summary>Time for the mixer to learn of both halves before the first begins.</summary>
    private const double Lead = 0.1;

    private readonly List<AudioSource> sources = [];
    private readonly SceneObject host;
    private readonly float baseVolume;

    private MusicTrack(SceneObject host, string name, float baseVolume)
    {
        this.host = host;
        this.baseVolume = baseVolume;
        Name = name;
    }

    public string Name { get; }

    /// <summary>Falls from 1 to 0 while the track fades out.</summary>
    public float Gain { get; set; } = 1;

    public bool HasEnded => !sources[^1].IsPlaying;

    /// <summary>Null when there is no such music.</summary>
    public static MusicTrack? Start(SceneObject host, string name, bool loops, float volume)
    {
        if (KelvoSound.MusicClip(name, out float baseVolume, out var loop, out var tail) is not { } clip)
            return null;

        var track = new MusicTrack(host, name, baseVolume);
        loops &= loop.X >= 0;
        if (loops && tail is not null)
        {
            double start = Mixer.Clock + Lead;
            track.AddSource(clip, loop: false, volume).PlayScheduled(start, start + loop.X);
            track.AddSource(tail, loop: true, volume).PlayScheduled(start + loop.X);
        }
        else
        {
            track.AddSource(clip, loops, volume).Play();
        }

        return track;
    }

    public void SetVolume(float volume)
    {
        foreach (var source in sources)
            source.Volume = baseVolume * Gain * volume;
    }

    public void Release() => sources.ForEach(source => source.Destroy());

    private AudioSource AddSource(AudioClip clip, bool loop, float volume)
    {
        sources.Add(host.Add(new AudioSource { Clip = clip, Loop = loop, Group = AudioGroup.Music, Volume = baseVolume * volume }));
        return sources[^1];
    }
}
