namespace Kelvo.Engine;

/// <summary>The inputs of a vertex shader: <c>aPosition</c>, <c>aNormal</c>, <c>aColor</c> and so on.</summary>
public enum VertexInput
{
    Position,
    Normal,
    Color,
    Uv0,
    Uv1,
    Uv2,
    Surface,
    Skin,
}

/// <summary>One field of a vertex: so many floats, or so many bytes that read as 0 to 1.</summary>
public readonly record struct VertexField(VertexInput Input, int Components, bool Bytes = false)
{
    public int Size => Components * (Bytes ? sizeof(byte) : sizeof(float));
}

/// <summary>The fields of a vertex type in memory order. The position comes first.</summary>
public sealed class VertexLayout(params VertexField[] fields)
{
    public IReadOnlyList<VertexField> Fields { get; } = fields;

    public int Stride { get; } = fields.Sum(field => field.Size);
}

/// <summary>A struct that a <see cref="Mesh"/> can hold.</summary>
public interface IVertex
{
    static abstract VertexLayout Layout { get; }
}
