/*
 * Turns a sprite or a plain colour into triangles when the base class rebuilds the mesh. A changed
 * property marks the mesh stale, and the next read of it runs BuildMesh, which picks a quad, a
 * grid of nine cells or a fan. Quads and fans take positions and texture coordinates from the same
 * fractions, so a fill uncovers the sprite without squashing it; the grid scales its borders apart
 * from its middle.
 */
namespace Kelvo.Engine;

/// <summary>How a sprite covers its element.</summary>
public enum ImageMode { Simple, Sliced, Filled }

/// <summary>How a filled image grows with its amount.</summary>
public enum FillMethod { Horizontal, Vertical, Radial90, Radial180, Radial360 }

/// <summary>The edge at which a fill begins. A quarter circle turns about the corner where that edge begins counter-clockwise.</summary>
public enum FillOrigin { Left, Bottom, Right, Top }

/// <summary>Shows a sprite, or a plain rectangle of its colour when it has none.</summary>
public sealed class Image : Graphic
{
    private const float Eighth = 45;

    public Sprite? Sprite { get; set => SetAndRebuild(ref field, value); }

    public ImageMode Mode { get; set => SetAndRebuild(ref field, value); }

    /// <summary>Sprite pixels per unit in the borders of a sliced image.</summary>
    public float BorderDivisor { get; set => SetAndRebuild(ref field, value); } = 1;

    /// <summary>Fits the sprite inside the element instead of stretching it.</summary>
    public bool KeepAspect { get; set => SetAndRebuild(ref field, value); }

    public FillMethod FillMethod { get; set => SetAndRebuild(ref field, value); } = FillMethod.Radial360;

    public FillOrigin FillOrigin { get; set => SetAndRebuild(ref field, value); }

    public bool Clockwise { get; set => SetAndRebuild(ref field, value); } = true;

    /// <summary>
    /// Kept from 0 to 1; NaN fails the comparison and becomes 0.
    /// </summary>
    public float FillAmount { get; set => SetAndRebuild(ref field, value > 0 ? Math.Min(value, 1) : 0); } = 1;

    protected override Texture? MainTexture => Sprite?.Texture;

    private Rect Uv => Sprite?.Uv ?? default;

    /// <summary>
    /// An element without extent, or a fill of 0, leaves the mesh empty. A sliced image whose
    /// sprite has no border becomes a plain quad, as does a full fill, whatever its method.
    /// </summary>
    protected override void BuildMesh(UiMesh mesh)
    {
        var area = Rect.Area;
        if (area.Width <= 0 || area.Height <= 0)
            return;
        if (Mode == ImageMode.Sliced && Sprite is { HasBorder: true })
            AddSlices(mesh, area, Sprite);
        else if (Mode != ImageMode.Filled || FillAmount >= 1)
            AddPart(mesh, Fitted(area), Vector2.Zero, Vector2.One);
        else if (FillAmount > 0 && FillMethod is FillMethod.Horizontal or FillMethod.Vertical)
            AddStraightFill(mesh, Fitted(area));
        else if (FillAmount > 0)
            AddRadialFill(mesh, Fitted(area));
    }

    private static Vector2 PointIn(Rect area, Vector2 fraction) => area.Min + area.Size * fraction;

    /// <summary>Where a ray from the middle leaves the square from -1 to 1.</summary>
    private static Vector2 OnSquare(float degrees)
    {
        var direction = Maths.Heading(degrees);
        // Dividing by the longer component makes it 1 or -1, so 45 degrees gives the corner (1,
        // 1), not a point on a circle.
        return direction / Math.Max(Math.Abs(direction.X), Math.Abs(direction.Y));
    }

    private Rect Fitted(Rect area)
    {
        if (!KeepAspect || Sprite is null)
            return area;
        // The smaller ratio keeps both sides inside: a 50 x 50 sprite in a 200 x 100 element
        // doubles to 100 x 100. The offset below leaves the pivot at the origin, so a pivot of 0.5
        // centres it.
        var size = Sprite.Size * Math.Min(area.Width / Sprite.Size.X, area.Height / Sprite.Size.Y);
        return new Rect(-Rect.Pivot.X * size.X, -Rect.Pivot.Y * size.Y, size.X, size.Y);
    }

    private void AddPart(UiMesh mesh, Rect area, Vector2 from, Vector2 to) =>
        mesh.AddQuad(PointIn(area, from), PointIn(area, to), Color, PointIn(Uv, from), PointIn(Uv, to));

    private void AddSlices(UiMesh mesh, Rect area, Sprite sprite)
    {
        var low = new Vector2(sprite.Border.Left, sprite.Border.Bottom);
        var high = new Vector2(sprite.Border.Right, sprite.Border.Top);
        // At least 1, so that an axis without borders does not divide by zero.
        var fitting = area.Size / Vector2.Max(low + high, Vector2.One);
        // One scale for both axes keeps the corners in shape. Borders of 20 + 20 in a width of 30
        // shrink to 0.75, where they meet and the middle has no width.
        float unitsPerPixel = Math.Min(1 / BorderDivisor, Math.Min(fitting.X, fitting.Y));
        ReadOnlySpan<Vector2> lines = [area.Min, area.Min + low * unitsPerPixel, area.Max - high * unitsPerPixel, area.Max];
        ReadOnlySpan<Vector2> uvs = [Uv.Min, PointIn(Uv, low / sprite.Size), PointIn(Uv, Vector2.One - high / sprite.Size), Uv.Max];
        Color32 color = Color;
        for (int i = 0; i < 16; i++)
            mesh.AddVertex(new Vector2(lines[i % 4].X, lines[i / 4].Y), color, new Vector2(uvs[i % 4].X, uvs[i / 4].Y));
        for (int cell = 0; cell < 9; cell++)
        {
            // Rows hold four vertices but three cells, so cell 4 starts at vertex 5 and spans 5,
            // 6, 10 and 9.
            int corner = cell / 3 * 4 + cell % 3;
            mesh.AddQuad(corner, corner + 1, corner + 5, corner + 4);
        }
        mesh.SnapsToPixels = true;
    }

    private void AddStraightFill(UiMesh mesh, Rect area)
    {
        int axis = FillMethod == FillMethod.Horizontal ? 0 : 1;
        // Only the end of the axis matters: Top acts as Right in a horizontal fill. From there, an
        // amount of 0.25 covers 0.75 to 1.
        if (FillOrigin is FillOrigin.Right or FillOrigin.Top)
            AddPart(mesh, area, Vector2.Zero.WithElement(axis, 1 - FillAmount), Vector2.One);
        else
            AddPart(mesh, area, Vector2.Zero, Vector2.One.WithElement(axis, FillAmount));
    }

    /// <summary>A fan with a corner at every eighth of a turn, worked out in the square from -1 to 1.</summary>
    private void AddRadialFill(UiMesh mesh, Rect area)
    {
        // The heading from the chosen edge into the image: 0 for Left, 90 for Bottom.
        float inward = (int)FillOrigin * 90f;
        var (hub, first, span) = FillMethod switch
        {
            FillMethod.Radial90 => (-OnSquare(inward - Eighth), inward - 90, 90f),
            FillMethod.Radial180 => (-OnSquare(inward), inward - 90, 180f),
            _ => (Vector2.Zero, inward + 180, 360f),
        };
        // Stretches the rays from the hub to the far sides: a hub at (-1, 0) needs 2 across but 1
        // up or down.
        var reach = Vector2.One + Vector2.Abs(hub);
        float sweep = span * FillAmount;
        int centre = AddCorner(hub);
        // Runs one step past the last whole eighth to close the fan: a sweep of 108 gets corners
        // at 0, 45, 90 and 108, hence three triangles.
        for (int step = 0; (step - 1) * Eighth < sweep; step++)
        {
            float turned = Math.Min(step * Eighth, sweep);
            int corner = AddCorner(hub + reach * OnSquare(first + (Clockwise ? span - turned : turned)));
            if (step > 0)
                mesh.AddTriangle(centre, corner - 1, corner);
        }

        int AddCorner(Vector2 point)
        {
            var fraction = (point + Vector2.One) / 2;
            return mesh.AddVertex(PointIn(area, fraction), Color, PointIn(Uv, fraction));
        }
    }
}
