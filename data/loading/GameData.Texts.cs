using System.Diagnostics.CodeAnalysis;

namespace Kelvo.Data;

public static partial class GameData
{
    /// <summary>The text files in reading order: a later one wins. Only the first has to be there.</summary>
    private static readonly string[] TextFiles = ["kelvo", "abilities", "hero_lore", "hero_demo"];

    /// <summary>Token to text, ignoring case; null until the definitions are loaded.</summary>
    public static Dictionary<string, string>? Loc { get; private set; }

    /// <summary>The text of a token (a leading "#" is ignored); else the fallback; else the token itself.</summary>
    [return: NotNullIfNotNull(nameof(token))]
    [return: NotNullIfNotNull(nameof(fallback))]
    public static string? Localize(string? token, string? fallback = null)
    {
        if (token is null)
            return fallback;

        var key = token.AsSpan(token.StartsWith('#') ? 1 : 0);
        if (FindText(key) is { } text)
            return WithoutMarker(text);

        return fallback ?? (key.Length == token.Length ? token : key.ToString());
    }

    private static string? FindText(ReadOnlySpan<char> key)
    {
        if (Loc is null)
            return null;

        var texts = Loc.GetAlternateLookup<ReadOnlySpan<char>>();
        if (texts.TryGetValue(key, out string? text))
            return text;

        const string NounSuffix = ":n";
        const int LongestOnStack = 256;
        int length = key.Length + NounSuffix.Length;
        var noun = length <= LongestOnStack ? stackalloc char[length] : new char[length];
        key.CopyTo(noun);
        NounSuffix.CopyTo(noun[key.Length..]);
        return texts.TryGetValue(noun, out text) ? text : null;
    }

    /// <summary>Cuts a leading grammar marker of the form "#|…|#".</summary>
    private static string WithoutMarker(string text)
    {
        int end = text.StartsWith("#|", StringComparison.Ordinal) ? text.IndexOf("|#", 2, StringComparison.Ordinal) : -1;
        return end < 0 ? text : text[(end + 2)..];
    }

    private static Dictionary<string, string> ReadTexts(string language)
    {
        var texts = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
        foreach (string file in TextFiles)
        {
            string path = $"{Folder}localization/{file}_{language}";
            Documents.Read(path, document =>
            {
                foreach (var (token, text) in document.Members)
                    texts[token] = text.IsNumber ? text.ToString() : text.NeedText(token);
            });
        }

        return texts;
    }
}
