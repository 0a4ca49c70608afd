/*
 * Writes one font file for each face in the description whose weight the typeface has, and reports
 * an error for the others. Typefaces digs the weights out of the container, and Bake gathers the
 * characters with their paths and advances. Shape then prepares each path for GlyphAtlas, while
 * KerningPairs measures the same characters. Glyphs, characters and kerning are matched by
 * position alone, so all three must follow the order of one dictionary.
 */
using Kelvo.Engine;
using SkiaSharp;

namespace Kelvo.Content;

/// <summary>
/// Bakes the faces of the interface out of the Inter typeface. Lengths in the description are thousandths of the font size.
/// </summary>
public sealed class FontStep : ContentStep
{
    private const string Description = "fonts/fonts.json";
    private const string Folder = "Fonts/";
    private const float Em = 1000;
    private const float DegreesPerChord = 4;

    /// <summary>The library in which the typeface's files lie one after another; the project copies it beside the content build.</summary>
    private const string Container = "inter.container";

    /// <summary>
    /// The container counts as an input too, since the baked files depend on it as much as on the
    /// description.
    /// </summary>
    public override IEnumerable<string> Inputs => [Description, Path.Combine(AppContext.BaseDirectory, Container)];

    public override void Run(ContentContext context)
    {
        var description = context.ReadJson(Description);
        var typefaces = Typefaces();
        foreach (var (name, face) in description["faces"]!.Members)
        {
            if (typefaces.TryGetValue(face.Int("weight"), out var typeface))
                context.Write($"{Folder}{name}.font", Bake(context, typeface, face, description).ToBytes());
            else
                context.Error(face, $"The typeface has the weights {string.Join(", ", typefaces.Keys.Order())} only.");
        }
    }

    /// <summary>The faces of the typeface, by weight.</summary>
    internal static Dictionary<int, SKTypeface> Typefaces()
    {
        byte[] container = File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, Container));

        // A TrueType file of this typeface begins with its version and, twelve bytes on, the name of its first table.
        const int FirstTable = 12;
        Dictionary<int, SKTypeface> typefaces = [];
        for (int at = 0; at < container.Length - FirstTable; at++)
        {
            // The version bytes alone are mostly zeros and would turn up by chance, so the table
            // name has to match as well.
            if (!container.AsSpan(at).StartsWith("\0\u0001\0\0"u8) || !container.AsSpan(at + FirstTable).StartsWith("GDEF"u8))
                continue;
            // The length of the file is unknown here, so the copy runs to the end of the
            // container; a font finds its tables by offsets from its own start, and what follows
            // does not matter.
            using var data = SKData.CreateCopy(container.AsSpan(at));
            if (SKTypeface.FromData(data) is { } typeface)
                typefaces.TryAdd(typeface.FontWeight, typeface);
        }
        return typefaces;
    }

    private static FontFile Bake(ContentContext context, SKTypeface typeface, Json face, Json description)
    {
        // At a size of 1000 the paths and advances come out directly in thousandths; hinting would
        // bend them to a pixel grid.
        using var font = new SKFont(typeface, Em) { Hinting = SKFontHinting.None, LinearMetrics = true };
        string symbols = description["symbols"]!.AsString();
        if (!font.ContainsGlyphs(symbols))
            context.Error(description["symbols"]!, $"Not in the typeface: {string.Concat(symbols.Where(c => !font.ContainsGlyph(c)))}");

        var ranges = description["ranges"]!.Items.Select(range => range.AsString());
        // A range is a string of its first and last character, both included: "az" gives 26. A
        // character may occur only once over ranges and symbols, because ToDictionary throws on a
        // repeated key.
        var sources = ranges.SelectMany(range => Enumerable.Range(range[0], range[1] - range[0] + 1)).Select(code => (char)code)
            .Concat(symbols)
            .Where(character => font.ContainsGlyph(character))
            .ToDictionary(c => c, c => (Path: font.GetGlyphPath(font.GetGlyph(c)), Advance: font.MeasureText(c.ToString())));
        // Drawn glyphs come after the typeface's own, so they replace those of the same character
        // or add new ones.
        foreach (var (character, drawn) in description["drawn"]!.Members)
            sources[character[0]] = (SKPath.ParseSvgPathData(drawn.Str("path")), drawn.Float("advance"));

        float tracking = face.Float("tracking");
        var atlas = new GlyphAtlas([.. sources.Values.Select(source => (Shape(source.Path, face), (source.Advance + tracking) / Em))]);
        return new FontFile
        {
            Ascent = -font.Metrics.Ascent / Em,
            Descent = font.Metrics.Descent / Em,
            DistanceRange = GlyphAtlas.DistanceRange,
            Bold = face.Str("bold") is { } bold ? Folder + bold : "",
            Small = face.Str("small") is { } small ? Folder + small : "",
            SmallBelow = face.Float("smallBelow"),
            Characters = [.. sources.Keys],
            Glyphs = atlas.Glyphs,
            Kerning = KerningPairs.Measure(typeface, [.. sources.Keys]),
            AtlasWidth = GlyphAtlas.Width,
            Atlas = atlas.Pixels,
        };
    }

    /// <summary>The glyph as this face cuts it, in fractions of the font size with y up, and without overlaps.</summary>
    private static Outline Shape(SKPath? path, Json face)
    {
        if (path is null || path.IsEmpty)
            return new Outline([]);
        // Overlaps must go, because GlyphAtlas tells inside from outside by counting crossings,
        // and an inner edge would open a hole.
        var merged = path.Simplify() ?? path;
        if (face.Float("fatten") is > 0 and var fatten)
        {
            // Half of the stroke falls outside the outline: a value of 20 moves each edge out by
            // 10.
            using var pen = new SKPaint { Style = SKPaintStyle.Stroke, StrokeWidth = fatten, StrokeJoin = SKStrokeJoin.Miter };
            merged = merged.Op(pen.GetFillPath(merged), SKPathOp.Union) ?? merged;
        }
        var outline = Outline.Flatten(merged, DegreesPerChord);
        // Half of the tracking goes before the glyph and half after it, as Bake adds the whole to
        // the advance. Scaling comes last, since Chisel works in thousandths.
        var placed = Matrix3x2.CreateTranslation(face.Float("tracking") / 2, 0) * Matrix3x2.CreateScale(1 / Em, -1 / Em);
        return (face.Bool("chiselled") ? Chisel.Cut(outline) : outline).Transformed(placed);
    }
}
