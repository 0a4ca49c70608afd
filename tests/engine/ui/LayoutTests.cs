namespace Kelvo.Engine.Tests;

public sealed class LayoutTests : CanvasTest
{
    [Fact]
    public void Rectangles_follow_the_screen_and_their_parents_when_read()
    {
        var panel = UiRect.Create(Root, "Panel").SetAnchors(Vector2.Zero, Vector2.One).SetOffsets(new Vector2(10), new Vector2(-10));
        var corner = Box(panel, 0, 0, 100, 50).SetAnchor(Vector2.UnitX);
        int resized = 0;
        panel.Resized += () => resized++;
        AssertArea(new Rect(990, 10, 100, 50), corner);

        Screen.SetSize(3000, 1000);

        Assert.Equal(new Vector2(1480, 480), panel.Size);
        AssertArea(new Rect(2980, 20, 200, 100), corner);
        Assert.True(resized > 0);
    }

    [Fact]
    public void Scale_and_angle_work_about_the_pivot()
    {
        var box = Box(Root, 100, 100, 200, 100);
        box.Pivot = Vector2.Zero;
        box.Position = new Vector2(100, 100);
        box.SetScale(0.5f);
        box.Angle = 90;

        AssertArea(new Rect(50, 100, 50, 100), box);
        Assert.True(box.Contains(new Vector2(60, 190)));
        Assert.False(box.Contains(new Vector2(110, 110)));
    }

    [Fact]
    public void A_hidden_list_measures_wrapped_text_and_forgets_removed_rows_at_once()
    {
        var list = Box(Root, 0, 0, 200, 0);
        list.SetActive(false);
        list.Object.Add(new VerticalLayout { Spacing = 5, Padding = new Insets(10), ExpandWidth = true });
        list.Add<SizeFitter>().FitHeight = true;
        var label = Text(UiRect.Create(list, "Text"), "слово");
        var row = UiRect.Create(list, "Row");
        row.Add<LayoutElement>().PreferredHeight = 30;
        float line = label.PreferredHeight;
        Assert.Equal(20 + line + 5 + 30, list.Height, 0.01f);

        label.Text = "слово слово слово";
        Assert.Equal(20 + 2 * line + 5 + 30, list.Height, 0.01f);
        row.SetActive(false);
        Assert.Equal(20 + 2 * line, list.Height, 0.01f);
        list.SetLength(0, 400);
        Assert.Equal(20 + line, list.Height, 0.01f);
        label.Object.Destroy();
        Assert.Equal(20, list.Height);
    }

    [Theory]
    [InlineData(600, 200, 390)]
    [InlineData(310, 200, 100)]
    [InlineData(210, 150, 50)]
    public void A_row_gives_spare_room_to_flexible_children_and_shrinks_towards_minimums(float width, float first, float second)
    {
        var row = Box(Root, 0, 0, width, 40).Object.Add(new HorizontalLayout { Spacing = 10, ExpandHeight = true }).Rect;
        var left = UiRect.Create(row, "Left").Object.Add(new LayoutElement { MinWidth = 100, PreferredWidth = 200 }).Rect;
        var right = UiRect.Create(row, "Right").Object.Add(new LayoutElement { PreferredWidth = 100, FlexibleWidth = 1 }).Rect;

        AssertArea(new Rect(0, 0, first, 40), left);
        AssertArea(new Rect(first + 10, 0, second, 40), right);
    }

    [Fact]
    public void A_grid_takes_as_many_columns_as_fit()
    {
        var grid = Box(Root, 0, 0, 320, 500).Object.Add(new GridLayout { CellSize = new Vector2(100, 50), Spacing = new Vector2(10) }).Rect;
        for (int i = 0; i < 5; i++)
            UiRect.Create(grid, "Cell");
        AssertArea(new Rect(110, 390, 100, 50), grid.Children[4]);

        grid.SetOffsets(Vector2.Zero, new Vector2(319, 500));
        AssertArea(new Rect(0, 330, 100, 50), grid.Children[4]);
    }
}
