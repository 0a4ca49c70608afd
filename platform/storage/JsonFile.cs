using System.Text.Json;

namespace Kelvo.Platform;

/// <summary>Reads the player's own files, which people also edit by hand: one slip in them must not cost what they hold.</summary>
public static class JsonFile
{
    public const string SetAsideExtension = ".bad";

    /// <summary>The names under which this run has put files aside that were no JSON. The menu tells of them.</summary>
    public static List<string> SetAside { get; } = [];

    /// <summary>Null when there is no such file, or none any more because it was no JSON.</summary>
    /// <exception cref="IOException">The file is there, but can't be read.</exception>
    /// <exception cref="UnauthorizedAccessException">The same.</exception>
    public static T? Read<T>(string path, Func<string, T?> parse)
        where T : class
    {
        if (AtomicFile.Read(path) is not { } bytes)
            return null;

        try
        {
            // Editors may have put a mark before the text, or chosen another encoding.
            using var reader = new StreamReader(new MemoryStream(bytes));
            return parse(reader.ReadToEnd());
        }
        catch (JsonException failure)
        {
            string aside = path + SetAsideExtension;
            File.Move(path, aside, overwrite: true);
            SetAside.Add(Path.GetFileName(aside));
            Log.Warning($"[Settings] {path} повреждён и отложен как {aside}: {failure.Message}");
            return null;
        }
    }
}
