namespace Kelvo.Engine;

/// <summary>The models that all maps are dressed with, and the tiling picture that gives the ground its detail.</summary>
public sealed record BakedProps(BakedModel[] Models, DataPicture Detail) : IResource<BakedProps>
{
    public const string Path = "World/all";

    public static string[] Extensions { get; } = [".props"];

    public static BakedProps Read(string path, byte[] bytes)
    {
        using var reader = new BinaryReader(new MemoryStream(bytes));
        return new BakedProps(reader.ReadList(BakedModel.Read), DataPicture.Read(reader));
    }

    public void Write(BinaryWriter writer)
    {
        writer.WriteList(Models, (model, target) => model.Write(target));
        Detail.Write(writer);
    }
}
