namespace Kelvo.Engine;

/// <summary>A vertex as the interface shaders read it.</summary>
internal struct CanvasVertex : IVertex
{
    /// <summary>In screen pixels.</summary>
    public Vector2 Position;
    public Vector2 Uv;
    public Vector2 MaskUv;

    /// <summary>For glyphs: the distance range and the growth, in pixels.</summary>
    public Vector2 Glyph;
    public Color32 Color;

    /// <summary>0 for no texture, else 1 + the slot of the draw that holds it.</summary>
    public byte Texture;
    public byte IsPremultiplied;
    public byte IsMasked;
    public byte IsHighlighted;

    public static VertexLayout Layout { get; } = new(
        new VertexField(VertexInput.Position, 2),
        new VertexField(VertexInput.Uv0, 2),
        new VertexField(VertexInput.Uv1, 2),
        new VertexField(VertexInput.Uv2, 2),
        new VertexField(VertexInput.Color, 4, Bytes: true),
        new VertexField(VertexInput.Surface, 4, Bytes: true));
}
