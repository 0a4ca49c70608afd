using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;

namespace Kelvo.Content.Tests;

/// <summary>A copy of one folder of the authored content, to put a mistake into.</summary>
public sealed class SpoiltContent : IDisposable
{
    private readonly string root = Directory.CreateTempSubdirectory("kelvo-content").FullName;

    public SpoiltContent(string folder)
    {
        var authored = new ContentContext(AuthoredRoot(), root);
        var copy = new ContentContext(root, root);
        foreach (string file in authored.Files(folder))
            copy.Write(file, authored.ReadBytes(file));
    }

    public void Dispose() => Directory.Delete(root, recursive: true);

    /// <summary>Replaces the first match of a pattern, which must be there.</summary>
    public void Replace(string file, string pattern, string replacement)
    {
        string text = File.ReadAllText(Path.Combine(root, file));
        Assert.Matches(pattern, text);
        File.WriteAllText(Path.Combine(root, file), new Regex(pattern).Replace(text, replacement, count: 1));
    }

    public string LineOf(ContentError error) => File.ReadLines(Path.Combine(root, error.File)).ElementAt(error.Line - 1);

    public IReadOnlyCollection<ContentError> Build(ContentStep step)
    {
        var context = new ContentContext(root, Path.Combine(root, "out"));
        step.Run(context);
        return context.Errors;
    }

    private static string AuthoredRoot([CallerFilePath] string source = "") => Path.GetFullPath(Path.Combine(source, "../../../content"));
}
