namespace Kelvo.Ui;

/// <summary>Rows of equal cards that keep their shape and share the width of their element, however wide that becomes.</summary>
public static class CardGrid
{
    /// <param name="rect">The element whose children are the cards.</param>
    /// <param name="columns">Cards to a row.</param>
    /// <param name="aspect">A card's width over its height.</param>
    /// <param name="spacing">The room between cards.</param>
    public static GridLayout On(UiRect rect, int columns, float aspect, Vector2 spacing)
    {
        var grid = rect.Object.Add(new GridLayout { Columns = columns, Spacing = spacing });
        var parent = rect.Parent!;
        MenuWidgets.WhenResized(parent, () =>
        {
            float width = (parent.Width - spacing.X * (grid.Columns - 1)) / grid.Columns;
            grid.CellSize = new Vector2(width, width / aspect);
        });
        return grid;
    }

    /// <summary>A grid that fills its parent and scrolls; returns the rectangle that the cards go into.</summary>
    public static UiRect Scrolling(UiRect parent, int columns, float aspect, Vector2 spacing)
    {
        var content = MenuWidgets.Scroll(parent);
        content.Get<VerticalLayout>()!.DestroyNow();
        return On(content, columns, aspect, spacing).Rect;
    }
}
