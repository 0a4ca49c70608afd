using System.Runtime.InteropServices;

namespace Kelvo.Engine;

/// <summary>A vertex of a baked model. The colour is sRGB; its alpha tells how much of the sky the vertex sees.</summary>
[StructLayout(LayoutKind.Sequential)]
public record struct SceneryVertex(Vector3 Position, Vector3 Normal, Color32 Color, float Emission) : IVertex
{
    public static VertexLayout Layout { get; } = new(
        new VertexField(VertexInput.Position, 3),
        new VertexField(VertexInput.Normal, 3),
        new VertexField(VertexInput.Color, 4, Bytes: true),
        new VertexField(VertexInput.Surface, 1));
}
