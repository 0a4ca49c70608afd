namespace Kelvo.Engine;

/// <summary>
/// Cloth that hangs from the origin. Its sides bend forward by <paramref name="Bow"/>, its hem flies backward by <paramref name="Out"/>
/// and is torn by <paramref name="Jag"/>; <paramref name="Fold"/> is the depth of its pleats.
/// </summary>
public readonly record struct SheetForm(
    float TopWidth, float BottomWidth, float Length, float Bow, float Out, float Jag, int Columns, int Rows, float Fold = 0.03f);

public static partial class Shapes
{
    private const float SheetThickness = 0.035f;

    public static Shape Sheet(SheetForm form)
    {
        var shape = new Shape();
        int columns = form.Columns;
        int rows = form.Rows;
        int stride = columns + 1;
        int back = stride * (rows + 1);
        for (int i = 0; i < 2 * back; i++)
            shape.AddPoint(SheetPoint(form, i % stride, i % back / stride) - Vector3.UnitZ * (i < back ? 0 : SheetThickness));

        for (int cell = 0; cell < columns * rows; cell++)
        {
            int at = cell / columns * stride + cell % columns;
            shape.AddQuad(at, at + stride, at + stride + 1, at + 1);
            shape.AddQuad(back + at, back + at + 1, back + at + stride + 1, back + at + stride);
        }

        int[] border =
        [
            .. Enumerable.Range(0, columns),
            .. Enumerable.Range(0, rows).Select(row => row * stride + columns),
            .. Enumerable.Range(0, columns).Select(column => back - 1 - column),
            .. Enumerable.Range(0, rows).Select(row => (rows - row) * stride),
        ];
        foreach (var (i, from) in border.Index())
        {
            int to = border[(i + 1) % border.Length];
            shape.AddQuad(from, to, back + to, back + from);
        }

        return shape;
    }

    private static Vector3 SheetPoint(SheetForm form, int column, int row)
    {
        float down = (float)row / form.Rows;
        float across = 2f * column / form.Columns - 1;
        float side = across * across;
        int pleat = column % 2 == 0 ? -1 : 1;
        return new Vector3(
            across * float.Lerp(form.TopWidth, form.BottomWidth, down) / 2,
            -form.Length * down - 0.05f * side * (1 - down) + (row == form.Rows ? pleat * form.Jag : 0),
            -form.Out * down * (down + 0.3f) + form.Bow * side * (1 - 0.35f * down) + pleat * form.Fold * down);
    }
}
