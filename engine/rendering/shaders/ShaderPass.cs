using System.Text;

namespace Kelvo.Engine;

/// <summary>One way to draw with a shader, and its compiled variants.</summary>
internal sealed class ShaderPass(ShaderSource shader, PassSource source)
{
    private readonly Dictionary<(int Keywords, bool Skinned), ShaderProgram> variants = [];

    public string Name => source.Name;

    /// <summary>The keyword with which cameras draw this pass in place of the first.</summary>
    public string? Condition => source.Condition;

    public int Queue => source.State.Queue;

    public PassState State => source.State;

    public ShaderProgram Program(int keywordMask, bool skinned)
    {
        if (!variants.TryGetValue((keywordMask, skinned), out var program))
        {
            string header = Header(keywordMask, skinned);
            string vertex = $"{header}#define VERTEX\n{source.Vertex}";
            string fragment = $"{header}#define FRAGMENT\n{source.Fragment}";
            program = variants[(keywordMask, skinned)] = new ShaderProgram($"{shader.Name}, pass {Name}", vertex, fragment);
        }

        return program;
    }

    private string Header(int keywordMask, bool skinned)
    {
        var header = new StringBuilder("#version 330 core\n");
        header.Append($"#define INSTANCE_VALUES {shader.InstanceProperties.Count}\n");
        header.Append(skinned ? "#define SKINNED 1\n" : "");
        foreach (string? keyword in shader.Keywords.Where((_, bit) => (keywordMask >> bit & 1) != 0))
            header.Append($"#define {keyword} 1\n");

        return header.ToString();
    }
}
