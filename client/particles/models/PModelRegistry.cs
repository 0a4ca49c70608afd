namespace Kelvo.Client.Particles;

/// <summary>Finds the models that effects and buildings name: "models/world/" has the props, "models/figures/" the figures.</summary>
public static class PModelRegistry
{
    private const string PropFolder = "models/world/";
    private const string FigureFolder = "models/figures/";
    private const string ActivityPrefix = "ACT_KELVO_";

    private static readonly Dictionary<string, PModel?> byName = [];

    public static PModel? Get(string? path)
    {
        if (string.IsNullOrEmpty(path))
            return null;

        if (!byName.TryGetValue(path, out var model))
            byName[path] = model = Make(path.Replace('\\', '/'));
        return model;
    }

    private static PModel? Make(string path)
    {
        string name = Path.GetFileNameWithoutExtension(path);
        if (path.StartsWith(FigureFolder))
            return Figure.Load(name) is { } figure ? OfFigure(figure) : null;
        if (!path.StartsWith(PropFolder))
            return null;

        // The damaged forms of buildings are kept under their whole paths.
        if (WorldProps.Models.ContainsKey(path))
            return new PModel([PartOf(path)], Crumbling.TemplateOf(path), Crumbling.Sequences);
        return WorldProps.Models.ContainsKey(name) ? new PModel(PartOf(name)) : null;
    }

    private static PModel.Part PartOf(string prop) => new(WorldProps.MeshOf(prop), [WorldProps.Solid], Matrix4x4.Identity);

    private static PModel OfFigure(Figure figure)
    {
        var clips = figure.Clips();
        PAnimatedModel.Seq[] sequences =
        [
            .. from entry in figure.Recipe.Activities
               select new PAnimatedModel.Seq(entry.Activity, ActivityPrefix + entry.Activity, entry.Move.Loops),
        ];
        var scale = Matrix4x4.CreateScale(figure.Recipe.Scale);
        var template = new Template(figure.Name, root =>
        {
            figure.Build(root, clips);
            root.Add(new PAnimatedModel { Seqs = sequences });
        });
        return new PModel([.. figure.Pieces.Select(piece => new PModel.Part(piece.Mesh, [Figure.Material], scale))], template, sequences);
    }
}
