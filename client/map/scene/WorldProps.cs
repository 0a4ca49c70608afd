namespace Kelvo.Client;

/// <summary>The meshes and materials that the world is made of, and the templates of runes and dropped items.</summary>
public static class WorldProps
{
    private const string SceneryShader = "Kelvo/Scenery";
    private const string RuneFolder = "Runes/";
    private const float PickupScale = 1.3f;
    private const float TreeSway = 0.0028f;
    private const float GrassSway = 0.16f;

    private static readonly Dictionary<Vector3, Material> halos = [];
    private static readonly string[] PickupFolders = [RuneFolder, "Pickups/"];
    private static bool published;

    public static Material Solid => field ??= new Material(SceneryShader);

    public static Material Foliage => field ??= Swaying(TreeSway);

    public static Material Grass => field ??= Swaying(GrassSway);

    public static Texture GroundDetail => Loaded.GroundDetail;

    public static Texture GroundNoise => Loaded.GroundNoise;

    public static Dictionary<string, PropModel> Models => Loaded.Models;

    private static PropSet Loaded => field ??= Resources.Load<PropSet>(BakedProps.Path)
        ?? throw new InvalidOperationException($"The resource {BakedProps.Path} is missing.");

    /// <summary>Makes the templates available as resources. Building a map's scene does this by itself.</summary>
    public static void Publish()
    {
        if (published)
            return;
        published = true;
        Resources.Provide(PickupTemplate);
        Resources.Provide(TreeEffects.Define);
    }

    public static Mesh MeshOf(string model) => Models[model].Mesh;

    public static Material HaloOf(Vector3 color)
    {
        if (!halos.TryGetValue(color, out var material))
        {
            halos[color] = material = new Material("Kelvo/Halo");
            material.SetVector("_Color", new Vector4(color, 1));
        }

        return material;
    }

    public static Matrix4x4 HaloPlace(Glow glow) => Matrix4x4.CreateScale(glow.HaloRadius) * Matrix4x4.CreateTranslation(glow.Position);

    /// <summary>Shows a model on an object, with a child for each of its halos.</summary>
    public static MeshRenderer Show(string model, SceneObject on)
    {
        foreach (var glow in Models[model].Glows.Where(glow => glow.HaloRadius > 0))
        {
            var halo = MeshRenderer.Create("Halo", Primitives.FullScreen, HaloOf(glow.Color), on);
            halo.CastShadows = false;
            halo.Object.LocalPosition = glow.Position;
            halo.Object.LocalScale = new Vector3(glow.HaloRadius);

            // Only the bright middle counts as part of the model, for picking and for the height of its health bar.
            halo.LocalBounds = new Bounds(Vector3.Zero, new Vector3(0.8f));
        }

        return on.Add(new MeshRenderer { Mesh = MeshOf(model), Material = Solid });
    }

    private static Template? PickupTemplate(string path) =>
        PickupFolders.Any(path.StartsWith) && Path.GetFileName(path) is var model && Models.ContainsKey(model)
            ? new Template(model, root => BuildPickup(model, root, isRune: path.StartsWith(RuneFolder)))
            : null;

    private static void BuildPickup(string model, SceneObject root, bool isRune)
    {
        var body = Show(model, new SceneObject("Model", root) { LocalScale = new Vector3(PickupScale) }).Object;
        if (!isRune)
            return;

        body.LocalPosition = Vector3.UnitY * RuneToken.Height;
        body.Add<RuneToken>();
    }

    private static Material Swaying(float sway)
    {
        var material = new Material(SceneryShader);
        material.SetFloat("_Sway", sway);
        return material;
    }
}
