namespace Kelvo.Engine;

/// <summary>A shader with values and keywords. It starts with the defaults that the shader declares.</summary>
public sealed class Material : ShaderValues, IResource<Material>
{
    private static int created;

    private readonly HashSet<string> keywords = [];

    private int? queue;
    private int keywordMask;
    private int maskedGlobalsVersion = -1;
    private ShaderPass[] cameraPasses;

    public Material(Shader shader)
    {
        Shader = shader;
        Name = shader.Name;
        cameraPasses = shader.CameraPasses(keywords);
        CopyValues(shader.Defaults);
    }

    /// <summary>A material of a shader that the program cannot do without.</summary>
    public Material(string shaderName)
        : this(Shader.Find(shaderName) ?? throw new FileNotFoundException($"There is no shader \"{shaderName}\"."))
    {
    }

    public static string[] Extensions { get; } = [".material"];

    public string Name { get; set; }

    public Shader Shader { get; }

    /// <summary>Lower queues are drawn first; from <see cref="RenderQueue.FirstSorted"/> on, draws go from far to near.</summary>
    public int Queue
    {
        get => queue ?? cameraPasses[0].Queue;
        set => queue = value;
    }

    internal int SortId { get; } = Interlocked.Increment(ref created);

    /// <summary>The passes that a camera draws, in order.</summary>
    internal ReadOnlySpan<ShaderPass> CameraPasses => cameraPasses;

    internal int KeywordMask
    {
        get
        {
            if (maskedGlobalsVersion != Shader.GlobalKeywordsVersion)
            {
                maskedGlobalsVersion = Shader.GlobalKeywordsVersion;
                keywordMask = Shader.MaskOf(keywords);
            }

            return keywordMask;
        }
    }

    /// <summary>A material resource holds the name of its shader.</summary>
    public static Material Read(string path, byte[] bytes) => new(System.Text.Encoding.UTF8.GetString(bytes)) { Name = path };

    public bool HasProperty(PropertyId id) => Shader.Defaults.IsSet(id);

    /// <summary>The number of the named pass, or −1.</summary>
    public int FindPass(string name) => Shader.FindPass(name);

    public void EnableKeyword(string keyword) => SetKeyword(keyword, true);

    public void SetKeyword(string keyword, bool on)
    {
        if (on ? keywords.Add(keyword) : keywords.Remove(keyword))
        {
            maskedGlobalsVersion = -1;
            cameraPasses = Shader.CameraPasses(keywords);
        }
    }

    public Material Clone()
    {
        var copy = new Material(Shader) { Name = Name, queue = queue, cameraPasses = cameraPasses };
        copy.CopyValues(this);
        copy.keywords.UnionWith(keywords);
        return copy;
    }

    public override string ToString() => Name;
}

/// <summary>Landmarks of <see cref="Material.Queue"/>.</summary>
public static class RenderQueue
{
    public const int Opaque = 2000;
    public const int FirstSorted = 2500;
    public const int Transparent = 3000;
}
