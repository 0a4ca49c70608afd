namespace Kelvo.Content;

/// <summary>The levels and heights at the grid points: what units stand on.</summary>
public sealed class MapTerrain
{
    private readonly MapSource source;
    private readonly Relief relief;

    /// <summary>The river bed is taken from the relief, so that feet stand on the beaches that are drawn.</summary>
    public MapTerrain(MapSource source, Relief relief)
    {
        this.source = source;
        this.relief = relief;
        Levels = new Field<int>(source.Grid.Points, (i, j) => LevelAt(source.Grid.Point(i, j)));
        Heights = new Field<float>(source.Grid.Points, HeightOfPoint);
    }

    public Field<int> Levels { get; }

    /// <summary>Whole game units; level ground lies on exact multiples of the level height.</summary>
    public Field<float> Heights { get; }

    public float HeightAt(MapPoint point)
    {
        var grid = source.Grid;
        return Heights.Sample((point.X - grid.Origin) / grid.CellSize, (point.Y - grid.Origin) / grid.CellSize);
    }

    /// <summary>The world position of a place on the ground, raised by some game units.</summary>
    public Vector3 OnGround(MapPoint point, double above = 0) => point.ToWorld(HeightAt(point) + above);

    /// <summary>The difference between the highest and the lowest corner of a cell.</summary>
    public float Rise(int i, int j)
    {
        float a = Heights[i, j];
        float b = Heights[i + 1, j];
        float c = Heights[i, j + 1];
        float d = Heights[i + 1, j + 1];
        return Math.Max(Math.Max(a, b), Math.Max(c, d)) - Math.Min(Math.Min(a, b), Math.Min(c, d));
    }

    private int LevelAt(MapPoint point) => source.Patches.LastOrDefault(patch => patch.Shape.Covers(point))?.Level ?? source.BaseLevel;

    private float HeightOfPoint(int i, int j)
    {
        var point = source.Grid.Point(i, j);
        if (source.Ramps.LastOrDefault(ramp => ramp.Covers(point)) is { } slope)
            return (float)Math.Round(slope.HeightAt(point));
        if (Levels[i, j] > 0)
            return (float)(Levels[i, j] * source.LevelHeight);

        double bed = Math.Round(relief.BedAt(point));
        foreach (var bar in source.Water.Bars)
        {
            if (bar.Shape.Covers(point))
                bed = Math.Max(bed, bar.Height);
        }

        return (float)bed;
    }
}
