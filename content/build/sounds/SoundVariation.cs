namespace Kelvo.Content;

/// <summary>
/// Another take of a recording, so that a frequent sound does not tire the ear: a different pitch, a different balance of its low,
/// middle and high layers, and its small late parts closer together or further apart. Never a different level.
/// </summary>
public static class SoundVariation
{
    private const float PitchCents = 130f;
    private const float LayerDecibels = 1.6f;
    private const float TailStretch = 0.06f;
    private const float LowCrossover = 300f;
    private const float HighCrossover = 1500f;

    public static float[] Make(float[] recording, int variation)
    {
        var random = new Random(recording.Length * 31 + variation);
        float Spread(float range) => (random.NextSingle() * 2f - 1f) * range;
        float LayerGain() => MathF.Pow(10f, Spread(LayerDecibels) / 20f);

        // Takes alternate between higher and lower, so that none lands on the recording's own pitch.
        float cents = (variation % 2 == 0 ? 1f : -1f) * PitchCents * (0.65f + Spread(0.35f));
        float[] take = Resample(recording, MathF.Pow(2f, cents / 1200f), Spread(TailStretch));
        Rebalance(take, new Vector3(LayerGain(), LayerGain(), LayerGain()));

        float level = MathF.Sqrt(Energy(recording) / Energy(take));
        return Array.ConvertAll(take, sample => sample * level);
    }

    private static float Energy(float[] samples) => samples.Sum(sample => sample * sample);

    private static float[] Resample(float[] source, float speed, float drift)
    {
        List<float> result = [];
        for (double at = 0; at < source.Length - 1; at += speed * (1 + drift * at / source.Length))
            result.Add(Maths.Lerp(source[(int)at], source[(int)at + 1], (float)(at % 1)));
        return [.. result];
    }

    private static void Rebalance(float[] samples, Vector3 gains)
    {
        static float Smoothing(float hertz) => 1f - MathF.Exp(-MathF.Tau * hertz / Mixer.SampleRate);
        float low = 0f;
        float lowAndMiddle = 0f;
        foreach (ref float sample in samples.AsSpan())
        {
            low += (sample - low) * Smoothing(LowCrossover);
            lowAndMiddle += (sample - lowAndMiddle) * Smoothing(HighCrossover);
            sample = Vector3.Dot(new Vector3(low, lowAndMiddle - low, sample - lowAndMiddle), gains);
        }
    }
}
