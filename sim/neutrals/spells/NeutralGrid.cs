namespace Kelvo.Sim;

/// <summary>The moving units sorted into square cells over their bounding box, rebuilt on demand every few steps.</summary>
internal sealed class NeutralGrid
{
    private const int RefreshTicks = 3;
    private const int Side = 32;
    private const int None = -1;

    private readonly List<(Unit Unit, Vector2 At, float Hull)> entries = [];

    /// <summary>Each cell's entries form a chain in the order of <see cref="Unit.All"/>.</summary>
    private readonly int[] firstInCell = new int[Side * Side];

    private int[] nextInCell = [];
    private int builtAt = None;
    private Vector2 corner;
    private float cellSize = 1;
    private float largestHull;

    /// <summary>The length of <see cref="Unit.All"/> at the last rebuild.</summary>
    private int unitsSeen;

    public void Clear()
    {
        builtAt = None;
        entries.Clear();
    }

    /// <summary>The living units whose hull touches a circle: those in the grid row by row, then those that came since.</summary>
    public void Query(Vector3 center, float radius, List<Unit> result)
    {
        if (builtAt == None || SimTime.Tick - builtAt >= RefreshTicks || Unit.All.Count < unitsSeen)
            Rebuild();

        result.Clear();
        var middle = new Vector2(center.X, center.Z);
        float metres = KelvoUnits.U(radius);
        var (left, bottom) = CellOf(middle - new Vector2(metres + largestHull));
        var (right, top) = CellOf(middle + new Vector2(metres + largestHull));
        for (int row = bottom; row <= top; row++)
        {
            for (int column = left; column <= right; column++)
                AddFromCell((row * Side) + column, middle, metres, result);
        }

        for (int i = unitsSeen; i < Unit.All.Count; i++)
        {
            if (Unit.All[i] is { IsAlive: true } newcomer && newcomer.WithinRadius(center, radius) && !result.Contains(newcomer))
                result.Add(newcomer);
        }
    }

    private void AddFromCell(int cell, Vector2 middle, float metres, List<Unit> result)
    {
        for (int i = firstInCell[cell]; i != None; i = nextInCell[i])
        {
            var (unit, at, hull) = entries[i];
            if (Vector2.Distance(at, middle) <= metres + hull && unit.IsAlive && unit.IsActiveAndEnabled)
                result.Add(unit);
        }
    }

    private (int Column, int Row) CellOf(Vector2 point)
    {
        var cell = Vector2.Clamp((point - corner) / cellSize, Vector2.Zero, new Vector2(Side - 1));
        return ((int)cell.X, (int)cell.Y);
    }

    private void Rebuild()
    {
        builtAt = SimTime.Tick;
        unitsSeen = Unit.All.Count;
        entries.Clear();
        largestHull = 0;
        var low = new Vector2(float.MaxValue);
        var high = new Vector2(float.MinValue);
        foreach (var unit in Unit.All)
        {
            if (unit is { IsAlive: true } and not (BuildingUnit or WardUnit))
            {
                var at = new Vector2(unit.Position.X, unit.Position.Z);
                entries.Add((unit, at, KelvoUnits.U(unit.HullRadius)));
                largestHull = MathF.Max(largestHull, entries[^1].Hull);
                low = Vector2.Min(low, at);
                high = Vector2.Max(high, at);
            }
        }

        corner = entries.Count > 0 ? low : Vector2.Zero;
        cellSize = MathF.Max(1, (MathF.Max(high.X - low.X, high.Y - low.Y) / Side) + 0.01f);
        ChainEntries();
    }

    private void ChainEntries()
    {
        Array.Fill(firstInCell, None);
        if (nextInCell.Length < entries.Count)
            nextInCell = new int[entries.Capacity];

        for (int i = entries.Count - 1; i >= 0; i--)
        {
            var (column, row) = CellOf(entries[i].At);
            nextInCell[i] = firstInCell[(row * Side) + column];
            firstInCell[(row * Side) + column] = i;
        }
    }
}
