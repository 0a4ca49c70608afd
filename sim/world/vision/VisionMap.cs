using System.Runtime.Intrinsics;

namespace Kelvo.Sim;

/// <summary>
/// Which cells a viewer sees past cliffs, walls and trees, found by casting angular shadows. Server and client each own one.
/// </summary>
public sealed partial class VisionMap
{
    /// <summary>The grid spans this many game units from the origin in each direction.</summary>
    public const float Bound = 9472;

    public const float Cell = 64;

    /// <summary>Cells per side.</summary>
    public const int N = 296;

    public const float DayLength = 300;
    public const float TreeRadius = 90;
    public const float MaxRadius = 20000;

    private const byte LevelMask = 31;
    private const byte Cliff = 32;
    private const byte Wall = 64;
    private const byte Tree = 128;
    private const int FlyingLevel = 31;

    /// <summary>Trees stand on cell corners; this keeps a rounding error from moving one into the cell before.</summary>
    private const float TreeCellSlack = 0.001f;

    /// <summary>When set, replaces the cycle of day and night.</summary>
    public static bool? DayOverride;

    private readonly byte[] flags = [.. LoadMap()];
    private readonly bool[] treeCells = new bool[N * N];
    private readonly List<int> changed = [];
    private readonly FowViewerCache scratchCache = new();

    /// <summary>Per direction bucket, the distance word from which it lies in shade.</summary>
    private ushort[] horizon = new ushort[1024];

    public static bool IsDay(float matchTime) => DayOverride ?? (matchTime < 0 || matchTime % (2 * DayLength) < DayLength);

    /// <summary>The cell under a scene position.</summary>
    public static int Index(Vector3 world) => CellOf(world.X * KelvoUnits.FromOstra, world.Z * KelvoUnits.FromOstra);

    /// <summary>The cell under a point in game units.</summary>
    public static int CellOf(float x, float y) => Math.Clamp(Line(x), 0, N - 1) + N * Math.Clamp(Line(y), 0, N - 1);

    public void BeginTrees() => Array.Clear(treeCells);

    public void AddTree(Vector3 world)
    {
        int x = Line(world.X * KelvoUnits.FromOstra, TreeCellSlack);
        int y = Line(world.Z * KelvoUnits.FromOstra, TreeCellSlack);
        if (Inside(x, y))
            treeCells[x + y * N] = true;
    }

    /// <summary>Replaces the map's trees by those added since <see cref="BeginTrees"/>; true when that changed a cell.</summary>
    public bool EndTrees()
    {
        changed.Clear();
        for (int i = 0; i < flags.Length; i++)
        {
            if (treeCells[i] == ((flags[i] & Tree) != 0))
                continue;

            flags[i] ^= Tree;
            changed.Add(i);
        }

        return changed.Count > 0;
    }

    /// <summary>Takes over the standing trees of the registry; true when that changed a cell.</summary>
    public bool RebuildTrees()
    {
        BeginTrees();
        foreach (var tree in Trees.All)
        {
            if (tree.Alive)
                AddTree(tree.Position);
        }

        return EndTrees();
    }

    /// <summary>Invalidates the cache when the last tree change lies within its reach.</summary>
    public void InvalidateChanged(FowViewerCache cache)
    {
        if (cache.SolvedFor is not { } viewer)
            return;

        foreach (int cell in changed)
        {
            if (Math.Abs(cell % N - viewer.X) <= cache.Reach && Math.Abs(cell / N - viewer.Y) <= cache.Reach)
                cache.Invalidate();
        }
    }

    /// <summary>Lights in <paramref name="grid"/> every cell that the viewer sees. The radius is in game units.</summary>
    public void Cast(CellSet grid, FowViewerCache? cache, Vector3 world, float radius, FowViewerType type)
    {
        radius = MathF.Min(radius, MaxRadius);
        if (!(radius >= 1))
            return;

        int x = Math.Clamp(Line(world.X * KelvoUnits.FromOstra), 1, N - 2);
        int y = Math.Clamp(Line(world.Z * KelvoUnits.FromOstra), 1, N - 2);
        int level = type == FowViewerType.Flying ? FlyingLevel : flags[x + y * N] & LevelMask;
        if (cache is null || cache.SolvedFor != (x, y, level, radius))
            Solve(cache ??= scratchCache, x, y, level, radius);

        grid.Add(cache.Seen);
    }

    private static int Line(float units, float slack = 0) => (int)MathF.Floor((units + Bound) / Cell + slack);

    private static bool Inside(int x, int y) => (uint)x < N && (uint)y < N;

    /// <summary>The part of a row that lies on the grid: its first cell there and in the circle, and its length.</summary>
    private static (int Start, int InCircle, int Length) OnGrid(SightCircle.Row row, int viewerX, int viewerY)
    {
        int y = viewerY + row.Y;
        int left = Math.Min(row.HalfWidth, viewerX);
        int right = Math.Min(row.HalfWidth, N - 1 - viewerX);
        return Inside(viewerX, y) ? (viewerX - left + y * N, row.Middle - left, left + 1 + right) : default;
    }

    private void Solve(FowViewerCache cache, int x, int y, int level, float radius)
    {
        var circle = SightCircle.Of(radius);
        cache.SolvedFor = (x, y, level, radius);
        cache.Reach = circle.Reach;
        cache.Seen.Clear();
        CastShades(circle, x, y, level);
        CollectUnshaded(circle, x, y, cache.Seen);
        AddSurroundings(x, y, cache.Seen);
    }

    private void CastShades(SightCircle circle, int viewerX, int viewerY, int level)
    {
        if (horizon.Length < circle.Buckets)
            horizon = new ushort[BitOperations.RoundUpToPowerOf2((uint)circle.Buckets)];
        var buckets = horizon.AsSpan(0, circle.Buckets);
        buckets.Fill(ushort.MaxValue);
        foreach (var row in circle.Rows)
        {
            var line = OnGrid(row, viewerX, viewerY);
            var cells = flags.AsSpan(line.Start, line.Length);
            var shades = circle.Shades.AsSpan(line.InCircle, line.Length);
            for (int i = 0; i < cells.Length; i++)
            {
                int cell = cells[i];
                if (cell <= LevelMask)
                    continue;

                int cellLevel = cell & LevelMask;
                if ((cell & Tree) != 0 && level <= cellLevel + 1)
                    Darken(buckets, shades[i].Tree);
                else if ((cell & (level < cellLevel ? Cliff : Wall)) != 0)
                    Darken(buckets, shades[i].Solid);
            }
        }
    }

    private static void Darken(Span<ushort> buckets, SightCircle.Shade shade)
    {
        int beforeWrap = Math.Min(shade.Count, buckets.Length - shade.Start);
        Lower(buckets.Slice(shade.Start, beforeWrap), shade.Distance);
        Lower(buckets[..(shade.Count - beforeWrap)], shade.Distance);
    }

    private static void Lower(Span<ushort> words, ushort limit)
    {
        int last = words.Length - Vector128<ushort>.Count;
        for (int i = 0; i < last; i += Vector128<ushort>.Count)
            LowerEight(words[i..], limit);

        if (last >= 0)
        {
            // These eight may overlap those before, which changes nothing.
            LowerEight(words[last..], limit);
        }
        else
        {
            foreach (ref ushort word in words)
                word = Math.Min(word, limit);
        }
    }

    private static void LowerEight(Span<ushort> words, ushort limit) =>
        Vector128.Min(Vector128.Create<ushort>(words), Vector128.Create(limit)).CopyTo(words);

    private void CollectUnshaded(SightCircle circle, int viewerX, int viewerY, List<(int Word, ulong Cells)> seen)
    {
        int start = 0;
        int end = 0;
        foreach (var row in circle.Rows)
        {
            var line = OnGrid(row, viewerX, viewerY);
            var cells = circle.Cells.AsSpan(line.InCircle, line.Length);
            for (int i = 0; i < cells.Length; i++)
            {
                if (cells[i].Distance >= horizon[cells[i].Bucket])
                    continue;

                if (line.Start + i != end)
                {
                    CellSet.AddRun(start, end, seen);
                    start = line.Start + i;
                }

                end = line.Start + i + 1;
            }
        }

        CellSet.AddRun(start, end, seen);
    }

    /// <summary>The five-by-five square around a viewer, without its corners, is seen whatever shades it.</summary>
    private static void AddSurroundings(int x, int y, List<(int Word, ulong Cells)> seen)
    {
        for (int row = Math.Max(0, y - 2); row <= Math.Min(N - 1, y + 2); row++)
        {
            int reach = Math.Abs(row - y) == 2 ? 1 : 2;
            CellSet.AddRun(Math.Max(0, x - reach) + row * N, Math.Min(N, x + reach + 1) + row * N, seen);
        }
    }
}
