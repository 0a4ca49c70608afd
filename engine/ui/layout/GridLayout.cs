/*
 * Measures and places children as a grid whose column count is fixed or follows from the inner
 * width. The height depends on that count, so the horizontal axis must be arranged before the
 * vertical one is measured.
 */
namespace Kelvo.Engine;

/// <summary>Places children in equal cells, row by row.</summary>
public sealed class GridLayout : LayoutGroup
{
    private const float FitTolerance = 0.001f;

    public Vector2 CellSize { get; set => Set(ref field, value); } = new(100);

    public Vector2 Spacing { get; set => Set(ref field, value); }

    /// <summary>A fixed number of columns; 0 takes as many as fit.</summary>
    public int Columns { get; set => Set(ref field, value); }

    /// <summary>
    /// The added spacing stands for the one that the last column lacks: (320 + 10) / (100 + 10)
    /// gives 3. The tolerance keeps rounding errors from costing a column.
    /// </summary>
    private int ColumnsInUse =>
        Columns > 0 ? Columns : Math.Max(1, (int)((InnerLength(0) + Spacing.X + FitTolerance) / (CellSize.X + Spacing.X)));

    /// <summary>
    /// Rounds up, so 7 members in 3 columns take 3 rows.
    /// </summary>
    private int Rows => (Members.Count + ColumnsInUse - 1) / ColumnsInUse;

    internal override void Arrange(int axis)
    {
        int columns = ColumnsInUse;
        float start = StartOf(axis, LengthOf(axis, axis == 0 ? Math.Min(columns, Members.Count) : Rows));
        for (int i = 0; i < Members.Count; i++)
        {
            int cell = axis == 0 ? i % columns : i / columns;
            Members[i].PlaceFromCorner(axis, start + cell * (CellSize[axis] + Spacing[axis]), CellSize[axis]);
        }
    }

    private protected override LayoutRequest MeasureContent(int axis)
    {
        // The width is still being asked for, so it cannot decide the columns: one cell is the
        // least, a single row the preference.
        if (axis == 0 && Columns == 0)
            return new(CellSize.X, LengthOf(0, Members.Count), 0);
        float length = LengthOf(axis, axis == 0 ? Columns : Rows);
        return new(length, length, 0);
    }

    /// <summary>
    /// Zero cells would give minus one spacing, hence the floor of 0.
    /// </summary>
    private float LengthOf(int axis, int cells) => Math.Max(0, cells * (CellSize[axis] + Spacing[axis]) - Spacing[axis]);
}
