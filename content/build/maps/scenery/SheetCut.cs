namespace Kelvo.Content;

/// <summary>One level of the ground, cut out of the grid along its contour.</summary>
public sealed class SheetCut(MapGrid grid, DistanceField sheet)
{
    private static readonly (int I, int J)[] Corners = [(0, 0), (1, 0), (1, 1), (0, 1)];

    private readonly Field<float> distances = new(grid.Points, (i, j) => sheet.At(grid.Point(i, j)));

    public bool CoversCell(int i, int j) => Corners.All(corner => distances[i + corner.I, j + corner.J] < 0);

    /// <summary>The part of a cell that the sheet covers, anticlockwise; each corner tells whether the contour starts there.</summary>
    public List<(MapPoint At, bool StartsContour)> Piece(int i, int j)
    {
        var piece = new List<(MapPoint, bool)>();
        for (int k = 0; k < Corners.Length; k++)
        {
            var next = Corners[(k + 1) % Corners.Length];
            (int I, int J) from = (i + Corners[k].I, j + Corners[k].J), to = (i + next.I, j + next.J);
            bool fromInside = distances[from.I, from.J] < 0;
            bool toInside = distances[to.I, to.J] < 0;
            if (fromInside)
                piece.Add((grid.Point(from.I, from.J), false));
            if (fromInside != toInside)
                piece.Add((fromInside ? Crossing(from, to) : Crossing(to, from), fromInside));
        }

        return piece;
    }

    /// <summary>The stretches of the contour within a cell. The sheet lies to their left.</summary>
    public IEnumerable<(MapPoint From, MapPoint To)> Contour(int i, int j)
    {
        var piece = Piece(i, j);
        return Enumerable.Range(0, piece.Count)
            .Where(k => piece[k].StartsContour)
            .Select(k => (piece[k].At, piece[(k + 1) % piece.Count].At));
    }

    /// <summary>Places along the whole contour, evenly spaced.</summary>
    public IEnumerable<MapPoint> Stations(double spacing)
    {
        var next = new OrderedDictionary<MapPoint, MapPoint>();
        foreach (var (from, to) in new Field<bool>(grid.Cells).Positions().SelectMany(cell => Contour(cell.I, cell.J)))
        {
            if (from != to)
                next[from] = to;
        }

        var visited = new HashSet<MapPoint>();
        foreach (var start in next.Keys.Except(next.Values).Concat(next.Keys))
        {
            double ahead = 0.0;
            for (var from = start; next.TryGetValue(from, out var to) && visited.Add(from); from = to)
            {
                for (; ahead < from.DistanceTo(to); ahead += spacing)
                    yield return from + (to - from).Direction * ahead;
                ahead -= from.DistanceTo(to);
            }
        }
    }

    /// <summary>Always measured from the inner point, so that neighbouring cells agree to the last bit.</summary>
    private MapPoint Crossing((int I, int J) inside, (int I, int J) outside)
    {
        float a = distances[inside.I, inside.J];
        float b = distances[outside.I, outside.J];
        var from = grid.Point(inside.I, inside.J);
        return from + (grid.Point(outside.I, outside.J) - from) * (a / (a - b));
    }
}
