namespace Kelvo.Engine;

/// <summary>Fades an element with all its children, and decides whether they take pointers.</summary>
public sealed class OpacityGroup : UiComponent
{
    private float alpha = 1;

    public float Alpha
    {
        get => alpha;
        set
        {
            if (Change(ref alpha, Maths.Clamp01(value)) && IsActiveAndEnabled)
                Rect.Redraw();
        }
    }

    /// <summary>When off, the controls inside are still hit but do nothing.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>When off, pointers pass through to what lies behind.</summary>
    public bool BlocksPointers { get; set; } = true;

    protected override void OnAttach()
    {
        base.OnAttach();
        Rect.Opacity = this;
    }

    protected override void OnEnable() => Rect.Redraw();

    protected override void OnDisable() => Rect.Redraw();
}
