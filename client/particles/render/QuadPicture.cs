using System.Runtime.CompilerServices;

namespace Kelvo.Client.Particles;

/// <summary>One corner of a quad: its offset from the centre in radii (right, up) and its texture coordinates.</summary>
internal readonly record struct QuadCorner(Vector2 Offset, Vector4 Uv0, Vector4 Uv1);

/// <summary>The four corners of a particle's picture, from the top left around.</summary>
[InlineArray(4)]
internal struct QuadPicture
{
    private QuadCorner first;
}
