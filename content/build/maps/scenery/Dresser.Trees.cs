/*
 * Plants the trees: one for each tree cell of the layout, then scattered ones on closed crags and
 * in the border round the playable ground. All three go through PlantTree, which picks size, tint
 * and model, puts the tree and records its trunk. The constructor builds Marks from those trunks,
 * so PlantTrees runs first and must not read Marks.
 */
namespace Kelvo.Content;

public sealed partial class Dresser
{
    private const double LargestTreeShift = 26;
    private const double FirGroveSize = 1000;
    /// <summary>
    /// Must stay below Relief.Reach, 400, where the playable distance stops growing, or no border
    /// tree becomes Backdrop.
    /// </summary>
    private const double ShadowsBeyondBoard = 330;
    private const double TreeKeepFromCliff = 50;
    private const double ShareOfOldTrees = 0.5;
    private const float OldTreeSize = 1.5f;

    /// <summary>Trees that throw no shadow darken a wider piece of ground instead.</summary>
    private const double BackdropShade = 75;

    private void PlantTrees()
    {
        foreach (var (i, j) in layout.Trees)
        {
            // Only to the north and east: the client casts its fog through the cell in which a tree is drawn.
            var shift = new MapPoint(Between(0, 1), Between(0, 1)) * LargestTreeShift;
            PlantTree(source.Grid.Point(i, j) + shift, SceneryRole.Tree, layout.Terrain.Heights[i, j]);
        }

        PlantCrags(source.Root["scenery"]["cragTrees"]);
        PlantBorder(source.Root["scenery"]["trees"]);
    }

    private void PlantCrags(MapEntry settings)
    {
        foreach (var crag in Crags)
        {
            // The negative growth shrinks the crag, which keeps trunks back from its edge.
            var top = new GrownShape(crag.Shape, -settings["keepFromEdge"].Number);
            foreach (var place in Scatter.Over(top, settings["spacing"].Number, Seed, jitter: 0.35))
                PlantTree(place, SceneryRole.Solid, relief.HeightAt(place));
        }
    }

    /// <summary>Woods without end round the playable ground: first as dense as a wall, then older, taller and further apart.</summary>
    private void PlantBorder(MapEntry settings)
    {
        double keep = settings["keepFromPlayable"].Number;
        var board = source.Grid;
        var land = board.Grown(GroundMesher.OutskirtsCells);
        // The box is centred on Y 0, so it covers the land only if the grid is centred on zero.
        var everywhere = new BoxShape(new MapPoint(land.Origin, 0), new MapPoint(land.Origin + land.Size, 0), land.Size / 2);
        foreach (var place in Scatter.Over(everywhere, settings["spacing"].Number, Seed, jitter: 1))
        {
            float outside = playable.At(place);
            if (outside < keep || relief.LevelAt(place) == 0 || relief.DistanceToCliff(place) < TreeKeepFromCliff)
                continue;
            var (i, j) = board.CellOf(place);
            // The cast turns a negative index into a huge one, so one comparison tests both ends.
            bool onBoard = (uint)i < board.Cells && (uint)j < board.Cells;
            if (onBoard || Chance(ShareOfOldTrees))
                PlantTree(place, outside < ShadowsBeyondBoard ? SceneryRole.Solid : SceneryRole.Backdrop, relief.HeightAt(place),
                    onBoard ? 1 + 0.3f * (float)MapNoise.Value(place, FirGroveSize / 2, Seed + 3) : OldTreeSize);
        }
    }

    private void PlantTree(MapPoint at, SceneryRole role, double height, float size = 1)
    {
        float width = Between(1.04, 1.26) * (role == SceneryRole.Tree ? 1 : 1.1f) * size;
        float warmth = Between(-0.11, 0.11);
        // Warmth of 0.11 gives red 1.11, green 1.066 and blue 0.945.
        var tint = new Vector4(1 + warmth, 1 + 0.6f * warmth, 1 - 0.5f * warmth, 1);
        Put(TreeModel(at), role, at.ToWorld(height), Between(0, 360), new Vector3(width, width * Between(0.82, 0.98), width), tint);
        trunks.Add(new DiscShape(at, role == SceneryRole.Backdrop ? BackdropShade : 0));
    }

    private string TreeModel(MapPoint at)
    {
        // Noise of 0.75 moves the test 100 units along X, so the line between the two sides
        // wavers.
        var ragged = new MapPoint((MapNoise.Value(at, 280, Seed) - 0.5) * 400, 0);
        if (!(at + ragged).IsLiving)
            return AnyOf("tree_thorn_0", 4);
        // Noise of 0.5 gives a fir share of 0.375.
        double firShare = double.Lerp(0.1, 0.65, MapNoise.Value(at, FirGroveSize, Seed + 1));
        return Chance(firShare) ? AnyOf("tree_fir_0", 3) : AnyOf("tree_oak_0", 4);
    }
}
