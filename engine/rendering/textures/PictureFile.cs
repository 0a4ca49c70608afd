using System.Runtime.InteropServices;
using SkiaSharp;

namespace Kelvo.Engine;

/// <summary>A PNG or JPEG as it lies in its file, which is a small part of the room that its pixels take.</summary>
internal sealed class PictureFile
{
    private readonly byte[] bytes;
    private readonly SKImageInfo layout;

    /// <exception cref="InvalidDataException">The bytes do not begin like a picture.</exception>
    public PictureFile(byte[] bytes, bool premultiply)
    {
        this.bytes = bytes;
        using var codec = Open();
        var alpha = premultiply ? SKAlphaType.Premul : SKAlphaType.Unpremul;
        layout = new SKImageInfo(codec.Info.Width, codec.Info.Height, SKColorType.Rgba8888, alpha);
    }

    public int Width => layout.Width;

    public int Height => layout.Height;

    /// <summary>Writes all pixels, bottom row first unless asked otherwise.</summary>
    /// <exception cref="InvalidDataException">The picture is damaged.</exception>
    public unsafe void Decode(Span<Color32> pixels, bool topRowFirst = false)
    {
        using var codec = Open();
        fixed (Color32* start = pixels[..(Width * Height)])
        {
            if (codec.GetPixels(layout, (nint)start) is not SKCodecResult.Success and var result)
                throw new InvalidDataException($"The picture is damaged: {result}.");
        }

        if (topRowFirst)
            return;

        var whole = MemoryMarshal.Cast<Color32, uint>(pixels[..(Width * Height)]);
        whole.Reverse();
        for (int row = 0; row < Height; row++)
            whole.Slice(row * Width, Width).Reverse();
    }

    private SKCodec Open()
    {
        using var data = SKData.CreateCopy(bytes);
        return SKCodec.Create(data) ?? throw new InvalidDataException("The bytes are no picture.");
    }
}
