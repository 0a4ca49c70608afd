namespace Kelvo.Client;

/// <summary>
/// Publishes pictures of the figures as the sprites "HeroIcons/", "HeroIconsHD/", "HeroPortraits/" and "HeroSelection/" + unit name,
/// and "CosmeticIcons/" + the name of a set's figure.
/// </summary>
public static class Portraits
{
    private const string Cards = "HeroSelection";
    private const string SetIcons = "CosmeticIcons";

    private static readonly Dictionary<string, (int Width, int Height, float Widening)> Kinds = new()
    {
        ["HeroIcons"] = (128, 128, 0.85f),
        ["HeroIconsHD"] = (192, 192, 0.85f),
        ["DemoIcons"] = (208, 116, 0.85f),
        ["HeroPortraits"] = (320, 180, 0.85f),
        [Cards] = (355, 470, 1.7f),
        [SetIcons] = (320, 180, 0.85f),
    };

    private static bool provided;

    /// <summary>To be called before the first of these sprites is asked for.</summary>
    public static void Provide()
    {
        if (!provided)
        {
            provided = true;
            Resources.Provide(Make);
        }
    }

    internal static Sprite? Make(string path)
    {
        if (path.Split('/') is not [var folder, var name] || !Kinds.TryGetValue(folder, out var kind))
            return null;
        if ((folder == SetIcons ? Resources.Load<Figure>(Figure.Folder + name) : UnitTemplates.FigureOf(name)) is not { } figure)
            return null;

        var place = folder == Cards ? HeroPlaces.ForCard(name) : null;
        return new Sprite(FigurePortrait.Create(figure, kind.Width, kind.Height, kind.Widening, place)) { Name = name };
    }
}
