namespace Kelvo.Client;

/// <summary>
/// Keeps a hero readable whatever stands in front of it. No creep covers it, it shows through a tree, a cliff or a building, it
/// shines through effects, and a line round it tells the own hero, allies and enemies from each other and from all else.
/// </summary>
internal sealed class HeroOverlays
{
    private const string OverEffects = "_KELVO_OVER_EFFECTS";
    private const int LineQueue = RenderQueue.Transparent + 7;

    /// <summary>After the scenery and before the silhouette, which covers all but the rim of this line.</summary>
    private const int HiddenLineQueue = 2189;
    private const float OwnLineWidth = 7;
    private const float OwnEdgeWidth = 10.5f;
    private const float LineWidth = 4;

    /// <summary>Far enough back that the line runs round the whole figure and not round each of its parts.</summary>
    private const float LineSetback = 2.6f;
    private const float OwnLineSetback = 4.6f;
    private const float EdgeSetback = 4.8f;
    private const float LineNearest = 16;

    /// <summary>In metres along the line of sight: as far as a creep or a tamed beast in front can be and still cover a hero.</summary>
    private const float Forward = 3.2f;

    /// <summary>The own hero is not covered by one beside it either, only by one that stands in front.</summary>
    private const float OwnForward = Forward + 3;

    private static readonly PropertyId ColorId = "_Color";
    private static readonly PropertyId InkId = "_Ink";
    private static readonly PropertyId WidthId = "_Width";
    private static readonly PropertyId ForwardId = "_Forward";
    private static readonly PropertyId SetbackId = "_Setback";

    private readonly Material flat = new("Kelvo/Silhouette");
    private readonly Material skin = Figure.Material.Clone();
    private readonly Material contour = Figure.Contour.Clone();
    private readonly Material shining = Figure.Material.Clone();
    private readonly SceneObject? silhouette;
    private readonly SceneObject? overEffects;
    private readonly SkinnedMeshRenderer? line;

    /// <summary>Where scenery hides the hero.</summary>
    private readonly SkinnedMeshRenderer? hiddenLine;

    /// <summary>Dark, round the pale line of the own hero, which would be lost on pale ground.</summary>
    private readonly SkinnedMeshRenderer? edge;

    /// <summary>A view without a figure gets none.</summary>
    public HeroOverlays(SceneObject view)
    {
        if (view.GetInChildren<SkinnedMeshRenderer>() is not { } body)
            return;

        using var parts = RentedList<SkinnedMeshRenderer>.Rent();
        view.GetAllInChildren(parts, includeInactive: true);
        Material[] materials = [skin, contour];
        foreach (var part in parts)
            part.Materials = materials;
        silhouette = Repeat(body, "silhouette", flat).Object;

        shining.EnableKeyword(OverEffects);
        overEffects = Repeat(body, "over effects", shining).Object;

        hiddenLine = Repeat(body, "hidden line", Line(HiddenLineQueue, LineSetback));
        hiddenLine.Material!.SetInt("_ZTest", (int)DepthTest.Greater);
        hiddenLine.Material.SetInt("_ZWrite", 0);
        hiddenLine.Material.SetFloat(WidthId, OwnLineWidth);
        hiddenLine.Material.SetFloat(ForwardId, Forward);
        edge = Repeat(body, "edge", Line(LineQueue - 1, EdgeSetback));
        edge.Material!.SetFloat(WidthId, OwnEdgeWidth);
        edge.Material.SetFloat(ForwardId, OwnForward);
        line = Repeat(body, "line", Line(LineQueue, LineSetback));
        Show(false, false, false, default);
    }

    /// <summary>A body that is not <paramref name="solid"/> would look it again if it were drawn twice.</summary>
    public void Show(bool shown, bool solid, bool mayBeHidden, Color color)
    {
        bool own = color == GroundMarks.Own;
        flat.SetColor(ColorId, color);
        BringForward(own ? OwnForward : Forward);
        silhouette?.SetActive(mayBeHidden);
        overEffects?.SetActive(shown && solid);
        line?.Object.SetActive(shown);
        edge?.Object.SetActive(shown && own);
        hiddenLine?.Object.SetActive(mayBeHidden);
        hiddenLine?.Material?.SetColor(InkId, color);

        // While the hero is translucent, its line has another material.
        line?.Material?.SetColor(InkId, color);
        line?.Material?.SetFloat(WidthId, own ? OwnLineWidth : LineWidth);
        line?.Material?.SetFloat(SetbackId, own ? OwnLineSetback : LineSetback);
        line?.Material?.SetFloat(ForwardId, own ? OwnForward : Forward);
    }

    public void Destroy()
    {
        silhouette?.Destroy();
        overEffects?.Destroy();
        line?.Object.Destroy();
        edge?.Object.Destroy();
        hiddenLine?.Object.Destroy();
    }

    private static Material Line(int queue, float setback)
    {
        var ink = Figure.Contour.Clone();
        ink.EnableKeyword(OverEffects);
        ink.Queue = queue;
        ink.SetFloat(SetbackId, setback);
        ink.SetFloat("_Nearest", LineNearest);
        return ink;
    }

    private static SkinnedMeshRenderer Repeat(SkinnedMeshRenderer body, string name, Material material) =>
        new SceneObject(name, body.Object).Add(new SkinnedMeshRenderer
        {
            Mesh = body.Mesh,
            Material = material,
            Bones = body.Bones,
            BindPoses = body.BindPoses,
            LocalBounds = body.LocalBounds,
            CastShadows = false,
        });

    private void BringForward(float distance)
    {
        skin.SetFloat(ForwardId, distance);
        contour.SetFloat(ForwardId, distance);
        shining.SetFloat(ForwardId, distance);
    }
}
