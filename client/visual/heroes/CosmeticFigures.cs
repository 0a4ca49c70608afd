namespace Kelvo.Client;

/// <summary>Publishes the figures of cosmetic sets as the templates "Cosmetics/" + the figure's name.</summary>
internal static class CosmeticFigures
{
    public const string Folder = "Cosmetics/";

    private static bool provided;

    public static Template? Load(string? model)
    {
        if (!provided)
            Resources.Provide(Make);
        provided = true;
        return Resources.Load<Template>(Folder + model);
    }

    private static Template? Make(string path) =>
        path.StartsWith(Folder) && Resources.Load<Figure>(Figure.Folder + path[Folder.Length..]) is { } figure
            ? new Template(path, root => figure.Build(root, []))
            : null;
}
