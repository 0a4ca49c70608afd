namespace Kelvo.Client;

/// <summary>Turns named sound events into sounds, in the world and in the interface. An unknown name is silent.</summary>
public static class KelvoSound
{
    private const int MaxMultiDepth = 4;

    private static readonly SoundChannelPool sources = new("src", 24, AudioGroup.World);
    private static readonly SoundChannelPool voices = new("voice", 6, AudioGroup.Interface);
    private static SoundLibrary? library;
    private static KelvoSoundFader? fader;

    public static float MasterVolume { get; set; } = 1f;

    public static int SourceCount => sources.Channels.Count;

    /// <summary>What a fight is full of. Voices and long sounds are most of the bytes and seldom heard: they wait for their use.</summary>
    public static IEnumerable<string> MatchEvents => Library.Names.Where(name => !name.StartsWith("voice_") && Library.IsBrief(name));

    internal static List<SoundChannel> WorldChannels => sources.Channels;

    internal static SoundLibrary Library => library ??= new SoundLibrary();

    private static KelvoSoundFader Fader => Exists(fader) ? fader : fader = KelvoSoundFader.Create(sources);

    /// <summary>
    /// Plays at a place, moving with <paramref name="follow"/>. Only events with a loop entry and a fade honour <paramref name="loop"/>.
    /// </summary>
    public static SoundHandle Play(string? name, Vector3 position, SceneObject? follow = null, bool loop = false)
    {
        if (Library.Find(name) is not { Files.Length: > 0 } sound)
            return default;

        float distance = Fader.ListenerDistance(position);
        follow = follow is { ActiveInHierarchy: true } ? follow : null;
        bool isTooFar = !sound.Is2D && sound.MaxDistance > 0f && distance > sound.MaxDistance;
        if (isTooFar || Limited(sound, follow) || !sound.TryBegin(distance))
            return default;

        string file = sound.PickFile();
        if (Library.Clip(file) is not { } clip)
            return default;

        var channel = sources.Acquire(Fader.Object);
        channel.Take(sound, clip, sound.Volume * MasterVolume, 1f + Dice.Range(sound.PitchMin, sound.PitchMax), follow, !sound.Is2D);
        channel.Source.Object.SetParent(follow ?? Fader.Object);
        channel.Source.Object.Position = position;
        channel.Update(distance, 0f);

        if (loop && sound.FadeOut > 0f && sound.Loops.TryGetValue(file, out var continuation))
            channel.PlayLooping(continuation.Pair.X, Library.TailOf(continuation));
        else
            channel.Source.Play();
        return new SoundHandle(channel);
    }

    /// <summary>
    /// Plays without a place. A clip that is not worth keeping (<paramref name="keep"/> false) is not held in memory afterwards.
    /// </summary>
    public static SoundHandle PlayUi(string? name, float volume = 1f, bool keep = true) => PlayUi(name, volume, keep, depth: 0);

    /// <summary>Fades out over the event's fade time.</summary>
    public static void Stop(SoundHandle sound) => sound.Channel?.Stop();

    public static bool IsPlaying(SoundHandle sound) => sound.Channel is { IsPlaying: true };

    /// <summary>
    /// The clip of a piece of music; <paramref name="tail"/> is what loops from <paramref name="loop"/>.X seconds on. Music is large,
    /// so it stays in memory only while the caller holds it.
    /// </summary>
    public static AudioClip? MusicClip(string? name, out float volume, out Vector2 loop, out AudioClip? tail)
    {
        volume = 1f;
        loop = new Vector2(-1f, 0f);
        tail = null;
        if (Library.Find(name) is not { Files.Length: > 0 } music)
            return null;

        string file = music.PickFile();
        volume = music.Volume;
        if (music.Loops.TryGetValue(file, out var continuation))
        {
            loop = continuation.Pair;
            tail = Library.TailOf(continuation, keep: false);
        }

        return Library.Clip(file, keep: false);
    }

    public static void Preload(string? name) => Preload(name, depth: 0);

    /// <summary>Gets all channels ready, and has other threads read the clips of every match.</summary>
    public static void Prepare()
    {
        sources.Fill(Fader.Object);
        voices.Fill(Fader.Object);
        Library.Prefetch(MatchEvents);
    }

    /// <summary>For an object that is put away: the sounds that follow it end, and their channels stay behind.</summary>
    public static void Detach(SceneObject followed)
    {
        foreach (var channel in sources.Channels)
        {
            if (channel.Source.Object.IsChildOf(followed))
            {
                channel.Silence();
                channel.Source.Object.SetParent(Fader.Object);
            }
        }
    }

    public static AudioClip? ClipOf(string file) => Library.Clip(file);

    public static bool TryGetListener(out Vector3 position, out Quaternion rotation)
    {
        var listener = Exists(fader) ? fader.Listener : null;
        position = listener?.Position ?? Vector3.Zero;
        rotation = listener?.Rotation ?? Quaternion.Identity;
        return listener is not null;
    }

    /// <summary>Unloads the clips that no world sound is playing and returns how many went.</summary>
    public static int TrimCache()
    {
        HashSet<AudioClip> inUse = [];
        foreach (var channel in sources.Channels)
        {
            if (channel.IsPlaying)
                inUse.Add(channel.Source.Clip!);
            else
                channel.Source.Clip = null;
        }
        return Library.Trim(inUse);
    }

    private static SoundHandle PlayUi(string? name, float volume, bool keep, int depth)
    {
        if (depth > MaxMultiDepth || Library.Find(name) is not { } sound || !sound.TryBegin(distance: 0f))
            return default;

        if (sound.Multi is { } layers)
        {
            SoundHandle first = default;
            foreach (string layer in layers)
            {
                var played = PlayUi(layer, volume, keep, depth + 1);
                if (first.Clip is null)
                    first = played;
            }
            return first;
        }

        if (sound.Files.Length == 0 || Library.Clip(sound.PickFile(), keep) is not { } clip)
            return default;

        var voice = voices.Acquire(Fader.Object);
        voice.Take(sound, clip, sound.Volume * volume * MasterVolume, pitch: 1f, follow: null, positional: false);
        voice.Source.Play();
        return new SoundHandle(voice);
    }

    private static void Preload(string? name, int depth)
    {
        if (depth > MaxMultiDepth || Library.Find(name) is not { } sound)
            return;

        foreach (string file in sound.Files)
        {
            Library.Clip(file);
            Library.TailOf(sound.Loops.GetValueOrDefault(file));
        }
        foreach (string layer in sound.Multi ?? [])
            Preload(layer, depth + 1);
    }

    private static bool Limited(SoundEvent sound, SceneObject? follow)
    {
        int count = 0;
        foreach (var channel in sources.Channels)
        {
            bool sameSource = !sound.LimiterEntity || channel.Follow == follow;
            if (channel is { IsPlaying: true, IsFading: false } && sameSource && sound.Counts(channel.Event!))
                count++;
        }
        return sound.LimiterMax > 0 && count >= sound.LimiterMax;
    }
}
