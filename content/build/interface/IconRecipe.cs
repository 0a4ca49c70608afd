/*
 * Parses the one-line notation of an icon, "ground.pattern | shape colours x y size options |
 * ...", into outlines that are ready to paint. Parse reads the ground from the first part and
 * hands each further part to Place, which looks up the shape and colours in the library and folds
 * the options into a Placement. Placement.Copies then yields one transform for each repetition,
 * and each becomes a PlacedShape of its own. Broken notation and unknown names surface as
 * FormatException.
 */
namespace Kelvo.Content;

/// <summary>The felt layers behind an icon.</summary>
internal enum GroundPattern { Disc, Rings, Rays, Slash, Hill, Wave }

/// <summary>A shape as it lies in an icon, in percent of the icon's height. Its colours are indexed by <see cref="PieceColour"/>.</summary>
internal sealed record PlacedShape(ShapePiece[] Pieces, ColourRamp[] Colours)
{
    /// <summary>
    /// Worked out anew from all contours at each access.
    /// </summary>
    public Rect Bounds => new Outline(Pieces.SelectMany(piece => piece.Outline.Contours)).Bounds;
}

/// <summary>One icon: shapes on a ground, or on nothing.</summary>
internal sealed record IconRecipe(ColourRamp? Ground, GroundPattern Pattern, IReadOnlyList<PlacedShape> Shapes)
{
    /// <exception cref="FormatException">The text breaks the notation or names something unknown.</exception>
    public static IconRecipe Parse(string text, IconLibrary library)
    {
        string[] parts = text.Split('|', StringSplitOptions.TrimEntries);
        string[] ground = parts[0].Split('.');
        var pattern = GroundPattern.Disc;
        if (ground.Length > 1 && !Enum.TryParse(ground[1], ignoreCase: true, out pattern))
            throw new FormatException($"There is no pattern \"{ground[1]}\".");
        // "plain" stands for no ground. The collection expression runs the lazy copies here, so
        // painting finds finished outlines. A trailing "|" leaves an empty part, which Place
        // rejects.
        return new IconRecipe(
            ground[0] == "plain" ? null : library.Ground(ground[0]), pattern, [.. parts.Skip(1).SelectMany(part => Place(part, library))]);
    }

    private static IEnumerable<PlacedShape> Place(string text, IconLibrary library)
    {
        if (text.Split(' ', StringSplitOptions.RemoveEmptyEntries) is not [var shape, var colours, var x, var y, var size, .. var options])
            throw new FormatException($"\"{text}\" is not \"shape colour x y size\".");
        string[] given = colours.Split(',');
        // The order must match PieceColour, whose values index this palette. "red" gives red,
        // gold, wood, bone, ink; "red,blue" replaces gold as well.
        string[] names = [given[0], given.ElementAtOrDefault(1) ?? "gold", given.ElementAtOrDefault(2) ?? "wood", "bone", "ink"];
        var palette = Array.ConvertAll(names, library.Colour);
        var pieces = library.Shape(shape);
        // Size is a percentage, so 50 becomes scale 0.5, and a bevel of 7 shrinks to 3.5 along
        // with the outline.
        var placement = options.Aggregate(new Placement(new Vector2(float.Parse(x), float.Parse(y)), float.Parse(size) / 100), WithOption);
        return placement.Copies().Select(copy => new PlacedShape(
            Array.ConvertAll(pieces, piece =>
                piece with { Outline = piece.Outline.Transformed(copy.Transform), Bevel = piece.Bevel * copy.Scale }),
            palette));
    }

    /// <summary>
    /// "m" and "w" multiply the stretch, so they combine in any order, while a repeated "r", "*" or
    /// "+" replaces the earlier one. "+3,10,0" makes a row of three, 10 units apart, without turn
    /// or growth.
    /// </summary>
    private static Placement WithOption(Placement placement, string option) => option switch
    {
        "m" => placement with { Stretch = -placement.Stretch },
        ['w', .. var factor] => placement with { Stretch = placement.Stretch * float.Parse(factor) },
        ['r', .. var degrees] => placement with { Turn = float.Parse(degrees) },
        ['*', .. var count] => placement with { Around = int.Parse(count) },
        ['+', .. var row] when Array.ConvertAll(row.Split(','), float.Parse) is [var count, var dx, var dy, .. var rest] => placement with
        {
            InRow = (int)count,
            RowStep = new Vector2(dx, dy),
            RowTurn = rest.ElementAtOrDefault(0),
            RowGrowth = rest.Length > 1 ? rest[1] : 1,
        },
        _ => throw new FormatException($"There is no option \"{option}\"."),
    };

    private sealed record Placement(
        Vector2 At, float Scale, float Stretch = 1, float Turn = 0, int Around = 1,
        int InRow = 1, Vector2 RowStep = default, float RowTurn = 0, float RowGrowth = 1)
    {
        public IEnumerable<(Matrix3x2 Transform, float Scale)> Copies()
        {
            // A count of 0 gives no copies, so the divisions below are not reached.
            for (int copy = 0; copy < Around * InRow; copy++)
            {
                // With "*3" and a row of two there are six copies; copy 3 is the second of the row
                // in the second group.
                var (around, step) = Math.DivRem(copy, InRow);
                float scale = Scale * MathF.Pow(RowGrowth, step);
                // The factors apply from left to right. Stretching comes before turning, so it
                // follows the shape's own width, and the last rotation swings the placed copy
                // round the middle of the icon.
                var transform = Matrix3x2.CreateTranslation(-ShapePath.Centre)
                    * Matrix3x2.CreateScale(scale * Stretch, scale)
                    * Matrix3x2.CreateRotation((Turn + RowTurn * step) * Maths.Deg2Rad)
                    * Matrix3x2.CreateTranslation(At + RowStep * step)
                    * Matrix3x2.CreateRotation(around * MathF.Tau / Around, ShapePath.Centre);
                yield return (transform, scale);
            }
        }
    }
}
