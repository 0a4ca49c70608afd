/*
 * Turns script text into plain lines in two stages. Read cuts a file into headings with their
 * indented lines and sorts these blocks by keyword into four collections, which grow with every
 * file read. Effects, Aliases and Snapshots work from the collections only when they are
 * enumerated, so the files with the recipes must be read before Effects is walked, while a recipe
 * may stand below its first use. Expand and Call then take turns until no recipe call is left.
 * Mistakes go to the context with their line, and walking Effects again reports them again.
 */
using System.Text.RegularExpressions;

namespace Kelvo.Content;

/// <summary>
/// The effect scripts, read into named effects whose recipe calls are written out. The README beside them has the language.
/// </summary>
internal sealed partial class EffectScript(ContentContext context)
{
    /// <summary>
    /// An effect's own lines have depth 0 and Call refuses a depth above this, so nine calls can
    /// nest before a recipe that leads back to itself is stopped.
    /// </summary>
    private const int DeepestCall = 8;

    private readonly Dictionary<string, Recipe> recipes = [];
    private readonly List<ScriptBlock> effects = [];
    private readonly List<ScriptBlock> aliases = [];
    private readonly List<ScriptBlock> snapshots = [];

    /// <summary>Each effect with its paths and its plain lines.</summary>
    public IEnumerable<(ScriptLine Heading, string[] Paths, List<ScriptLine> Lines)> Effects =>
        effects.Select(block => (block.Heading, PathsIn(block, block.Heading.Text.Split('=')[0]), Expand(BodyOf(block), [], "", 0)));

    /// <summary>Each further name with the path of the effect that it stands for.</summary>
    public IEnumerable<(ScriptLine Line, string Path, string Target)> Aliases =>
        from block in aliases
        from line in block.Lines
        from path in PathsIn(block with { Folder = line.Text.Split(':')[0] }, line.Text.Split(':')[^1])
        select (line, path, PathOf(block.Folder, block.Heading.Text));

    /// <summary>Each snapshot with the words that are its points.</summary>
    public IEnumerable<(ScriptLine Heading, string[] Points)> Snapshots =>
        snapshots.Select(block => (block.Heading, block.Lines.SelectMany(line => Words(line.Text)).ToArray()));

    public void Read(string file)
    {
        string folder = "";
        ScriptBlock? block = null;
        foreach (var (index, raw) in context.ReadText(file).Split('\n').Index())
        {
            // Trimming also removes the carriage return of a Windows line end. The indent is lost
            // here, so the test for it below looks at the raw text.
            var line = new ScriptLine(file, index + 1, raw.Split("//")[0].Trim());
            if (line.Text.Length == 0)
                continue;

            if (raw.StartsWith(' ') && block is not null)
            {
                block.Lines.Add(line);
                continue;
            }

            string keyword = line.Text.Split(' ')[0];
            block = new ScriptBlock(line with { Text = line.Text[keyword.Length..].Trim() }, folder, []);
            if (keyword == "in")
                folder = block.Heading.Text;
            // The block is registered while its list is empty, and the indented lines reach that
            // same list later. If the heading is refused, its lines still go to the refused block
            // and not to the one above.
            line.Checked(context, () => Register(keyword, block));
        }
    }

    [GeneratedRegex(@"\$(\w+)")]
    private static partial Regex Parameter();

    private static string[] Words(string text) => text.Split(' ', StringSplitOptions.RemoveEmptyEntries);

    private static string PathOf(string folder, string name) => name.Contains('/') ? $"particles/{name}" : $"particles/{folder}/{name}";

    private static string[] PathsIn(ScriptBlock block, string names) => [.. Words(names).Select(name => PathOf(block.Folder, name))];

    /// <summary>"effect name = recipe" is short for a first line that calls the recipe.</summary>
    private static List<ScriptLine> BodyOf(ScriptBlock block) =>
        block.Heading.Text.Split('=', 2) is [_, var call] ? [block.Heading with { Text = "+" + call }, .. block.Lines] : block.Lines;

    /// <summary>
    /// Each $name is replaced once; a value that itself contains a $ is not searched again.
    /// </summary>
    private static string Fill(string text, Dictionary<string, string> values) => Parameter().Replace(
        text,
        found => values.GetValueOrDefault(found.Groups[1].Value) ?? throw new FormatException($"{found.Value} is no parameter here."));

    /// <summary>
    /// Only the first "=" splits: "size=a=b" gives size the value "a=b", and a bare "size" gives
    /// null. Of a repeated name the last value counts.
    /// </summary>
    private static Dictionary<string, string?> Assignments(IEnumerable<string> words) =>
        words.Select(word => word.Split('=', 2)).ToLookup(pair => pair[0])
            .ToDictionary(same => same.Key, same => same.Last().ElementAtOrDefault(1));

    private void Register(string keyword, ScriptBlock block)
    {
        switch (keyword, Words(block.Heading.Text))
        {
            case ("effect", [_, ..]):
                effects.Add(block);
                break;
            case ("alias", [_]):
                aliases.Add(block);
                break;
            case ("snapshot", [_]):
                snapshots.Add(block);
                break;
            // TryAdd in the guard sends a second recipe of the same name to the error below, and
            // the first one stays.
            case ("recipe", [var name, .. var parameters]) when recipes.TryAdd(name, new Recipe(Assignments(parameters), block.Lines)):
            case ("in", [_]):
                break;
            default:
                throw new FormatException(
                    "Expected \"in FOLDER\", \"effect NAMES\", \"alias EFFECT\", \"snapshot NAME\" or \"recipe NAME\" with a new name.");
        }
    }

    /// <param name="extra">Clauses that the callers add to every layer.</param>
    private List<ScriptLine> Expand(List<ScriptLine> lines, Dictionary<string, string> values, string extra, int depth)
    {
        List<ScriptLine> plain = [];
        foreach (var line in lines)
        {
            // A line that fails adds nothing, and the lines after it are still expanded.
            line.Checked(context, () =>
            {
                string text = Fill(line.Text, values);
                // With "; fade 1" as extra, "a: b" becomes "a: b; fade 1". A line without a colon
                // stays unchanged, and a call hands the extra on to its recipe.
                plain.AddRange(
                    text.StartsWith('+')
                        ? Call(text[1..] + extra, depth)
                        : [line with { Text = text.Contains(':') ? text + extra : text }]);
            });
        }
        return plain;
    }

    private List<ScriptLine> Call(string call, int depth)
    {
        // For "glow size=2; fade 1" the head is "glow size=2"; the rest, with its semicolon,
        // becomes the extra.
        string head = call.Split(';')[0];
        if (Words(head) is not [var name, .. var arguments] || !recipes.TryGetValue(name, out var recipe) || depth > DeepestCall)
            throw new FormatException($"\"{head.Trim()}\" names no recipe, or one that calls itself.");

        var given = Assignments(arguments);
        Dictionary<string, string> values = [];
        foreach (var (parameter, standard) in recipe.Parameters)
        {
            // Removing each known name leaves the unknown ones in given for the check below. A
            // default may use the parameters that this loop has already set.
            given.Remove(parameter, out string? value);
            values[parameter] = value ?? Fill(standard ?? throw new FormatException($"{name} needs {parameter}."), values);
        }

        return given.Count == 0
            ? Expand(recipe.Lines, values, call[head.Length..], depth + 1)
            : throw new FormatException($"{name} has no parameter {given.Keys.First()}.");
    }

    private sealed record Recipe(Dictionary<string, string?> Parameters, List<ScriptLine> Lines);
}
