using System.Text.Json;

namespace Kelvo.Platform;

/// <summary>
/// The player's settings by key. They live in memory only until the program opens a file for them, so tests and tools never touch
/// the player's own. Credentials belong into <see cref="Secrets"/>.
/// </summary>
public static class Settings
{
    private static Json values = Json.NewObject();
    private static string? file;
    private static bool changed;

    /// <summary>Forgets all values and takes those of the file, if any; null keeps the settings in memory.</summary>
    public static void Open(string? path)
    {
        file = path;
        changed = false;
        values = Json.NewObject();
        try
        {
            if (File.Exists(path))
                values.Merge(Json.Parse(File.ReadAllBytes(path)));
        }
        catch (Exception failure) when (failure is JsonException or IOException or UnauthorizedAccessException)
        {
            Log.Warning($"[Settings] Настройки не прочитаны, взяты исходные: {failure.Message}");
        }
    }

    public static bool Has(string key) => values.Has(key);

    public static int GetInt(string key, int fallback = 0) => values.Int(key, fallback);

    public static float GetFloat(string key, float fallback = 0f) => values.Float(key, fallback);

    public static string GetString(string key, string fallback = "") => values.Str(key, fallback);

    public static void SetInt(string key, int value) => Set(key, value);

    public static void SetFloat(string key, float value) => Set(key, value);

    public static void SetString(string key, string value) => Set(key, value);

    public static void Delete(string key) => changed |= values.Remove(key);

    /// <summary>Writes what has changed. The program also saves when it ends.</summary>
    public static void Save()
    {
        if (file is null || !changed)
            return;

        try
        {
            AtomicFile.Write(file, values.ToString(indented: true));
            changed = false;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Error($"[Settings] Настройки не сохранены: {failure.Message}");
        }
    }

    private static void Set(string key, Json value)
    {
        values.Set(key, value);
        changed = true;
    }
}
