/*
 * Reads the alias and set files into one dictionary of rows, keyed by event name without regard to
 * case. The constructor does all the work: Lines yields the well-formed lines, and Add stores a
 * row for each event. Rows keep their file and line so that SoundStep can report a bad sound where
 * it was written.
 */
namespace Kelvo.Content;

/// <summary>The two authored tables that lead from the game's event names to sounds.</summary>
public sealed class SoundTable
{
    public const string Silence = "-";

    private const string AliasFile = "sounds/aliases.txt";
    private const string SetFile = "sounds/sets.txt";

    /// <summary>The columns of a sound set.</summary>
    private static readonly string[] SetEvents = [".PreAttack", ".Attack", ".ProjectileImpact", ".Death"];

    private readonly ContentContext context;

    public SoundTable(ContentContext context)
    {
        this.context = context;
        foreach (var (line, words) in Lines(AliasFile, 2, "an event's name and its sound"))
            Add(new Row(words[0], words[1], words[0], AliasFile, line));
        foreach (var (line, words) in Lines(SetFile, 1 + SetEvents.Length, $"a set's name and {SetEvents.Length} sounds"))
        {
            Sets.Add(words[0]);
            // A set line "x a b - d" gives x.PreAttack a, x.Attack b, x.ProjectileImpact silence
            // and x.Death d.
            foreach (var (column, suffix) in SetEvents.Index())
                Add(new Row(words[0] + suffix, words[column + 1], words[0], SetFile, line));
        }
    }

    /// <summary>By event name.</summary>
    public Dictionary<string, Row> Rows { get; } = new(StringComparer.OrdinalIgnoreCase);

    public HashSet<string> Sets { get; } = new(StringComparer.OrdinalIgnoreCase);

    private IEnumerable<(int Line, string[] Words)> Lines(string file, int columns, string expected)
    {
        foreach (var (index, text) in context.ReadText(file).Split('\n').Index())
        {
            // Trimming also removes the carriage return of Windows line endings, so a blank line
            // there still yields no words.
            string[] words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
            if (words.Length == 0 || words[0].StartsWith('#'))
                continue;

            if (words.Length == columns)
                yield return (index + 1, words);
            else
                context.Error(file, index + 1, $"Expected {expected}.");
        }
    }

    private void Add(Row row)
    {
        // The first row for an event stays. Aliases are read before sets, so an alias wins over a
        // set's column.
        if (!Rows.TryAdd(row.Event, row))
            context.Error(row.File, row.Line, $"{row.Event} has a sound already.");
    }

    /// <param name="Name">What code or data write to get the event: its own name, or that of its set.</param>
    public sealed record Row(string Event, string Sound, string Name, string File, int Line);
}
