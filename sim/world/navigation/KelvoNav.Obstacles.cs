namespace Kelvo.Sim;

public static partial class KelvoNav
{
    public const string BaseBlockerGroup = "npc_kelvo_base_blocker";

    // A base blocker is a row of sample squares, in game units.
    public const int BlockerCount = 15;
    public const float BlockerSpacing = 25;
    public const float BlockerRadius = 25;

    /// <summary>A building closes every cell on whose centre a hero would touch it, so that no waypoint lies in its hull.</summary>
    private const float BuildingClearance = 40;

    private static readonly Dictionary<int, int[]> tempCells = [];

    [SurvivesWorld]
    private static int lastTempBlocker;

    /// <summary>Closes the gates of the selected map.</summary>
    public static void AddBaseBlockers()
    {
        foreach (var entry in MapData.Objects)
        {
            if (entry.Group == BaseBlockerGroup)
                AddBaseBlocker(entry.Position, entry.Yaw, entry.Team);
        }
    }

    /// <summary>Closes a wall along <paramref name="yaw"/> to the enemies of <paramref name="team"/>.</summary>
    public static void AddBaseBlocker(Vector3 pos, float yaw, Team team)
    {
        if (Grid is not { } g || team is not (Team.Radiant or Team.Dire))
            return;

        var enemy = team.Other();
        var along = Vector3.UnitZ.RotatedY(yaw);
        for (int i = 0; i < BlockerCount; i++)
        {
            var centre = pos + along * KelvoUnits.U(BlockerSpacing * ((BlockerCount - 1) * 0.5f - i));
            for (int dx = -1; dx <= 1; dx++)
            {
                for (int dz = -1; dz <= 1; dz++)
                    g.CloseFor(centre + new Vector3(dx, 0, dz) * KelvoUnits.U(BlockerRadius), enemy);
            }
        }
    }

    /// <summary>
    /// Closes a disc of <paramref name="radius"/> game units until it is removed. Returns its id, or 0 when it closed nothing.
    /// </summary>
    public static int AddTempBlocker(Vector3 pos, float radius)
    {
        if (Grid is not { } g || !g.Cell(pos, out int cx, out int cy))
            return 0;

        float reach = radius + g.CellSize / 2;
        int span = (int)MathF.Ceiling(reach / g.CellSize);
        using var cells = RentedList<int>.Rent();
        for (int y = cy - span; y <= cy + span; y++)
        {
            for (int x = cx - span; x <= cx + span; x++)
            {
                if (g.Contains(x, y) && KelvoUnits.Flat(g.Center(g.Index(x, y), 0), pos) <= reach)
                    cells.Add(g.Index(x, y));
            }
        }

        if (cells.Count == 0)
            return 0;

        tempCells[++lastTempBlocker] = [.. cells];
        g.CountBlocker(tempCells[lastTempBlocker], 1);
        return lastTempBlocker;
    }

    public static void RemoveTempBlocker(int id)
    {
        if (tempCells.Remove(id, out int[]? cells))
            grid?.CountBlocker(cells, -1);
    }

    [ClearAtWorldStart]
    public static void ClearTempBlockers()
    {
        foreach (int[] cells in tempCells.Values)
            grid?.CountBlocker(cells, -1);
        tempCells.Clear();
    }

    private static void PlaceObstacles(NavGrid g)
    {
        obstaclesChanged = false;
        g.ClearObstacles();
        using var gaps = RentedList<Vector3>.Rent();
        float half = KelvoUnits.U(g.CellSize * 0.5f);
        ReadOnlySpan<Vector3> corners = [new(-half, 0, -half), new(half, 0, -half), new(-half, 0, half), new(half, 0, half)];
        foreach (var tree in Trees.All)
        {
            foreach (var corner in corners)
            {
                if (tree.Alive)
                    g.Close(tree.Position + corner);
                else
                    gaps.Add(tree.Position + corner);
            }
        }

        foreach (var building in BuildingUnit.AllBuildings)
        {
            if (building.IsAlive && building.Kind != BuildingKind.Fountain)
                g.CloseDisc(building.Position, building.HullRadius + BuildingClearance);
        }

        foreach (var (position, hull) in ClientBuildings)
            g.CloseDisc(position, hull + BuildingClearance);

        g.CloseHollows(gaps);
    }
}
