namespace Kelvo.Sim;

/// <summary>A* over one grid, followed by pulling the path straight. A search allocates and clears nothing.</summary>
internal sealed class PathFinder(NavGrid grid)
{
    private const int MaxExpansions = 40000;
    private const float DiagonalCost = 1.4142f;
    private const float DiagonalExtra = 0.4142f;

    private readonly Node[] nodes = new Node[grid.Width * grid.Height];
    private readonly List<Vector3> cells = [];

    // A priority holds the estimate's bits above the cell index: positive floats order like their bits, and ties go to the lower cell.
    private readonly MinHeap frontier = new();
    private int search;
    private (int Cell, float Remaining) nearest;

    /// <summary>Appends the waypoints from a to b, which both lie in the grid. A closed end is replaced by an open cell near it.</summary>
    public void Find(Vector3 a, Vector3 b, Team team, List<Vector3> waypoints, int atMost)
    {
        grid.Cell(a, out int startX, out int startY);
        grid.Cell(b, out int goalX, out int goalY);
        int start = grid.Nearest(startX, startY, team, a);
        int goal = grid.Nearest(goalX, goalY, team, a);
        if (start < 0 || goal < 0 || !Search(start, goal, team))
            return;

        cells.Clear();
        for (int cell = goal; cell >= 0; cell = nodes[cell].CameFrom)
            cells.Add(grid.Center(cell, a.Y));
        if (goal == grid.Index(goalX, goalY))
            cells[0] = b with { Y = a.Y };
        cells.Reverse();
        PullStraight(a, team, waypoints, atMost);
    }

    /// <summary>The cell nearest to b of those that a search from a gets to; -1 when there is no open ground around a.</summary>
    public int NearestReachable(Vector3 a, Vector3 b, Team team)
    {
        grid.Cell(a, out int startX, out int startY);
        grid.Cell(b, out int goalX, out int goalY);
        int start = grid.Nearest(startX, startY, team, a);
        if (start < 0)
            return -1;

        Search(start, grid.Index(goalX, goalY), team);
        return nearest.Cell;
    }

    private bool Search(int start, int goal, Team team)
    {
        var (goalY, goalX) = Math.DivRem(goal, grid.Width);
        int reasons = NavGrid.ReasonsFor(team);
        search++;
        frontier.Clear();
        nearest = (start, float.PositiveInfinity);
        Reach(start, -1, 0, OctileDistance(Math.Abs(start % grid.Width - goalX), Math.Abs(start / grid.Width - goalY)));
        int expansions = 0;
        while (expansions < MaxExpansions && frontier.TryPop(out long priority))
        {
            int cell = (int)priority;
            if (priority >> 32 != BitConverter.SingleToInt32Bits(nodes[cell].Estimate))
                continue;
            if (cell == goal)
                break;

            Expand(cell, goalX, goalY, reasons);
            expansions++;
        }

        return nodes[goal].Search == search;
    }

    private void Expand(int cell, int goalX, int goalY, int reasons)
    {
        var (y, x) = Math.DivRem(cell, grid.Width);
        float costHere = nodes[cell].Cost;
        bool south = Try(0, -1, 1);
        bool west = Try(-1, 0, 1);
        bool east = Try(1, 0, 1);
        bool north = Try(0, 1, 1);
        if (south && west)
            Try(-1, -1, DiagonalCost);
        if (south && east)
            Try(1, -1, DiagonalCost);
        if (north && west)
            Try(-1, 1, DiagonalCost);
        if (north && east)
            Try(1, 1, DiagonalCost);

        // Steps to a neighbour and tells whether it is open.
        bool Try(int dx, int dy, float stepCost)
        {
            if (!grid.Open(x + dx, y + dy, reasons))
                return false;

            int next = grid.Index(x + dx, y + dy);
            float cost = costHere + stepCost;
            if (nodes[next].Search != search || cost < nodes[next].Cost)
                Reach(next, cell, cost, OctileDistance(Math.Abs(x + dx - goalX), Math.Abs(y + dy - goalY)));
            return true;
        }
    }

    private void Reach(int cell, int from, float cost, float remaining)
    {
        nodes[cell] = new Node(search, from, cost, cost + remaining);
        frontier.Push(((long)BitConverter.SingleToInt32Bits(cost + remaining) << 32) | (uint)cell);
        if (remaining < nearest.Remaining)
            nearest = (cell, remaining);
    }

    private static float OctileDistance(int dx, int dy) => Math.Min(dx, dy) * DiagonalExtra + Math.Max(dx, dy);

    private void PullStraight(Vector3 anchor, Team team, List<Vector3> waypoints, int atMost)
    {
        int next = 0;
        while (next < cells.Count && waypoints.Count < atMost)
        {
            int farthest = cells.Count - 1;
            while (farthest > next && !grid.LineClear(anchor, cells[farthest], team))
                farthest--;
            anchor = cells[farthest];
            waypoints.Add(anchor);
            next = farthest + 1;
        }
    }

    /// <summary>What the search numbered <paramref name="Search"/> knows of a cell; other searches read it as unvisited.</summary>
    private readonly record struct Node(int Search, int CameFrom, float Cost, float Estimate);
}
