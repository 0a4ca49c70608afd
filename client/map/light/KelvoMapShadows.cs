namespace Kelvo.Client;

/// <summary>
/// Bakes the sun's shadows of everything on the map that stands still: a depth map for objects, and a picture from above for the
/// ground, whose green channel holds the shadows of the trees.
/// </summary>
public sealed partial class KelvoMapShadows : Component
{
    public DirectionalLight? Sun;
    public SceneObject? MapRoot;
    public KelvoInstancedRenderer? Instanced;

    /// <summary>Texels along the longer side of the depth map.</summary>
    public int BakedResolution = 4096;

    public float TreeShadowDensity = 0.9f;

    private bool dirty;
    private bool treesDirty;

    /// <summary>The report of the bake that was made at the start.</summary>
    public string? LastReport { get; private set; }

    /// <summary>Bakes everything again, and returns a report for the log.</summary>
    public string Rebake() => $"{BakeDepth(null)}; {BakeGround(null)}; {RebuildTreeMask()}";

    /// <summary>After a caster within this box has gone: bakes only where its shadow can have been.</summary>
    public void RebakeAround(Bounds gone)
    {
        if (baked is null || ground is null || !Exists(Sun))
        {
            Rebake();
            return;
        }

        var shadow = GroundShadedBy(gone, Sun.Object.Forward);
        BakeDepth(gone);
        BakeGround(shadow);
        DrawTreeMask(treesDirty ? null : shadow);
    }

    /// <summary>Bakes everything again at the end of the frame, once for all who ask.</summary>
    public void MarkDirty() => dirty = true;

    public void MarkTreesDirty() => treesDirty = true;

    protected override void OnStart()
    {
        if (KelvoTrees.All.Count == 0)
            KelvoTrees.Init(Instanced);
        KelvoTrees.Changed += MarkTreesDirty;
        LastReport = Rebake();
        Log.Info("[KelvoMapShadows] " + LastReport);
        (Object.Get<KelvoPaintedGround>() ?? Object.Add<KelvoPaintedGround>()).MapRoot = MapRoot;
    }

    protected override void OnLateFrame()
    {
        if (dirty)
            Rebake();
        else if (treesDirty)
            RebuildTreeMask();
        dirty = false;
    }

    protected override void OnDestroy()
    {
        KelvoTrees.Changed -= MarkTreesDirty;
        RestoreCasters();
        KelvoInstancedRenderer.RealtimeShadows = true;
        Shader.Globals.SetVector(BakedParamsId, Vector4.Zero);
        Shader.Globals.SetVector(GroundParamsId, Vector4.Zero);
        Shader.Globals.SetVector(TreeParamsId, Vector4.Zero);
        baked?.Dispose();
        ground?.Dispose();
    }

    /// <summary>The enabled mesh renderers on the active objects of the map.</summary>
    private List<MeshRenderer> MapRenderers()
    {
        var renderers = new List<MeshRenderer>();
        MapRoot?.GetAllInChildren(renderers, includeInactive: false);
        renderers.RemoveAll(renderer => !renderer.Enabled || renderer.Mesh is null);
        return renderers;
    }

    private static Rect Footprint(Bounds box) => new(box.Min.X, box.Min.Z, box.Size.X, box.Size.Z);

    /// <summary>The texels of a target that show a part of what it covers; null for all of them.</summary>
    private static Rect? TexelsOf(Rect? part, Rect whole, RenderTarget target)
    {
        var scale = new Vector2(target.Width / whole.Width, target.Height / whole.Height);
        return part is { } area ? Rect.FromMinMax((area.Min - whole.Min) * scale, (area.Max - whole.Min) * scale) : null;
    }

    private static Bounds Union(Bounds sum, Bounds next)
    {
        sum.Encapsulate(next);
        return sum;
    }
}
