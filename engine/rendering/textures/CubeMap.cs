using Silk.NET.OpenGL;

namespace Kelvo.Engine;

/// <summary>Six square faces that a shader samples by direction, in the order +x, −x, +y, −y, +z, −z.</summary>
public sealed class CubeMap(int size, TextureFormat format = TextureFormat.Rgba8, bool mipmaps = false)
    : Texture(size, size, format, mipmaps), IResource<CubeMap>
{
    private const int Faces = 6;

    public static new string[] Extensions { get; } = [".png", ".jpg"];

    private protected override GLEnum Dimension => GLEnum.TextureCubeMap;

    private protected override bool StartsWithTopRow => true;

    private protected override int RowCount => Height * Faces;

    /// <summary>A picture with the faces one below the other, each as seen from inside with its top up.</summary>
    /// <exception cref="InvalidDataException">The picture is not six times as high as it is wide.</exception>
    public static new CubeMap Read(string path, byte[] bytes)
    {
        var file = new PictureFile(bytes, premultiply: false);
        if (file.Height != file.Width * Faces)
            throw new InvalidDataException($"The cube map {path} is not a column of six squares.");

        return new CubeMap(file.Width, mipmaps: true) { Name = path, Source = file };
    }

    private protected override unsafe void Upload(ReadOnlySpan<byte> data, bool whole, int firstRow, int endRow)
    {
        var (storage, channels, type, bytes) = Layout;
        fixed (byte* start = data)
        {
            for (int face = 0; face < Faces; face++)
            {
                byte* side = start is null ? null : start + face * Width * Height * bytes;
                var target = GLEnum.TextureCubeMapPositiveX + face;
                Gpu.Api.TexImage2D(target, 0, (int)storage, (uint)Width, (uint)Height, 0, channels, type, side);
            }
        }
    }
}
