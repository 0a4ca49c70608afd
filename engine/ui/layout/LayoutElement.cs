namespace Kelvo.Engine;

/// <summary>Overrides what an element asks of the layout it is in. A negative value leaves that figure alone.</summary>
public sealed class LayoutElement : LayoutComponent
{
    private const float Unset = -1;

    public float MinWidth { get; set => Set(ref field, value); } = Unset;

    public float MinHeight { get; set => Set(ref field, value); } = Unset;

    public float PreferredWidth { get; set => Set(ref field, value); } = Unset;

    public float PreferredHeight { get; set => Set(ref field, value); } = Unset;

    /// <summary>The element's share of the width that is left over.</summary>
    public float FlexibleWidth { get; set => Set(ref field, value); } = Unset;

    public float FlexibleHeight { get; set => Set(ref field, value); } = Unset;

    internal bool SetsPreferred(int axis) => (axis == 0 ? PreferredWidth : PreferredHeight) >= 0;

    internal LayoutRequest Override(LayoutRequest request, int axis) => new(
        Either(axis == 0 ? MinWidth : MinHeight, request.Min),
        Either(axis == 0 ? PreferredWidth : PreferredHeight, request.Preferred),
        Either(axis == 0 ? FlexibleWidth : FlexibleHeight, request.Flexible));

    private protected override void Register() => Rect.Element = this;

    private static float Either(float own, float other) => own >= 0 ? own : other;
}
