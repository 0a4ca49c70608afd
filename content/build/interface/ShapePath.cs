/*
 * Turns the text of a piece into closed contours. Parse takes the short forms out with a regular
 * expression and lets Expand build their contours, then gives what remains to Skia as SVG path
 * data and flattens its curves into chords. A turned path goes through Parse again with its inner
 * text.
 */
using System.Text.RegularExpressions;
using SkiaSharp;

namespace Kelvo.Content;

/// <summary>Reads the outline of a piece: an SVG path with short forms for circles, polygons, gears and turned paths.</summary>
internal static partial class ShapePath
{
    /// <summary>Coarse on purpose: the chords become visible facets.</summary>
    private const float DegreesPerChord = 26;
    /// <summary>
    /// Gives 22.5 degrees for each chord.
    /// </summary>
    private const int CircleCorners = 16;

    public static Vector2 Centre => new(50);

    /// <exception cref="FormatException">The text is no path.</exception>
    public static Outline Parse(string text) =>
        new([.. ShortForm().Matches(text).SelectMany(Expand), .. Plain(ShortForm().Replace(text, ""))]);

    /// <summary>
    /// None of these letters is an SVG path command, so they cannot be mistaken for one. Arguments
    /// end at the first closing bracket, so a turned path holds plain path data and no further
    /// short form.
    /// </summary>
    [GeneratedRegex(@"([ONG]|R-?[\d.]+)\(([^)]*)\)")]
    private static partial Regex ShortForm();

    private static IReadOnlyList<Vector2[]> Plain(string text)
    {
        // Text made of short forms alone leaves nothing for Skia to parse.
        if (string.IsNullOrWhiteSpace(text))
            return [];
        using var path = SKPath.ParseSvgPathData(text) ?? throw new FormatException($"\"{text}\" is no path.");
        return Outline.Flatten(path, DegreesPerChord).Contours;
    }

    private static IEnumerable<Vector2[]> Expand(Match form)
    {
        string kind = form.Groups[1].Value;
        string arguments = form.Groups[2].Value;
        if (kind[0] == 'R')
            return Parse(arguments).Transformed(Matrix3x2.CreateRotation(float.Parse(kind[1..]) * Maths.Deg2Rad, Centre)).Contours;
        // An inner radius above 0 makes a star: "N(5 40 0 20 50 50)" has ten corners, alternating
        // between 40 and 20. A gear has four corners for each tooth, two out and two in, and is
        // turned by half a corner step: 5.625 degrees for 8 teeth.
        return (kind, Array.ConvertAll(arguments.Split(' '), float.Parse)) switch
        {
            ("O", [var x, var y, var radius]) => [Outline.Regular(new Vector2(x, y), CircleCorners, _ => radius)],
            ("N", [var n, var radius, var turn, <= 0, var x, var y]) => [Outline.Regular(new Vector2(x, y), (int)n, _ => radius, turn)],
            ("N", [var n, var radius, var turn, var inner, var x, var y]) =>
                [Outline.Regular(new Vector2(x, y), 2 * (int)n, i => i % 2 == 0 ? radius : inner, turn)],
            ("G", [var n, var radius, var inner]) => [Outline.Regular(Centre, 4 * (int)n, i => i % 4 < 2 ? radius : inner, 45 / n)],
            _ => throw new FormatException($"\"{form.Value}\" has the wrong number of arguments."),
        };
    }
}
