namespace Kelvo.Client;

/// <summary>
/// Publishes pictures of the figures as the sprites "HeroIcons/", "HeroIconsHD/", "HeroPortraits/" and "HeroSelection/" + unit name.
/// </summary>
public static class Portraits
{
    private static readonly Dictionary<string, (int Width, int Height, float Widening)> Kinds = new()
    {
        ["HeroIcons"] = (128, 128, 0.85f),
        ["HeroIconsHD"] = (192, 192, 0.85f),
        ["HeroPortraits"] = (320, 180, 0.85f),
        ["HeroSelection"] = (355, 470, 1.7f),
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

    private static Sprite? Make(string path) =>
        path.Split('/') is [var folder, var npc] && Kinds.TryGetValue(folder, out var kind) && UnitTemplates.FigureOf(npc) is { } figure
            ? new Sprite(FigurePortrait.Create(figure, kind.Width, kind.Height, kind.Widening)) { Name = npc }
            : null;

    [GalleryEntry("portraits", "the portrait of every hero; portraits:HeroSelection or portraits:HeroIcons for the other shapes")]
    private static void Sheet(GalleryStage stage)
    {
        const float Gap = 8;
        string folder = stage.Argument.Length > 0 ? stage.Argument : "HeroPortraits";
        var sprites =
            UnitTemplates.Heroes().ConvertAll(npc => Make($"{folder}/{npc}") ?? throw new GalleryException($"There are no {folder}."));
        int columns = Maths.Ceil(MathF.Sqrt(sprites.Count * stage.Camera.Aspect * sprites[0].Size.Y / sprites[0].Size.X));
        var cell = sprites[0].Size * (Screen.Width / (float)columns / sprites[0].Size.X);
        var commands = new CommandList("Portraits");
        commands.SetViewProjection(Matrix4x4.Identity, Projections.Orthographic(0, Screen.Width, -Screen.Height, 0, -1, 1));
        foreach (var (index, sprite) in sprites.Index())
        {
            var material = new Material("Kelvo/Unlit");
            material.SetTexture("_MainTex", sprite.Texture);
            var center = new Vector2(index % columns + 0.5f, -(index / columns) - 0.5f) * cell;
            commands.Draw(
                Primitives.Quad, Maths.Trs(new Vector3(center, 0), Quaternion.Identity, new Vector3(cell - new Vector2(Gap), 1)), material);
        }

        Graphics.Overlay += commands.Execute;
    }
}
