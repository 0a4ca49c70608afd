namespace Kelvo.Data;

/// <summary>
/// Reads "|"-separated lists of flags, each written as a prefix and a word of the table. With <paramref name="lenient"/>, case and
/// underscores in the word do not matter.
/// </summary>
internal sealed class FlagTable<T>(string prefix, bool lenient = false)
    where T : struct, Enum
{
    private readonly Dictionary<string, int> values = new(lenient ? StringComparer.OrdinalIgnoreCase : StringComparer.Ordinal);

    public T this[string word]
    {
        set => values.Add(KeyOf(word), Convert.ToInt32(value));
    }

    public T Parse(string? text)
    {
        int flags = 0;
        foreach (string piece in KV.Pieces(text, '|'))
        {
            if (piece.StartsWith(prefix, StringComparison.Ordinal))
                flags |= values.GetValueOrDefault(KeyOf(piece[prefix.Length..]));
        }

        return (T)Enum.ToObject(typeof(T), flags);
    }

    private string KeyOf(string word) => lenient ? word.Replace("_", "") : word;
}
