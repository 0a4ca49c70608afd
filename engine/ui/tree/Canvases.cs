namespace Kelvo.Engine;

/// <summary>All canvases that are shown, in drawing order.</summary>
public static class Canvases
{
    private static readonly List<Canvas> shown = [];
    private static bool sorted = true;
    private static Vector2 knownScreenSize;

    static Canvases() => Graphics.Overlay += CanvasRenderer.DrawOverlays;

    internal static List<Canvas> InOrder
    {
        get
        {
            if (!sorted)
                SortKeepingEquals();
            return shown;
        }
    }

    /// <summary>Brings layout and vertices up to date. Drawing does this by itself; it needs no window.</summary>
    public static void Refresh()
    {
        Layout.Settle();
        foreach (var canvas in InOrder)
        {
            if (canvas.Rect.Parent is null)
                canvas.Refresh();
        }
    }

    /// <summary>The topmost graphic under a screen point that takes pointers.</summary>
    public static Graphic? HitTest(Vector2 screen)
    {
        Layout.Settle();
        var canvases = InOrder;
        for (int i = canvases.Count - 1; i >= 0; i--)
        {
            var canvas = canvases[i];
            if (canvas.IsLayer && canvas.IsOnScreen && HitTest(canvas.Rect, screen, canvas.TakesPointers) is { } hit)
                return hit;
        }
        return null;
    }

    internal static void Add(Canvas canvas)
    {
        shown.Add(canvas);
        sorted = false;
    }

    internal static void Remove(Canvas canvas) => shown.Remove(canvas);

    internal static void OrderChanged() => sorted = false;

    internal static void FollowScreen()
    {
        if (knownScreenSize == Screen.Size)
            return;
        knownScreenSize = Screen.Size;
        for (int i = 0; i < shown.Count; i++)
        {
            if (shown[i].Rect.Parent is null)
                shown[i].Rect.SizeChanged();
        }
    }

    private static Graphic? HitTest(UiRect rect, Vector2 screen, bool takesPointers)
    {
        if (rect.Opacity is { InUse: true, BlocksPointers: false } || (rect.Clip is { InUse: true } && !rect.Contains(screen)))
            return null;
        for (int i = rect.Children.Count - 1; i >= 0; i--)
        {
            var child = rect.Children[i];
            if (!child.ActiveSelf || child.Canvas is { IsLayer: true } or { InUse: false })
                continue;
            if (HitTest(child, screen, child.Canvas?.TakesPointers ?? takesPointers) is { } hit)
                return hit;
        }
        return takesPointers && rect.Graphic is { RaycastTarget: true, InUse: true } graphic && rect.Contains(screen) ? graphic : null;
    }

    private static void SortKeepingEquals()
    {
        for (int i = 1; i < shown.Count; i++)
        {
            for (int j = i; j > 0 && shown[j - 1].Rank.CompareTo(shown[j].Rank) > 0; j--)
                (shown[j - 1], shown[j]) = (shown[j], shown[j - 1]);
        }
        sorted = true;
    }
}
