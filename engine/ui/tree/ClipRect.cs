namespace Kelvo.Engine;

/// <summary>Cuts an element and its children off at the element's rectangle, for drawing and for pointers.</summary>
public sealed class ClipRect : UiComponent
{
    protected override void OnAttach()
    {
        base.OnAttach();
        Rect.Clip = this;
    }

    protected override void OnEnable() => Rect.Redraw();

    protected override void OnDisable() => Rect.Redraw();
}
