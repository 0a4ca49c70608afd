namespace Kelvo.Engine;

// Conversion between an element's own space and the screen (pixels, y up).
public sealed partial class UiRect
{
    private Matrix3x2 toScreen;

    // While this is set it is set on all descendants too, and the canvas that shows them knows already.
    private bool toScreenIsStale = true;

    public Matrix3x2 ToScreen
    {
        get
        {
            Layout.Settle();
            return CurrentToScreen;
        }
    }

    /// <summary>The upright box round the element, in screen pixels.</summary>
    public Rect ScreenArea => BoxOf(Area, ToScreen);

    private Vector2 AnchorInParent =>
        Parent is null ? Vector2.Zero : Parent.Size * (anchorMin + (anchorMax - anchorMin) * pivot - Parent.pivot);

    private Matrix3x2 CurrentToScreen
    {
        get
        {
            if (!toScreenIsStale)
                return toScreen;
            toScreen = Parent is null && Canvas is not null
                ? Canvas.RootToScreen
                : ToParent() * (Parent?.CurrentToScreen ?? Matrix3x2.Identity);
            toScreenIsStale = false;
            return toScreen;
        }
    }

    public Vector2 LocalToScreen(Vector2 local) => Vector2.Transform(local, ToScreen);

    /// <summary>Not a number while the element is scaled to nothing.</summary>
    public Vector2 ScreenToLocal(Vector2 screen)
    {
        Matrix3x2.Invert(ToScreen, out var toLocal);
        return Vector2.Transform(screen, toLocal);
    }

    /// <summary>A screen point as fractions of the rectangle, (0, 0) at its lower left; not clamped.</summary>
    public Vector2 ScreenToFraction(Vector2 screen) => ScreenToLocal(screen) / Size + pivot;

    public bool Contains(Vector2 screen) => ScreenToFraction(screen) is { X: >= 0 and <= 1, Y: >= 0 and <= 1 };

    /// <summary>The upright box round the element, in another element's space.</summary>
    public Rect AreaIn(UiRect space)
    {
        Matrix3x2.Invert(space.ToScreen, out var toSpace);
        return BoxOf(Area, ToScreen * toSpace);
    }

    private static Rect BoxOf(Rect area, Matrix3x2 transform)
    {
        var centre = Vector2.Transform(area.Center, transform);
        var size = Vector2.Abs(new Vector2(transform.M11, transform.M12) * area.Width)
            + Vector2.Abs(new Vector2(transform.M21, transform.M22) * area.Height);
        return new Rect(centre.X - size.X / 2, centre.Y - size.Y / 2, size.X, size.Y);
    }

    private Matrix3x2 ToParent()
    {
        var transform = Matrix3x2.CreateScale(scale * pressScale);
        if (angle != 0)
            transform *= Matrix3x2.CreateRotation(angle * Maths.Deg2Rad);
        transform.Translation = position + AnchorInParent;
        return transform;
    }

    private void Moved()
    {
        if (toScreenIsStale)
            return;
        Redraw();
        MarkStale();
    }

    private void MarkStale()
    {
        toScreenIsStale = true;
        Canvas?.MarkDirty();
        foreach (var child in children)
        {
            if (!child.toScreenIsStale)
                child.MarkStale();
        }
    }
}
