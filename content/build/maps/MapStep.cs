/*
 * Turns each JSON map description into the output files of one map. Run reads a file, lets Read
 * fill in missing groups from a model map, and passes the layout to Build, which reports the
 * check's faults and then writes the documents, the baked scenery and the top-down picture. One
 * Relief and one Dresser serve both scenery and picture, so the two are drawn from the same ground
 * and marks.
 */
namespace Kelvo.Content;

/// <summary>Builds every map in the folder "maps" from its primitives, checks it, and writes its files.</summary>
public sealed class MapStep : ContentStep
{
    private const string DefaultMap = "kelvo";

    public override IEnumerable<string> Inputs => ["maps"];

    public override void Run(ContentContext context)
    {
        foreach (string file in context.Files("maps", "*.json"))
        {
            // The try stands inside the loop, so a MapFault ends only the map that raised it and
            // the next one is still built.
            try
            {
                Build(new MapLayout(new MapSource(Read(file, context))), context);
            }
            catch (MapFault fault)
            {
                context.Error(file, fault.Node.Line, fault.Message);
            }
        }
    }

    /// <summary>A map that is "like" another takes from it every group that it does not write itself.</summary>
    private static Json Read(string file, ContentContext context)
    {
        var map = context.ReadJson(file);
        if (map.Str("like") is not { } model)
            return map;

        // The model is read with ReadJson and not with Read, so a "like" in the model itself is
        // not followed. Groups are taken whole: a map that writes its own "runes" gets none of the
        // model's.
        foreach (var (key, group) in context.ReadJson(Path.Combine(Path.GetDirectoryName(file)!, model + ".json")).Members)
        {
            if (!map.Has(key))
                map.Set(key, group);
        }
        return map;
    }

    private static void Build(MapLayout layout, ContentContext context)
    {
        // Reporting a fault does not stop the build, so the files below are still written.
        foreach (var fault in new MapCheck(layout).Run())
            context.Error(fault.Node, fault.Message);

        string folder = layout.Source.Name == DefaultMap ? "GameData/" : $"GameData/Maps/{layout.Source.Name}/";
        foreach (var (file, bytes) in new MapDocuments(layout).All())
            context.Write(folder + file, bytes);

        var relief = layout.Relief;
        var dresser = new Dresser(layout, relief);
        context.Write(folder + "scenery.scenery", BinaryLists.ToBytes(Bake(layout.Source, relief, dresser).Write));
        context.Write(
            (layout.Source.Name == DefaultMap ? "Map/" : folder) + "topdown.png", new MinimapPainter(layout, relief, dresser.Marks).Png());
    }

    private static BakedScenery Bake(MapSource source, Relief relief, Dresser dresser)
    {
        var grid = relief.Grid;
        var mesher = new GroundMesher(source, relief);
        // One number serves as both x and y of the corner, because the grid is square and has a
        // single origin.
        float corner = (float)(grid.Origin * MapPoint.MetresPerUnit);
        float size = (float)(grid.Size * MapPoint.MetresPerUnit);
        return new BakedScenery(
            new Rect(corner, corner, size, size),
            DataPicture.Paint(grid.Cells, (i, j) => dresser.Marks.Surfaces(grid.Centre(i, j))),
            DataPicture.Paint(grid.Cells, (i, j) => dresser.Marks.Surroundings(grid.Centre(i, j))),
            mesher.Chunks(),
            mesher.Outskirts(),
            mesher.Water(),
            [.. dresser.Placed],
            [.. source.Buildings.Select(MapModelNames.Of)]);
    }
}
