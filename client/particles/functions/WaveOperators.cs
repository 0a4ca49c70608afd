/*
 * Changes particle attributes over time by sine waves or by noise. Operate works out a value and
 * either adds it as a rate, multiplied by the step length and strength, or sets the attribute from
 * it directly. The operators with a wave for each particle draw rate, frequency and active window
 * again on every call; the draws must repeat for a particle, so no state is kept for them.
 * WavePhase supplies the angle for the waves, from the particle's age or from the system's time.
 */
namespace Kelvo.Client.Particles;

/// <summary>Swings a vector attribute by a wave of each particle's own.</summary>
[PClass("C_OP_OscillateVector")]
internal sealed class OscillateVector : POperator
{
    private PBox rate;
    private PBox frequency;
    private int field;
    private bool asOffset;
    private RandomWindow windows;
    private WavePhase phase;
    private FloatInput rateScale = FloatInput.Zero;

    public override void Operate(PSystem s, float strength)
    {
        // Evaluated for the system, so a source that reads particle attributes yields 0 here
        // before its mapping.
        float scale = rateScale.EvalSystem(s);
        for (int i = 0; i < s.Count; i++)
        {
            ref var p = ref s.P[i];
            // Outside its window a particle is skipped and keeps the value it last had.
            if (!windows.Draw(Random(s, p), Random(s, p, 1)).Contains(windows.AgeOf(p)))
                continue;

            // The salts 2 and 5 lie three apart, which leaves room for a draw on each axis, after
            // 0 and 1 have gone to the window.
            var wave = rate.At(Random3(s, p, 2)) * scale * Vector3.Sin(frequency.At(Random3(s, p, 5)) * phase.Of(p));
            if (asOffset)
            {
                // The wave is laid over the birth value, so it does not build up from step to
                // step, and neither the step length nor strength enters.
                p.SetVecKeepingVelocity(field, s.Init[i].GetVec(field) + wave);
            }
            else
            {
                // Here the wave is a rate of change for each second: a wave of 10 over a step of
                // 0.02 at full strength adds 0.2.
                p.SetVec(field, p.GetVec(field) + wave * (s.Dt * strength));
            }
        }
    }

    protected override void Load(Kv kv)
    {
        rate = PBox.Read(kv, "m_RateMin", "m_RateMax");
        frequency = PBox.Read(kv, "m_FrequencyMin", "m_FrequencyMax", 1, 1);
        field = kv.Int("m_nField");
        asOffset = kv.Bool("m_bOffset");
        windows = RandomWindow.Read(kv);
        phase = WavePhase.Read(kv);
        rateScale = F(kv, "m_flRateScale", 1);
    }
}

/// <summary>Swings a vector attribute by one wave for all particles.</summary>
[PClass("C_OP_OscillateVectorSimple")]
internal sealed class OscillateVectorSimple : POperator
{
    private Vector3 rate;
    private Vector3 frequency;
    private int field;
    private WavePhase phase;
    private bool asOffset;

    public override void Operate(PSystem s, float strength)
    {
        // Takes the system's time, so the particles swing together whatever their age, and the
        // proportional setting has no effect.
        var wave = rate * Vector3.Sin(frequency * phase.At(s.Time));
        for (int i = 0; i < s.Count; i++)
            s.P[i].SetVec(field, asOffset ? s.Init[i].GetVec(field) + wave : s.P[i].GetVec(field) + wave * (s.Dt * strength));
    }

    protected override void Load(Kv kv)
    {
        rate = kv.Vec3("m_Rate");
        frequency = kv.Vec3("m_Frequency", Vector3.One);
        field = kv.Int("m_nField");
        phase = WavePhase.Read(kv);
        asOffset = kv.Bool("m_bOffset");
    }
}

/// <summary>Swings a scalar attribute by a wave of each particle's own.</summary>
[PClass("C_OP_OscillateScalar")]
internal sealed class OscillateScalar : POperator
{
    private int field;
    private PRange rate;
    private PRange frequency;
    private RandomWindow windows;
    private WavePhase phase;

    public override void Operate(PSystem s, float strength)
    {
        foreach (ref var p in s.Live)
        {
            // The window and the wave are drawn with salts 0 to 3; reusing one would tie the two
            // values together.
            if (windows.Draw(Random(s, p), Random(s, p, 1)).Contains(windows.AgeOf(p)))
                p.AddFloat(field, rate.At(Random(s, p, 2)) * strength * s.Dt * MathF.Sin(frequency.At(Random(s, p, 3)) * phase.Of(p)));
        }
    }

    protected override void Load(Kv kv)
    {
        field = kv.Int("m_nField", PAttr.ALPHA);
        // The field must be read first, because the scale depends on it. Scaling here saves doing
        // so for each particle.
        rate = PRange.Read(kv, "m_RateMin", "m_RateMax") * PSet.InputScale(field);
        frequency = PRange.Read(kv, "m_FrequencyMin", "m_FrequencyMax", 1, 1);
        windows = RandomWindow.Read(kv);
        phase = WavePhase.Read(kv);
    }
}

/// <summary>Swings a scalar attribute by one wave for all particles.</summary>
[PClass("C_OP_OscillateScalarSimple")]
internal sealed class OscillateScalarSimple : POperator
{
    private int field;
    private float rate;
    private float frequency;
    private WavePhase phase;

    public override void Operate(PSystem s, float strength)
    {
        // Nothing here depends on the particle, so one change serves them all.
        float change = rate * strength * s.Dt * MathF.Sin(frequency * phase.At(s.Time));
        foreach (ref var p in s.Live)
            p.AddFloat(field, change);
    }

    protected override void Load(Kv kv)
    {
        field = kv.Int("m_nField", PAttr.ALPHA);
        rate = kv.Float("m_Rate") * PSet.InputScale(field);
        frequency = kv.Float("m_Frequency", 1);
        phase = WavePhase.Read(kv);
    }
}

/// <summary>Drives a vector attribute by noise at the particle's position.</summary>
[PClass("C_OP_VectorNoise")]
internal sealed class VectorNoise : POperator
{
    private int field;
    private PBox output;
    private float scale;
    private bool additive;
    private bool asOffset;
    private float timeScale;

    public override void Operate(PSystem s, float strength)
    {
        for (int i = 0; i < s.Count; i++)
        {
            ref var p = ref s.P[i];
            // With asOffset the noise is sampled at the birth position, so that a particle moved
            // by this operator does not change its own sample.
            var noise = PNoise.Noise3Vec((asOffset ? s.Init[i].Pos : p.Pos) * scale + new Vector3(s.Time * timeScale));
            // Noise from -1 to 1 becomes a place from 0 to 1 in the box: noise of 0 gives 0.5, the
            // middle.
            var value = output.At((noise + Vector3.One) / 2);
            if (additive)
            {
                p.SetVec(field, p.GetVec(field) + value * (s.Dt * strength));
            }
            else
            {
                // Without asOffset the attribute moves towards the value by the share strength: 1
                // reaches it in this step, 0 leaves it alone.
                var next = asOffset ? s.Init[i].GetVec(field) + value : PMath.Lerp(p.GetVec(field), value, PMath.Clamp01(strength));
                p.SetVecKeepingVelocity(field, next);
            }
        }
    }

    protected override void Load(Kv kv)
    {
        field = kv.Int("m_nFieldOutput");
        output = PBox.Read(kv, "m_vecOutputMin", "m_vecOutputMax", 0, 1);
        scale = kv.Float("m_fl4NoiseScale", 0.1f);
        additive = kv.Bool("m_bAdditive");
        asOffset = kv.Bool("m_bOffset");
        timeScale = kv.Float("m_flNoiseAnimationTimeScale");
    }
}

/// <summary>Drives a scalar attribute by noise at the particle's position.</summary>
[PClass("C_OP_Noise")]
internal sealed class NoiseOp : POperator
{
    private int field;
    private PRange output;
    private float scale;
    private bool additive;
    private float timeScale;

    public override void Operate(PSystem s, float strength)
    {
        foreach (ref var p in s.Live)
        {
            float value = output.At((PNoise.Noise3(p.Pos * scale + new Vector3(s.Time * timeScale)) + 1) / 2);
            // Adding a share of the difference is a blend: from 4 towards 10 at strength 0.25 it
            // adds 1.5.
            p.AddFloat(field, additive ? value * s.Dt * strength : (value - p.GetFloat(field)) * PMath.Clamp01(strength));
        }
    }

    protected override void Load(Kv kv)
    {
        field = kv.Int("m_nFieldOutput", PAttr.RADIUS);
        // Needs the field from the line above, since the scale belongs to that attribute.
        output = PRange.Output(kv) * PSet.InputScale(field);
        scale = kv.Float("m_fl4NoiseScale", 0.1f);
        additive = kv.Bool("m_bAdditive");
        timeScale = kv.Float("m_flNoiseAnimationTimeScale");
    }
}

/// <summary>Turns a time into the angle of a wave of frequency 1.</summary>
internal readonly record struct WavePhase(float Speed, float Offset, bool Proportional)
{
    /// <summary>
    /// By the defaults a wave of frequency 1 runs through two cycles in a lifetime, or in a second
    /// when not proportional, and starts half a cycle in.
    /// </summary>
    public static WavePhase Read(Kv kv) => new(kv.Float("m_flOscMult", 2), kv.Float("m_flOscAdd", 0.5f), kv.Bool("m_bProportional", true));

    /// <summary>
    /// Callers multiply the whole angle by their frequency, so the offset is multiplied too: an
    /// offset of 0.5 at frequency 0.5 starts a quarter cycle in, at the peak of the sine.
    /// </summary>
    public float At(float time) => MathF.Tau * (Offset + Speed * time);

    public float Of(in Particle p) => At(Proportional ? p.NormalizedAge : p.Age);
}
