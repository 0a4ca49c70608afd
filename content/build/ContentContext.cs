using System.Collections.Concurrent;
using System.Text;
using System.Text.Json;

namespace Kelvo.Content;

/// <summary>Something wrong in an authored file.</summary>
public sealed record ContentError(string File, int Line, string Message);

/// <summary>What one run of a step reads, writes and complains about. Usable from parallel loops.</summary>
public sealed class ContentContext(string contentRoot, string outputRoot)
{
    private readonly ConcurrentQueue<ContentError> errors = new();
    private readonly ConcurrentQueue<string> outputs = new();

    public IReadOnlyCollection<ContentError> Errors => errors;

    public IReadOnlyCollection<string> Outputs => outputs;

    public string PathOf(string file) => Path.GetFullPath(Path.Combine(contentRoot, file));

    /// <summary>The files in a folder and below it, relative to the content folder and sorted.</summary>
    public IReadOnlyList<string> Files(string folder, string pattern = "*") => !Directory.Exists(PathOf(folder)) ? [] :
    [
        .. Directory.EnumerateFiles(PathOf(folder), pattern, SearchOption.AllDirectories)
            .Select(path => Path.GetRelativePath(contentRoot, path).Replace('\\', '/'))
            .Order(StringComparer.Ordinal),
    ];

    public string ReadText(string file) => File.ReadAllText(PathOf(file));

    public byte[] ReadBytes(string file) => File.ReadAllBytes(PathOf(file));

    /// <summary>Every node knows its file and line. A syntax error is reported and gives an empty object.</summary>
    public Json ReadJson(string file)
    {
        try
        {
            return Json.Parse(ReadBytes(file), file, (key, value) => Error(value, $"\"{key}\" is written twice in the same place."));
        }
        catch (JsonException failure)
        {
            Error(file, (int)(failure.LineNumber ?? 0) + 1, failure.Message);
            return Json.NewObject();
        }
    }

    /// <summary>Writes a resource; its name has the extension of its kind, as in "GameData/heroes.json".</summary>
    public void Write(string resource, ReadOnlySpan<byte> bytes)
    {
        string path = Path.Combine(outputRoot, resource);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllBytes(path, bytes);
        outputs.Enqueue(resource);
    }

    /// <inheritdoc cref="Write(string, ReadOnlySpan{byte})"/>
    public void Write(string resource, string text) => Write(resource, Encoding.UTF8.GetBytes(text));

    /// <inheritdoc cref="Write(string, ReadOnlySpan{byte})"/>
    public void Write(string resource, Json document) => Write(resource, document.ToString());

    /// <summary>Fails the build once the step is through, so that one run shows all that is wrong.</summary>
    public void Error(string file, int line, string message) => errors.Enqueue(new ContentError(file, line, message));

    /// <inheritdoc cref="Error(string, int, string)"/>
    public void Error(Json node, string message) => Error(node.Source ?? "", node.Line, message);
}
