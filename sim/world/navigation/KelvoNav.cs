namespace Kelvo.Sim;

/// <summary>
/// Where units can walk: the selected map's grid with its trees, buildings and blockers. It loads itself on first use.
/// Without a grid everything is walkable.
/// </summary>
public static partial class KelvoNav
{
    public const string FileName = "kelvo_gnv";

    /// <summary>The buildings that a client mirrors, with their hull radii; they close cells like standing buildings.</summary>
    [SurvivesWorld]
    public static readonly List<(Vector3 Position, float Hull)> ClientBuildings = [];

    [SurvivesWorld]
    private static NavGrid? grid;

    [SurvivesWorld]
    private static PathFinder? finder;

    [SurvivesWorld]
    private static int loadedVersion = -1;

    [SurvivesWorld]
    private static bool obstaclesChanged = true;

    /// <summary>Not left to the first world: a client uses the grid without one. The order of these listeners doesn't matter.</summary>
    static KelvoNav()
    {
        Trees.Changed += Invalidate;
        BuildingUnit.Destroyed += (_, _) => Invalidate();
    }

    public static bool Ready => Grid is not null;

    /// <summary>Whether a grid is loaded and its file held every cell.</summary>
    public static bool Intact => Grid is { Complete: true };

    private static NavGrid? Grid
    {
        get
        {
            if (loadedVersion != MapData.Version)
                Load();
            if (obstaclesChanged && grid is not null)
                PlaceObstacles(grid);
            return grid;
        }
    }

    /// <summary>Reads the selected map's grid afresh, which drops all blockers.</summary>
    public static void Load()
    {
        loadedVersion = MapData.Version;
        grid = NavGrid.Read(Resources.Bytes(MapData.Res(FileName)));
        finder = grid is null ? null : new PathFinder(grid);
        tempCells.Clear();
        Invalidate();
    }

    /// <summary>Notes that trees or buildings have changed.</summary>
    public static void Invalidate() => obstaclesChanged = true;

    public static bool InGrid(Vector3 world) => Grid is not { } g || g.Cell(world, out _, out _);

    public static bool Walkable(Vector3 world, Team team = Team.None) =>
        Grid is not { } g || (g.Cell(world, out int x, out int y) && g.Open(x, y, team));

    /// <summary>Whether a flying unit may be there; some cells are closed to flying heroes.</summary>
    public static bool FlyOpen(Vector3 world, bool hero) =>
        Grid is not { } g || (g.Cell(world, out int x, out int y) && !(hero && g.HeroBlocked(x, y)));

    /// <summary>Whether a unit may move to a neighbouring position without entering a closed cell or cutting a corner.</summary>
    public static bool StepOpen(Vector3 from, Vector3 to, Team team = Team.None) => Grid is not { } g || g.StepOpen(from, to, team);

    /// <summary>Whether the straight line crosses only open cells. Its first cell may be closed, so that a unit can leave one.</summary>
    public static bool LineClear(Vector3 a, Vector3 b, Team team = Team.None) => Grid is not { } g || g.LineClear(a, b, team);

    /// <summary>
    /// Replaces the list's content by the waypoints after <paramref name="a"/>, or the first few; it stays empty when there is no way.
    /// </summary>
    public static void Path(Vector3 a, Vector3 b, Team team, List<Vector3> waypoints, int atMost = int.MaxValue)
    {
        waypoints.Clear();
        if (LineClear(a, b, team) || !InGrid(a) || !InGrid(b))
            waypoints.Add(b);
        else
            finder!.Find(a, b, team, waypoints, atMost);
    }

    /// <summary>How near to <paramref name="b"/> one gets from <paramref name="a"/> when no path leads there.</summary>
    public static Vector3 NearestReachable(Vector3 a, Vector3 b, Team team) =>
        Grid is { } g && InGrid(a) && InGrid(b) && finder!.NearestReachable(a, b, team) is >= 0 and var cell ? g.Center(cell, a.Y) : a;

    /// <summary>
    /// The position itself when it is open for the team, else the centre of an open cell near it: on the side of whoever walks there.
    /// </summary>
    public static Vector3 NearestWalkable(Vector3 world, Team team = Team.None, Vector3? walker = null)
    {
        if (Grid is not { } g || Walkable(world, team))
            return world;

        g.Cell(world, out int x, out int y);
        x = Math.Clamp(x, 0, g.Width - 1);
        y = Math.Clamp(y, 0, g.Height - 1);
        int cell = g.Nearest(x, y, team, walker ?? world);
        if (cell < 0)
            cell = g.NearestFar(x, y, team);
        return cell < 0 ? world : g.Center(cell, world.Y);
    }
}
