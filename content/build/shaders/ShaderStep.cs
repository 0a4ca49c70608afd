/*
 * Publishes each GLSL file outside the include folder as a shader, stored under the parsed
 * shader's Name rather than its file name, and then writes one small file per material path that
 * holds just that name.
 */
namespace Kelvo.Content;

/// <summary>Resolves the includes of every shader, checks its directives, and publishes it and its materials under their names.</summary>
public sealed class ShaderStep : ContentStep
{
    private const string Folder = "shaders";
    private const string IncludeFolder = "shaders/include/";
    private const string AlwaysIncluded = IncludeFolder + "core.glsl";

    public override IEnumerable<string> Inputs => [Folder];

    public override void Run(ContentContext context)
    {
        var names = new HashSet<string>();
        foreach (string? file in context.Files(Folder, "*.glsl").Where(file => !file.StartsWith(IncludeFolder)))
        {
            var source = new IncludingText(context, IncludeFolder, AlwaysIncluded, file);
            // When parsing yields no shader, the file is skipped before its name is claimed, so
            // nothing is published for it.
            if (source.Parse(text => new Shader(text)) is not { } shader)
                continue;

            if (!names.Add(shader.Name))
                context.Error(file, 1, $"Another shader is already called \"{shader.Name}\".");

            context.Write(Shader.Folder + shader.Name + Shader.Extensions[0], source.Text);
            foreach (string path in shader.MaterialPaths)
                context.Write(path + Material.Extensions[0], shader.Name);
        }
    }
}
