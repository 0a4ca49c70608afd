namespace Kelvo.Content;

/// <summary>
/// The ground as the eye sees it: the same shapes that give the heights, kept as distances so that contours stay smooth between
/// the grid points. All distances are game units, negative inside.
/// </summary>
public sealed class Relief
{
    /// <summary>Distances are exact up to here and constant beyond.</summary>
    public const float Reach = 400;

    private const double SandbarSlack = 12;
    private const double BeachWidth = 46;
    private const double BeachBaySize = 170;

    private readonly MapSource source;
    private readonly DistanceField[] sheets;

    public Relief(MapSource source)
    {
        this.source = source;
        Grid = new MapGrid(source.Grid.Cells * 2, source.Grid.CellSize / 2, source.Grid.Origin);
        Circles = [.. source.Patches.Select(patch => patch.Shape).OfType<RingShape>()];
        TopLevel = source.Patches.Max(patch => patch.Level);
        sheets = [.. Enumerable.Range(1, TopLevel).Select(PaintSheet)];

        Ramps = DistanceField.Of(Grid, Reach, source.Ramps.Select(ramp => ramp.Area));
        Shore = sheets[0].Copy();
        foreach (var circle in Circles)
            Shore.Unite(circle);
        foreach (var bar in source.Water.Bars)
            Shore.Unite(bar.Shape, distance => distance + SandbarSlack);
        foreach (var ramp in source.Ramps.Where(ramp => ramp.LowHeight < source.LevelHeight))
            Shore.Unite(ramp.Area, distance => distance + BeachWidth / 3);
        Shore.Grow(point => BeachWidth * MapNoise.Value(point, BeachBaySize, seed: 1));

        foreach (var ramp in source.Ramps)
            Sheet((int)Math.Round(ramp.HighHeight / source.LevelHeight)).Subtract(ramp.Area);
    }

    /// <summary>Twice as fine as the grid of the simulation.</summary>
    public MapGrid Grid { get; }

    /// <summary>The stone circles, which are built of standing stones instead of ground.</summary>
    public RingShape[] Circles { get; }

    public int TopLevel { get; }

    public DistanceField Ramps { get; }

    /// <summary>The distance to dry land.</summary>
    public DistanceField Shore { get; }

    /// <summary>The distance to the ground that lies on a level or higher.</summary>
    public DistanceField Sheet(int level) => sheets[level - 1];

    public int LevelAt(MapPoint point) => Array.FindLastIndex(sheets, sheet => sheet.At(point) < 0) + 1;

    /// <summary>The height without ramps.</summary>
    public double SheetHeightAt(MapPoint point) => LevelAt(point) is > 0 and var level ? level * source.LevelHeight : BedAt(point);

    public double HeightAt(MapPoint point) =>
        Array.Find(source.Ramps, ramp => ramp.Area.Covers(point, Grid.CellSize / 2))?.HeightAt(point) ?? SheetHeightAt(point);

    public double BedAt(MapPoint point) => source.Water.BedAt(Shore.At(point));

    /// <summary>The distance to the waterline, negative in the water.</summary>
    public double AboveWaterline(MapPoint point) => source.Water.Waterline - Shore.At(point);

    /// <summary>The distance to the nearest cliff, on either side of it.</summary>
    public double DistanceToCliff(MapPoint point)
    {
        float nearest = Reach;
        foreach (var sheet in sheets)
            nearest = Math.Min(nearest, Math.Abs(sheet.At(point)));
        return nearest;
    }

    private DistanceField PaintSheet(int level)
    {
        var sheet = new DistanceField(Grid, Reach, inside: source.BaseLevel >= level);
        foreach (var patch in source.Patches.Where(patch => patch.Shape is not RingShape))
        {
            if (patch.Level >= level)
                sheet.Unite(patch.Shape);
            else
                sheet.Subtract(patch.Shape);
        }

        return sheet;
    }
}
