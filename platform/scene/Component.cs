namespace Kelvo.Platform;

/// <summary>
/// Behaviour on a <see cref="SceneObject"/>. The hooks run in the order create, enable, start, frames, disable, destroy;
/// one that throws is logged and stops nothing else.
/// </summary>
public abstract class Component
{
    private const int MostFailuresLogged = 5;

    private int failures;
    private bool enabled = true;
    private bool created;
    private bool startQueued;
    private bool finished;

    /// <summary>The object this component sits on; set before the first hook runs.</summary>
    public SceneObject Object { get; private set; } = null!;

    public bool Enabled
    {
        get => enabled;
        set
        {
            enabled = value;
            if (Object is not null)
                SyncState();
        }
    }

    /// <summary>True from the enable hook until the disable hook.</summary>
    public bool IsActiveAndEnabled { get; private set; }

    internal bool Destroyed { get; set; }

    internal bool Started { get; private set; }

    /// <summary>Lower orders are ticked first; see <see cref="FrameOrders"/>. Read once, when the component is added.</summary>
    protected virtual int FrameOrder => FrameOrders.Default;

    /// <summary>Takes the component off its object. Its destroy hook runs at the end of the current step or frame.</summary>
    public void Destroy()
    {
        if (Destroyed)
            return;

        Destroyed = true;
        Object.Forget(this);
        SyncState();
        FrameLoop.FinishLater(this);
    }

    /// <summary>Runs when the component is added, also to an inactive object.</summary>
    protected virtual void OnAttach() { }

    /// <summary>Runs when the object is first active. The creator has not set any field yet.</summary>
    protected virtual void OnCreate() { }

    protected virtual void OnEnable() { }

    /// <summary>Runs once, after the creator has set the fields and before the first tick of any kind.</summary>
    protected virtual void OnStart() { }

    protected virtual void OnFrame() { }

    protected virtual void OnLateFrame() { }

    protected virtual void OnDisable() { }

    /// <summary>Runs only when <see cref="OnCreate"/> has run.</summary>
    protected virtual void OnDestroy() { }

    /// <summary>The object, or one of its ancestors, got another parent.</summary>
    protected virtual void OnParentChanged() { }

    /// <summary>The object gained or lost a child, its children changed places, or one was switched on or off.</summary>
    protected virtual void OnChildrenChanged() { }

    internal void Attach(SceneObject owner)
    {
        Object = owner;
        Destroyed = owner.Destroyed;
        if (!Destroyed)
            FrameLoop.Enlist(this, FrameOrder);
        OnAttach();
        SyncState();
    }

    /// <summary>Runs whichever hooks are due after the object's or the component's flags have changed.</summary>
    internal void SyncState()
    {
        if (!created && !Destroyed && Object.ActiveInHierarchy)
        {
            created = true;
            Run(Hook.OnCreate);
        }

        bool wanted = enabled && !Destroyed && Object.ActiveInHierarchy;
        if (wanted == IsActiveAndEnabled)
            return;

        IsActiveAndEnabled = wanted;
        if (wanted && !Started && !startQueued)
        {
            startQueued = true;
            FrameLoop.StartLater(this);
        }

        Run(wanted ? Hook.OnEnable : Hook.OnDisable);
    }

    internal void StartIfEnabled()
    {
        startQueued = false;
        if (Started || !IsActiveAndEnabled)
            return;

        Started = true;
        Run(Hook.OnStart);
    }

    internal void Finish()
    {
        if (finished)
            return;

        finished = true;
        if (created)
            Run(Hook.OnDestroy);
    }

    internal void Run(Hook hook)
    {
        try
        {
            switch (hook)
            {
                case Hook.OnFrame: OnFrame(); break;
                case Hook.OnLateFrame: OnLateFrame(); break;
                case Hook.OnCreate: OnCreate(); break;
                case Hook.OnEnable: OnEnable(); break;
                case Hook.OnStart: OnStart(); break;
                case Hook.OnDisable: OnDisable(); break;
                case Hook.OnDestroy: OnDestroy(); break;
                case Hook.OnParentChanged: OnParentChanged(); break;
                case Hook.OnChildrenChanged: OnChildrenChanged(); break;
            }
        }
        catch (Exception failure)
        {
            // A frame hook that fails once usually fails in every frame.
            if (++failures <= MostFailuresLogged)
                Log.Exception(failure, $"[Scene] {GetType().Name}.{hook} на «{Object.Name}»");
        }
    }

    internal enum Hook
    {
        OnFrame,
        OnLateFrame,
        OnCreate,
        OnEnable,
        OnStart,
        OnDisable,
        OnDestroy,
        OnParentChanged,
        OnChildrenChanged,
    }
}
