namespace Kelvo.Engine;

/// <summary>Paints a figure in its rest pose before a felt ground, in daylight whatever the scene's hour.</summary>
public static class FigurePortrait
{
    private const float FieldOfView = 24;
    private const float Pitch = 5;

    // From the front, and a little from the side of the light.
    private const float Yaw = 180 + 18;
    private const int Oversampling = 2;
    private const int Samples = 4;

    private static readonly LightingPreset Light = LightingPreset.Day with
    {
        TowardSun = Vector3.Normalize(new Vector3(0.72f, 0.55f, 0.42f)),
        Exposure = 0.42f,
    };

    // Portraits come in series of one size, and a target for each would take a hundred megabytes at once.
    private static RenderTarget? easel;

    /// <summary>The texture is there at once and gets its picture before the next frame is drawn.</summary>
    /// <param name="widening">1 shows the head, more shows more of the body below it.</param>
    /// <param name="place">Where to stand, in place of felt and daylight.</param>
    public static Texture Create(Figure figure, int width, int height, float widening = 1, Place? place = null)
    {
        var portrait = new RenderTarget(width, height, mipmaps: true) { Name = figure.Name };
        Graphics.BeforeNextFrame(() => Paint(figure, portrait, widening, place));
        return portrait;
    }

    private static void Paint(Figure figure, RenderTarget portrait, float widening, Place? place)
    {
        var large = EaselOf(portrait.Width * Oversampling, portrait.Height * Oversampling);
        var felt = new Material("Hidden/Felt");
        felt.SetColor("_Color", figure.Recipe.Felt);
        var commands = new CommandList();
        commands.Blit(place?.Ground, large, place is null ? felt : new Material("Kelvo/Unlit"));
        commands.Clear(null);
        Frame(commands, figure, (float)portrait.Width / portrait.Height, widening);
        DrawFigure(commands, figure, place is null ? Light : Light with { Sun = place.KeyLight, Rim = place.BackLight });
        commands.Blit(large, portrait, new Material("Kelvo/Unlit"));
        commands.Execute();
    }

    private static RenderTarget EaselOf(int width, int height)
    {
        if (easel is null || (easel.Width, easel.Height) != (width, height))
        {
            easel?.Dispose();
            easel = new RenderTarget(width, height, depthBuffer: true, samples: Gpu.IsSoftware ? 1 : Samples);
            Graphics.BeforeNextFrame(PutEaselAway);
        }

        return easel;
    }

    private static void PutEaselAway()
    {
        easel?.Dispose();
        easel = null;
    }

    private static void Frame(CommandList commands, Figure figure, float aspect, float widening)
    {
        var recipe = figure.Recipe;
        var whole = figure.Pieces[0].RestBounds;
        var (center, size) = recipe.Portrait
            ?? (whole.Center * recipe.Scale + Vector3.UnitY * recipe.Hover, whole.Size.Length() * recipe.Scale);
        var target = center - Vector3.UnitY * size * (widening - 1) * 0.36f;
        float distance = size * widening / 2 / MathF.Tan(FieldOfView * Maths.Deg2Rad / 2);
        var rotation = Maths.Euler(Pitch, Yaw, 0);
        commands.SetViewProjection(
            Projections.View(target - Vector3.Transform(Vector3.UnitZ, rotation) * distance, rotation),
            Projections.Perspective(FieldOfView, aspect, distance / 10, distance * 4));
    }

    private static void DrawFigure(CommandList commands, Figure figure, LightingPreset light)
    {
        var studio = new MaterialBlock();
        SceneLighting.Write(studio, light);
        foreach (string matchLight in (string[])["_KelvoFogParams", "_KelvoAmbDir", "_KelvoSpecDir"])
            studio.SetVector(matchLight, Vector4.Zero);

        var model = new SceneObject("Portrait", active: false);
        var renderers = new List<Renderer>();
        figure.Build(model, []);
        model.GetAllInChildren(renderers, includeInactive: true);
        foreach (var renderer in renderers)
        {
            renderer.ReceiveShadows = false;
            renderer.SetBlock(studio);
            commands.Draw(renderer, Figure.Material);
        }

        model.DestroyNow();
    }

    /// <summary>A picture to stand before, and the colours of its light.</summary>
    public sealed record Place(Texture Ground, Color KeyLight, Color BackLight);
}
