using System.Text.Json;

namespace Kelvo.Data;

/// <summary>Parses "|"-separated lists in which each flag is written as a prefix and its name in capitals with underscores.</summary>
internal sealed class FlagNames<T>(string prefix, Func<string, string> spell, bool lenient = false)
    where T : struct, Enum
{
    private readonly Dictionary<string, int> values = Enum.GetValues<T>().ToDictionary(
        flag => lenient ? flag.ToString() : JsonNamingPolicy.SnakeCaseUpper.ConvertName(spell(flag.ToString())),
        flag => Convert.ToInt32(flag),
        lenient ? StringComparer.OrdinalIgnoreCase : StringComparer.Ordinal);

    /// <summary>With <paramref name="lenient"/>, case and underscores after the prefix do not matter.</summary>
    public FlagNames(string prefix, bool lenient = false)
        : this(prefix, name => name, lenient)
    {
    }

    public T Parse(string? text)
    {
        int flags = 0;
        foreach (string piece in KV.Pieces(text, '|'))
        {
            if (piece.StartsWith(prefix, StringComparison.Ordinal))
            {
                string name = piece[prefix.Length..];
                flags |= values.GetValueOrDefault(lenient ? name.Replace("_", "") : name);
            }
        }

        return (T)Enum.ToObject(typeof(T), flags);
    }
}
