namespace Kelvo.Engine;

/// <summary>A light that belongs to a model: it tints the ground within <paramref name="Reach"/> and shows a halo of its own.</summary>
public record struct Glow(Vector3 Position, Vector3 Color, float Strength, float Reach, float HaloRadius);

/// <summary>A mesh made by the content build, with its lights.</summary>
public sealed record BakedModel(string Name, SceneryVertex[] Vertices, int[] Indices, Glow[] Glows)
{
    public SimplerLevel[] Simpler { get; init; } = [];

    public static BakedModel Read(BinaryReader reader) =>
        new(reader.ReadString(), reader.ReadArray<SceneryVertex>(), reader.ReadArray<int>(), reader.ReadArray<Glow>())
        {
            Simpler = reader.ReadList(SimplerLevel.Read),
        };

    public Mesh ToMesh() => Mesh.Final(Name, Vertices, Indices, Simpler);

    public void Write(BinaryWriter writer)
    {
        writer.Write(Name);
        writer.WriteArray<SceneryVertex>(Vertices);
        writer.WriteArray<int>(Indices);
        writer.WriteArray<Glow>(Glows);
        writer.WriteList(Simpler, SimplerLevel.Write);
    }
}
