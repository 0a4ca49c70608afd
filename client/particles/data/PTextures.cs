namespace Kelvo.Client.Particles;

/// <summary>The manifest of the particle resources, and the textures with their sheets.</summary>
public static class PTextures
{
    public const string Folder = "ParticlesV2Tex/";

    private const string PathPrefix = "materials/";
    private const string PathSuffix = ".qtex";

    private static readonly Dictionary<string, Entry> cache = [];
    private static Kv? manifest;

    /// <summary><see cref="Kv.Null"/> when it is missing or damaged.</summary>
    public static Kv Manifest => manifest ??= LoadManifest();

    public static string? Key(string? path)
    {
        if (string.IsNullOrEmpty(path))
            return null;

        string key = path.Replace('\\', '/');
        key = key.StartsWith(PathPrefix) ? key[PathPrefix.Length..] : key;
        key = key.EndsWith(PathSuffix) ? key[..^PathSuffix.Length] : key;
        return string.Concat(key.Select(letter => char.IsLetterOrDigit(letter) || letter is '.' or '/' or '-' ? letter : '_'));
    }

    public static Entry? Get(string? path) => Key(path) is { } key ? GetByKey(key) : null;

    public static Entry GetByKey(string key)
    {
        if (!cache.TryGetValue(key, out var entry))
        {
            var listed = Manifest["textures"][key];
            entry = new Entry(Resources.Load<Texture>(Folder + key), PSheet.Read(listed["seq"]) ?? PSheet.Default, listed.Bool("repeat"));
            entry.Texture?.Wrap = entry.Repeat ? TextureWrap.Repeat : TextureWrap.Clamp;
            cache[key] = entry;
        }
        return entry;
    }

    private static Kv LoadManifest()
    {
        try
        {
            return Resources.Bytes(PDef.Folder + "_manifest") is { } bytes ? Kv.Parse(bytes) : Kv.Null;
        }
        catch (Exception failure)
        {
            ParticleLog.Warn($"_manifest: {failure.Message}");
            return Kv.Null;
        }
    }

    /// <summary>A texture, which is null when its file is missing, and its sheet.</summary>
    public sealed record Entry(Texture? Texture, PSheet Sheet, bool Repeat);
}
