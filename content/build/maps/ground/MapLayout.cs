namespace Kelvo.Content;

/// <summary>Everything that follows from a map's primitives: heights, walkable cells and trees.</summary>
public sealed class MapLayout
{
    private const double RampWallReach = 46;
    private const double ClosedShareOfHull = 0.8;

    private readonly double steepest;

    public MapLayout(MapSource source)
    {
        Source = source;
        Relief = new Relief(source);
        Terrain = new MapTerrain(source, Relief);
        steepest = source.Root["ground"]["steepest"].Number;

        var grid = source.Grid;
        var start = source.Grid.CellOf(source.Start);
        OnBoard = new Field<bool>(grid.Cells, (i, j) => source.Playable.Covers(grid.Centre(i, j)));
        var standable = new Field<bool>(grid.Cells, CanStandOn);
        var reachable = standable.Reachable(start);
        CutOff = new Field<bool>(grid.Cells, (i, j) => standable[i, j] && !reachable[i, j]);

        var forest = new MapForest(source, Terrain, reachable, OnBoard);
        Trees = [.. forest.Trees.Positions().Where(p => forest.Trees[p.I, p.J])];
        var betweenTrees = new Field<bool>(grid.Cells, forest.IsClear).Reachable(start);
        Undergrowth = new Field<bool>(grid.Cells, (i, j) => forest.IsClear(i, j) && !betweenTrees[i, j]);
        Walkable = new Field<bool>(grid.Cells, (i, j) => reachable[i, j] && !Undergrowth[i, j]);
        OpenAtStart = new Field<bool>(grid.Cells, (i, j) => betweenTrees[i, j] && !IsUnderBuilding(i, j));
    }

    public MapSource Source { get; }

    public Relief Relief { get; }

    public MapTerrain Terrain { get; }

    /// <summary>Cells inside the playable outline.</summary>
    public Field<bool> OnBoard { get; }

    /// <summary>Cells that are open once every tree and building has fallen.</summary>
    public Field<bool> Walkable { get; }

    /// <summary>Cells that are open while every tree and building stands.</summary>
    public Field<bool> OpenAtStart { get; }

    /// <summary>Level cells that no way leads to.</summary>
    public Field<bool> CutOff { get; }

    /// <summary>Pockets between trees that are closed for good.</summary>
    public Field<bool> Undergrowth { get; }

    /// <summary>The grid points of the trees, in the order in which the game numbers them.</summary>
    public (int I, int J)[] Trees { get; }

    public bool IsOpenAtStart(MapPoint point)
    {
        var (i, j) = Source.Grid.CellOf(point);
        return OpenAtStart[i, j];
    }

    private bool CanStandOn(int i, int j)
    {
        var centre = Source.Grid.Centre(i, j);
        return OnBoard[i, j]
            && Terrain.Rise(i, j) <= steepest
            && !Source.Ramps.Any(ramp => ramp.DistanceToWalls(centre) < RampWallReach)
            && !Source.Patches.Any(patch => patch.Closed && patch.Shape.Covers(centre))
            && !Source.Fixtures.Any(fixture => centre.DistanceTo(fixture.At) < fixture.Footprint);
    }

    private bool IsUnderBuilding(int i, int j)
    {
        var centre = Source.Grid.Centre(i, j);
        return Source.Buildings.Any(building => building.Hull > 0 && centre.DistanceTo(building.At) <= building.Hull * ClosedShareOfHull);
    }
}
