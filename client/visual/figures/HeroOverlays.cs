namespace Kelvo.Client;

/// <summary>
/// Keeps a hero readable whatever stands in front of it. Behind a tree, a cliff or a building its body shows as a shape of one colour,
/// it shines through the effects that cover it, and the player's own has a bright line round its dark one.
/// </summary>
internal sealed class HeroOverlays
{
    private const string OverEffects = "_KELVO_OVER_EFFECTS";
    private const int ContourQueue = RenderQueue.Transparent + 8;
    private const float OwnLineWidth = 5;
    private const float OwnLineSetback = 0.55f;
    private const float OwnLineNearest = 16;

    private static readonly PropertyId ColorId = "_Color";

    private readonly Material flat = new("Kelvo/Silhouette");
    private readonly SceneObject? silhouette;
    private readonly SceneObject? overEffects;
    private readonly SceneObject? ownLine;

    /// <summary>A view without a figure gets none.</summary>
    public HeroOverlays(SceneObject view)
    {
        if (view.GetInChildren<SkinnedMeshRenderer>() is not { Material: { } skin } body)
            return;

        silhouette = Repeat(body, "silhouette", flat);

        var shining = skin.Clone();
        shining.EnableKeyword(OverEffects);
        overEffects = Repeat(body, "over effects", shining, ContourOverEffects(ContourQueue));

        var bright = ContourOverEffects(ContourQueue - 1);
        bright.SetColor("_Ink", GroundMarks.Own);
        bright.SetFloat("_Width", OwnLineWidth);
        bright.SetFloat("_Setback", OwnLineSetback);
        bright.SetFloat("_Nearest", OwnLineNearest);
        ownLine = Repeat(body, "own line", bright);
        Show(false, false, default);
    }

    /// <summary>A body that is not <paramref name="solid"/> would look it again if it were drawn twice.</summary>
    public void Show(bool shown, bool solid, Color color)
    {
        flat.SetColor(ColorId, color);
        silhouette?.SetActive(shown);
        overEffects?.SetActive(shown && solid);
        ownLine?.SetActive(shown && solid && color == GroundMarks.Own);
    }

    public void Destroy()
    {
        silhouette?.Destroy();
        overEffects?.Destroy();
        ownLine?.Destroy();
    }

    private static Material ContourOverEffects(int queue)
    {
        var contour = Figure.Contour.Clone();
        contour.EnableKeyword(OverEffects);
        contour.Queue = queue;
        return contour;
    }

    private static SceneObject Repeat(SkinnedMeshRenderer body, string name, params Material[] materials) =>
        new SceneObject(name, body.Object).Add(new SkinnedMeshRenderer
        {
            Mesh = body.Mesh,
            Materials = materials,
            Bones = body.Bones,
            BindPoses = body.BindPoses,
            LocalBounds = body.LocalBounds,
            CastShadows = false,
        }).Object;
}
