using System.Text;

namespace Kelvo.Engine;

/// <summary>The passes, properties and keywords of one shader file. A variant is compiled when it is first drawn with.</summary>
public sealed class Shader : IResource<Shader>
{
    public const string Folder = "Shaders/";
    public const string ShadowCasterPass = "ShadowCaster";

    private static readonly HashSet<string> globalKeywords = [];

    private readonly ShaderPass[] passes;

    /// <exception cref="LineFormatException">A directive is malformed.</exception>
    public Shader(string text)
    {
        var source = new ShaderSource(text);
        Name = source.Name;
        Keywords = source.Keywords;
        MaterialPaths = source.MaterialPaths;
        Defaults = source.Defaults;
        InstanceProperties = [.. source.InstanceProperties];
        passes = [.. source.Passes.Select(pass => new ShaderPass(source, pass))];
        ShadowCaster = passes.FirstOrDefault(pass => pass.Name == ShadowCasterPass);
    }

    /// <summary>The values that every shader can read.</summary>
    public static MaterialBlock Globals { get; } = new();

    public static string[] Extensions { get; } = [".shader"];

    public string Name { get; }

    /// <summary>The keywords that make a difference to this shader.</summary>
    public IReadOnlyList<string> Keywords { get; }

    /// <summary>The resource paths under which a material of this shader is published.</summary>
    public IReadOnlyList<string> MaterialPaths { get; }

    internal static int GlobalKeywordsVersion { get; private set; }

    internal MaterialBlock Defaults { get; }

    internal PropertyId[] InstanceProperties { get; }

    internal ShaderPass? ShadowCaster { get; }

    public static Shader? Find(string name) => Resources.Load<Shader>(Folder + name);

    /// <summary>For a shader without which nothing worth looking at can be drawn.</summary>
    /// <exception cref="NoGraphicsException">It is missing or damaged, or the driver rejects it.</exception>
    public static void Require(string name, bool skinned = false, params string[] keywords)
    {
        if (Find(name)?.Compile(skinned, keywords) != true)
            throw new NoGraphicsException($"Шейдер «{name}» отсутствует, повреждён или не принят видеодрайвером.");
    }

    public static Shader Read(string path, byte[] bytes) => new(Encoding.UTF8.GetString(bytes));

    public static PropertyId Id(string name) => name;

    /// <summary>Switches a keyword for all materials.</summary>
    public static void SetGlobalKeyword(string keyword, bool on)
    {
        if (on ? globalKeywords.Add(keyword) : globalKeywords.Remove(keyword))
            GlobalKeywordsVersion++;
    }

    public int FindPass(string name)
    {
        for (int i = 0; i < passes.Length; i++)
        {
            if (passes[i].Name == name)
                return i;
        }

        return -1;
    }

    /// <summary>
    /// Compiles every pass for these and the global keywords now. False without a GPU, or when the log has a compiler error.
    /// </summary>
    public bool Compile(bool skinned = false, params string[] keywords)
    {
        int mask = MaskOf([.. keywords]);
        return Gpu.Available && passes.All(pass => pass.Program(mask, skinned).Use());
    }

    public override string ToString() => Name;

    internal ShaderPass Pass(int index) => passes[index];

    internal ShaderPass[] CameraPasses(HashSet<string> keywords)
    {
        var conditional = Array.FindAll(passes, pass => pass.Condition is not null && keywords.Contains(pass.Condition));
        return conditional.Length > 0 ? conditional : [passes[0]];
    }

    internal int MaskOf(HashSet<string> keywords)
    {
        int mask = 0;
        for (int i = 0; i < Keywords.Count; i++)
        {
            if (keywords.Contains(Keywords[i]) || globalKeywords.Contains(Keywords[i]))
                mask |= 1 << i;
        }

        return mask;
    }
}
