using Kelvo.Engine;

namespace Kelvo.Content;

/// <summary>A glow along the edge of the screen. Unlike the cut-outs it is smooth, so that it bears being stretched to any size.</summary>
internal static class ScreenBorder
{
    private const int Size = 256;

    // Shares of the screen's half width and half height: about the same number of pixels on a wide screen.
    private static readonly Vector2 Depth = new(0.05f, 0.085f);

    public static Picture Draw()
    {
        var picture = new Picture(Size, Size);
        for (int i = 0; i < Size * Size; i++)
        {
            var (row, column) = Math.DivRem(i, Size);
            var fromMiddle = Vector2.Abs(new Vector2(column + 0.5f, row + 0.5f) * 2 / Size - Vector2.One);
            var inside = Vector2.Max(Vector2.One - (Vector2.One - fromMiddle) / Depth, Vector2.Zero);
            float cover = Math.Min(inside.LengthSquared(), 1);
            picture[column, row] = new Color32(255, 255, 255, (byte)(255 * cover));
        }
        return picture;
    }
}
