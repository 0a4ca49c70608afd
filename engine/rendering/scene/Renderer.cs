using System.Runtime.InteropServices;

namespace Kelvo.Engine;

/// <summary>Shows a mesh at its object. Renderers that share mesh and material and have no block are drawn in one call.</summary>
public abstract class Renderer : Component
{
    private static readonly PropertyId ColorId = "_Color";
    private static readonly List<Renderer> activeRenderers = new(2048);

    private MaterialBlock? block;
    private int activeIndex;
    private int visibleInFrame = int.MinValue;
    private (int Transform, Bounds Local)? boundsSource;
    private Bounds worldBounds;

    public Mesh? Mesh { get; set; }

    /// <summary>One for each submesh. They are shared with whoever else holds them: clone before changing one.</summary>
    public Material[] Materials { get; set; } = [];

    /// <summary>The first material; setting it makes it the only one.</summary>
    public Material? Material
    {
        get => Materials.Length > 0 ? Materials[0] : null;
        set => Materials = value is null ? [] : [value];
    }

    public bool CastShadows { get; set; } = true;

    public bool ReceiveShadows { get; set; } = true;

    /// <summary>Replaces the box of the mesh.</summary>
    public Bounds? LocalBounds { get; set; }

    /// <summary>The box in the world.</summary>
    public Bounds Bounds
    {
        get
        {
            var source = (Object.TransformVersion, Local: LocalBounds ?? Mesh?.Bounds ?? default);
            if (boundsSource != source)
            {
                boundsSource = source;
                worldBounds = source.Local.Transformed(Object.LocalToWorld);
            }

            return worldBounds;
        }
    }

    /// <summary>Whether a camera drew this renderer in the last frame that was drawn.</summary>
    public bool WasVisible => visibleInFrame >= RenderStats.Frames - 1;

    /// <summary>The frame before this one was drawn, and without this renderer.</summary>
    public bool WasCulled => RenderStats.LastDrawnFrame == Time.Frame - 1 && !WasVisible;

    internal static ReadOnlySpan<Renderer> Active => CollectionsMarshal.AsSpan(activeRenderers);

    internal MaterialBlock? Block => block is { IsEmpty: false } ? block : null;

    internal virtual Bounds CullingBounds => Bounds;

    /// <summary>Copies the renderer's own values into a block.</summary>
    public void GetBlock(MaterialBlock into)
    {
        into.Clear();
        if (block is not null)
            into.CopyFrom(block);
    }

    /// <summary>Copies values that override those of the materials; null removes them.</summary>
    public void SetBlock(MaterialBlock? values)
    {
        if (values is null)
        {
            block?.Clear();
        }
        else
        {
            (block ??= new MaterialBlock()).CopyFrom(values);
        }
    }

    /// <summary>Gives the renderer copies of its materials with <c>_Color</c> set.</summary>
    public void Recolor(Color color)
    {
        Materials = Array.ConvertAll(Materials, material => material.Clone());
        foreach (var material in Materials)
            material.SetColor(ColorId, color);
    }

    /// <summary>For each bone the matrix from the mesh to the world; empty for a rigid mesh.</summary>
    internal virtual ReadOnlySpan<Matrix4x4> PoseBones() => default;

    internal void MarkVisible() => visibleInFrame = RenderStats.Frames;

    protected override void OnEnable()
    {
        activeIndex = activeRenderers.Count;
        activeRenderers.Add(this);
    }

    protected override void OnDisable()
    {
        var last = activeRenderers[^1];
        last.activeIndex = activeIndex;
        activeRenderers[activeIndex] = last;
        activeRenderers.RemoveAt(activeRenderers.Count - 1);
    }
}
