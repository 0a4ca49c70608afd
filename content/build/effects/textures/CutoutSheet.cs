using Kelvo.Engine;

namespace Kelvo.Content;

/// <summary>A shape of a few hard grey tones: its tone at a point from -1 to 1 with y up, or null outside it.</summary>
internal delegate float? Cutout(float x, float y);

/// <summary>Samples cut-outs into the cells of a picture: the tone goes into the colour, the coverage into alpha.</summary>
internal static class CutoutSheet
{
    private const int Size = EffectTextures.CellSize;
    private const int SamplesPerSide = 3;

    public static Picture Draw(IReadOnlyList<Cutout> cutouts, int columns)
    {
        int rows = (cutouts.Count + columns - 1) / columns;
        var picture = new Picture(columns * Size, rows * Size);
        Parallel.For(0, cutouts.Count, cell => DrawCell(picture, cutouts[cell], cell % columns * Size, (rows - 1 - cell / columns) * Size));
        return picture;
    }

    private static void DrawCell(Picture picture, Cutout cutout, int left, int bottom)
    {
        var samples = new (float Tone, float Coverage)[Size * Size];
        for (int i = 0; i < samples.Length; i++)
            samples[i] = Sample(cutout, i % Size, i / Size);

        // Filtering mixes the empty texels in, so they take the tone of the shape's edge; black would draw a dark seam.
        float outside = samples.Where(sample => sample.Coverage is > 0 and < 1).Select(sample => sample.Tone).DefaultIfEmpty(1).Average();
        for (int i = 0; i < samples.Length; i++)
        {
            byte grey = (byte)(255 * (samples[i].Coverage > 0 ? samples[i].Tone : outside));
            picture[left + i % Size, bottom + i / Size] = new Color32(grey, grey, grey, (byte)(255 * samples[i].Coverage));
        }
    }

    private static (float Tone, float Coverage) Sample(Cutout cutout, int column, int row)
    {
        static float Coordinate(int texel, int sample) => (texel + (sample + 0.5f) / SamplesPerSide) / Size * 2 - 1;

        float sum = 0;
        int hits = 0;
        for (int i = 0; i < SamplesPerSide * SamplesPerSide; i++)
        {
            if (cutout(Coordinate(column, i % SamplesPerSide), Coordinate(row, i / SamplesPerSide)) is { } tone)
            {
                sum += tone;
                hits++;
            }
        }
        return (sum / Math.Max(hits, 1), (float)hits / (SamplesPerSide * SamplesPerSide));
    }
}
