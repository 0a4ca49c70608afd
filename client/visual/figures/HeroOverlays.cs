namespace Kelvo.Client;

/// <summary>
/// Keeps a hero readable whatever stands in front of it. No creep covers it, it shows through a tree, a cliff or a building, and a line
/// round it tells the own hero, allies and enemies from each other and from all else.
/// </summary>
internal sealed class HeroOverlays
{
    /// <summary>The keyword of what is drawn over effects.</summary>
    public const string OverEffects = "_KELVO_OVER_EFFECTS";

    public const string SilhouetteShader = "Kelvo/Silhouette";

    private const int LineQueue = RenderQueue.Transparent + 7;

    /// <summary>After the scenery and before the silhouette, which covers all but the rim of this line.</summary>
    private const int HiddenLineQueue = 2189;
    private const float OwnLineWidth = 6.5f;
    private const float LineWidth = 3.5f;

    /// <summary>Far enough back that the line runs round the whole figure and not round each of its parts.</summary>
    private const float LineSetback = 2.6f;
    private const float OwnLineSetback = 4.6f;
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

    private readonly Material skin = Figure.Material.Clone();
    private readonly Material contour = Figure.Contour.Clone();
    private readonly SkinnedMeshRenderer? silhouette;
    private readonly SkinnedMeshRenderer? line;

    /// <summary>Where scenery hides the hero.</summary>
    private readonly SkinnedMeshRenderer? hiddenLine;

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
        silhouette = Repeat(body, "silhouette", new Material(SilhouetteShader));

        hiddenLine = Repeat(body, "hidden line", Line(HiddenLineQueue, LineSetback));
        hiddenLine.Material!.SetInt("_ZTest", (int)DepthTest.Greater);
        hiddenLine.Material.SetInt("_ZWrite", 0);
        hiddenLine.Material.SetFloat(WidthId, OwnLineWidth);
        hiddenLine.Material.SetFloat(ForwardId, Forward);
        line = Repeat(body, "line", Line(LineQueue, LineSetback));
        Show(false, false, default);
    }

    public void Show(bool shown, bool mayBeHidden, Color color)
    {
        bool own = color == GroundMarks.Own;
        BringForward(own ? OwnForward : Forward);
        silhouette?.Object.SetActive(mayBeHidden);
        line?.Object.SetActive(shown);
        hiddenLine?.Object.SetActive(mayBeHidden);

        // While the hero is translucent, these have other materials.
        silhouette?.Material?.SetColor(ColorId, color);
        hiddenLine?.Material?.SetColor(InkId, color);
        line?.Material?.SetColor(InkId, color);
        line?.Material?.SetFloat(WidthId, own ? OwnLineWidth : LineWidth);
        line?.Material?.SetFloat(SetbackId, own ? OwnLineSetback : LineSetback);
        line?.Material?.SetFloat(ForwardId, own ? OwnForward : Forward);
    }

    public void Destroy()
    {
        silhouette?.Object.Destroy();
        line?.Object.Destroy();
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
    }
}
