using System.Diagnostics.CodeAnalysis;
using System.Globalization;

namespace Kelvo.Data;

/// <summary>Typed readers for definition blocks, in which every scalar is a JSON string; anything else reads as absent.</summary>
public static class KV
{
    [return: NotNullIfNotNull(nameof(fallback))]
    public static string? Str(Json? block, string key, string? fallback = null) =>
        (block is { IsObject: true } ? block[key]?.Text : null) ?? fallback;

    /// <summary>The first number of the text under a key.</summary>
    public static float Float(Json? block, string key, float fallback = 0)
    {
        ReadOnlySpan<char> text = Str(block, key);
        int space = text.IndexOf(' ');
        return TryNumber(space < 0 ? text : text[..space], out float number) ? number : fallback;
    }

    public static int Int(Json? block, string key, int fallback = 0) => (int)Float(block, key, fallback);

    /// <summary>True when the text under a key is "1".</summary>
    public static bool Flag(Json? block, string key) => Str(block, key) == "1";

    /// <summary>The numbers of a per-level list such as "10 20 30"; a piece that is no number gives 0.</summary>
    public static float[] Levels(string? text) => Array.ConvertAll(Words(text), word => Number(word));

    /// <summary>The entry for a 1-based level, clamped to the list.</summary>
    public static float AtLevel(float[] levels, int level) => levels.Length == 0 ? 0 : levels[Math.Clamp(level - 1, 0, levels.Length - 1)];

    public static bool TryNumber(ReadOnlySpan<char> text, out float number) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out number);

    internal static float Number(ReadOnlySpan<char> text) => TryNumber(text, out float number) ? number : 0;

    internal static int Integer(ReadOnlySpan<char> text, int fallback = 0) =>
        int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out int number) ? number : fallback;

    internal static string[] Words(string? text) => text?.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries) ?? [];

    internal static string[] Pieces(string? text, char separator) =>
        text?.Split(separator, StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries) ?? [];
}
