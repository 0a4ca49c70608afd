/*
 * Reads three definition files into lookup tables on construction and answers lookups by name from
 * then on. The files go through ForEachLine, which turns a FormatException into a reported error
 * for that line and carries on with the next. Lookups throw the same exception type, so a caller
 * that works inside ForEachLine, as IconStep does with its recipes, has unknown names reported
 * against its own line.
 */
namespace Kelvo.Content;

/// <summary>The shapes, colours and grounds that icons are put together from. Asking for an unknown name is a format error.</summary>
internal sealed class IconLibrary(ContentContext context)
{
    private readonly Dictionary<string, ShapePiece[]> shapes =
        Read(context, "interface/shapes.txt", text => Array.ConvertAll(text.Split(';', StringSplitOptions.TrimEntries), ShapePiece.Parse));

    private readonly Dictionary<string, ColourRamp> colours = Read(context, "interface/colours.txt", ColourRamp.Parse);
    private readonly Dictionary<string, ColourRamp> grounds = Read(context, "interface/grounds.txt", ColourRamp.Parse);

    /// <summary>Hands over each line that is neither empty nor a comment, and reports the format errors it raises.</summary>
    public static void ForEachLine(ContentContext context, string file, Action<string> read)
    {
        foreach (var (index, line) in context.ReadText(file).Split('\n', StringSplitOptions.TrimEntries).Index())
        {
            try
            {
                // Lines arrive trimmed, so an indented "#" still marks a comment, and a carriage
                // return alone does not count as content.
                if (line is not ("" or ['#', ..]))
                    read(line);
            }
            catch (FormatException fault)
            {
                // Skipped lines are numbered too, so this matches the line in the file, counted
                // from 1.
                context.Error(file, index + 1, fault.Message);
            }
        }
    }

    /// <summary>
    /// Only the first "=" separates: "a = b = c" gives "a" and "b = c".
    /// </summary>
    public static (string Name, string Value) SplitDefinition(string line) =>
        line.Split('=', 2, StringSplitOptions.TrimEntries) is [var name, var value]
            ? (name, value)
            : throw new FormatException("No \"=\".");

    public ShapePiece[] Shape(string name) => Find(shapes, name, "shape");

    public ColourRamp Colour(string name) => Find(colours, name, "colour");

    public ColourRamp Ground(string name) => Find(grounds, name, "ground");

    private static T Find<T>(Dictionary<string, T> table, string name, string kind) =>
        table.TryGetValue(name, out var found)
            ? found
            : throw new FormatException($"There is no {kind} \"{name}\". {SimilarNames.Hint(name, table.Keys)}");

    private static Dictionary<string, T> Read<T>(ContentContext context, string file, Func<string, T> parse)
    {
        Dictionary<string, T> table = [];
        ForEachLine(context, file, line =>
        {
            var (name, value) = SplitDefinition(line);
            // When a name comes twice, the first definition stays in the table.
            if (!table.TryAdd(name, parse(value)))
                throw new FormatException($"\"{name}\" is defined twice.");
        });
        return table;
    }
}
