/*
 * Paints a background as stacked layers of cloth on an easel that must already be scaled so that
 * 100 units are the picture's height. PaintPattern and PaintCard each flood the whole picture
 * first and then lay shapes from back to front. Felt gives a layer its shadow and its lit rim.
 */
namespace Kelvo.Content;

/// <summary>Lays the felt behind an icon, in percent of its height.</summary>
internal sealed class GroundPainter(Easel easel, ColourRamp tones)
{
    private const int RayCount = 10;
    private const float RayDegrees = 17;

    private static readonly Color Slate = Color.Hex(0x1a212b);
    private static readonly Vector2 Centre = ShapePath.Centre;

    private Color First => Color.Lerp(tones.Low, tones.Middle, 0.8f);

    private Color Second => Color.Lerp(tones.Middle, tones.High, 0.6f);

    public void PaintPattern(GroundPattern pattern)
    {
        easel.Flood(Easel.Paint(tones.Low));
        // Each inner array is one layer and is laid as a single outline, so the ten rays share one
        // shadow. Larger shapes come first, or they would hide the smaller ones.
        Vector2[][][] layers = pattern switch
        {
            GroundPattern.Rings => [[Blob(50, 50, 47)], [Blob(50, 50, 36)], [Blob(50, 50, 23)]],
            GroundPattern.Rays => [[Blob(50, 50, 50)], [.. Enumerable.Range(0, RayCount).Select(Ray)]],
            GroundPattern.Slash => [[Band(36)], [Band(15)]],
            GroundPattern.Hill => [[Blob(54, 38, 42)], [Blob(26, 128, 62)]],
            GroundPattern.Wave => [[Strip(22)], [Strip(50)], [Strip(78)]],
            _ => [[Blob(49, 49, 44)], [Blob(46, 45, 30)]],
        };
        for (int i = 0; i < layers.Length; i++)
            Felt(new Outline(layers[i]), i % 2 == 0 ? First : Second);
    }

    /// <summary>The calmer ground of an item, which is wider than high.</summary>
    public void PaintCard(float width)
    {
        var low = Color.Lerp(tones.Low, Slate, 0.25f);
        var middle = Color.Lerp(tones.Middle, Slate, 0.34f);
        var high = Color.Lerp(tones.High, Slate, 0.30f);
        float left = Centre.X - width / 2;
        easel.Flood(Easel.Paint(Color.Lerp(low, middle, 0.55f)));
        // The lighter area has a slanting right side: on a card 200 wide it reaches 144 from the
        // left at the top and 80 at the bottom.
        easel.Fill([new(left, 0), new(left + 0.72f * width, 0), new(left + 0.4f * width, 100), new(left, 100)], middle);
        Felt(new Outline([Outline.Regular(Centre, 8, _ => 45.5f, 22.5f)]), Color.Lerp(middle, high, 0.38f));
    }

    private static Vector2[] Blob(float x, float y, float radius) =>
        Outline.Regular(new Vector2(x, y), 20, i => radius * (1 + 0.03f * MathF.Sin(i * MathF.Tau * 3 / 20 + radius)));

    private static Vector2[] Ray(int index)
    {
        float heading = index * 360f / RayCount;
        // Wedges of 17 degrees start every 36, which leaves gaps of 19.
        return [Centre, Centre + 90 * Maths.Heading(heading), Centre + 90 * Maths.Heading(heading + RayDegrees)];
    }

    private static Vector2[] Band(float halfWidth) =>
        [new(-20 - halfWidth, 120), new(120 - halfWidth, -20), new(120 + halfWidth, -20), new(-20 + halfWidth, 120)];

    private static Vector2[] Strip(float y) =>
        [.. Enumerable.Range(-1, 13).Select(i => new Vector2(i * 10, y + 5 * MathF.Sin(i * 0.9f + y))), new(110, 110), new(-10, 110)];

    private void Felt(Outline layer, Color colour)
    {
        // The order matters: the shadow to the lower right and the rim to the upper left show only
        // where the layer itself, filled last, leaves them uncovered.
        easel.Fill(layer.Transformed(Matrix3x2.CreateTranslation(1.6f, 2.2f)), Color.Black.WithAlpha(0.27f));
        easel.Fill(layer.Transformed(Matrix3x2.CreateTranslation(-0.5f, -0.6f)), Color.Lerp(colour, Color.White, 0.14f));
        easel.Fill(layer, colour);
    }
}
