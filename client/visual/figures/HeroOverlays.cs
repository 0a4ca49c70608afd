namespace Kelvo.Client;

/// <summary>
/// Keeps a hero readable whatever stands in front of it. Behind a tree, a cliff or a building its body shows as a shape of one colour,
/// and it shines through the effects that cover it.
/// </summary>
internal sealed class HeroOverlays
{
    private static readonly PropertyId ColorId = "_Color";

    private readonly Material flat = new("Kelvo/Silhouette");
    private readonly SceneObject? silhouette;
    private readonly SceneObject? overEffects;

    /// <summary>A view without a figure gets none.</summary>
    public HeroOverlays(SceneObject view)
    {
        if (view.GetInChildren<SkinnedMeshRenderer>() is not { Material: { } skin } body)
            return;

        silhouette = Repeat(body, "silhouette", flat);

        var shining = skin.Clone();
        shining.EnableKeyword("_KELVO_OVER_EFFECTS");
        overEffects = Repeat(body, "over effects", shining);
        Show(false, false, default);
    }

    /// <summary>A body that is not <paramref name="solid"/> would look it again if it were drawn twice.</summary>
    public void Show(bool shown, bool solid, Color color)
    {
        flat.SetColor(ColorId, color);
        silhouette?.SetActive(shown);
        overEffects?.SetActive(shown && solid);
    }

    private static SceneObject Repeat(SkinnedMeshRenderer body, string name, Material material) =>
        new SceneObject(name, body.Object).Add(new SkinnedMeshRenderer
        {
            Mesh = body.Mesh,
            Material = material,
            Bones = body.Bones,
            BindPoses = body.BindPoses,
            LocalBounds = body.LocalBounds,
            CastShadows = false,
        }).Object;
}
