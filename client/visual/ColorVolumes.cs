using Kelvo.Client.Particles;

namespace Kelvo.Client;

/// <summary>The 3D colour tables of status effects and of the death screen, each loaded once.</summary>
internal static class ColorVolumes
{
    private static readonly Dictionary<string, Texture3D?> byPath = [];

    /// <summary>The table for a texture path, or null when there is none.</summary>
    public static Texture3D? Get(string? path)
    {
        if (string.IsNullOrEmpty(path))
            return null;
        if (byPath.TryGetValue(path, out var known))
            return known;

        return byPath[path] = Load(PTextures.Key(path)!);
    }

    private static Texture3D? Load(string key)
    {
        string resource = $"ParticlesV2Tex/{key}_vol";
        try
        {
            return Resources.Bytes(resource) is { } file ? Texture3D.FromVolumeFile(file, key) : null;
        }
        catch (InvalidDataException damage)
        {
            Log.Error($"[Resources] «{resource}» не читается: {damage.Message}");
            return null;
        }
    }
}
