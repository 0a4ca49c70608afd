namespace Kelvo.Client;

/// <summary>
/// How loud a source of so many decibels is at a distance: falling as 1/r, with a soft knee near by and never quite silent.
/// </summary>
public static class SoundLevel
{
    private const float RefDb = 60;
    private const float RefDist = 36;
    private const float GainMin = 0.01f;
    private const float CompThresh = 0.5f;
    private const float Faintest = 0.001f;
    private const float Nearest = 0.1f;

    /// <summary>Sources louder than this get a softer knee.</summary>
    private const float LoudDb = 90;

    /// <summary>1 for a sound without a place.</summary>
    public static float Gain(Vector3? position, float decibels, Vector3 ear)
    {
        if (position is not { } place)
            return 1;

        float perUnit = decibels == 0 ? 0 : MathF.Pow(10, (RefDb - decibels) / 20) / RefDist;
        float relative = Vector3.Distance(place, ear) * KelvoUnits.FromOstra * perUnit;
        float gain = 1 / MathF.Max(relative, Nearest);
        if (gain > CompThresh)
            return 1 - CompThresh * MathF.Pow(CompThresh / gain, KneePower(decibels));
        if (gain >= GainMin)
            return gain;

        float fading = GainMin * (2 - relative * GainMin);
        return fading > 0 ? fading : Faintest;
    }

    private static float KneePower(float decibels) => 2.5f - 1.7f * MathF.Max(0, MathF.Truncate(decibels) - LoudDb) / 50;
}
