namespace Kelvo.Platform;

/// <summary>A named node of the scene with a transform, ordered children and components.</summary>
public sealed partial class SceneObject
{
    private readonly List<SceneObject> children = [];
    private LinkedListNode<SceneObject>? rootNode;

    public SceneObject(string name, SceneObject? parent = null, bool active = true)
    {
        Name = name;
        ActiveSelf = active;
        Destroyed = parent is { Destroyed: true };
        ActiveInHierarchy = ShouldBeActiveUnder(parent);
        if (Destroyed)
            Parent = parent;
        else
            Join(parent);
    }

    public SceneObject(string name, Vector3 position, Quaternion rotation, bool active = true)
        : this(name, null, active)
    {
        localPosition = position;
        localRotation = rotation;
    }

    public string Name { get; set; }

    /// <summary>The drawing layer that cameras select by.</summary>
    public int Layer { get; set; }

    public SceneObject? Parent { get; private set; }

    public IReadOnlyList<SceneObject> Children => children;

    public bool ActiveSelf { get; private set; }

    public bool ActiveInHierarchy { get; private set; }

    /// <summary>The place among the parent's children. Setting it clamps, so <see cref="int.MaxValue"/> means "last".</summary>
    public int SiblingIndex
    {
        get => Parent?.children.IndexOf(this) ?? 0;
        set
        {
            if (Parent is null || Destroyed)
                return;

            var siblings = Parent.children;
            int index = Math.Clamp(value, 0, siblings.Count - 1);
            if (siblings[index] == this)
                return;

            siblings.Remove(this);
            siblings.Insert(index, this);
            Parent.NotifyChildrenChanged();
        }
    }

    internal bool Destroyed { get; private set; }

    internal bool SurvivesScenes { get; private set; }

    /// <summary>Lets this object, while it is a root, outlive scene loads.</summary>
    public void KeepAcrossScenes() => SurvivesScenes = true;

    public void SetActive(bool active)
    {
        if (ActiveSelf == active)
            return;

        ActiveSelf = active;
        Parent?.NotifyChildrenChanged();
        SyncActive();
    }

    /// <summary>
    /// Makes this the last child of <paramref name="parent"/>, or a root. An object put under a destroyed one goes with it.
    /// </summary>
    public void SetParent(SceneObject? parent, bool keepWorld = false)
    {
        if (parent == Parent || Destroyed)
            return;
        if (parent is { Destroyed: true })
        {
            Destroy();
            return;
        }
        if (parent is not null && parent.IsChildOf(this))
            throw new InvalidOperationException($"'{Name}' cannot be put under its own descendant '{parent.Name}'.");

        var (position, rotation, scale) = keepWorld ? (Position, Rotation, LossyScale) : default;
        Leave();
        Join(parent);
        InvalidateWorld();
        if (keepWorld)
            RestoreWorld(position, rotation, scale);

        SyncActive();
        using var moved = RentedList<Component>.Rent();
        GetAllInChildren(moved, includeInactive: true);
        foreach (var component in moved)
            component.Run(Component.Hook.OnParentChanged);
    }

    /// <summary>Makes room, so that this many children can come and go without garbage.</summary>
    public void ReserveChildren(int count) => children.EnsureCapacity(count);

    /// <summary>True for the object itself and for everything below it.</summary>
    public bool IsChildOf(SceneObject ancestor)
    {
        for (var node = this; node is not null; node = node.Parent)
        {
            if (node == ancestor)
                return true;
        }
        return false;
    }

    /// <summary>The descendant at a path of exact child names, such as "Body/Head".</summary>
    public SceneObject? Find(ReadOnlySpan<char> path)
    {
        int slash = path.IndexOf('/');
        var first = slash < 0 ? path : path[..slash];
        foreach (var child in children)
        {
            if (first.SequenceEqual(child.Name))
                return slash < 0 ? child : child.Find(path[(slash + 1)..]);
        }
        return null;
    }

    /// <summary>The first object of that name, ignoring case, in this subtree (this object included).</summary>
    public SceneObject? FindDeep(string name)
    {
        if (string.Equals(Name, name, StringComparison.OrdinalIgnoreCase))
            return this;

        foreach (var child in children)
        {
            if (child.FindDeep(name) is { } found)
                return found;
        }
        return null;
    }

    /// <summary>
    /// The subtree is gone and disabled at once; its destroy hooks run at the end of the current step or frame.
    /// Transforms and components stay readable for those hooks.
    /// </summary>
    public void Destroy()
    {
        if (Destroyed)
            return;

        using var doomed = RentedList<Component>.Rent();
        MarkDestroyed(doomed);
        Leave();
        foreach (var component in doomed)
        {
            component.SyncState();
            FrameLoop.FinishLater(component);
        }
    }

    public void DestroyNow()
    {
        Destroy();
        using var doomed = RentedList<Component>.Rent();
        GetAllInChildren(doomed, includeInactive: true);
        foreach (var component in doomed)
            component.Finish();
    }

    public void DestroyChildren()
    {
        using var doomed = RentedList<SceneObject>.CopyOf(children);
        foreach (var child in doomed)
            child.Destroy();
    }

    public override string ToString() => Name;

    private bool ShouldBeActiveUnder(SceneObject? parent) => ActiveSelf && !Destroyed && (parent?.ActiveInHierarchy ?? true);

    private void Join(SceneObject? parent)
    {
        Parent = parent;
        if (parent is null)
        {
            Scenes.RootList.AddLast(rootNode ??= new LinkedListNode<SceneObject>(this));
            return;
        }

        parent.children.Add(this);
        parent.NotifyChildrenChanged();
    }

    private void Leave()
    {
        if (Parent is null)
        {
            Scenes.RootList.Remove(rootNode!);
            return;
        }

        Parent.children.RemoveAt(Parent.children.LastIndexOf(this));
        Parent.NotifyChildrenChanged();
    }

    private void NotifyChildrenChanged()
    {
        for (int i = 0; i < components.Count; i++)
            components[i].Run(Component.Hook.OnChildrenChanged);
    }

    // All flags of the subtree change before the first hook runs, so hooks see a consistent tree and may change it again.
    private void SyncActive()
    {
        using var affected = RentedList<Component>.Rent();
        PropagateActive(affected);
        foreach (var component in affected)
            component.SyncState();
    }

    private void PropagateActive(List<Component> affected)
    {
        bool active = ShouldBeActiveUnder(Parent);
        if (active == ActiveInHierarchy)
            return;

        ActiveInHierarchy = active;
        affected.AddRange(components);
        foreach (var child in children)
            child.PropagateActive(affected);
    }

    private void MarkDestroyed(List<Component> doomed)
    {
        Destroyed = true;
        ActiveInHierarchy = false;
        foreach (var component in components)
        {
            component.Destroyed = true;
            doomed.Add(component);
        }
        foreach (var child in children)
            child.MarkDestroyed(doomed);
    }
}
