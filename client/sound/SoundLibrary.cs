using System.Text.RegularExpressions;

namespace Kelvo.Client;

/// <summary>
/// The sound events and their clips. The game names far more events than there are sounds, so a name without an event of its own
/// takes the event of the first alias whose pattern it matches.
/// </summary>
internal sealed class SoundLibrary
{
    private const string Folder = "Sounds/";
    private const int RoomForNames = 2048;
    private const int LongestName = 256;

    private readonly Dictionary<string, SoundEvent?> events = new(RoomForNames, StringComparer.OrdinalIgnoreCase);
    private readonly List<(Regex Pattern, SoundEvent? Event)> aliases = [];
    private readonly Dictionary<string, AudioClip?> clips = [];
    private readonly Dictionary<string, string> tailFiles = [];

    public SoundLibrary()
    {
        foreach (var (name, block) in Document("soundevents").Members)
            events[name] = new SoundEvent(name, block);
        Names = [.. events.Keys];
        foreach (var (pattern, target) in Document("aliases").Members)
            aliases.Add((InLowerCase(pattern), events.GetValueOrDefault(target.AsString())));
    }

    /// <summary>The events that are not aliases.</summary>
    public string[] Names { get; }

    public void Prefetch(IEnumerable<string> names)
    {
        foreach (string file in names.SelectMany(name => Find(name)?.Files ?? []))
            Resources.Prefetch<AudioClip>(Folder + file);

        // A pattern sets itself up on its first use.
        string longName = new('_', LongestName);
        aliases.ForEach(alias => alias.Pattern.IsMatch(longName));
    }

    public SoundEvent? Find(string? name)
    {
        if (string.IsNullOrEmpty(name))
            return null;
        if (!events.TryGetValue(name, out var found))
            events[name] = found = AliasOf(name);
        return found;
    }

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
    public AudioClip? TailOf(string file, Vector2 loop) =>
        loop.X > 0f || loop.Y > 0f ? Clip(tailFiles.GetValueOrDefault(file) ?? (tailFiles[file] = file + "__loop")) : null;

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

    private static Json Document(string name) => Resources.Json(Folder + name) ?? Json.NewObject();

    // A pattern that ignores case would make a table for each of its letters when a name first gets that far.
    private static Regex InLowerCase(string pattern) => new(
        Regex.Replace(pattern, @"\\.|[A-Z]", piece => piece.Length == 1 ? piece.Value.ToLowerInvariant() : piece.Value),
        RegexOptions.ExplicitCapture);

    private SoundEvent? AliasOf(string name)
    {
        var lower = name.Length <= LongestName ? stackalloc char[name.Length] : new char[name.Length];
        name.AsSpan().ToLowerInvariant(lower);
        foreach (var (pattern, target) in aliases)
        {
            if (pattern.IsMatch(lower))
                return target;
        }
        return null;
    }
}
