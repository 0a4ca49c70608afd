/*
 * Packs each outline into a cell of whole pixels, then fills the cells with distances to the
 * outline. The constructor does it all in order: Pack fixes the places, their lowest end fixes the
 * height of the picture, and Draw fills the cells in parallel. That works without locks because no
 * two cells share a pixel. Cells keep the order of the glyphs passed in, whatever order they were
 * packed in.
 */
using Kelvo.Engine;

namespace Kelvo.Content;

/// <summary>Packs outlines, given in fractions of the font size with y up, into one picture of signed distances.</summary>
internal sealed class GlyphAtlas
{
    public const int Width = 1024;
    /// <summary>
    /// The full span from darkest to brightest, in font sizes: 2 × 7 / 56 = 0.25.
    /// </summary>
    public const float DistanceRange = 2f * Spread / PixelsPerEm;

    private const int PixelsPerEm = 56;
    private const int Spread = 7;

    public GlyphAtlas(IReadOnlyList<(Outline Outline, float Advance)> glyphs)
    {
        var cells = Pack([.. glyphs.Select(glyph => glyph.Outline)]);
        var size = new Vector2(Width, cells.Max(cell => cell.Place.YMax));
        Pixels = new byte[Width * (int)size.Y];
        Parallel.For(0, cells.Length, i => Draw(glyphs[i].Outline, cells[i]));
        Glyphs = [.. cells.Select((cell, i) => new Glyph(
            glyphs[i].Advance,
            cell.Origin / PixelsPerEm,
            (cell.Origin + cell.Place.Size) / PixelsPerEm,
            cell.Place.Min / size,
            cell.Place.Max / size))];
    }

    public byte[] Pixels { get; }

    public Glyph[] Glyphs { get; }

    /// <summary>Shelves of glyphs, the tallest first.</summary>
    private static Cell[] Pack(Outline[] outlines)
    {
        var cells = new Cell[outlines.Length];
        float x = 0, y = 0, nextShelf = 0;
        foreach (var (index, bounds) in outlines.Select(outline => outline.Bounds).Index().OrderByDescending(entry => entry.Item.Height))
        {
            // A glyph without contours, such as a space, keeps the default cell of size zero, so
            // Draw writes nothing for it but its advance survives.
            if (outlines[index].Contours.Count == 0)
                continue;
            // The margin leaves room for distances outside the outline. Bounds from 0 to 0.5 give
            // an origin of -7 and a width of 28 + 7 + 7 = 42.
            var origin = Vector2.Round(bounds.Min * PixelsPerEm) - new Vector2(Spread);
            var size = Vector2.Round(bounds.Max * PixelsPerEm) + new Vector2(Spread) - origin;
            if (x + size.X > Width)
            {
                x = 0;
                y = nextShelf;
            }
            cells[index] = new Cell(origin, new Rect(new Vector2(x, y), size));
            x += size.X + 1;
            // Rounding can make a later glyph a pixel taller than the first on its shelf, hence
            // the maximum.
            nextShelf = Math.Max(nextShelf, y + size.Y + 1);
        }
        return cells;
    }

    private static float[,] Distances(Outline outline, int width, int height)
    {
        float[,] distances = new float[height, width];
        for (int i = 0; i < width * height; i++)
            distances[i / width, i % width] = Spread;
        foreach (var (from, to) in outline.Edges)
        {
            // An edge can only matter within Spread of itself, so just that box is visited; pixels
            // that no edge reaches keep the cap of 7.
            var low = Vector2.Max(Vector2.Min(from, to) - new Vector2(Spread), Vector2.Zero);
            var high = Vector2.Min(Vector2.Max(from, to) + new Vector2(Spread), new Vector2(width, height));
            for (int y = (int)low.Y; y < high.Y; y++)
            {
                for (int x = (int)low.X; x < high.X; x++)
                    distances[y, x] = Math.Min(distances[y, x], Outline.DistanceToEdge(new Vector2(x + 0.5f, y + 0.5f), from, to));
            }
        }
        return distances;
    }

    private void Draw(Outline glyph, Cell cell)
    {
        var outline = glyph.Transformed(Matrix3x2.CreateScale(PixelsPerEm) * Matrix3x2.CreateTranslation(-cell.Origin));
        int width = (int)cell.Place.Width, height = (int)cell.Place.Height;
        float[,] distances = Distances(outline, width, height);
        for (int y = 0; y < height; y++)
        {
            float[] crossings = outline.Crossings(y + 0.5f);
            int passed = 0;
            for (int x = 0; x < width; x++)
            {
                // The index only moves forward along the row, which relies on the crossings being
                // in ascending order. An odd number passed means inside.
                while (passed < crossings.Length && crossings[passed] < x + 0.5f)
                    passed++;
                float inward = passed % 2 == 1 ? distances[y, x] : -distances[y, x];
                // An edge gives 128, 7 pixels inside 255 and 7 outside 0. Rows rise with the
                // glyph's y, so it stands upside down in memory.
                Pixels[((int)cell.Place.Y + y) * Width + (int)cell.Place.X + x] = (byte)MathF.Round(255 * (0.5f + inward / (2 * Spread)));
            }
        }
    }

    /// <summary>A glyph's place in the atlas, and where that place's lower left lies from the pen; in pixels.</summary>
    private readonly record struct Cell(Vector2 Origin, Rect Place);
}
