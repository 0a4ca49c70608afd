/*
 * Builds a rectangle's border from four quads over an optional fill, with the style that Set last
 * stored.
 */
namespace Kelvo.Ui;

/// <summary>A line along the inside of its rectangle, which it may also fill.</summary>
internal sealed class HudFrame : Graphic
{
    private (Color Line, float Width, Color Fill) style;

    public void Set(Color line, float width, Color fill) => SetAndRebuild(ref style, (line, width, fill));

    protected override void BuildMesh(UiMesh mesh)
    {
        var outer = Rect.Area;
        var inner = outer.Inflated(-style.Width);
        if (style.Fill.A > 0f)
            mesh.AddQuad(outer.Min, outer.Max, style.Fill);
        // The first two strips span the full width and the other two fill only the height between
        // them, so no corner is drawn twice, which a translucent line would show.
        mesh.AddQuad(outer.Min, new Vector2(outer.XMax, inner.Y), style.Line);
        mesh.AddQuad(new Vector2(outer.X, inner.YMax), outer.Max, style.Line);
        mesh.AddQuad(new Vector2(outer.X, inner.Y), new Vector2(inner.X, inner.YMax), style.Line);
        mesh.AddQuad(new Vector2(inner.XMax, inner.Y), new Vector2(outer.XMax, inner.YMax), style.Line);
    }
}
