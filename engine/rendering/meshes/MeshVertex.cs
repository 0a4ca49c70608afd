namespace Kelvo.Engine;

/// <summary>The vertex of everything solid: figures, buildings, trees.</summary>
public record struct MeshVertex : IVertex
{
    public Vector3 Position;
    public Vector3 Normal;

    /// <summary>Linear.</summary>
    public Color Color;
    public Vector2 Uv;

    /// <summary>Baked ambient light, 1 in the open. This and the next two fields are <c>aSurface</c>.</summary>
    public float Occlusion;
    public float Emissive;
    public float Gloss;

    /// <summary>Bone index. This and the next two fields are <c>aSkin</c>.</summary>
    public float Bone;
    public float SecondBone;
    public float SecondBoneWeight;

    public MeshVertex(Vector3 position, Vector3 normal, Color color)
    {
        Position = position;
        Normal = normal;
        Color = color;
        Occlusion = 1;
    }

    public static VertexLayout Layout { get; } = new(
        new VertexField(VertexInput.Position, 3),
        new VertexField(VertexInput.Normal, 3),
        new VertexField(VertexInput.Color, 4),
        new VertexField(VertexInput.Uv0, 2),
        new VertexField(VertexInput.Surface, 3),
        new VertexField(VertexInput.Skin, 3));
}
