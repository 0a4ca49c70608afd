namespace Kelvo.Content;

/// <summary>What somebody may have meant who asked for a name that doesn't exist.</summary>
public static class SimilarNames
{
    private const int Most = 3;

    /// <summary>A sentence with the nearest names, for the end of an error.</summary>
    public static string Hint(string name, IEnumerable<string> known) =>
        $"The nearest are: {string.Join(", ", known.Distinct().OrderBy(other => Distance(name, other)).Take(Most))}.";

    /// <summary>How many letters must be put in, taken out or changed.</summary>
    private static int Distance(string one, string other)
    {
        int[] row = [.. Enumerable.Range(0, other.Length + 1)];
        foreach (char letter in one)
        {
            int diagonal = row[0]++;
            for (int i = 1; i < row.Length; i++)
            {
                int changed = diagonal + (char.ToLowerInvariant(letter) == char.ToLowerInvariant(other[i - 1]) ? 0 : 1);
                diagonal = row[i];
                row[i] = Math.Min(changed, Math.Min(row[i], row[i - 1]) + 1);
            }
        }

        return row[^1];
    }
}
