using System.Collections;

namespace Kelvo.Tools;

/// <summary>The mouse of a script. Its gestures take a few frames, as a person's do, and go in as the window's own events do.</summary>
public static class Hand
{
    private const float LongPress = 0.6f;

    /// <summary>
    /// Seconds in which a person looks what his last click has done. A quicker one nearby would be the second half of a double click.
    /// </summary>
    private const float Look = 0.4f;

    /// <summary>How near, as a share of the screen's height.</summary>
    private const float Nearby = 0.06f;

    private static Vector2 lastPress;

    /// <summary>Whether a press on the element's centre would reach it.</summary>
    public static bool CanReach(UiRect? element) =>
        element is { Object.ActiveInHierarchy: true }
            && Canvases.HitTest(element.ScreenArea.Center)?.Object.IsChildOf(element.Object) == true;

    /// <summary>Whether a press there would reach the ground.</summary>
    public static bool IsOpenGround(Vector2 point) => Canvases.HitTest(point)?.Object.Get<HudTouchArea>() is not null;

    public static IEnumerator Tap(Vector2 point) => Press(point, point, null);

    public static IEnumerator Tap(UiRect element) => Tap(CentreOf(element));

    public static IEnumerator Hold(UiRect element, Action? meanwhile = null) =>
        Press(CentreOf(element), CentreOf(element), new WaitRealSeconds(LongPress), meanwhile);

    public static IEnumerator Drag(UiRect element, Vector2 to, Action? meanwhile = null) => Press(CentreOf(element), to, null, meanwhile);

    private static Vector2 CentreOf(UiRect element)
    {
        // The end of the match may come between any two gestures.
        string? cover = Canvases.HitTest(element.ScreenArea.Center)?.Object.Name;
        if (!CanReach(element) && cover != "GameOver")
            Log.Error($"[Autoplay] «{element.Name}» не нажимается: сверху «{cover}»");
        return element.ScreenArea.Center;
    }

    private static IEnumerator Press(Vector2 from, Vector2 to, object? wait, Action? meanwhile = null)
    {
        if (Vector2.Distance(from, lastPress) < Nearby * Screen.Height)
            yield return new WaitRealSeconds(Look);

        lastPress = from;
        Input.PostPointer(InputKind.PointerDown, from);
        yield return null;
        Input.PostPointer(InputKind.PointerMove, to);
        yield return wait;
        meanwhile?.Invoke();
        Input.PostPointer(InputKind.PointerUp, to);
        yield return null;
    }
}
