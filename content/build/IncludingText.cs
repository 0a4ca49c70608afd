using System.Text.RegularExpressions;

namespace Kelvo.Content;

/// <summary>
/// An authored text with its <c>#include "file"</c> lines resolved, each file once, that still knows where each line came from.
/// </summary>
public sealed partial class IncludingText
{
    private readonly ContentContext context;
    private readonly string includeFolder;
    private readonly HashSet<string> included = [];
    private readonly List<(string File, int Number, string Text)> lines = [];

    /// <param name="includeFolder">With its closing slash.</param>
    /// <param name="files">Joined in this order.</param>
    public IncludingText(ContentContext context, string includeFolder, params IEnumerable<string> files)
    {
        this.context = context;
        this.includeFolder = includeFolder;
        foreach (string file in files)
            Append(file);

        Text = string.Join('\n', lines.Select(line => line.Text));
    }

    public string Text { get; }

    /// <summary>Null when the parser rejects a line, which is then reported with its own file and number.</summary>
    public T? Parse<T>(Func<string, T> parser) where T : class
    {
        try
        {
            return parser(Text);
        }
        catch (LineFormatException failure)
        {
            var (file, number, _) = lines[failure.Line - 1];
            context.Error(file, number, failure.Message);
            return null;
        }
    }

    [GeneratedRegex("""^\s*#include\s+"([^"]+)"\s*$""")]
    private static partial Regex IncludePattern();

    private void Append(string file)
    {
        if (!included.Add(file))
            return;

        foreach (var (index, text) in context.ReadText(file).Split('\n').Index())
        {
            var include = IncludePattern().Match(text);
            string target = includeFolder + include.Groups[1].Value;
            if (!include.Success)
            {
                lines.Add((file, index + 1, text));
            }
            else if (File.Exists(context.PathOf(target)))
            {
                Append(target);
            }
            else
            {
                context.Error(file, index + 1, $"There is no file {target}.");
            }
        }
    }
}
