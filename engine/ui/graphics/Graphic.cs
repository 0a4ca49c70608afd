namespace Kelvo.Engine;

/// <summary>A component beside a graphic that changes its mesh after each rebuild.</summary>
public interface IMeshEffect
{
    void Modify(UiMesh mesh);
}

/// <summary>What an element draws. A subclass fills a mesh, which is kept until a setting or the element's size changes.</summary>
public abstract class Graphic : UiComponent
{
    private readonly UiMesh mesh = new();
    private bool meshIsStale = true;
    private Rect builtFor;

    public Color Color { get; set => SetAndRebuild(ref field, value); } = Color.White;

    /// <summary>Multiplied over everything the graphic draws; controls show their state with it.</summary>
    public Color Tint { get; set => SetAndRedraw(ref field, value); } = Color.White;

    /// <summary>Draws the graphic a little lighter; controls show with it that the mouse is over them.</summary>
    public bool Highlighted { get; set => SetAndRedraw(ref field, value); }

    /// <summary>Whether pointers stop at this graphic.</summary>
    public bool RaycastTarget { get; set; }

    /// <summary>Draws with a shader of its own instead of the common one, at the price of a draw of its own.</summary>
    public Material? Material { get; set => SetAndRedraw(ref field, value); }

    /// <summary>A texture whose alpha cuts the graphic out.</summary>
    public Texture? MaskTexture { get; set => SetAndRedraw(ref field, value); }

    /// <summary>The element over which the mask lies; the graphic's own when there is none.</summary>
    public UiRect? MaskRect { get; set => SetAndRedraw(ref field, value); }

    /// <summary>The triangles as they are drawn now.</summary>
    public UiMesh Mesh
    {
        get
        {
            if (Change(ref builtFor, Rect.Area) || meshIsStale)
                Rebuild();
            return mesh;
        }
    }

    /// <summary>What the mesh samples; none draws the vertex colours alone.</summary>
    protected virtual Texture? MainTexture => null;

    public void MarkMeshDirty()
    {
        meshIsStale = true;
        Redraw();
    }

    protected abstract void BuildMesh(UiMesh mesh);

    protected override void OnAttach()
    {
        base.OnAttach();
        Rect.Graphic = this;
    }

    protected override void OnEnable() => Rect.Redraw();

    protected override void OnDisable() => Rect.Redraw();

    protected override void OnDestroy() => mesh.Release();

    /// <summary>Stores a setting that the mesh depends on.</summary>
    protected void SetAndRebuild<T>(ref T stored, T value)
    {
        if (Change(ref stored, value))
            MarkMeshDirty();
    }

    private void SetAndRedraw<T>(ref T stored, T value)
    {
        if (Change(ref stored, value))
            Redraw();
    }

    private void Redraw()
    {
        if (IsActiveAndEnabled)
            Rect.Redraw();
    }

    private void Rebuild()
    {
        meshIsStale = false;
        mesh.Clear(MainTexture);
        BuildMesh(mesh);
        var components = Object.Components;
        for (int i = 0; i < components.Count; i++)
        {
            if (components[i] is IMeshEffect effect and Component { Enabled: true })
                effect.Modify(mesh);
        }
        mesh.MeasureArea();
    }
}
