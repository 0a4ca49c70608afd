using System.Runtime.InteropServices;
using SkiaSharp;

namespace Kelvo.Engine;

/// <summary>8-bit RGBA pixels in memory, bottom row first, and their way from and to PNG.</summary>
public sealed class Picture(int width, int height) : IResource<Picture>
{
    public static string[] Extensions { get; } = [".png"];

    public int Width { get; } = width;

    public int Height { get; } = height;

    public Color32[] Pixels { get; } = new Color32[width * height];

    public ref Color32 this[int x, int y] => ref Pixels[y * Width + x];

    public static Picture Read(string path, byte[] bytes) => Decode(bytes);

    /// <exception cref="InvalidDataException">The bytes are no whole picture.</exception>
    public static Picture Decode(byte[] png, bool premultiply = false)
    {
        using var data = SKData.CreateCopy(png);
        using var codec = SKCodec.Create(data) ?? throw new InvalidDataException("The bytes are no picture.");
        var picture = new Picture(codec.Info.Width, codec.Info.Height);
        using var bitmap = new SKBitmap(picture.Describe(premultiply ? SKAlphaType.Premul : SKAlphaType.Unpremul));
        if (codec.GetPixels(bitmap.Info, bitmap.GetPixels()) is not SKCodecResult.Success and var result)
            throw new InvalidDataException($"The picture is damaged: {result}.");

        picture.CopyUpsideDown(MemoryMarshal.Cast<byte, Color32>(bitmap.GetPixelSpan()), picture.Pixels);
        return picture;
    }

    public byte[] EncodePng()
    {
        using var bitmap = new SKBitmap(Describe(SKAlphaType.Unpremul));
        CopyUpsideDown(Pixels, MemoryMarshal.Cast<byte, Color32>(bitmap.GetPixelSpan()));
        using var png = bitmap.Encode(SKEncodedImageFormat.Png, 100);
        return png.ToArray();
    }

    public void Save(string path)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        File.WriteAllBytes(path, EncodePng());
    }

    public void MakeOpaque()
    {
        foreach (ref var pixel in Pixels.AsSpan())
            pixel = new Color32(pixel.R, pixel.G, pixel.B, byte.MaxValue);
    }

    private SKImageInfo Describe(SKAlphaType alpha) => new(Width, Height, SKColorType.Rgba8888, alpha);

    private void CopyUpsideDown(ReadOnlySpan<Color32> from, Span<Color32> to)
    {
        for (int y = 0; y < Height; y++)
            from.Slice(y * Width, Width).CopyTo(to[((Height - 1 - y) * Width)..]);
    }
}
