namespace Kelvo.Content;

/// <summary>The words after one keyword of a layer. Whoever understands a word takes it; what is left over is a mistake.</summary>
internal sealed class Clause(string keyword, List<string> words)
{
    public string Keyword => keyword;
    public bool WasRead { get; set; }
    public IReadOnlyList<string> Left => words;

    public static Clause Parse(string text)
    {
        string[] parts = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        return new Clause(parts[0], [.. parts.Skip(1)]);
    }

    public bool Flag(string word) => words.Remove(word);

    /// <summary>The word after a name, wherever that stands.</summary>
    public string Option(string name, string fallback)
    {
        int index = words.IndexOf(name);
        if (index < 0)
            return fallback;

        words.RemoveAt(index);
        return Take(index);
    }

    public string Next() => Take(0);

    public string Next(string fallback) => words.Count > 0 ? Take(0) : fallback;

    private string Take(int index)
    {
        string word = index < words.Count ? words[index] : throw new FormatException($"\"{keyword}\" lacks a value.");
        words.RemoveAt(index);
        return word;
    }
}
