namespace Kelvo.Engine;

/// <summary>Lines children up from left to right.</summary>
public sealed class HorizontalLayout() : LineLayout(0);

/// <summary>Lines children up from top to bottom.</summary>
public sealed class VerticalLayout() : LineLayout(1);

/// <summary>Lines children up along one axis. By default it sizes them as they ask and hands out no spare room.</summary>
public abstract class LineLayout(int mainAxis) : LayoutGroup
{
    public float Spacing { get; set => Set(ref field, value); }

    /// <summary>Treats every child as flexible in width.</summary>
    public bool ExpandWidth { get; set => Set(ref field, value); }

    public bool ExpandHeight { get; set => Set(ref field, value); }

    internal override void Arrange(int axis)
    {
        if (axis == mainAxis)
            ArrangeAlong(axis);
        else
            ArrangeAcross(axis);
    }

    private protected override LayoutRequest MeasureContent(int axis)
    {
        float gaps = axis == mainAxis ? Spacing * Math.Max(0, Members.Count - 1) : 0;
        var total = new LayoutRequest(gaps, gaps, 0);
        foreach (var member in Members)
        {
            var (min, preferred, flexible) = RequestOf(member, axis);
            total = axis == mainAxis
                ? new(total.Min + min, total.Preferred + preferred, total.Flexible + flexible)
                : new(Math.Max(total.Min, min), Math.Max(total.Preferred, preferred), Math.Max(total.Flexible, flexible));
        }
        return total;
    }

    private void ArrangeAlong(int axis)
    {
        var total = Request(axis);
        float length = Rect.Size[axis];
        float spare = Math.Max(0, length - total.Preferred);
        float granted = total.Preferred > total.Min ? Maths.Clamp01((length - total.Min) / (total.Preferred - total.Min)) : 0;
        float sparePerShare = total.Flexible > 0 ? spare / total.Flexible : 0;
        float at = Padding.Leading(axis) + (total.Flexible > 0 ? 0 : spare * Align.Fraction(axis));
        foreach (var member in Members)
        {
            var request = RequestOf(member, axis);
            float cell = Maths.Lerp(request.Min, request.Preferred, granted) + request.Flexible * sparePerShare;
            member.PlaceFromCorner(axis, at, cell);
            at += cell + Spacing;
        }
    }

    private void ArrangeAcross(int axis)
    {
        float inner = InnerLength(axis);
        foreach (var member in Members)
        {
            var request = RequestOf(member, axis);
            float cell = Math.Max(request.Min, request.Flexible > 0 ? inner : Math.Min(inner, request.Preferred));
            member.PlaceFromCorner(axis, StartOf(axis, cell), cell);
        }
    }

    private LayoutRequest RequestOf(UiRect member, int axis)
    {
        var request = Layout.RequestOf(member, axis);
        return (axis == 0 ? ExpandWidth : ExpandHeight) ? request with { Flexible = Math.Max(1, request.Flexible) } : request;
    }
}
