using SkiaSharp;

namespace Kelvo.Content;

/// <summary>
/// A picture in the making, y down. It is painted several times as large without smoothing and shrunk at the end, so that facets
/// meet without seams.
/// </summary>
internal sealed class Easel : IDisposable
{
    public const int Oversampling = 4;

    private readonly SKBitmap bitmap;

    public Easel(int width, int height)
    {
        Size = new Vector2(width, height);
        bitmap = new SKBitmap(width * Oversampling, height * Oversampling, SKColorType.Rgba8888, SKAlphaType.Premul);
        Canvas = new SKCanvas(bitmap);
        Canvas.Clear();
        Canvas.Scale(Oversampling);
    }

    public Vector2 Size { get; }

    public SKCanvas Canvas { get; }

    public static SKColor ToSkia(Color32 colour) => new(colour.R, colour.G, colour.B, colour.A);

    public static SKPaint Paint(Color colour) => new() { Color = ToSkia(colour) };

    /// <summary>The tones from the top of an area to its bottom.</summary>
    public static SKPaint Downward(ColourRamp tones, Rect area) => new()
    {
        Shader = SKShader.CreateLinearGradient(
            new SKPoint(0, area.Y), new SKPoint(0, area.YMax), [.. tones.Colours.Select(colour => ToSkia(colour))], SKShaderTileMode.Clamp),
    };

    /// <summary>Colours at rising distances from a centre.</summary>
    public static SKPaint Outward(Vector2 centre, float[] radii, IEnumerable<Color> colours) => new()
    {
        Shader = SKShader.CreateRadialGradient(
            new SKPoint(centre.X, centre.Y), radii[^1], [.. colours.Select(colour => ToSkia(colour))],
            [.. radii.Select(radius => radius / radii[^1])], SKShaderTileMode.Clamp),
    };

    /// <summary>Draws an outline and disposes of the paint.</summary>
    public void Draw(Outline outline, SKPaint paint)
    {
        using var path = outline.ToPath();
        using (paint)
            Canvas.DrawPath(path, paint);
    }

    /// <summary>Covers the whole picture and disposes of the paint.</summary>
    public void Flood(SKPaint paint)
    {
        using (paint)
            Canvas.DrawPaint(paint);
    }

    public void Fill(Outline outline, Color colour) => Draw(outline, Paint(colour));

    public void Fill(Vector2[] polygon, Color colour) => Fill(new Outline([polygon]), colour);

    public void Stroke(Outline outline, Color colour, float width) => Draw(outline, new SKPaint
    {
        Color = ToSkia(colour),
        Style = SKPaintStyle.Stroke,
        StrokeWidth = width,
        StrokeJoin = SKStrokeJoin.Round,
    });

    public byte[] ToPng()
    {
        using var small =
            bitmap.Resize(new SKSizeI((int)Size.X, (int)Size.Y), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Nearest));
        using var png = small.Encode(SKEncodedImageFormat.Png, 100);
        return png.ToArray();
    }

    public void Dispose()
    {
        Canvas.Dispose();
        bitmap.Dispose();
    }
}
