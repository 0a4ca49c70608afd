namespace Kelvo.Client;

/// <summary>A model that maps are dressed with, and its lights.</summary>
public sealed record PropModel(Mesh Mesh, Glow[] Glows);

/// <summary><see cref="BakedProps"/> ready for drawing. It keeps none of the file's arrays, so they go when the GPU has them.</summary>
internal sealed record PropSet(Dictionary<string, PropModel> Models, Texture GroundDetail, Texture GroundNoise) : IResource<PropSet>
{
    public static string[] Extensions => BakedProps.Extensions;

    public static PropSet Read(string path, byte[] bytes)
    {
        var baked = BakedProps.Read(path, bytes);
        return new PropSet(
            baked.Models.ToDictionary(model => model.Name, model => new PropModel(model.ToMesh(), model.Glows)),
            baked.Detail.ToTexture("Ground detail", tiling: true),
            baked.Detail.FirstChannelAsTile("Ground noise"));
    }
}
