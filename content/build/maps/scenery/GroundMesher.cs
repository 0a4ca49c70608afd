/*
 * Turns the relief into polygon models: detailed chunks for the board, a coarser ring beyond it
 * and flat water tiles. A SheetCut per level tells which part of a cell the level fills; AddCell
 * stacks those pieces with their walls, and AddRamp lays ramps over them. Each model collects its
 * polygons in its own Surface, so chunks can be built in parallel while they only read the shared
 * cuts and relief. Order counts within a model: lower ground is added before what lies above it.
 */
namespace Kelvo.Content;

/// <summary>
/// Meshes the ground in square chunks: a flat sheet for each level with a wall along its edge, the river bed and the ramps. Whatever
/// lies above something else comes after it, so that pictures from above need no depth buffer.
/// </summary>
public sealed class GroundMesher(MapSource source, Relief relief)
{
    /// <summary>How far the land goes on beyond the board.</summary>
    public const int OutskirtsCells = 32;

    private const int ChunkCells = 37;
    private const int OutskirtsTileCells = 2;
    private const int OutskirtsChunks = 4;
    private const int WaterTileCells = 4;
    private const double WallFooting = 12;
    private const double RampLandingLength = 130;
    private const double RampToeLength = 24;
    private const double UnderSteps = 12;

    private readonly MapGrid grid = source.Grid;
    private readonly SheetCut[] cuts = Cut(source.Grid, relief);

    public BakedModel[] Chunks()
    {
        // Rounds up, so 128 cells make 4 chunks, the last of them partly filled.
        int count = (grid.Cells + ChunkCells - 1) / ChunkCells;
        return new Field<int>(count).Positions().AsParallel().AsOrdered().Select(chunk => Chunk(chunk.I, chunk.J)).ToArray();
    }

    /// <summary>The land beyond the board, coarser, where every level and cliff runs on as it leaves the board.</summary>
    public BakedModel[] Outskirts()
    {
        // The division drops a remainder, so the board's cells must be a multiple of 2, and of 4
        // for the water tiles.
        var board = new MapGrid(grid.Cells / OutskirtsTileCells, grid.CellSize * OutskirtsTileCells, grid.Origin);
        var land = board.Grown(OutskirtsCells / OutskirtsTileCells);
        var levels = Cut(land, relief);
        var chunks = new Field<int>(OutskirtsChunks).Positions().ToDictionary(chunk => chunk, _ => new Surface());
        foreach (var (i, j) in new Field<int>(land.Cells).Positions())
        {
            var (boardI, boardJ) = board.CellOf(land.Centre(i, j));
            // Takes only cells off the board, since Chunks covers the rest. With 96 cells of land,
            // index 50 falls into chunk 50 * 4 / 96 = 2.
            if ((uint)boardI >= board.Cells || (uint)boardJ >= board.Cells)
                AddCell(chunks[(i * OutskirtsChunks / land.Cells, j * OutskirtsChunks / land.Cells)], land, levels, i, j);
        }

        return [.. chunks.Where(chunk => !chunk.Value.IsEmpty).Select(chunk => chunk.Value.ToModel($"outskirts {chunk.Key}"))];
    }

    /// <summary>Flat tiles wherever there is water.</summary>
    public BakedModel Water()
    {
        var surface = new Surface();
        var tiles = new MapGrid(grid.Cells / WaterTileCells, grid.CellSize * WaterTileCells, grid.Origin);
        foreach (var (i, j) in new Field<int>(tiles.Cells).Positions())
        {
            // Shore is negative on land. A centre less than half the tile's diagonal inside land
            // may still have water at a corner, so for a tile of 256 the limit is about -181.
            if (relief.Shore.At(tiles.Centre(i, j)) > -tiles.CellSize * Math.Sqrt(0.5))
                surface.Add(Vector3.UnitY, [.. CornersOf(tiles, i, j).Select(corner => corner.ToWorld(source.Water.Surface))]);
        }

        return surface.ToModel("water");
    }

    private static SheetCut[] Cut(MapGrid grid, Relief relief) =>
        [.. Enumerable.Range(1, relief.TopLevel).Select(level => new SheetCut(grid, relief.Sheet(level)))];

    private static MapPoint[] CornersOf(MapGrid of, int i, int j) =>
        [of.Point(i, j), of.Point(i + 1, j), of.Point(i + 1, j + 1), of.Point(i, j + 1)];

    private BakedModel Chunk(int chunkI, int chunkJ)
    {
        var surface = new Surface();
        foreach (var (i, j) in new Field<int>(ChunkCells).Positions())
        {
            int cellI = chunkI * ChunkCells + i;
            int cellJ = chunkJ * ChunkCells + j;
            if (cellI < grid.Cells && cellJ < grid.Cells)
                AddCell(surface, grid, cuts, cellI, cellJ);
        }

        foreach (var ramp in source.Ramps)
        {
            // The box's Max corner picks the chunk with the highest indices that the ramp reaches,
            // so a ramp goes whole into a single chunk.
            var (i, j) = grid.CellOf(new BoxShape(ramp.Low, ramp.High + ramp.Direction * RampLandingLength, ramp.HalfSpan).Max);
            if (i / ChunkCells == chunkI && j / ChunkCells == chunkJ)
                AddRamp(surface, ramp);
        }

        return surface.ToModel($"ground {chunkI} {chunkJ}");
    }

    private void AddCell(Surface surface, MapGrid of, SheetCut[] levels, int i, int j)
    {
        // The highest level that fills the cell hides all below it. If levels 1 and 2 fill it and
        // 3 only cuts it, this gives 2, and neither the bed nor level 1 is added; with 0 the bed
        // shows.
        int lowest = Array.FindLastIndex(levels, cut => cut.CoversCell(i, j)) + 1;
        if (lowest == 0)
            surface.Add(Vector3.UnitY, [.. CornersOf(of, i, j).Select(corner => corner.ToWorld(relief.BedAt(corner)))]);

        for (int level = Math.Max(lowest, 1); level <= levels.Length; level++)
        {
            var cut = levels[level - 1];
            double top = level * source.LevelHeight;
            // The wall runs 12 units below the next lower level, so that it overlaps the ground
            // there.
            double bottom = top - source.LevelHeight - WallFooting;
            // A stretch without length has no direction to take a normal from.
            foreach (var (from, to) in cut.Contour(i, j).Where(stretch => stretch.From != stretch.To))
                surface.Add((from - to).Left.ToWorld(0).Normalized(),
                    [from.ToWorld(top), from.ToWorld(bottom), to.ToWorld(bottom), to.ToWorld(top)]);
            surface.Add(Vector3.UnitY, [.. cut.Piece(i, j).Select(corner => corner.At.ToWorld(top))]);
        }
    }

    private void AddRamp(Surface surface, Ramp ramp)
    {
        double slope = (ramp.HighHeight - ramp.LowHeight) / ramp.Length;
        double sunk = source.CarriesLane(ramp) ? 0 : UnderSteps;
        // With a slope of 0.5 the toe ends 24 * 0.5 = 12 units below the foot of the ramp, which
        // tucks its edge under the ground.
        AddRampStretch(surface, ramp, -RampToeLength, ramp.Length, slope, ramp.HighHeight - sunk);
        AddRampStretch(surface, ramp, ramp.Length, ramp.Length + RampLandingLength, 0, ramp.HighHeight);
    }

    /// <summary>Divided as finely as the rest of the ground, because shaders take some of their values from the vertices.</summary>
    private void AddRampStretch(Surface surface, Ramp ramp, double from, double to, double slope, double high)
    {
        // Rounds up, so no row is longer than a grid cell: 324 units at 64 make 6 rows.
        int rows = (int)Math.Ceiling((to - from) / grid.CellSize);
        int columns = (int)Math.Ceiling(2 * ramp.HalfSpan / grid.CellSize);
        Vector3 Corner(int column, int row)
        {
            double along = double.Lerp(from, to, (double)row / rows);
            var point = ramp.Low + ramp.Direction * along + ramp.Direction.Left * (ramp.HalfSpan * (1 - 2.0 * column / columns));
            return point.ToWorld(high + (along - ramp.Length) * slope);
        }

        // The light turns gently from that of the level ground at both ends; the true normal would draw two seams across the road.
        Vector3 Normal(int row) => (ramp.Direction * (-slope * Math.Pow(Math.Sin(Math.PI * row / rows), 2))).ToWorld(1).Normalized();
        // The squared sine in Normal is 0 at the first and last rows, where the normal points
        // straight up, and 1 halfway, where it is the true one.
        SceneryVertex Vertex(int column, int row) => new(Corner(column, row), Normal(row), Color.White, 0);

        for (int k = 0; k < rows * columns; k++)
        {
            var (row, column) = Math.DivRem(k, columns);
            surface.Add([Vertex(column, row), Vertex(column + 1, row), Vertex(column + 1, row + 1), Vertex(column, row + 1)]);
        }
    }

    /// <summary>Polygons that share their vertices.</summary>
    private sealed class Surface
    {
        /// <summary>
        /// Corners share an index only if the whole vertex is equal, so a wall and the sheet above
        /// it keep their own normals. The value is the position in Keys, so nothing may be removed.
        /// </summary>
        private readonly OrderedDictionary<SceneryVertex, int> vertices = [];
        private readonly List<int> indices = [];

        public bool IsEmpty => indices.Count == 0;

        /// <summary>Adds a convex polygon whose corners run anticlockwise when seen from its front.</summary>
        public void Add(SceneryVertex[] corners)
        {
            // Corners 0 to 3 give triangles 0, 2, 1 and 0, 3, 2, wound the other way round. Fewer
            // than three corners add nothing.
            for (int k = 2; k < corners.Length; k++)
                indices.AddRange(IndexOf(corners[0]), IndexOf(corners[k]), IndexOf(corners[k - 1]));
        }

        public void Add(Vector3 normal, Vector3[] corners) =>
            Add(Array.ConvertAll(corners, corner => new SceneryVertex(corner, normal, Color.White, 0)));

        public BakedModel ToModel(string name) => new(name, [.. vertices.Keys], [.. indices], []);

        private int IndexOf(SceneryVertex vertex)
        {
            // Count is read before the entry is added, so it is the new index; a known vertex
            // keeps its old one.
            vertices.TryAdd(vertex, vertices.Count);
            return vertices[vertex];
        }
    }
}
