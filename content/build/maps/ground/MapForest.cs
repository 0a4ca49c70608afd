/*
 * Decides on which grid points trees stand and which cells they leave open. The constructor does
 * all the planting: woodIndex says which wood rules each point, IsInRow fills the rows from it,
 * FrayEdges takes some edge trees away, and SealThinGaps adds trees in up to four rounds. The
 * stages share Trees and change it in place, so their order matters: fraying after sealing could
 * open gaps again. MapLayout then reads Trees and IsClear.
 */
namespace Kelvo.Content;

/// <summary>Plants the woods: rows first, then ragged edges, then trees that seal gaps too thin to walk through.</summary>
public sealed class MapForest
{
    private const int SealingRounds = 4;
    /// <summary>
    /// A cell is wide when it lies in at least one square of clear cells with this side; a gap
    /// three cells across holds no such square.
    /// </summary>
    private const int WideSquare = 4;

    /// <summary>The four cells that a tree closes, relative to its point.</summary>
    private static readonly (int I, int J)[] Block = [(-1, -1), (0, -1), (-1, 0), (0, 0)];

    private static readonly (int I, int J)[] CellCorners = [(0, 0), (1, 0), (0, 1), (1, 1)];

    private readonly MapSource source;
    private readonly MapTerrain terrain;
    private readonly Field<bool> open;
    private readonly Field<bool> onBoard;
    private readonly ForestOpenings openings;

    /// <summary>For each point the wood that decides over it, or -1 where no tree may ever stand.</summary>
    private readonly Field<int> woodIndex;

    public MapForest(MapSource source, MapTerrain terrain, Field<bool> open, Field<bool> onBoard)
    {
        this.source = source;
        this.terrain = terrain;
        this.open = open;
        this.onBoard = onBoard;
        openings = new ForestOpenings(source);
        woodIndex = new Field<int>(source.Grid.Points, WoodAt);
        Trees = new Field<bool>(source.Grid.Points, IsInRow);
        FrayEdges();
        for (int round = 0; round < SealingRounds; round++)
        {
            if (!SealThinGaps())
                break;
        }
    }

    public Field<bool> Trees { get; }

    /// <summary>Whether a cell is open and no tree stands on one of its corners.</summary>
    public bool IsClear(int i, int j) => open[i, j] && !Trees[i, j] && !Trees[i + 1, j] && !Trees[i, j + 1] && !Trees[i + 1, j + 1];

    private int WoodAt(int i, int j)
    {
        var point = source.Grid.Point(i, j);
        // One surrounding cell off the board bars the point, but closed ground bars it just when
        // all four cells are closed. A garden wood overrides a bare patch, not the other bars.
        bool barred = !Block.All(cell => onBoard[i + cell.I, j + cell.J])
            || !Block.Any(cell => open[i + cell.I, j + cell.J])
            || terrain.Levels[i, j] == 0
            || Fields.Sides.Any(side => terrain.Levels[i + side.I, j + side.J] == 0)
            || source.Ramps.Any(ramp => ramp.Covers(point))
            || (source.Patches.Any(patch => patch.Bare && patch.Shape.Covers(point))
                && !source.Woods.Any(wood => wood.Garden && wood.Shape.Covers(point)));
        // Later woods win where several overlap, and the result is also -1 where no wood covers
        // the point.
        return barred ? -1 : Array.FindLastIndex(source.Woods, wood => wood.Shape.Covers(point));
    }

    private bool IsInRow(int i, int j)
    {
        if (woodIndex[i, j] < 0)
            return false;
        var (along, across) = source.Woods[woodIndex[i, j]].RowsRunEast ? (i, j) : (j, i);
        // Trees stand two points apart in every second row, and successive planted rows are
        // shifted by one: row 0 takes along 0, 2, 4, row 2 takes 1, 3, 5, and row 4 starts at 0
        // again.
        return across % 2 == 0 && (along - across / 2 % 2) % 2 == 0 && !openings.IsFree(source.Grid.Point(i, j));
    }

    private void FrayEdges()
    {
        foreach (var (i, j) in Trees.Positions())
        {
            // ClearSides sees the trees already removed in this pass, so the order of positions
            // affects the result. A tree with no clear side or with two or more stays. Trees stand
            // just where woodIndex is not -1, so the lookup in Woods is valid once the first test
            // passes.
            if (Trees[i, j] && MapNoise.Hash(i, j, openings.Seed) < source.Woods[woodIndex[i, j]].Ragged && ClearSides(i, j) == 1)
                Trees[i, j] = false;
        }
    }

    private int ClearSides(int i, int j)
    {
        // A tree closes two by two cells; a side is clear when both cells just beyond it are.
        ReadOnlySpan<bool> sides =
        [
            IsClear(i - 2, j - 1) && IsClear(i - 2, j),
            IsClear(i + 1, j - 1) && IsClear(i + 1, j),
            IsClear(i - 1, j - 2) && IsClear(i, j - 2),
            IsClear(i - 1, j + 1) && IsClear(i, j + 1),
        ];
        return sides.Count(true);
    }

    private bool SealThinGaps()
    {
        var clear = new Field<bool>(open.Size, IsClear);
        var squares = new Field<bool>(open.Size, (i, j) => CountInSquare(clear, i, j) == WideSquare * WideSquare);
        // Each entry in squares stands for the square that starts at that cell, so cell (i, j)
        // belongs to those starting from i - 3 to i and from j - 3 to j.
        var wide = new Field<bool>(open.Size, (i, j) => CountInSquare(squares, i - WideSquare + 1, j - WideSquare + 1) > 0);
        bool planted = false;
        foreach (var (i, j) in open.Positions())
        {
            if (!wide[i, j] && IsClear(i, j) && BestSeal(i, j, wide) is { } point)
            {
                Trees[point.I, point.J] = true;
                planted = true;
            }
        }

        return planted;
    }

    private static int CountInSquare(Field<bool> field, int left, int bottom)
    {
        int count = 0;
        for (int k = 0; k < WideSquare * WideSquare; k++)
            count += field[left + k % WideSquare, bottom + k / WideSquare] ? 1 : 0;
        return count;
    }

    /// <summary>The corner of a thin cell where a tree covers most thin ground and least wide ground.</summary>
    private (int I, int J)? BestSeal(int cellI, int cellJ, Field<bool> wide)
    {
        (int I, int J)? best = null;
        int bestScore = 0;
        foreach (var corner in CellCorners)
        {
            int i = cellI + corner.I;
            int j = cellJ + corner.J;
            if (woodIndex[i, j] < 0 || Fields.Sides.Any(side => Trees[i + side.I, j + side.J]))
                continue;
            // Thin cells count 2 and wide ones -1: two of each give 2 and pass, while one thin and
            // two wide give 0 and fail, because the best score starts at 0. On a tie the earlier
            // corner stays.
            int score = Block.Where(cell => IsClear(i + cell.I, j + cell.J)).Sum(cell => wide[i + cell.I, j + cell.J] ? -1 : 2);
            if (score > bestScore && !openings.IsSpared(source.Grid.Point(i, j)))
            {
                best = (i, j);
                bestScore = score;
            }
        }

        return best;
    }
}
