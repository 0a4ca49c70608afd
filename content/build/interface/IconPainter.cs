/*
 * Turns a parsed recipe into PNG bytes on an Easel. Paint first sets up the clip and a coordinate
 * system in which the icon is 100 units high, then paints the ground, if there is one, and then
 * the shapes in recipe order, later ones on top. On a ground, a shape gets its halo and shadow
 * just before its own pieces, so these also fall on the shapes painted earlier.
 */
using SkiaSharp;

namespace Kelvo.Content;

/// <summary>Paints an icon from its recipe. Lengths are percent of the icon's height.</summary>
internal static class IconPainter
{
    private const float CardAspect = 11f / 8;
    private const float CardCut = 0.07f;
    /// <summary>
    /// Half of the stroke lies outside the outline. A glyph that reaches 50 units from the middle
    /// thus ends at 52.5, which GlyphScale brings to 49.35, inside the 50 available.
    /// </summary>
    private const float ContourWidth = 5;
    private const float SeamWidth = 2;

    /// <summary>Glyphs shrink a little, so that their contour stays inside the picture.</summary>
    private const float GlyphScale = 0.94f;

    private static readonly Color GlyphInk = Color.Hex(0x0c0f14);
    private static readonly Vector2 ShadowOffset = new(3.4f, 4.4f);

    /// <summary>A PNG of that height: square, or an item's wider card with cut corners.</summary>
    public static byte[] Paint(IconRecipe icon, int height, bool card)
    {
        using var easel = new Easel(card ? (int)(height * CardAspect) : height, height);
        if (card)
        {
            // The octagon is measured in the easel's own size, so the clip has to be set before
            // the canvas is moved and scaled.
            using var corners = new Outline([SpritePainter.Octagon(easel.Size, CardCut * height)]).ToPath();
            easel.Canvas.ClipPath(corners);
        }
        float pixelsPerUnit = height / 100f * (icon.Ground is null ? GlyphScale : 1);
        // The last call acts on a point first: the shape centre (50, 50) goes to the origin, is
        // scaled, and lands in the middle of the picture.
        easel.Canvas.Translate(easel.Size.X / 2, easel.Size.Y / 2);
        easel.Canvas.Scale(pixelsPerUnit);
        easel.Canvas.Translate(-ShapePath.Centre.X, -ShapePath.Centre.Y);

        if (icon.Ground is not null && card)
            new GroundPainter(easel, icon.Ground).PaintCard(100 * CardAspect);
        else if (icon.Ground is not null)
            new GroundPainter(easel, icon.Ground).PaintPattern(icon.Pattern);

        var ink = icon.Ground is null ? GlyphInk : Color.Lerp(icon.Ground.Low, Color.Black, 0.45f);
        foreach (var shape in icon.Shapes)
        {
            if (icon.Ground is not null)
                PaintHaloAndShadow(easel, shape, ink);
            PaintPieces(easel, shape, ink, pixelsPerUnit * Easel.Oversampling / 2);
        }
        return easel.ToPng();
    }

    private static void PaintHaloAndShadow(Easel easel, PlacedShape shape, Color ink)
    {
        if (shape.Colours[0] is { Glows: true, Middle: var glow })
        {
            float radius = 0.72f * Math.Max(shape.Bounds.Width, shape.Bounds.Height);
            var halo = Easel.Outward(
                shape.Bounds.Center, [0, 0.55f * radius, radius], [glow.WithAlpha(0.34f), glow.WithAlpha(0.1f), glow.WithAlpha(0)]);
            halo.BlendMode = SKBlendMode.Plus;
            easel.Flood(halo);
        }
        using var translucent = Easel.Paint(ink.WithAlpha(0.55f));
        // The pieces are filled opaque into a layer that is blended as a whole, so overlapping
        // pieces do not darken the shadow twice. Restore ends both the layer and the offset.
        easel.Canvas.SaveLayer(translucent);
        easel.Canvas.Translate(ShadowOffset.X, ShadowOffset.Y);
        foreach (var piece in shape.Pieces)
            easel.Fill(piece.Outline, ink);
        easel.Canvas.Restore();
    }

    private static void PaintPieces(Easel easel, PlacedShape shape, Color ink, float reliefPixelsPerUnit)
    {
        // All contours come before any filling, otherwise the contour of one piece would cover its
        // neighbour.
        foreach (var piece in shape.Pieces)
            easel.Stroke(piece.Outline, ink, ContourWidth);
        foreach (var piece in shape.Pieces)
        {
            easel.Stroke(piece.Outline, ink.WithAlpha(0.75f), SeamWidth);
            easel.Draw(piece.Outline, new Carving(piece, shape.Colours[(int)piece.Colour]).Paint(reliefPixelsPerUnit));
        }
    }
}
