namespace Kelvo.Client.Particles;

/// <summary>What one particle system does: constants, functions and children. Loaded once and shared by all who play it.</summary>
public sealed partial class PDef
{
    public const string Folder = "ParticlesV2/";
    public const string Extension = ".qpcf";

    private static readonly Dictionary<string, PDef?> cache = [];
    private static readonly Dictionary<string, PDef?> byPath = [];

    private bool warmed;

    /// <summary>How many systems of this definition are started right now.</summary>
    public int LiveCount { get; internal set; }

    public static string? Key(string? path)
    {
        if (string.IsNullOrEmpty(path))
            return null;

        string key = path.Replace('\\', '/');
        return key.EndsWith(Extension, StringComparison.Ordinal) ? key[..^Extension.Length] : key;
    }

    public static PDef? Load(string? path)
    {
        if (path is null)
            return null;

        if (!byPath.TryGetValue(path, out var def))
            byPath[path] = def = LoadByKey(Key(path));
        return def;
    }

    /// <summary>Null for a missing file and, after one warning, for a damaged one; neither is tried again.</summary>
    public static PDef? LoadByKey(string? key)
    {
        if (key is null)
            return null;

        if (!cache.TryGetValue(key, out var def))
            cache[key] = def = ReadFile(key);
        return def;
    }

    public static bool Exists(string? path) => Load(path) is not null;

    /// <summary>Loads a definition, its materials and its children ahead of their first use.</summary>
    public static void Warm(string? path)
    {
        if (Load(path) is not { warmed: false } def)
            return;

        def.warmed = true;
        foreach (var renderer in def.Renderers)
            renderer.Warm();
        foreach (var child in def.Children)
        {
            if (child.Playable is not null)
                Warm(child.Path);
        }
    }

    public PSheet? FirstSheet() => Array.Find(Renderers, renderer => renderer.Sheet is not null)?.Sheet;

    private static PDef? ReadFile(string key)
    {
        try
        {
            return Resources.Bytes(Folder + key) is { } bytes ? new PDef(key + Extension, Kv.Parse(bytes)) : null;
        }
        catch (Exception failure)
        {
            ParticleLog.Warn($"{key}: {failure.Message}");
            return null;
        }
    }
}
