namespace Kelvo.Client.Particles;

/// <summary>The vertex of every particle mesh, in engine space.</summary>
public struct PVertex : IVertex
{
    public Vector3 Pos;
    public Vector4 Color;

    /// <summary>The texture coordinates in the current sheet frame and in the next.</summary>
    public Vector4 Uv0;

    /// <summary>The second layer's coordinates, the blend between the frames, and the overbright factor; for a cable its normal.</summary>
    public Vector4 Uv1;

    public static VertexLayout Layout { get; } = new(
        new VertexField(VertexInput.Position, 3),
        new VertexField(VertexInput.Color, 4),
        new VertexField(VertexInput.Uv0, 4),
        new VertexField(VertexInput.Uv1, 4));

    public void Set(Vector3 position, Vector4 color, Vector4 uv0, Vector4 uv1)
    {
        Pos = position;
        Color = color;
        Uv0 = uv0;
        Uv1 = uv1;
    }
}
