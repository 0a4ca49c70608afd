/*
 * Paints one JSON layer at a time onto an easel that the caller owns. Paint takes the kind and its
 * numbers from the layer's first member and the colours from "colours", then picks a case by the
 * kind and, for most kinds, by how many numbers there are. Flat fills with a downward gradient,
 * while Facets gives each edge a single tone according to its direction. Insets and cuts are in
 * the easel's units, whereas radii, boxes and paths are fractions of its size.
 */
using SkiaSharp;

namespace Kelvo.Content;

/// <summary>Paints the layers of plates, round pieces and bars.</summary>
internal sealed class SpritePainter(Easel easel)
{
    /// <summary>An inset shortens the cut by this much of itself, so that a strip is equally wide all round.</summary>
    private const float CutPerInset = 0.586f;
    private const int CircleCorners = 128;
    private const float FacetFlicker = 0.05f;

    /// <summary>
    /// Up and to the left, as y grows downwards. Its length is about 0.99, so without flicker the
    /// tone index in Facets stays between 0 and 1.
    /// </summary>
    private static readonly Vector2 TowardsLight = new(-0.5f, -0.85f);

    private Vector2 Centre => easel.Size / 2;

    /// <summary>A rectangle with its corners cut at 45 degrees, clockwise from the left end of the top edge.</summary>
    public static Vector2[] Octagon(Vector2 size, float cut, float inset = 0)
    {
        // With cut 10 and inset 5, c is 7.07. A large inset brings it down to 0, which leaves a
        // plain rectangle.
        float left = inset, top = inset, right = size.X - inset, bottom = size.Y - inset, c = Math.Max(0, cut - CutPerInset * inset);
        return
        [
            new(left + c, top), new(right - c, top), new(right, top + c), new(right, bottom - c),
            new(right - c, bottom), new(left + c, bottom), new(left, bottom - c), new(left, top + c),
        ];
    }

    /// <exception cref="FormatException">The layer is of no known kind or has the wrong numbers.</exception>
    public void Paint(Json layer)
    {
        // The kind has to be the first member of the layer; the others are found by name.
        var (kind, value) = layer.Members[0];
        var tones = ColourRamp.Parse(
            string.Join(' ', layer["colours"]?.Items.Select(item => item.Text) ?? throw new FormatException("No colours.")));
        float[] numbers = value.IsArray ? [.. value.Items.Select(item => item.AsFloat())] : [value.AsFloat()];
        float cut = layer.Float("cut");
        switch (kind, numbers)
        {
            case ("face", [var inset]):
                Flat(tones, Octagon(easel.Size, cut, inset));
                break;
            case ("bevel", [var outer, var inner]):
                // The first octagon edge is the top one, which faces -90 degrees, straight up.
                Facets(tones, Octagon(easel.Size, cut, outer), Octagon(easel.Size, cut, inner), -90, 0);
                break;
            case ("caps", [var outer, var inner]):
                Caps(tones, cut, outer, inner, layer.Float("reach"));
                break;
            case ("disc" or "ring", _):
                // All radii form one outline, so they share a single gradient across the largest
                // circle.
                Flat(tones, [.. numbers.Select(radius => Circle(radius, CircleCorners))]);
                break;
            case ("lathe", [var outer, var inner]):
                int facets = layer.Int("facets", 24);
                // The first edge faces half a facet past the top: with 24 facets that is 7.5 - 90
                // = -82.5 degrees.
                Facets(tones, Circle(outer, facets), Circle(inner, facets), 180f / facets - 90, FacetFlicker);
                break;
            // There must be one radius for each colour; any other number ends in the default case.
            case ("radial", _) when numbers.Length == tones.Colours.Length:
                easel.Flood(Easel.Outward(Centre, [.. numbers.Select(radius => radius * easel.Size.X)], tones.Colours));
                break;
            case ("box", [var x, var y, var width, var height]):
                // On a 200 by 100 sprite, 0.25, 0.5, 0.5, 0.1 gives a box at (50, 50), 100 wide
                // and 10 high.
                Flat(tones, [.. Octagon(new Vector2(width, height), 0).Select(corner => (corner + new Vector2(x, y)) * easel.Size)]);
                break;
            case ("path", _):
                Copies(tones, ShapePath.Parse(value.AsString()), layer.Int("copies", 1));
                break;
            default:
                throw new FormatException($"\"{kind}\" with {numbers.Length} numbers is no layer.");
        }
    }

    /// <summary>
    /// Both axes use the width, so the circle stays round on an oblong sprite.
    /// </summary>
    private Vector2[] Circle(float radius, int corners) => Outline.Regular(Centre, corners, _ => radius * easel.Size.X);

    private void Flat(ColourRamp tones, params Vector2[][] contours)
    {
        var outline = new Outline(contours);
        easel.Draw(outline, Easel.Downward(tones, outline.Bounds));
    }

    /// <summary>One trapezoid for each edge, lit by the direction in which it faces.</summary>
    private void Facets(ColourRamp tones, Vector2[] outer, Vector2[] inner, float firstHeading, float flicker)
    {
        // Corner i of one contour is joined to corner i of the other, so both need the same number
        // of corners.
        for (int i = 0; i < outer.Length; i++)
        {
            int next = (i + 1) % outer.Length;
            float light = Vector2.Dot(Maths.Heading(firstHeading + i * 360f / outer.Length), TowardsLight);
            easel.Fill([outer[i], outer[next], inner[next], inner[i]], tones[0.5f + 0.5f * light + (i % 2 == 0 ? flicker : -flicker)]);
        }
    }

    private void Caps(ColourRamp tones, float cut, float outer, float inner, float reach)
    {
        float end = cut + reach;
        easel.Canvas.Save();
        // The two clips take away the middle columns and the middle rows, so only the four corners
        // are painted. On a 100 by 40 sprite with cut 6 and reach 4, each of them is 10 by 10.
        easel.Canvas.ClipRect(new SKRect(end, 0, easel.Size.X - end, easel.Size.Y), SKClipOperation.Difference);
        easel.Canvas.ClipRect(new SKRect(0, end, easel.Size.X, easel.Size.Y - end), SKClipOperation.Difference);
        Facets(tones, Octagon(easel.Size, cut, outer), Octagon(easel.Size, cut, inner), -90, 0);
        easel.Canvas.Restore();
    }

    private void Copies(ColourRamp tones, Outline outline, int copies)
    {
        for (int i = 0; i < copies; i++)
        {
            // Scaling comes before turning; the other way round, the copies on an oblong sprite
            // would be skewed.
            var placed = Matrix3x2.CreateScale(easel.Size) * Matrix3x2.CreateRotation(i * MathF.Tau / copies, Centre);
            easel.Fill(outline.Transformed(placed), tones.Low);
        }
    }
}
