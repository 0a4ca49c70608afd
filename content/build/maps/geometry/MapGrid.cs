namespace Kelvo.Content;

/// <summary>The square grid of the board: cells, and the points at their corners.</summary>
public readonly record struct MapGrid(int Cells, double CellSize, double Origin)
{
    public int Points => Cells + 1;

    /// <summary>The edge length of the board in game units.</summary>
    public double Size => Cells * CellSize;

    /// <summary>The same grid with more cells on every side.</summary>
    public MapGrid Grown(int cells) => new(Cells + 2 * cells, CellSize, Origin - cells * CellSize);

    public MapPoint Point(int i, int j) => new(Origin + CellSize * i, Origin + CellSize * j);

    public MapPoint Centre(int i, int j) => new(Origin + CellSize * (i + 0.5), Origin + CellSize * (j + 0.5));

    public (int I, int J) CellOf(MapPoint point) =>
        ((int)Math.Floor((point.X - Origin) / CellSize), (int)Math.Floor((point.Y - Origin) / CellSize));
}
