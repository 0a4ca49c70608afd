using SkiaSharp;

namespace Kelvo.Content;

/// <summary>The digits, signs and words that float over units: white with a dark outline, one to a cell.</summary>
internal static class Lettering
{
    /// <summary>The distance from one digit to the next, in sprite radii.</summary>
    public const float DigitAdvance = 1.12f;

    public static readonly string[] Cells = [.. Digits, "−", "!", "", "МИМО", "БЛОК", "ЩИТ"];

    /// <summary>
    /// What each sequence shows. A message spells the three coordinates of a control point with ten sequences each:
    /// a sign in front, the number, a sign behind. The words follow.
    /// </summary>
    public static readonly string[] Sequences =
    [
        "", "−", "", "", "", "", "", "", "", "", .. Digits, "", "", "", "", "!", "", "", "", "", "", .. Cells[^3..],
    ];

    private const int Size = EffectTextures.CellSize;
    private const int Weight = 700;
    private const float OutlineShare = 0.17f;

    private static IEnumerable<string> Digits => Enumerable.Range(0, 10).Select(digit => digit.ToString());

    public static byte[] DrawPng()
    {
        using var bitmap = new SKBitmap(EffectTextures.Columns * Size, EffectTextures.RowsFor(Cells.Length) * Size);
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear(SKColors.Transparent);
        var typeface = FontStep.Typefaces()[Weight];
        foreach (var (cell, text) in Cells.Index())
        {
            var (row, column) = Math.DivRem(cell, EffectTextures.Columns);
            Draw(canvas, typeface, text, new SKPoint((column + 0.5f) * Size, (row + 0.5f) * Size));
        }

        using var png = bitmap.Encode(SKEncodedImageFormat.Png, 100);
        return png.ToArray();
    }

    private static void Draw(SKCanvas canvas, SKTypeface typeface, string text, SKPoint center)
    {
        using var font = new SKFont(typeface, 0.85f * Size);
        font.Size *= Math.Min(1, 0.86f * Size / Math.Max(font.MeasureText(text), 1));
        using var outline = new SKPaint
        {
            Color = new SKColor(28, 22, 34),
            IsAntialias = true,
            IsStroke = true,
            StrokeWidth = OutlineShare * font.Size,
            StrokeJoin = SKStrokeJoin.Round,
        };
        using var fill = new SKPaint { Color = SKColors.White, IsAntialias = true };
        center.Y += font.Metrics.CapHeight / 2;
        canvas.DrawText(text, center, SKTextAlign.Center, font, outline);
        canvas.DrawText(text, center, SKTextAlign.Center, font, fill);
    }
}
