namespace Kelvo.Engine;

/// <summary>The models that all maps are dressed with, and the tiling picture that gives the ground its detail.</summary>
public sealed record BakedKit(BakedModel[] Models, DataPicture Detail) : IResource<BakedKit>
{
    public const string Path = "World/kit";

    public static string[] Extensions { get; } = [".kit"];

    public static BakedKit Read(string path, byte[] bytes)
    {
        using var reader = new BinaryReader(new MemoryStream(bytes));
        return new BakedKit(reader.ReadList(BakedModel.Read), DataPicture.Read(reader));
    }

    public void Write(BinaryWriter writer)
    {
        writer.WriteList(Models, (model, target) => model.Write(target));
        Detail.Write(writer);
    }
}
