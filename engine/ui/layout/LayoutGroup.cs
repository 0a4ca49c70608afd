namespace Kelvo.Engine;

/// <summary>Places the active children of an element.</summary>
public abstract class LayoutGroup : LayoutComponent
{
    private readonly LayoutRequest[] requests = new LayoutRequest[2];

    public Insets Padding { get; set => Set(ref field, value); }

    /// <summary>Where the children gather when there is room left.</summary>
    public TextAlign Align { get; set => Set(ref field, value); }

    /// <summary>The children that the current pass places.</summary>
    private protected List<UiRect> Members { get; } = new(4);

    internal LayoutRequest Request(int axis) => requests[axis];

    internal void UpdateRequest(int axis)
    {
        Members.Clear();
        for (int i = 0; i < Rect.Children.Count; i++)
        {
            var child = Rect.Children[i];
            if (child.ActiveSelf)
                Members.Add(child);
        }
        var content = MeasureContent(axis);
        requests[axis] = content with { Min = content.Min + Padding.Sum(axis), Preferred = content.Preferred + Padding.Sum(axis) };
    }

    internal abstract void Arrange(int axis);

    private protected abstract LayoutRequest MeasureContent(int axis);

    private protected override void Register() => Rect.Group = this;

    private protected float InnerLength(int axis) => Rect.Size[axis] - Padding.Sum(axis);

    /// <summary>The distance from the left or top edge at which content of this length begins.</summary>
    private protected float StartOf(int axis, float length) => Padding.Leading(axis) + (InnerLength(axis) - length) * Align.Fraction(axis);
}
