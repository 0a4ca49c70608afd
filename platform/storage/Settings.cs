using System.Text.Json;

namespace Kelvo.Platform;

/// <summary>
/// The player's settings by key. They live in memory only until the program opens a file for them, so tests and tools never touch
/// the player's own. Credentials belong into <see cref="Secrets"/>.
/// </summary>
public static class Settings
{
    private static readonly HashSet<string> changedKeys = [];
    private static Json values = Json.NewObject();
    private static string? file;

    /// <summary>Forgets all values and takes those of the file, if any; null keeps the settings in memory.</summary>
    public static void Open(string? path)
    {
        file = path;
        changedKeys.Clear();
        values = Json.NewObject();
        if (path is null)
            return;

        try
        {
            values = Read(path) ?? values;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"[Settings] Настройки не читаются, пока взяты исходные: {failure.Message}");
        }
    }

    public static bool Has(string key) => values.Has(key);

    public static int GetInt(string key, int fallback = 0) => values.Int(key, fallback);

    public static float GetFloat(string key, float fallback = 0f) => values.Float(key, fallback);

    public static string GetString(string key, string fallback = "") => values.Str(key, fallback);

    public static void SetInt(string key, int value) => Set(key, value);

    public static void SetFloat(string key, float value) => Set(key, value);

    public static void SetString(string key, string value) => Set(key, value);

    public static void Delete(string key)
    {
        if (values.Remove(key))
            changedKeys.Add(key);
    }

    /// <summary>
    /// Writes what has changed into the file as it is now: a second game may share it. While the file can't be read it stays as it is,
    /// and the next save tries again. The program also saves when it ends.
    /// </summary>
    public static void Save()
    {
        if (file is null || changedKeys.Count == 0)
            return;

        try
        {
            using var turn = FileLock.Take(file);
            var stored = Read(file) ?? values;
            foreach (string key in changedKeys)
            {
                if (values[key] is { } value)
                    stored.Set(key, value);
                else
                    stored.Remove(key);
            }

            AtomicFile.Write(file, stored.ToString(indented: true));
            values = stored;
            changedKeys.Clear();
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Error($"[Settings] Настройки не сохранены: {failure.Message}");
        }
    }

    private static Json? Read(string path) => JsonFile.Read(path, static text =>
        Json.Parse(text) is { IsObject: true } read ? read : throw new JsonException("not an object"));

    private static void Set(string key, Json value)
    {
        values.Set(key, value);
        changedKeys.Add(key);
    }
}
