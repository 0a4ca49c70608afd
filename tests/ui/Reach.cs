namespace Kelvo.Ui.Tests;

internal static class Reach
{
    /// <summary>Where to press an element. It is scrolled into view if need be; the test fails when a finger could not reach it.</summary>
    public static Vector2 PointOn(UiRect element)
    {
        if (element.Object.GetInParent<ScrollView>() is { } list && !list.Rect.Contains(element.ScreenArea.Center))
            list.JumpTo(list.Offset - element.AreaIn(list.Rect).Center.Y + list.Rect.Area.Center.Y);

        var point = element.ScreenArea.Center;
        Assert.True(Canvases.HitTest(point)?.Object.IsChildOf(element.Object), $"\"{element.Name}\" is not visible at {Screen.Size}.");
        return point;
    }
}
