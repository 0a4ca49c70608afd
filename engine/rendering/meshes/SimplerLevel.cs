namespace Kelvo.Engine;

/// <summary>Fewer triangles over the vertices of a mesh, whose surface is off by at most <paramref name="Error"/> metres.</summary>
public sealed record SimplerLevel(float Error, int[] Indices)
{
    public static SimplerLevel Read(BinaryReader reader) => new(reader.ReadSingle(), reader.ReadArray<int>());

    public static void Write(SimplerLevel level, BinaryWriter writer)
    {
        writer.Write(level.Error);
        writer.WriteArray<int>(level.Indices);
    }
}
