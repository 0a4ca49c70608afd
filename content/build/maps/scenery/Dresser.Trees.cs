namespace Kelvo.Content;

public sealed partial class Dresser
{
    private const double LargestTreeShift = 26;
    private const double FirGroveSize = 1000;
    private const double ShadowsBeyondBoard = 330;
    private const double TreeKeepFromCliff = 50;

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
        PlantBorder(source.Root["scenery"]);
    }

    private void PlantCrags(MapEntry settings)
    {
        foreach (var crag in source.Patches.Where(patch => patch.Closed && patch.Shape is not RingShape))
        {
            var top = new GrownShape(crag.Shape, -settings["keepFromEdge"].Number);
            foreach (var place in Scatter.Over(top, settings["spacing"].Number, Seed, jitter: 0.35))
                PlantTree(place, SceneryRole.Solid, relief.HeightAt(place));
        }
    }

    /// <summary>Fills the board between the playable ground and the frame.</summary>
    private void PlantBorder(MapEntry scenery)
    {
        var settings = scenery["trees"];
        double half = settings["frameAt"].Number - 70;
        double keep = settings["keepFromPlayable"].Number;
        var glades = scenery["glades"].Items.Select(glade => new DiscShape(glade.Point, glade[2].Number)).ToArray();
        var board = new BoxShape(new MapPoint(-half, 0), new MapPoint(half, 0), half);
        foreach (var place in Scatter.Over(board, settings["spacing"].Number, Seed, jitter: 0.62))
        {
            float outside = playable.At(place);
            if (outside < keep || relief.LevelAt(place) == 0 || relief.DistanceToCliff(place) < TreeKeepFromCliff)
                continue;
            if (!glades.Any(glade => glade.Covers(place)))
                PlantTree(place, outside < ShadowsBeyondBoard ? SceneryRole.Solid : SceneryRole.Backdrop, relief.HeightAt(place));
        }
    }

    private void PlantTree(MapPoint at, SceneryRole role, double height)
    {
        float width = Between(1.04, 1.26) * (role == SceneryRole.Tree ? 1 : 1.1f);
        float warmth = Between(-0.11, 0.11);
        var tint = new Vector4(1 + warmth, 1 + 0.6f * warmth, 1 - 0.5f * warmth, 1);
        Put(TreeModel(at), role, at.ToWorld(height), Between(0, 360), new Vector3(width, width * Between(0.82, 0.98), width), tint);
        trunks.Add(new DiscShape(at, role == SceneryRole.Backdrop ? BackdropShade : 0));
    }

    private string TreeModel(MapPoint at)
    {
        var ragged = new MapPoint((MapNoise.Value(at, 280, Seed) - 0.5) * 400, 0);
        if (!(at + ragged).IsLiving)
            return AnyOf("tree_thorn_0", 4);
        double firShare = double.Lerp(0.1, 0.65, MapNoise.Value(at, FirGroveSize, Seed + 1));
        return Chance(firShare) ? AnyOf("tree_fir_0", 3) : AnyOf("tree_oak_0", 4);
    }
}
