namespace Kelvo.Client.Particles;

/// <summary>Fades a function in and out over the time of its system, which may be shifted and stretched at random.</summary>
internal sealed class PEnvelope(Kv kv)
{
    private readonly PRange fadeIn = PRange.Read(kv, "m_flOpStartFadeInTime", "m_flOpEndFadeInTime");
    private readonly PRange fadeOut = PRange.Read(kv, "m_flOpStartFadeOutTime", "m_flOpEndFadeOutTime");
    private readonly PRange offset = PRange.Read(kv, "m_flOpTimeOffsetMin", "m_flOpTimeOffsetMax");
    private readonly PRange scale = PRange.Read(kv, "m_flOpTimeScaleMin", "m_flOpTimeScaleMax", 1, 1);
    private readonly int offsetSeed = kv.Int("m_nOpTimeOffsetSeed");
    private readonly int scaleSeed = kv.Int("m_nOpTimeScaleSeed");
    private readonly float period = kv.Float("m_flOpFadeOscillatePeriod");
    private readonly bool normalizeToStopTime = kv.Bool("m_bNormalizeToStopTime");

    private bool IsFlat => fadeIn == default && fadeOut == default && offset == default && scale == new PRange(1, 1);

    /// <summary>Null for the usual function that is always fully on.</summary>
    public static PEnvelope? Read(Kv kv) => new PEnvelope(kv) is { IsFlat: false } envelope ? envelope : null;

    public float Weight(PSystem s, int salt)
    {
        float time = s.Time + offset.At(PRandom.Hash(s.Seed + offsetSeed, salt ^ 0x2F));
        time *= scale.At(PRandom.Hash(s.Seed + scaleSeed, salt ^ 0x3D));
        if (period > 0)
        {
            time = PMath.Fraction(time / period);
        }
        else if (normalizeToStopTime && s.Def.StopSimulationAfter > 0)
        {
            time /= s.Def.StopSimulationAfter;
        }
        return PMath.FadeInOut(fadeIn.Min, fadeIn.Max, fadeOut.Min, fadeOut.Max, time);
    }
}
