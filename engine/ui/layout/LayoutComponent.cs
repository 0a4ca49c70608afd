namespace Kelvo.Engine;

/// <summary>A component whose settings take part in layout.</summary>
public abstract class LayoutComponent : UiComponent
{
    protected override void OnAttach()
    {
        base.OnAttach();
        Register();
        Layout.MarkDirty(Rect);
    }

    protected override void OnEnable() => Layout.MarkDirty(Rect);

    protected override void OnDisable() => Layout.MarkDirty(Rect);

    /// <summary>Makes the component known to its rectangle.</summary>
    private protected abstract void Register();

    /// <summary>Stores a setting and has the layout run again when it differs.</summary>
    protected void Set<T>(ref T stored, T value)
    {
        if (Change(ref stored, value) && Rect is not null)
            Layout.MarkDirty(Rect);
    }
}
