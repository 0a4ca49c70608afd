namespace Kelvo.Engine;

/// <summary>
/// What the content build prepares for drawing one map. <paramref name="Area"/> is the ground, in metres, that the two control
/// pictures cover; <paramref name="BuildingModels"/> names the model of each building, in the order of the map's data.
/// </summary>
public sealed record BakedScenery(
    Rect Area, DataPicture Surfaces, DataPicture Surroundings, BakedModel[] Ground, BakedModel[] Outskirts, BakedModel Water,
    PlacedModel[] Placed, string[] BuildingModels)
    : IResource<BakedScenery>
{
    public static string[] Extensions { get; } = [".scenery"];

    public static BakedScenery Read(string path, byte[] bytes)
    {
        using var reader = new BinaryReader(new MemoryStream(bytes));
        return new BakedScenery(
            reader.ReadArray<Rect>()[0],
            DataPicture.Read(reader),
            DataPicture.Read(reader),
            reader.ReadList(BakedModel.Read),
            reader.ReadList(BakedModel.Read),
            BakedModel.Read(reader),
            reader.ReadList(PlacedModel.Read),
            reader.ReadList(source => source.ReadString()));
    }

    public void Write(BinaryWriter writer)
    {
        writer.WriteArray([Area]);
        Surfaces.Write(writer);
        Surroundings.Write(writer);
        writer.WriteList(Ground, (chunk, target) => chunk.Write(target));
        writer.WriteList(Outskirts, (chunk, target) => chunk.Write(target));
        Water.Write(writer);
        writer.WriteList(Placed, (placed, target) => placed.Write(target));
        writer.WriteList(BuildingModels, (model, target) => target.Write(model));
    }
}
