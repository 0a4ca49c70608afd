namespace Kelvo.Engine;

/// <summary>Gives an element the preferred size of its text or layout group.</summary>
public sealed class SizeFitter : LayoutComponent
{
    public bool FitWidth { get; set => Set(ref field, value); }

    public bool FitHeight { get; set => Set(ref field, value); }

    internal void Apply(int axis)
    {
        if (axis == 0 ? FitWidth : FitHeight)
            Rect.SetLength(axis, Layout.RequestOf(Rect, axis).Preferred);
    }

    private protected override void Register() => Rect.Fitter = this;
}
