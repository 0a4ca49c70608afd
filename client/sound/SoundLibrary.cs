namespace Kelvo.Client;

/// <summary>The sound events and their clips. The game names far more events than there are sounds, so most names are aliases.</summary>
internal sealed class SoundLibrary
{
    private const string Folder = "Sounds/";
    private const float LongestBriefSeconds = 1.5f;

    private readonly Dictionary<string, SoundEvent?> events = new(StringComparer.OrdinalIgnoreCase);
    private readonly Dictionary<string, AudioClip?> clips = [];

    public SoundLibrary()
    {
        foreach (var (name, block) in Document("soundevents").Members)
            events[name] = new SoundEvent(name, block);
        Names = [.. events.Keys];
        foreach (var (alias, target) in Document("aliases").Members)
            events[alias] = events.GetValueOrDefault(target.AsString());
    }

    /// <summary>The events that are not aliases.</summary>
    public string[] Names { get; }

    public void Prefetch(IEnumerable<string> names)
    {
        foreach (string file in names.SelectMany(name => Find(name)?.Files ?? []))
            Resources.Prefetch<AudioClip>(Folder + file);
    }

    public bool IsBrief(string name) => Array.TrueForAll(Find(name)?.Files ?? [], file => SecondsOf(file) <= LongestBriefSeconds);

    public SoundEvent? Find(string? name) => name is null ? null : events.GetValueOrDefault(name);

    /// <summary>Also true for a name that the tables give silence on purpose.</summary>
    public bool Knows(string? name) => name is not null && events.ContainsKey(name);

    public AudioClip? Clip(string file, bool keep = true)
    {
        if (clips.TryGetValue(file, out var clip))
            return clip;

        clip = Resources.Load<AudioClip>(Folder + file);
        if (keep)
            clips[file] = clip;
        else if (clip is not null)
            Resources.Unload(clip);
        return clip;
    }

    /// <summary>The clip that loops after the file's opening; null when the whole file loops.</summary>
    public AudioClip? TailOf(SoundLoop loop, bool keep = true) => loop.Tail is { } tail ? Clip(tail, keep) : null;

    /// <summary>Unloads every clip that is not to be kept and returns how many entries went.</summary>
    public int Trim(HashSet<AudioClip> keep)
    {
        int before = clips.Count;
        foreach (var (file, clip) in clips)
        {
            if (clip is not null && keep.Contains(clip))
                continue;

            clips.Remove(file);
            if (clip is not null)
                Resources.Unload(clip);
        }
        return before - clips.Count;
    }

    private static float SecondsOf(string file) => Resources.SizeOf<AudioClip>(Folder + file) / (float)(Mixer.SampleRate * sizeof(short));

    private static Json Document(string name) => Resources.Json(Folder + name) ?? Json.NewObject();
}
