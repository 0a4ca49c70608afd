/*
 * Computes a bitmap of lit colours over a piece's bounds and wraps it in a shader that lies
 * exactly over the piece. For each pixel, ColourAt asks NearestEdge for a direction and a
 * distance, Slope turns the distance into a steepness, and the resulting surface normal is
 * compared with the light. The edges and their outward normals are worked out once, when the
 * object is made.
 */
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Kelvo.Content;

/// <summary>Lights a piece as if it were carved: every point slopes towards its nearest edge, as steeply as the profile says.</summary>
internal sealed class Carving(ShapePiece piece, ColourRamp tones)
{
    private const float SameDistance = 1e-4f;

    private static readonly Vector3 TowardsLight = new(-0.50f, -0.62f, 0.605f);

    private readonly Edge[] edges = [.. piece.Outline.Edges.Select(edge => Edge.Of(piece.Outline, edge.From, edge.To))];
    private readonly Rect bounds = piece.Outline.Bounds;

    /// <summary>A paint that holds the lit colours for the piece's outline.</summary>
    public SKPaint Paint(float pixelsPerUnit)
    {
        int width = Maths.Ceil(bounds.Width * pixelsPerUnit) + 1, height = Maths.Ceil(bounds.Height * pixelsPerUnit) + 1;
        using var bitmap = new SKBitmap(width, height, SKColorType.Rgba8888, SKAlphaType.Opaque);
        var pixels = MemoryMarshal.Cast<byte, Color32>(bitmap.GetPixelSpan());
        // Pixels are sampled at their centres and in the piece's own units; the matrix below maps
        // them back to the same spots.
        for (int i = 0; i < width * height; i++)
            pixels[i] = ColourAt(bounds.Min + new Vector2(i % width + 0.5f, i / width + 0.5f) / pixelsPerUnit);
        var placed = SKMatrix.CreateScaleTranslation(1 / pixelsPerUnit, 1 / pixelsPerUnit, bounds.X, bounds.Y);
        return new SKPaint { Shader = SKShader.CreateBitmap(bitmap, SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, placed) };
    }

    private Color ColourAt(Vector2 point)
    {
        var (outward, distance) = NearestEdge(point);
        float slope = Slope(distance);
        // The slope is the level part of a unit normal and the root its upright part, so slopes
        // must stay within 1.
        float light = Vector3.Dot(new Vector3(slope * outward, MathF.Sqrt(1 - slope * slope)), TowardsLight);
        // A flat spot has light equal to TowardsLight.Z and so tone 0.57 at the top, falling to
        // 0.41 at the bottom. A ridge of slope 0.62 facing straight up the picture gets about 0.57
        // + 0.85 × 0.254 = 0.79 near the top.
        return tones[0.57f + 0.85f * (light - TowardsLight.Z) - 0.16f * (point.Y - bounds.Y) / bounds.Height];
    }

    private float Slope(float distance) => piece.Profile switch
    {
        PieceProfile.Ridge => 0.62f,
        PieceProfile.Plate => distance < piece.Bevel ? 0.72f : 0,
        PieceProfile.Dome => (distance / (Math.Min(bounds.Width, bounds.Height) / 2)) switch
        {
            < 0.22f => 0.86f,
            < 0.5f => 0.58f,
            < 0.78f => 0.28f,
            _ => 0.06f,
        },
        _ => 0,
    };

    /// <summary>Round an inner corner two edges are equally near; the one whose line is farther wins, which mitres the corner.</summary>
    private (Vector2 Outward, float Distance) NearestEdge(Vector2 point)
    {
        float nearest = float.MaxValue;
        float lineDistance = 0f;
        var outward = Vector2.Zero;
        foreach (var edge in edges)
        {
            // The distance to the endless line is never more than that to the edge itself, so an
            // edge whose line is already too far can be skipped cheaply.
            float toLine = Math.Abs(Vector2.Dot(point - edge.From, edge.Outward));
            if (toLine > nearest + SameDistance)
                continue;
            float distance = Outline.DistanceToEdge(point, edge.From, edge.To);
            if (distance < nearest - SameDistance || (distance < nearest + SameDistance && toLine > lineDistance))
            {
                nearest = distance;
                lineDistance = toLine;
                outward = edge.Outward;
            }
        }
        // The distance returned is the one to the line, so that bevels run on straight past the
        // end of an edge.
        return (outward, lineDistance);
    }

    private readonly record struct Edge(Vector2 From, Vector2 To, Vector2 Outward)
    {
        private const float Probe = 0.05f;

        public static Edge Of(Outline outline, Vector2 from, Vector2 to)
        {
            // The perpendicular may point either way, depending on the direction of the contour. A
            // probe just beside the middle of the edge settles it, for holes as well.
            var normal = new Vector2(to.Y - from.Y, from.X - to.X).Normalized();
            return new Edge(from, to, outline.Contains((from + to) / 2 + normal * Probe) ? -normal : normal);
        }
    }
}
