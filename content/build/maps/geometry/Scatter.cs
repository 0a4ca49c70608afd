namespace Kelvo.Content;

/// <summary>Spreads places evenly, but not in rows, over an area.</summary>
public static class Scatter
{
    /// <summary>One place for each square of the given spacing, moved by up to <paramref name="jitter"/> of it.</summary>
    public static IEnumerable<MapPoint> Over(MapShape area, double spacing, int seed, double jitter = 0.8)
    {
        for (int j = 0; area.Min.Y + j * spacing < area.Max.Y; j++)
        {
            for (int i = 0; area.Min.X + i * spacing < area.Max.X; i++)
            {
                var shift = new MapPoint(MapNoise.Hash(i, j, seed) - 0.5, MapNoise.Hash(i, j, seed + 1) - 0.5) * jitter;
                var place = area.Min + (new MapPoint(i + 0.25 + j % 2 * 0.5, j + 0.5) + shift) * spacing;
                if (area.Covers(place))
                    yield return place;
            }
        }
    }
}
