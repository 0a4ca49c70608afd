namespace Kelvo.Content;

/// <summary>Builds every map in the folder "maps" from its primitives, checks it, and writes its files.</summary>
public sealed class MapStep : ContentStep
{
    private const string DefaultMap = "kelvo";

    public override IEnumerable<string> Inputs => ["maps", "build/maps"];

    public override void Run(ContentContext context)
    {
        foreach (var file in context.Files("maps", "*.json"))
        {
            try
            {
                Build(new MapLayout(new MapSource(context.ReadJson(file))), context);
            }
            catch (MapFault fault)
            {
                context.Error(file, fault.Node.Line, fault.Message);
            }
        }
    }

    private static void Build(MapLayout layout, ContentContext context)
    {
        foreach (var fault in new MapCheck(layout).Run())
            context.Error(fault.Node, fault.Message);

        var folder = layout.Source.Name == DefaultMap ? "GameData/" : $"GameData/Maps/{layout.Source.Name}/";
        foreach (var (file, bytes) in new MapDocuments(layout).All())
            context.Write(folder + file, bytes);
    }
}
