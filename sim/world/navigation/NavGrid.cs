namespace Kelvo.Sim;

/// <summary>The cells of one map and what closes them. Columns follow x, rows follow z.</summary>
internal sealed class NavGrid
{
    private const uint Magic = 0xFADEBEAD;
    private const int HeaderSize = 32;
    private const int MaxSide = 4096;
    private const byte WalkableBit = 1;
    private const byte HeroBlockedBit = 4;
    private const int NearRadius = 11;

    // Why a cell is closed, as bits of one byte, so that asking costs one read.
    private const byte Obstacle = 1;
    private const byte Blocker = 2;
    private const byte ToRadiant = 4;
    private const byte ToDire = 8;

    public readonly float CellSize;
    public readonly int Width;
    public readonly int Height;

    private readonly int minX;
    private readonly int minY;
    private readonly byte[] terrain;
    private readonly byte[] closed;
    private readonly int[] blockerCounts;
    private int lastBlockedSample;

    private NavGrid(byte[] file, float cellSize, int width, int height)
    {
        CellSize = cellSize;
        Width = width;
        Height = height;
        minX = BitConverter.ToInt32(file, 24);
        minY = BitConverter.ToInt32(file, 28);
        terrain = new byte[width * height];
        closed = new byte[terrain.Length];
        blockerCounts = new int[terrain.Length];
        Array.Copy(file, HeaderSize, terrain, 0, Math.Min(terrain.Length, file.Length - HeaderSize));
        Complete = file.Length - HeaderSize >= terrain.Length;
    }

    /// <summary>False when the file ended early; the cells it lacks are closed.</summary>
    public bool Complete { get; }

    /// <summary>The grid in a file, or null when it holds none.</summary>
    public static NavGrid? Read(byte[]? file)
    {
        if (file is not { Length: >= HeaderSize } || BitConverter.ToUInt32(file) != Magic)
            return null;

        float cellSize = BitConverter.ToSingle(file, 4);
        int width = BitConverter.ToInt32(file, 16);
        int height = BitConverter.ToInt32(file, 20);
        return cellSize > 0 && width is > 0 and <= MaxSide && height is > 0 and <= MaxSide ? new(file, cellSize, width, height) : null;
    }

    public bool Contains(int x, int y) => (uint)x < (uint)Width && (uint)y < (uint)Height;

    public int Index(int x, int y) => x + y * Width;

    /// <summary>Finds the cell of a position; false when it lies outside the grid.</summary>
    public bool Cell(Vector3 world, out int x, out int y)
    {
        x = (int)(MathF.Floor(world.X / KelvoUnits.ToOstra / CellSize) - minX);
        y = (int)(MathF.Floor(world.Z / KelvoUnits.ToOstra / CellSize) - minY);
        return Contains(x, y);
    }

    public Vector3 Center(int index, float height) =>
        new(KelvoUnits.U((index % Width + minX + 0.5f) * CellSize), height, KelvoUnits.U((index / Width + minY + 0.5f) * CellSize));

    /// <summary>The reasons that keep a team out of a cell, for loops over many cells.</summary>
    public static int ReasonsFor(Team team) =>
        Obstacle | Blocker | (team == Team.Radiant ? ToRadiant : 0) | (team == Team.Dire ? ToDire : 0);

    /// <summary>Whether the cell lies in the grid and the team may walk on it.</summary>
    public bool Open(int x, int y, Team team) => Open(x, y, ReasonsFor(team));

    /// <summary>Whether the cell lies in the grid and none of the reasons closes it.</summary>
    public bool Open(int x, int y, int reasons) => Contains(x, y) && (closed[Index(x, y)] & reasons) == 0;

    public bool HeroBlocked(int x, int y) => (terrain[Index(x, y)] & HeroBlockedBit) != 0;

    public bool StepOpen(Vector3 from, Vector3 to, Team team)
    {
        Cell(from, out int fromX, out int fromY);
        Cell(to, out int x, out int y);
        return StepOpen(fromX, fromY, x, y, ReasonsFor(team));
    }

    /// <summary>Samples the line every half cell. This is the hottest loop of a match.</summary>
    public bool LineClear(Vector3 a, Vector3 b, Team team)
    {
        int reasons = ReasonsFor(team);
        int samples = (int)MathF.Ceiling(MathF.Sqrt(KelvoUnits.FlatMetresSquared(a, b)) / KelvoUnits.U(CellSize * 0.5f));

        // Successive lines are much alike, and most are blocked where the one before was. That changes no answer.
        int suspect = Math.Max(0, lastBlockedSample - Vector<float>.Count / 2);
        if (suspect > 0 && suspect < samples && !StretchClear(a, b, samples, suspect, reasons))
            return false;

        for (int first = 0; first < samples; first += Vector<float>.Count - 1)
        {
            if (!StretchClear(a, b, samples, first, reasons))
                return false;
        }

        return true;
    }

    /// <summary>Of the open cells of the smallest square around a cell, the one nearest to a position; -1 when none is near.</summary>
    public int Nearest(int x, int y, Team team, Vector3 to)
    {
        int best = -1;
        float bestSquared = float.PositiveInfinity;
        for (int r = 0; r <= NearRadius && best < 0; r++)
        {
            for (int row = y - r; row <= y + r; row++)
            {
                for (int column = x - r; column <= x + r; column++)
                {
                    if (!Open(column, row, team))
                        continue;

                    float squared = KelvoUnits.FlatMetresSquared(Center(Index(column, row), 0), to);
                    if (best < 0 || squared < bestSquared)
                    {
                        best = Index(column, row);
                        bestSquared = squared;
                    }
                }
            }
        }

        return best;
    }

    /// <summary>The closest open cell beyond the reach of <see cref="Nearest"/>, or -1.</summary>
    public int NearestFar(int x, int y, Team team)
    {
        int best = -1;
        int bestSquared = int.MaxValue;
        for (int ring = NearRadius + 1; ring <= Math.Max(Width, Height) && ring * ring < bestSquared; ring++)
        {
            for (int along = -ring; along <= ring; along++)
            {
                Consider(along, -ring);
                Consider(along, ring);
                Consider(-ring, along);
                Consider(ring, along);
            }
        }

        return best;

        void Consider(int dx, int dy)
        {
            if (dx * dx + dy * dy < bestSquared && Open(x + dx, y + dy, team))
            {
                best = Index(x + dx, y + dy);
                bestSquared = dx * dx + dy * dy;
            }
        }
    }

    /// <summary>Takes away all trees and buildings; the terrain and the blockers stay.</summary>
    public void ClearObstacles()
    {
        for (int i = 0; i < closed.Length; i++)
            closed[i] = (byte)((closed[i] & ~Obstacle) | ((terrain[i] & WalkableBit) == 0 ? Obstacle : 0));
    }

    public void Close(Vector3 world)
    {
        if (Cell(world, out int x, out int y))
            closed[Index(x, y)] |= Obstacle;
    }

    /// <summary>
    /// Closes the cells whose centres lie within <paramref name="radius"/> game units of the centre of a position's cell.
    /// </summary>
    public void CloseDisc(Vector3 world, float radius)
    {
        if (!Cell(world, out int x, out int y))
            return;

        int span = (int)MathF.Ceiling(radius / CellSize);
        for (int dy = -span; dy <= span; dy++)
        {
            for (int dx = -span; dx <= span; dx++)
            {
                if (Contains(x + dx, y + dy) && CellSize * CellSize * (dx * dx + dy * dy) <= radius * radius)
                    closed[Index(x + dx, y + dy)] |= Obstacle;
            }
        }
    }

    /// <summary>
    /// Closes those of the places that one can reach only through each other. Whoever leaps into such a gap in a wood would be caught.
    /// </summary>
    public void CloseHollows(List<Vector3> places)
    {
        using var hollows = RentedList<int>.Rent();
        foreach (var place in places)
        {
            if (Cell(place, out int x, out int y) && (closed[Index(x, y)] & Obstacle) == 0)
            {
                closed[Index(x, y)] |= Obstacle;
                hollows.Add(Index(x, y));
            }
        }

        for (int opened = hollows.Count; opened > 0;)
            opened = hollows.RemoveAll(OpensBesideOpenGround);
    }

    public void CloseFor(Vector3 world, Team team)
    {
        if (Cell(world, out int x, out int y))
            closed[Index(x, y)] = (byte)((closed[Index(x, y)] & (Obstacle | Blocker)) | (team == Team.Radiant ? ToRadiant : ToDire));
    }

    /// <summary>Adds a temporary blocker to the cells (+1) or takes it away (-1); a cell opens when its last one is gone.</summary>
    public void CountBlocker(int[] cells, int change)
    {
        foreach (int i in cells)
        {
            blockerCounts[i] += change;
            closed[i] = (byte)((closed[i] & ~Blocker) | (blockerCounts[i] > 0 ? Blocker : 0));
        }
    }

    private bool OpensBesideOpenGround(int cell)
    {
        var (y, x) = Math.DivRem(cell, Width);
        bool opens = HasGround(x - 1, y) || HasGround(x + 1, y) || HasGround(x, y - 1) || HasGround(x, y + 1);
        if (opens)
            closed[cell] = (byte)(closed[cell] & ~Obstacle);

        return opens;

        bool HasGround(int column, int row) => Contains(column, row) && (closed[Index(column, row)] & Obstacle) == 0;
    }

    /// <summary>Tests the steps between as many samples as one vector holds, from the sample numbered <paramref name="first"/>.</summary>
    private bool StretchClear(Vector3 a, Vector3 b, int samples, int first, int reasons)
    {
        var shares = (Vector<float>.Indices + new Vector<float>(first)) / samples;
        Span<int> xs = stackalloc int[Vector<int>.Count];
        Span<int> ys = stackalloc int[Vector<int>.Count];
        CellsAlong(a.X, b.X, shares, minX).CopyTo(xs);
        CellsAlong(a.Z, b.Z, shares, minY).CopyTo(ys);
        int last = Math.Min(Vector<float>.Count - 1, samples - first);
        var (fromX, fromY) = (xs[0], ys[0]);
        for (int k = 1; k <= last; k++)
        {
            var (x, y) = (xs[k], ys[k]);
            if (!StepOpen(fromX, fromY, x, y, reasons))
            {
                lastBlockedSample = first + k;
                return false;
            }

            (fromX, fromY) = (x, y);
        }

        return true;
    }

    private Vector<int> CellsAlong(float from, float to, Vector<float> shares, int min)
    {
        var positions = new Vector<float>(from) + shares * (to - from);
        return Vector.ConvertToInt32(Vector.Floor(positions / KelvoUnits.ToOstra / CellSize) - new Vector<float>(min));
    }

    private bool StepOpen(int fromX, int fromY, int x, int y, int reasons) => Open(x, y, reasons)
        && (x == fromX || y == fromY || !Open(fromX, fromY, reasons) || (Open(x, fromY, reasons) && Open(fromX, y, reasons)));
}
