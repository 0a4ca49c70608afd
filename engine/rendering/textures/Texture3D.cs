using System.Buffers.Binary;
using Silk.NET.OpenGL;

namespace Kelvo.Engine;

/// <summary>A volume of texels, x fastest, then y, then z.</summary>
public sealed class Texture3D(int width, int height, int depth, TextureFormat format = TextureFormat.Rgba8) : Texture(width, height, format)
{
    private const int HeaderBytes = 12;
    private const int MaxSide = 256;

    public int Depth { get; } = depth;

    private protected override GLEnum Dimension => GLEnum.Texture3D;

    private protected override int RowCount => Height * Depth;

    /// <summary>Reads a colour lookup file: three 32-bit sizes, then RGBA texels. What a short file lacks stays zero.</summary>
    /// <exception cref="InvalidDataException">The header is missing or its sizes make no sense.</exception>
    public static Texture3D FromVolumeFile(ReadOnlySpan<byte> file, string name, TextureFormat format = TextureFormat.Rgba8)
    {
        var volume = new Texture3D(Side(file, 0), Side(file, 1), Side(file, 2), format) { Name = name };
        var body = file[HeaderBytes..];
        volume.SetPixels(body[..Math.Min(body.Length, volume.Pixels.Length)]);
        return volume;
    }

    private protected override unsafe void Upload(ReadOnlySpan<byte> data, bool whole, int firstRow, int endRow)
    {
        var (storage, channels, type, _) = Layout;
        fixed (byte* start = data)
        {
            Gpu.Api.TexImage3D(Dimension, 0, (int)storage, (uint)Width, (uint)Height, (uint)Depth, 0, channels, type, start);
        }
    }

    private static int Side(ReadOnlySpan<byte> file, int axis)
    {
        int side = file.Length < HeaderBytes ? 0 : BinaryPrimitives.ReadInt32LittleEndian(file[(axis * sizeof(int))..]);
        return side is > 0 and <= MaxSide ? side : throw new InvalidDataException("A colour volume has no valid size.");
    }
}
