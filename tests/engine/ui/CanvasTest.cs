namespace Kelvo.Engine.Tests;

/// <summary>An unscaled canvas of 1000 by 500 pixels, without a window.</summary>
public abstract class CanvasTest : IDisposable
{
    protected CanvasTest()
    {
        Screen.SetSize(1000, 500);
        Canvas = Canvas.Create("Canvas", 0, new Vector2(1000, 500));
    }

    protected Canvas Canvas { get; }

    protected UiRect Root => Canvas.Rect;

    protected PointerRouter Pointer { get; } = new();

    public void Dispose()
    {
        Scenes.Clear();
        GC.SuppressFinalize(this);
    }

    /// <summary>An element placed from its parent's lower left corner.</summary>
    protected static UiRect Box(UiRect parent, float x, float y, float width, float height) =>
        UiRect.Create(parent, "Box").SetAnchor(Vector2.Zero).SetOffsets(new Vector2(x, y), new Vector2(x + width, y + height));

    protected static UiRect Target(UiRect parent, float x, float y, float width, float height)
    {
        var box = Box(parent, x, y, width, height);
        box.Add<Image>().RaycastTarget = true;
        return box;
    }

    protected static Label Text(UiRect rect, string text, float size = 20)
    {
        var label = rect.Add<Label>();
        label.Size = size;
        label.Text = text;
        return label;
    }

    protected static void AssertArea(Rect expected, UiRect rect) => Assert.Equal(expected, Rounded(rect.ScreenArea));

    private static Rect Rounded(Rect area) => new(Vector2.Round(area.Min * 100) / 100, Vector2.Round(area.Size * 100) / 100);
}
