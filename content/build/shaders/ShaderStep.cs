using System.Text.RegularExpressions;

namespace Kelvo.Content;

/// <summary>Resolves the includes of every shader, checks its directives, and publishes it and its materials under their names.</summary>
public sealed partial class ShaderStep : ContentStep
{
    private const string Folder = "shaders";
    private const string IncludeFolder = "shaders/include/";
    private const string AlwaysIncluded = IncludeFolder + "core.glsl";

    public override IEnumerable<string> Inputs => [Folder, "build/shaders", "../engine/rendering/shaders"];

    public override void Run(ContentContext context)
    {
        var names = new HashSet<string>();
        foreach (var file in context.Files(Folder, "*.glsl").Where(file => !file.StartsWith(IncludeFolder)))
        {
            var lines = new List<SourceLine>();
            var included = new HashSet<string>();
            Expand(context, AlwaysIncluded, included, lines);
            Expand(context, file, included, lines);
            if (Publish(context, lines) is { } name && !names.Add(name))
            {
                context.Error(file, 1, $"Another shader is already called \"{name}\".");
            }
        }
    }

    [GeneratedRegex("""^\s*#include\s+"([^"]+)"\s*$""")]
    private static partial Regex IncludePattern();

    private static void Expand(ContentContext context, string file, HashSet<string> included, List<SourceLine> lines)
    {
        if (!included.Add(file))
        {
            return;
        }

        foreach (var (index, text) in context.ReadText(file).Split('\n').Index())
        {
            var include = IncludePattern().Match(text);
            var target = IncludeFolder + include.Groups[1].Value;
            if (!include.Success)
            {
                lines.Add(new SourceLine(file, index + 1, text));
            }
            else if (File.Exists(context.PathOf(target)))
            {
                Expand(context, target, included, lines);
            }
            else
            {
                context.Error(file, index + 1, $"There is no file {target}.");
            }
        }
    }

    private static string? Publish(ContentContext context, List<SourceLine> lines)
    {
        var text = string.Join('\n', lines.Select(line => line.Text));
        try
        {
            var shader = new Shader(text);
            context.Write(Shader.Folder + shader.Name + Shader.Extensions[0], text);
            foreach (var path in shader.MaterialPaths)
            {
                context.Write(path + Material.Extensions[0], shader.Name);
            }

            return shader.Name;
        }
        catch (ShaderSyntaxException failure)
        {
            var line = lines[failure.Line - 1];
            context.Error(line.File, line.Number, failure.Message);
            return null;
        }
    }

    private sealed record SourceLine(string File, int Number, string Text);
}
