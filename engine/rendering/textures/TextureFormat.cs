using Silk.NET.OpenGL;

namespace Kelvo.Engine;

public enum TextureFormat
{
    R8,
    Rg8,
    Rgba8,

    /// <summary>Stored like <see cref="Rgba8"/>; shaders read linear values.</summary>
    Srgba8,

    /// <summary>Four unsigned 16-bit channels, read as 0 to 1.</summary>
    Rgba16,
    RFloat,
    RgbaFloat,

    /// <summary>A shadow map: only for render targets, read through <c>sampler2DShadow</c>.</summary>
    Depth16,
}

public enum TextureFilter
{
    Point,
    Bilinear,
}

public enum TextureWrap
{
    Clamp,
    Repeat,
}

/// <summary>What OpenGL calls a <see cref="TextureFormat"/>.</summary>
internal readonly record struct TexelLayout(GLEnum Storage, GLEnum Channels, GLEnum Type, int Bytes)
{
    public static TexelLayout Of(TextureFormat format) => format switch
    {
        TextureFormat.R8 => new(GLEnum.R8, GLEnum.Red, GLEnum.UnsignedByte, 1),
        TextureFormat.Rg8 => new(GLEnum.RG8, GLEnum.RG, GLEnum.UnsignedByte, 2),
        TextureFormat.Rgba8 => new(GLEnum.Rgba8, GLEnum.Rgba, GLEnum.UnsignedByte, 4),
        TextureFormat.Srgba8 => new(GLEnum.Srgb8Alpha8, GLEnum.Rgba, GLEnum.UnsignedByte, 4),
        TextureFormat.Rgba16 => new(GLEnum.Rgba16, GLEnum.Rgba, GLEnum.UnsignedShort, 8),
        TextureFormat.RFloat => new(GLEnum.R32f, GLEnum.Red, GLEnum.Float, 4),
        TextureFormat.RgbaFloat => new(GLEnum.Rgba32f, GLEnum.Rgba, GLEnum.Float, 16),
        _ => new(GLEnum.DepthComponent16, GLEnum.DepthComponent, GLEnum.UnsignedShort, 2),
    };
}
