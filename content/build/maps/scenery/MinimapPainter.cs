/*
 * Colours each pixel from distance fields and encodes the result as a PNG. Png maps pixels to map
 * points between the bounds, and ColorAt paints one point in layers that cover each other: the
 * ground, cliff shadow, tree shadow, crowns, and last a darker tone off the board. Inside turns a
 * distance into the weight of a layer, which softens its edge.
 */
namespace Kelvo.Content;

/// <summary>Paints the board from above, with stronger contrasts than the ground has, so that it reads at the size of a minimap.</summary>
public sealed class MinimapPainter(MapLayout layout, Relief relief, GroundMarks marks)
{
    private const int Size = 640;
    private const double CrownRadius = 84;

    private static readonly MapPoint TowardSun = new(-52, -24);
    private static readonly Color ShallowWater = Color.Hex(0x62B7B0);
    private static readonly Color DeepWater = Color.Hex(0x2F8496);

    private static readonly Palette Living = new(
        Color.Hex(0x6F9149), Color.Hex(0x93AD5A), Color.Hex(0xD9C294), Color.Hex(0xCDBE9E), Color.Hex(0x23483A), Color.Hex(0x477349));

    private static readonly Palette Burnt = new(
        Color.Hex(0x685A58), Color.Hex(0x87726A), Color.Hex(0xB8A898), Color.Hex(0x4A424B), Color.Hex(0x2A1D29), Color.Hex(0x5A3338));

    private readonly Ramp[] stairs = [.. layout.Source.Ramps.Where(ramp => !layout.Source.CarriesLane(ramp))];

    public byte[] Png()
    {
        var bounds = layout.Source.Root["board"]["minimap"];
        var min = bounds["min"].Point;
        var span = bounds["max"].Point - bounds["min"].Point;
        // The half samples the middle of a pixel, so the first lies 0.5 / 640 along the span.
        var pixels = new Field<Color32>(Size, (x, y) => ColorAt(min + new MapPoint(span.X * (x + 0.5), span.Y * (y + 0.5)) * (1.0 / Size)));
        var picture = new Picture(Size, Size);
        pixels.Values.CopyTo(picture.Pixels, 0);
        return picture.EncodePng();
    }

    /// <summary>How much of a pixel lies inside an edge at this distance.</summary>
    private static float Inside(double distance) => Maths.InverseLerp(12, -12, (float)distance);

    private static Color Shaded(Color color, float factor) => (color * factor).WithAlpha(1);

    private Color ColorAt(MapPoint point)
    {
        var palette = (point + new MapPoint((MapNoise.Value(point, 280, 1) - 0.5) * 400, 0)).IsLiving ? Living : Burnt;
        var color = Shaded(GroundAt(point, palette), 1 - 0.5f * CliffShadow(point));
        // A point is shaded when a crown covers the place that lies toward the sun from it.
        color = Color.Lerp(color, Shaded(color, 0.72f), Inside(marks.Tree.At(point + TowardSun) - CrownRadius));

        // Brightest about 23 units from the trunk toward the sun, as the lookup is shifted the
        // other way.
        float lit = Maths.InverseLerp(70, 10, marks.Tree.At(point - TowardSun * 0.4));
        color = Color.Lerp(color, Color.Lerp(palette.CrownShade, palette.CrownLight, lit), Inside(marks.Tree.At(point) - CrownRadius));
        var (i, j) = layout.Source.Grid.CellOf(point);
        return Shaded(color, layout.OnBoard[i, j] ? 1 : 0.78f);
    }

    private Color GroundAt(MapPoint point, Palette palette)
    {
        var color =
            Color.Lerp(palette.Low, palette.High, (relief.LevelAt(point) - 1) * 0.75f + (float)MapNoise.Value(point, 420, 2) * 0.35f);
        color = Color.Lerp(color, palette.Road, 0.55f * Inside(marks.Camp.At(point)) + 0.25f * Inside(marks.Trail(point) - 40));
        bool onStairs = relief.Ramps.At(point) < 40 && stairs.Any(ramp => ramp.Area.Covers(point, 40));
        color = Color.Lerp(color, palette.Road, onStairs ? 0.55f * Inside(marks.Road.At(point)) : Sand(point));
        color = Color.Lerp(color, palette.Paving, 0.35f * Inside(marks.Paving.At(point)));
        var water = Color.Lerp(ShallowWater, DeepWater, Maths.InverseLerp(0, -170, (float)relief.AboveWaterline(point)));
        // Water goes over roads and paving, and the circles go over water.
        color = Color.Lerp(color, water, Inside(relief.AboveWaterline(point)));
        foreach (var circle in relief.Circles)
            color = Color.Lerp(color, Color.Hex(0x8C8296), Inside(circle.DistanceWithin(point, Relief.Reach) + 20));
        return color;
    }

    /// <summary>
    /// Off level 1 the negated distance is below 0, which sands the low ground; GroundAt then
    /// paints water over it, and a beach remains.
    /// </summary>
    private float Sand(MapPoint point) => Math.Max(Inside(marks.Road.At(point) - 16), Inside(-relief.Sheet(1).At(point)) * 0.7f);

    /// <summary>
    /// Shades ground below a sheet, either where the sheet lies toward the sun or within about 26
    /// units of its edge. Max needs at least one level, or it throws.
    /// </summary>
    private float CliffShadow(MapPoint point) => relief.Ramps.At(point) < 16
        ? 0
        : Enumerable.Range(1, relief.TopLevel).Select(relief.Sheet).Max(sheet =>
            Inside(-sheet.At(point) - 8) * Inside(Math.Min(sheet.At(point + TowardSun), sheet.At(point) - 26)));

    /// <summary>
    /// The colours are passed by position and share a type, so a swapped pair still compiles.
    /// </summary>
    private sealed record Palette(Color Low, Color High, Color Road, Color Paving, Color CrownShade, Color CrownLight);
}
