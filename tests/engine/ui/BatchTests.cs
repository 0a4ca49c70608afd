namespace Kelvo.Engine.Tests;

public sealed class BatchTests : CanvasTest
{
    [Fact]
    public void An_unchanged_canvas_costs_no_rebuild_and_a_changed_text_only_its_own_part()
    {
        for (int i = 0; i < 500; i++)
            Text(Box(Root, i, i, 100, 30), "Строка");
        var part = Box(Root, 0, 0, 200, 30).Add<Canvas>();
        var clock = Text(Box(part.Rect, 0, 0, 200, 30), "12:00");
        Canvases.Refresh();
        int whole = Canvas.Rebuilds;
        int own = part.Rebuilds;

        clock.Text = "12:00";
        clock.Rect.Position = clock.Rect.Position;
        Canvases.Refresh();
        Assert.Equal((whole, own), (Canvas.Rebuilds, part.Rebuilds));
        clock.Text = "12:01";
        Canvases.Refresh();

        Assert.Equal((whole, own + 1), (Canvas.Rebuilds, part.Rebuilds));
        Assert.Equal(1, Canvas.DrawCalls);
        long allocated = GC.GetAllocatedBytesForCurrentThread();
        clock.Text = "12:02";
        Canvases.Refresh();
        Canvases.Refresh();
        Assert.Equal(allocated, GC.GetAllocatedBytesForCurrentThread());
    }

    [Fact]
    public void What_was_out_of_sight_is_drawn_once_it_comes_into_sight()
    {
        var window = Box(Root, 0, 0, 100, 100).Add<ClipRect>().Rect;
        var group = window.Add<OpacityGroup>();
        var part = Box(window, 0, 0, 100, 100).Add<Canvas>();
        var image = Box(part.Rect, 200, 0, 50, 50).Add<Image>();
        Assert.Equal(0, Draws());

        image.Rect.Position = new Vector2(50);
        Assert.Equal(1, Draws());
        group.Alpha = 0;
        Assert.Equal(0, Draws());
        group.Alpha = 0.5f;
        image.Rect.SetLength(0, 0);
        Assert.Equal(0, Draws());
        image.Rect.SetLength(0, 10);
        Assert.Equal(1, Draws());
        image.Object.Destroy();
        Assert.Equal(0, Draws());

        int Draws()
        {
            Canvases.Refresh();
            return part.DrawCalls;
        }
    }

    [Theory]
    [InlineData(FillMethod.Radial360, FillOrigin.Top, true, 0.25f, 0, 0, 50, 50)]
    [InlineData(FillMethod.Radial360, FillOrigin.Top, false, 0.5f, -50, -50, 0, 50)]
    [InlineData(FillMethod.Radial180, FillOrigin.Bottom, true, 0.5f, -50, -50, 0, 50)]
    [InlineData(FillMethod.Horizontal, FillOrigin.Right, true, 0.3f, 20, -50, 50, 50)]
    public void A_fill_covers_its_share(
        FillMethod method, FillOrigin origin, bool clockwise, float amount, float left, float bottom, float right, float top)
    {
        var image = Box(Root, 0, 0, 100, 100).Object.Add(new Image
        {
            Mode = ImageMode.Filled,
            FillMethod = method,
            FillOrigin = origin,
            Clockwise = clockwise,
            FillAmount = amount,
        });
        var corners = image.Mesh.Vertices.ToArray().Select(vertex => Vector2.Round(vertex.Position)).ToList();

        Assert.Equal(new Vector2(left, bottom), corners.Aggregate(Vector2.Min));
        Assert.Equal(new Vector2(right, top), corners.Aggregate(Vector2.Max));
    }
}
