namespace Kelvo.Engine;

// The element's place in the tree, and the components on it that layout, drawing and hit testing ask for all the time.
public sealed partial class UiRect
{
    private readonly List<UiRect> children = [];

    public UiRect? Parent { get; private set; }

    /// <summary>The child elements in drawing order.</summary>
    public IReadOnlyList<UiRect> Children => children;

    public string Name => Object.Name;

    public bool ActiveSelf => Object.ActiveSelf;

    internal Canvas? Canvas { get; set; }

    internal Graphic? Graphic { get; set; }

    internal OpacityGroup? Opacity { get; set; }

    internal ClipRect? Clip { get; set; }

    internal LayoutGroup? Group { get; set; }

    internal LayoutElement? Element { get; set; }

    internal SizeFitter? Fitter { get; set; }

    internal bool AwaitsLayout { get; set; }

    /// <summary>A new element under a parent, or a root when there is none.</summary>
    public static UiRect Create(UiRect? parent, string name) => new SceneObject(name, parent?.Object).Add<UiRect>();

    /// <summary>The descendant at a path of names such as "Head/Title".</summary>
    public UiRect? Find(string path) => Object.Find(path)?.Get<UiRect>();

    public T Add<T>() where T : Component, new() => Object.Add<T>();

    public T? Get<T>() where T : class => Object.Get<T>();

    public void SetActive(bool active) => Object.SetActive(active);

    /// <summary>Draws the element below all its siblings.</summary>
    public void MoveToBack() => Object.SiblingIndex = 0;

    /// <summary>Draws the element above all its siblings.</summary>
    public void MoveToFront() => Object.SiblingIndex = (Object.Parent?.Children.Count ?? 1) - 1;

    /// <summary>Has the canvas that shows this element collect its vertices again.</summary>
    internal void Redraw()
    {
        if (!Object.ActiveInHierarchy)
            return;
        var owner = this;
        while (owner is { Canvas: null })
            owner = owner.Parent;
        owner?.Canvas?.MarkDirty();
    }

    protected override void OnAttach()
    {
        OnParentChanged();
        Parent?.OnChildrenChanged();
        OnChildrenChanged();
    }

    protected override void OnParentChanged()
    {
        Parent = Object.Parent?.Get<UiRect>();
        SizeChanged();
    }

    protected override void OnChildrenChanged()
    {
        children.Clear();
        var objects = Object.Children;
        for (int i = 0; i < objects.Count; i++)
        {
            if (objects[i].Get<UiRect>() is not { } child)
                continue;
            children.Add(child);
            if (child.Parent != this)
                child.OnParentChanged();
        }
        Redraw();
        if (Group is not null)
            Layout.MarkDirty(this);
    }
}
