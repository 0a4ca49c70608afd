namespace Kelvo.Engine;

/// <summary>A component of an interface element. Adding one gives the object a <see cref="UiRect"/> if it has none.</summary>
public abstract class UiComponent : Component
{
    /// <summary>Null until the component is added; settings can be given before that.</summary>
    public UiRect Rect { get; private set; } = null!;

    /// <summary>Switched on and not destroyed, whether or not the object is shown: hidden elements are laid out too.</summary>
    internal bool InUse => Enabled && Exists(this);

    /// <summary>Shows or hides the whole element.</summary>
    public void SetActive(bool active) => Object.SetActive(active);

    protected override void OnAttach() => Rect = Object.GetOrAdd<UiRect>();

    /// <summary>Stores a value and tells whether it differs from the one before.</summary>
    protected static bool Change<T>(ref T stored, T value)
    {
        if (EqualityComparer<T>.Default.Equals(stored, value))
            return false;
        stored = value;
        return true;
    }
}
