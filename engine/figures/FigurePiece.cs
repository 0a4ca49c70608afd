namespace Kelvo.Engine;

/// <summary>One mesh of a figure in the bind pose, and the box it fills in the rest pose.</summary>
public sealed record FigurePiece(string Name, Mesh Mesh, Bounds RestBounds)
{
    internal static FigurePiece Read(BinaryReader reader)
    {
        string name = reader.ReadString();
        var mesh = Mesh.Final(
            reader.ReadString(), reader.ReadArray<MeshVertex>(), reader.ReadArray<int>(), reader.ReadList(SimplerLevel.Read));
        return new FigurePiece(name, mesh, reader.ReadArray<Bounds>()[0]);
    }

    /// <summary>The mesh's simpler levels are worked out on the way.</summary>
    internal static void Bake(FigurePiece piece, BinaryWriter writer)
    {
        var mesh = piece.Mesh;
        writer.Write(piece.Name);
        writer.Write(mesh.Name);
        writer.WriteArray(mesh.GetVertices<MeshVertex>());
        writer.WriteArray<int>([.. Enumerable.Range(0, mesh.IndexCount).Select(mesh.GetIndex)]);
        writer.WriteList(MeshSimplifier.LevelsOf(mesh), SimplerLevel.Write);
        writer.WriteArray([piece.RestBounds]);
    }
}
