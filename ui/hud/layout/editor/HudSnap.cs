namespace Kelvo.Ui;

/// <summary>Where a dragged element comes to rest: at an edge of the screen when it is near one, else on a lattice.</summary>
public static class HudSnap
{
    private const float Lattice = 20f;
    private const float EdgeSnap = 24f;
    private const float EdgeMargin = 8f;

    /// <summary>The move that puts the bounds there.</summary>
    public static Vector2 SnapDelta(Rect bounds, Rect space)
    {
        var edges = space.Inflated(-EdgeMargin);
        return new Vector2(Along(0, bounds, edges), Along(1, bounds, edges));
    }

    private static float Along(int axis, Rect bounds, Rect edges)
    {
        float toLow = edges.Min[axis] - bounds.Min[axis];
        if (MathF.Abs(toLow) < EdgeSnap)
            return toLow;

        float toHigh = edges.Max[axis] - bounds.Max[axis];
        if (MathF.Abs(toHigh) < EdgeSnap)
            return toHigh;

        float centre = bounds.Center[axis] - edges.Center[axis];
        return MathF.Round(centre / Lattice) * Lattice - centre;
    }
}
