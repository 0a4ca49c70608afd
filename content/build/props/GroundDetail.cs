/*
 * Computes a square picture pixel by pixel, with four independent measures packed into its
 * channels. Places run from 0 to 1 across the picture, and the noise and the cell patterns wrap at
 * that edge, so copies join without a seam. Stones and Dab both search the nine cells round a
 * place through Neighbours, then judge the distances differently. Seeds differ between the
 * patterns to keep them from lining up.
 */
namespace Kelvo.Content;

/// <summary>
/// The tiling picture behind the ground's detail. Red: noise; green: distance to the joints of paving stones; blue: brush dabs;
/// alpha: a random value for each stone.
/// </summary>
public static class GroundDetail
{
    private const int Size = 512;
    private const int NoiseCells = 6;
    private const int Octaves = 4;
    private const float NoiseContrast = 1.5f;
    private const int StoneCells = 9;
    private const int DabCells = 26;

    public static DataPicture Paint() => DataPicture.Paint(Size, (x, y) =>
    {
        var place = new MapPoint(x, y) * (1.0 / Size);
        var (joint, stone) = Stones(place);
        return new Vector4(Noise(place), joint, Dab(place), stone);
    });

    private static double Tiling(MapPoint place, int cells, int seed) => MapNoise.Value(place, 1.0 / cells, seed, cells);

    private static float Noise(MapPoint place)
    {
        double sum = 0.0;
        double total = 0.0;
        for (int octave = 0; octave < Octaves; octave++)
        {
            double weight = Math.Pow(0.42, octave);
            // The cells double with each octave (6, 12, 24, 48), and whole counts are what keep
            // the noise tiling. The weights are 1, 0.42, 0.176 and 0.074.
            sum += Tiling(place, NoiseCells << octave, 20 + octave) * weight;
            total += weight;
        }

        // Dividing by the total gives a weighted mean, which is then spread about 0.5: a mean of
        // 0.8 becomes 0.95, and 0.9 is clamped to 1.
        return Maths.Clamp01(0.5f + (float)(sum / total - 0.5) * NoiseContrast);
    }

    private static (float Joint, float Stone) Stones(MapPoint place)
    {
        // Bends the joints slightly. The warp tiles as well, so the stones still match at the
        // seam.
        var warp = new MapPoint(Tiling(place, 18, 31) - 0.5, Tiling(place, 18, 32) - 0.5) * 0.2;
        double nearest = double.MaxValue;
        double second = double.MaxValue;
        double stone = 0.0;
        foreach (var (offset, value) in Neighbours(place * StoneCells + warp, StoneCells, 33))
        {
            // Must run before nearest changes, so that the old nearest can become second. With
            // nearest 0.5 and second 0.8, an offset of 0.3 gives second 0.5 and then nearest 0.3.
            second = Math.Min(second, Math.Max(nearest, offset.Length));
            if (offset.Length < nearest)
            {
                nearest = offset.Length;
                stone = value;
            }
        }

        // The difference is 0 on a joint, where two centres are equally far, and reaches full
        // value at 0.625 cells.
        return (Maths.Clamp01((float)(second - nearest) * 1.6f), (float)stone);
    }

    private static float Dab(MapPoint place) => Neighbours(place * DabCells, DabCells, 40).Max(dab =>
    {
        var slant = MapPoint.FromYaw(20 + dab.Value * 30);
        // Measures distance in an ellipse 0.6 long and 0.2 wide along the slant, with its edge at
        // 1. At distance 0.8 and value 0.5 the dab gives 0.5 * 0.7 = 0.35. The strongest dab wins,
        // so overlaps do not add up.
        double distance = new MapPoint(dab.Offset.Dot(slant) / 0.6, dab.Offset.Dot(slant.Left) / 0.2).Length;
        return Maths.InverseLerp(1, 0.6f, (float)distance) * (0.4f + 0.6f * (float)dab.Value);
    });

    /// <summary>The offsets to the jittered centres of the nine cells round a place, each with a random value.</summary>
    private static IEnumerable<(MapPoint Offset, double Value)> Neighbours(MapPoint place, int cells, int seed)
    {
        for (int k = 0; k < 9; k++)
        {
            int i = (int)Math.Floor(place.X) + k % 3 - 1;
            int j = (int)Math.Floor(place.Y) + k / 3 - 1;
            // The hash takes wrapped cells, so cell -1 gets the values of the last cell, while the
            // offset uses the unwrapped i and j and stays a short distance across the seam. Adding
            // cells once is enough while i and j are not below -cells.
            double Hash(int salt) => MapNoise.Hash((i + cells) % cells, (j + cells) % cells, seed + salt);
            yield return (new MapPoint(i + 0.15 + 0.7 * Hash(0), j + 0.15 + 0.7 * Hash(1)) - place, Hash(2));
        }
    }
}
