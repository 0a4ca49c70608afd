/*
 * Holds an editable picture in memory and converts it from and to encoded files. PictureFile
 * decodes into the pixel array and turns the rows bottom first; Encode turns them back, because
 * Skia keeps the top row first. Alpha stays straight both ways.
 */
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Kelvo.Engine;

/// <summary>8-bit RGBA pixels in memory, bottom row first, and their way from and to files.</summary>
public sealed class Picture(int width, int height) : IResource<Picture>
{
    public static string[] Extensions { get; } = [".png"];

    public int Width { get; } = width;

    public int Height { get; } = height;

    public Color32[] Pixels { get; } = new Color32[width * height];

    /// <summary>
    /// Returns a reference, so callers can write through it. With a width of 4, (1, 2) is index 9,
    /// in the third row from the bottom.
    /// </summary>
    public ref Color32 this[int x, int y] => ref Pixels[y * Width + x];

    public static Picture Read(string path, byte[] bytes) => Decode(bytes);

    /// <exception cref="InvalidDataException">The bytes are no whole picture.</exception>
    public static Picture Decode(byte[] png)
    {
        var file = new PictureFile(png, premultiply: false);
        var picture = new Picture(file.Width, file.Height);
        file.Decode(picture.Pixels);
        return picture;
    }

    public byte[] EncodePng() => Encode(SKEncodedImageFormat.Png);

    /// <summary>As JPEG when the name ends in .jpg, else as PNG.</summary>
    public void Save(string path)
    {
        // The full path gives even a bare file name a directory; one that exists already is left
        // alone.
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        bool photo = Path.GetExtension(path) == ".jpg";
        File.WriteAllBytes(path, Encode(photo ? SKEncodedImageFormat.Jpeg : SKEncodedImageFormat.Png));
    }

    public void MakeOpaque()
    {
        foreach (ref var pixel in Pixels.AsSpan())
            pixel = new Color32(pixel.R, pixel.G, pixel.B, byte.MaxValue);
    }

    private byte[] Encode(SKEncodedImageFormat format)
    {
        const int JpegQuality = 88;
        using var bitmap = new SKBitmap(Width, Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        var topRowFirst = MemoryMarshal.Cast<byte, Color32>(bitmap.GetPixelSpan());
        // In a picture 3 rows high, row 0 goes to row 2 of the bitmap.
        for (int y = 0; y < Height; y++)
            Pixels.AsSpan(y * Width, Width).CopyTo(topRowFirst[((Height - 1 - y) * Width)..]);

        using var file = bitmap.Encode(format, JpegQuality);
        return file.ToArray();
    }
}
