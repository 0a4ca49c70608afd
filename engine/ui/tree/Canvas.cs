namespace Kelvo.Engine;

/// <summary>Which side of the screen a canvas keeps at its reference length.</summary>
public enum CanvasMatch { Height, Width }

/// <summary>
/// On a root element: covers the screen and scales its content. On any element: keeps the vertices of its subtree in a batch of their
/// own, so that a change inside rebuilds nothing outside, and the other way round.
/// </summary>
public sealed class Canvas : UiComponent
{
    public const string ShaderName = "Kelvo/Interface";

    private Vector2 referenceSize;
    private CanvasMatch match;
    private int sortOrder;
    private bool overrideSorting;
    private bool dirty = true;
    private CanvasBatch.Inherited inherited = CanvasBatch.Inherited.Nothing;

    /// <summary>The screen size at which one unit is one pixel; zero leaves the canvas unscaled.</summary>
    public Vector2 ReferenceSize
    {
        get => referenceSize;
        set
        {
            if (Change(ref referenceSize, value))
                Rect?.SizeChanged();
        }
    }

    public CanvasMatch Match
    {
        get => match;
        set
        {
            if (Change(ref match, value))
                Rect?.SizeChanged();
        }
    }

    /// <summary>Higher orders are drawn later and hit first. Counts for roots and with <see cref="OverrideSorting"/>.</summary>
    public int SortOrder
    {
        get => sortOrder;
        set
        {
            if (Change(ref sortOrder, value))
                Canvases.OrderChanged();
        }
    }

    /// <summary>Lifts a nested canvas out of its parent's drawing order and clipping.</summary>
    public bool OverrideSorting
    {
        get => overrideSorting;
        set
        {
            if (Change(ref overrideSorting, value))
                Rect?.Parent?.Redraw();
        }
    }

    /// <summary>
    /// Puts a root canvas, or one with <see cref="OverrideSorting"/>, into that camera's scene, <see cref="PlaneDistance"/> before it:
    /// behind what is nearer, and behind all canvases without a camera. It still covers the screen, so points convert as on any other.
    /// </summary>
    public Camera? Camera
    {
        get;
        set
        {
            if (Change(ref field, value))
                Canvases.OrderChanged();
        }
    }

    /// <summary>Metres, between the camera's clip planes.</summary>
    public float PlaneDistance
    {
        get;
        set
        {
            if (Change(ref field, value))
                Canvases.OrderChanged();
        }
    } = 100;

    /// <summary>What comes later in that camera's drawing order lies over the canvas.</summary>
    public int Queue { get; set; } = RenderQueue.Transparent;

    /// <summary>Whether the graphics that belong to this canvas can be hit.</summary>
    public bool TakesPointers { get; set; } = true;

    /// <summary>Pixels per unit of a root canvas.</summary>
    public float ScaleFactor
    {
        get
        {
            int axis = match == CanvasMatch.Width ? 0 : 1;
            return referenceSize[axis] > 0 ? Screen.Size[axis] / referenceSize[axis] : 1;
        }
    }

    /// <summary>How often the batch has been collected.</summary>
    public int Rebuilds { get; private set; }

    /// <summary>The draw calls of this canvas, without those of nested ones.</summary>
    public int DrawCalls => Batch.DrawCalls;

    internal CanvasBatch Batch { get; } = new();

    /// <summary>Drawn and hit by its own sort order rather than as a part of its parent.</summary>
    internal bool IsLayer => overrideSorting || Rect.Parent is null;

    /// <summary>The outermost canvas round this one, or itself.</summary>
    internal Canvas Root
    {
        get
        {
            var root = this;
            for (var above = Rect.Parent; above is not null; above = above.Parent)
                root = above.Canvas ?? root;
            return root;
        }
    }

    /// <summary>False while its camera is not the one that fills the screen.</summary>
    internal bool IsOnScreen => Placed.Camera is not { } camera || camera == Camera.Main;

    /// <summary>Rises in drawing order: from far to near, and by sort order among equals.</summary>
    internal (float Nearness, int Order) Rank => (Placed.Camera is null ? 0 : -Placed.PlaneDistance, sortOrder);

    /// <summary>The canvas whose camera and distance count for this one.</summary>
    internal Canvas Placed => Camera is null ? Root : this;

    internal Vector2 DesignSize => Screen.Size / ScaleFactor;

    internal Matrix3x2 RootToScreen => Matrix3x2.CreateScale(ScaleFactor) * Matrix3x2.CreateTranslation(Screen.Size * Rect.Pivot);

    /// <summary>A new root canvas that scales with the screen.</summary>
    public static Canvas Create(string name, int sortOrder, Vector2 referenceSize, CanvasMatch match = CanvasMatch.Height)
    {
        var canvas = new SceneObject(name).Add<Canvas>();
        canvas.SortOrder = sortOrder;
        canvas.ReferenceSize = referenceSize;
        canvas.Match = match;
        return canvas;
    }

    internal void MarkDirty() => dirty = true;

    internal void Inherit(CanvasBatch.Inherited fromParent) => dirty |= Change(ref inherited, fromParent);

    /// <summary>Collects what has changed, here and in the canvases nested in this one.</summary>
    internal void Refresh()
    {
        if (dirty)
        {
            dirty = false;
            Rebuilds++;
            Batch.Collect(Rect, inherited);
        }
        foreach (var nested in Batch.Nested)
            nested.Refresh();
    }

    protected override void OnAttach()
    {
        base.OnAttach();
        Rect.Canvas = this;
        Rect.SizeChanged();
    }

    protected override void OnEnable()
    {
        dirty = true;
        Canvases.Add(this);
        Rect.Parent?.Redraw();
        if (Rect.Parent is null)
            Rect.SizeChanged();
    }

    protected override void OnDisable()
    {
        Canvases.Remove(this);
        Rect.Parent?.Redraw();
    }

    protected override void OnDestroy()
    {
        Rect.Canvas = null;
        Rect.Redraw();
        Batch.Release();
    }
}
