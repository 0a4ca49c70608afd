namespace Kelvo.Content;

/// <summary>Gathers the compiled effects. Each is a root definition with a child for each layer; equal layers are written once.</summary>
internal sealed class EffectLibrary(ContentContext context)
{
    private const string Folder = "ParticlesV2/";
    private const string Extension = ".qpcf";

    private readonly AbilityNumbers abilityNumbers = new(context);
    private readonly SortedDictionary<string, Json> roots = new(StringComparer.Ordinal);
    private readonly Dictionary<string, (string Path, Json Definition)> layersByText = [];
    private readonly HashSet<string> tints = [];
    private readonly Json snapshots = Json.NewObject();

    public void AddEffect(ScriptLine heading, string[] paths, List<ScriptLine> lines)
    {
        var root = Json.NewObject();
        var children = Json.NewArray();
        var preview = Nodes.Of(("m_name", "preview"), ("m_drivers", Json.NewArray()));
        List<Layer> shapes = [];
        foreach (var line in lines)
        {
            line.Checked(context, () =>
            {
                string text = abilityNumbers.Fill(line.Text);
                if (text.Contains(':'))
                {
                    var layer = new Layer(text);
                    AddLayer(layer, paths[0], root, children);
                    if (layer.HasShape)
                        shapes.Add(layer);
                }
                else
                {
                    ReadPreview(Clause.Parse(text), preview);
                }
            });
        }

        heading.Checked(context, () => RequireOneAtAnyQuality(shapes));

        // The empty configuration for the game keeps the preview's control points out of it.
        root.Set("m_Children", children).Set("m_controlPointConfigurations", Json.NewArray(Nodes.Of(("m_name", "game")), preview));
        foreach (string path in paths)
            heading.Checked(context, () => AddRoot(path, root));
    }

    /// <summary>Each point is "(x,y,z)@bone": where it lies without a unit, and the joint that it sits on with one.</summary>
    public void AddSnapshot(string name, string[] points)
    {
        string[][] parts = Array.ConvertAll(
            points, point => point.Split('@') is { Length: 2 } pair ? pair : throw new FormatException($"\"{point}\" is not PLACE@BONE."));
        snapshots.Set(name, Nodes.Of(
            ("pts", Json.NewArray(parts.Select(part => Values.Vector(part[0])))),
            ("bones", Json.NewArray(parts.Select(part => (Json)part[1]))),
            ("skin", Json.NewArray(parts.Select((_, bone) => Json.NewArray().Add(Json.NewArray(bone, 1, 0, 0, 0)))))));
    }

    public void AddAlias(string path, string target) =>
        AddRoot(path, roots.GetValueOrDefault(target) ?? throw new FormatException($"There is no effect {target}."));

    public bool Has(string? file) => file?.EndsWith(Extension) == true && roots.ContainsKey(file[..^Extension.Length]);

    public void Write()
    {
        foreach (var (path, definition) in layersByText.Values.Concat(roots.Select(root => (root.Key, root.Value))))
            context.Write($"{Folder}{path}.bin", KvWriter.Pack(definition));

        var rootPaths = Json.NewArray(roots.Keys.Select(path => (Json)(path + Extension)));
        context.Write(Folder + "_manifest.bin", KvWriter.Pack(Nodes.Of(
            ("textures", EffectTextures.Sheets()), ("materials", EffectTextures.Materials()), ("snapshots", snapshots),
            ("roots", rootPaths))));
        ColorVolumes.Write(context, tints);
    }

    /// <summary>
    /// "preview cp0=@(0,0,55) cp1=(250,0,0) release=1.5": how the gallery and the tests play an effect, as its callers would.
    /// </summary>
    private static void ReadPreview(Clause line, Json preview)
    {
        foreach (string word in line.Keyword == "preview" ? line.Left : throw new FormatException("Expected a layer, a call or a preview."))
        {
            switch (word.Split('='))
            {
                case ["release", var seconds]:
                    preview.Set("m_flReleaseTime", Amount.Number(seconds));
                    break;
                case [var cp, var value]:
                    bool isPlace = value.StartsWith('@');
                    var vector = isPlace ? Values.Vector(value[1..]) : Values.Numbers(value);
                    preview["m_drivers"]!.Add(Nodes.Of(("m_iControlPoint", Values.Cp(cp)),
                        ("m_vecOffset", vector), ("m_bValue", !isPlace)));
                    break;
                default:
                    throw new FormatException($"Expected cpN=@PLACE, cpN=VALUE or release=SECONDS, not \"{word}\".");
            }
        }
    }

    private static void RequireOneAtAnyQuality(List<Layer> shapes)
    {
        if (shapes.Count > 0 && shapes.TrueForAll(layer => layer.IsGarnish))
            throw new FormatException("The lowest quality shows nothing of the effect: one of its layers needs \"detail low\".");
    }

    private void AddRoot(string path, Json root)
    {
        if (!roots.TryAdd(path, root))
            throw new FormatException($"{path} is defined twice.");
    }

    private void AddLayer(Layer layer, string effectPath, Json root, Json children)
    {
        if (layer.Tint is { } tint)
            tints.Add(tint);
        if (layer.Snapshot is { } snapshot && !snapshots.Has(snapshot))
            throw new FormatException($"There is no snapshot {snapshot}.");

        // The world asks the root whether an effect is on the screen instead of in the scene.
        if (layer.Definition.Bool("m_bScreenSpaceEffect"))
            root.Set("m_bScreenSpaceEffect", true);

        if (layer.IsRoot)
        {
            root.Merge(root.Has("m_Emitters") ? throw new FormatException("An effect has one root layer.") : layer.Definition);
            return;
        }

        string text = layer.Definition.ToString();
        layersByText.TryAdd(text, ($"{effectPath}/{children.Count}_{layer.Name}", layer.Definition));
        children.Add(layer.Reference.Set("m_ChildRef", layersByText[text].Path + Extension));
    }
}
