using System.Runtime.CompilerServices;
using System.Text;

namespace Kelvo.Platform;

/// <summary>
/// Built content by relative path without extension, such as "GameData/heroes". What is missing is null; what is damaged or
/// has a forbidden name is logged and null. Nothing here throws.
/// </summary>
public static class Resources
{
    /// <summary>The list of all files, a line each, that the content build leaves with them.</summary>
    public const string Contents = "contents";

    private static readonly string[] TextExtensions = [".json", ".txt", ".glsl"];
    private static readonly string[] ByteExtensions = [".bytes", ".bin", .. TextExtensions];
    private static readonly Dictionary<string, byte[]?> overrides = [];
    private static readonly Dictionary<(Type Kind, string Path), object?> loaded = [];
    private static readonly Dictionary<Type, List<Func<string, object?>>> providers = [];
    private static readonly Dictionary<(Type Kind, string Path), Task<object?>> prefetched = [];
    private static ResourceFolder folder = new(FindRoot());

    /// <summary>By default the nearest folder named "resources" beside the program or above it.</summary>
    public static string Root
    {
        get => folder.Root;
        set
        {
            folder = new ResourceFolder(value);
            loaded.Clear();
            prefetched.Clear();
        }
    }

    public static byte[]? Bytes(string path) => Read(path, ByteExtensions, static (_, bytes) => bytes);

    public static string? Text(string path) =>
        Read(path, TextExtensions, static (_, bytes) => Encoding.UTF8.GetString(bytes).TrimStart('\uFEFF'));

    /// <summary>Parsed anew on each call, so the caller may change it.</summary>
    public static Json? Json(string path) => Read(path, TextExtensions, static (name, bytes) => Platform.Json.Parse(bytes, name));

    /// <summary>The shared instance at that path: from its file, else from a provider. Misses are remembered too.</summary>
    public static T? Load<T>(string path) where T : class, IResource<T>
    {
        if (!loaded.TryGetValue((typeof(T), path), out object? resource))
        {
            resource = TakePrefetched(typeof(T), path) ?? Read(path, T.Extensions, T.Read) ?? Make(typeof(T), path);
            loaded[(typeof(T), path)] = resource;
        }
        return (T?)resource;
    }

    /// <summary>The bytes in a resource's file; 0 without one.</summary>
    public static long SizeOf<T>(string path) where T : class, IResource<T> =>
        folder.FindFile(path, T.Extensions) is { } file ? new FileInfo(file).Length : 0;

    /// <summary>Finds and logs what was built and is gone. Most things do without what they miss, and would not say so.</summary>
    public static List<string> ReportMissing()
    {
        string[] built = (Text(Contents) ?? "").ReplaceLineEndings("\n").Split('\n', StringSplitOptions.RemoveEmptyEntries);
        List<string> missing = [.. built.Except(folder.FilesUnder(""))];
        missing.ForEach(static file => Log.Error($"[Resources] нет файла «{file}»"));
        return missing;
    }

    /// <summary>Reads a file on another thread for a later load. Only for kinds whose reading touches nothing shared.</summary>
    public static void Prefetch<T>(string path) where T : class, IResource<T>
    {
        (Type, string) key = (typeof(T), path);
        if (!loaded.ContainsKey(key) && !prefetched.ContainsKey(key) && folder.FindFile(path, T.Extensions) is { } file)
            prefetched[key] = Task.Run<object?>(() => T.Read(path, File.ReadAllBytes(file)));
    }

    /// <summary>
    /// Adds a source of resources made by code. It is asked for paths that have no file and answers null for foreign ones.
    /// </summary>
    public static void Provide<T>(Func<string, T?> provider) where T : class
    {
        if (!providers.TryGetValue(typeof(T), out var ofKind))
            providers[typeof(T)] = ofKind = [];

        ofKind.Add(provider);
        ForgetWhere(entry => entry.Key.Kind == typeof(T) && entry.Value is null);
    }

    /// <summary>Releases a loaded resource; the next request reads it again.</summary>
    public static void Unload(object resource)
    {
        ForgetWhere(entry => entry.Value == resource);
        (resource as IDisposable)?.Dispose();
    }

    /// <summary>Collects all garbage, and with it the resources of these kinds that nothing else refers to.</summary>
    public static void UnloadUnused(params Type[] kinds)
    {
        var candidates = Loosen(kinds);
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        foreach (var (key, reference) in candidates)
        {
            if (reference.Target is { } stillUsed)
                loaded[key] = stillUsed;
        }
    }

    /// <summary>The paths of all files in a folder and below it, sorted.</summary>
    public static IReadOnlyList<string> List(string folderPath) => [.. folder.NamesUnder(folderPath)];

    /// <summary>Answers a path with these bytes instead of its file; null makes it missing.</summary>
    public static void Override(string path, byte[]? bytes)
    {
        overrides[path] = bytes;
        ForgetWhere(entry => entry.Key.Path == path);
    }

    public static void ClearOverrides()
    {
        ForgetWhere(entry => overrides.ContainsKey(entry.Key.Path));
        overrides.Clear();
    }

    private static T? Read<T>(string path, string[] extensions, Func<string, byte[], T?> decode) where T : class
    {
        try
        {
            if (!overrides.TryGetValue(path, out byte[]? bytes) && folder.FindFile(path, extensions) is { } file)
                bytes = File.ReadAllBytes(file);
            return bytes is null ? null : decode(path, bytes);
        }
        catch (Exception failure)
        {
            Log.Error($"[Resources] «{path}» не читается: {failure.Message}");
            return null;
        }
    }

    // What failed is read once more in the ordinary way, which reports it.
    private static object? TakePrefetched(Type kind, string path)
    {
        if (!prefetched.Remove((kind, path), out var reading) || overrides.ContainsKey(path))
            return null;

        ((Task)reading).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing).GetAwaiter().GetResult();
        return reading.IsCompletedSuccessfully ? reading.Result : null;
    }

    private static object? Make(Type kind, string path) =>
        providers.GetValueOrDefault(kind)?.Select(provider => provider(path)).FirstOrDefault(made => made is not null);

    // In a frame of its own, so that no resource stays behind in a local variable.
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static Dictionary<(Type Kind, string Path), WeakReference> Loosen(Type[] kinds)
    {
        var loose = loaded.Where(entry => entry.Value is not null && kinds.Contains(entry.Key.Kind))
            .ToDictionary(entry => entry.Key, entry => new WeakReference(entry.Value));
        ForgetWhere(entry => loose.ContainsKey(entry.Key));
        return loose;
    }

    private static void ForgetWhere(Func<KeyValuePair<(Type Kind, string Path), object?>, bool> condition)
    {
        foreach (var key in loaded.Where(condition).Select(entry => entry.Key).ToList())
            loaded.Remove(key);
    }

    private static string FindRoot()
    {
        const string Name = "resources";
        for (var place = new DirectoryInfo(AppContext.BaseDirectory); place is not null; place = place.Parent)
        {
            if (Directory.Exists(Path.Join(place.FullName, Name)))
                return Path.Join(place.FullName, Name);
        }
        return Path.Join(AppContext.BaseDirectory, Name);
    }
}
