/*
 * Changes alpha, radius, colour or a chosen scalar over a part of each particle's life. Load turns
 * the definition into fields, and Operate then measures where a particle stands in its window and
 * blends the result in by the clamped strength. Alpha, radius and colour are worked out from the
 * values in s.Init rather than from the current ones, so the scaling does not compound from step
 * to step. Easing shapes the progress for the operators that hold one.
 */
namespace Kelvo.Client.Particles;

/// <summary>Fades an attribute in over the first share of a particle's life.</summary>
[PClass("C_OP_FadeInSimple")]
internal sealed class FadeInSimple() : FadeSimple(fadesIn: true);

/// <summary>Fades an attribute out over the last share of a particle's life.</summary>
[PClass("C_OP_FadeOutSimple")]
internal sealed class FadeOutSimple() : FadeSimple(fadesIn: false);

/// <summary>
/// One loop serves both directions: the flag picks the key that Load reads and the end of life from
/// which Operate measures.
/// </summary>
internal abstract class FadeSimple(bool fadesIn) : POperator
{
    private float duration;
    private ScalarOutput output;

    public override void Operate(PSystem s, float strength)
    {
        // Testing the duration here keeps the division below from meeting zero; a duration of zero
        // or less leaves the particles untouched.
        for (int i = 0; duration > 0 && i < s.Count; i++)
        {
            // Distance from the birth or death end as a share of life. Fading out over 0.25 at a
            // normalized age of 0.9 gives 0.1 here and a factor of 0.1 / 0.25 = 0.4.
            float fromEdge = fadesIn ? s.P[i].NormalizedAge : 1 - s.P[i].NormalizedAge;
            if (fromEdge < duration)
                output.Blend(s, i, PMath.Clamp01(fromEdge / duration), PMath.Clamp01(strength));
        }
    }

    protected override void Load(Kv kv)
    {
        duration = kv.Float(fadesIn ? "m_flFadeInTime" : "m_flFadeOutTime", 0.25f);
        output = new(kv.Int("m_nFieldOutput", PAttr.ALPHA), PSetMethod.ScaleInitial);
    }
}

/// <summary>Fades alpha in over a time that each particle draws.</summary>
[PClass("C_OP_FadeIn")]
internal sealed class FadeIn : POperator
{
    private PRange duration;
    private float exponent;
    private bool proportional;

    public override void Operate(PSystem s, float strength)
    {
        for (int i = 0; i < s.Count; i++)
        {
            ref var p = ref s.P[i];
            // The exponent bends the draw before it picks a time: with 2, a draw of 0.5 becomes
            // 0.25, so times near the Min end grow more common. The draw has to stay the same for
            // a particle from step to step, or its fade would jump.
            float time = duration.At(PMath.Pow(Random(s, p), exponent));
            // Age and time must share a unit: shares of life when proportional, otherwise the unit
            // of Age.
            float age = proportional ? p.NormalizedAge : p.Age;
            // A drawn time of zero means no fade and is kept out of the division. With an initial
            // alpha of 0.8, age 0.1 and time 0.25, the target is 0.4 * 0.8 = 0.32. Once age
            // reaches time, nothing is written any more.
            if (time > 0 && age < time)
                p.Alpha = PMath.Lerp(p.Alpha, age / time * s.Init[i].Alpha, PMath.Clamp01(strength));
        }
    }

    protected override void Load(Kv kv)
    {
        duration = PRange.Read(kv, "m_flFadeInTimeMin", "m_flFadeInTimeMax", 0.25f, 0.25f);
        exponent = kv.Float("m_flFadeInTimeExp", 1);
        proportional = kv.Bool("m_bProportional", true);
    }
}

/// <summary>Fades alpha out over a time that each particle draws.</summary>
[PClass("C_OP_FadeOut")]
internal sealed class FadeOut : POperator
{
    private PRange duration;
    private float exponent;
    private Easing easing;
    private bool proportional;

    public override void Operate(PSystem s, float strength)
    {
        for (int i = 0; i < s.Count; i++)
        {
            ref var p = ref s.P[i];
            float time = duration.At(PMath.Pow(Random(s, p), exponent));
            // What is left of life, in the same unit as the drawn time. It falls below zero for a
            // particle past its lifetime; Easing clamps that to 0.
            float left = proportional ? 1 - p.NormalizedAge : p.Lifetime - p.Age;
            if (time > 0 && left < time)
                p.Alpha = PMath.Lerp(p.Alpha, easing.At(left / time) * s.Init[i].Alpha, PMath.Clamp01(strength));
        }
    }

    protected override void Load(Kv kv)
    {
        duration = PRange.Read(kv, "m_flFadeOutTimeMin", "m_flFadeOutTimeMax", 0.25f, 0.25f);
        exponent = kv.Float("m_flFadeOutTimeExp", 1);
        easing = new(kv.Bool("m_bEaseInAndOut", true), kv.Float("m_flFadeBias", 0.5f));
        proportional = kv.Bool("m_bProportional", true);
    }
}

/// <summary>Fades alpha in and out, and removes the particle after that.</summary>
[PClass("C_OP_FadeAndKill")]
internal sealed class FadeAndKill : POperator
{
    private PRange fadeIn;
    private PRange fadeOut;
    private float startAlpha;
    private float endAlpha;

    public override bool EndsParticles => true;

    public override void Operate(PSystem s, float strength)
    {
        for (int i = 0; i < s.Count; i++)
        {
            ref var p = ref s.P[i];
            float age = p.NormalizedAge;
            // Both factors multiply the initial alpha, so overlapping windows darken together, and
            // between separate windows the initial alpha shows in full.
            float alpha = s.Init[i].Alpha * Factor(fadeIn, age, startAlpha, 1) * Factor(fadeOut, age, 1, endAlpha);
            p.Alpha = PMath.Lerp(p.Alpha, alpha, PMath.Clamp01(strength));
            // Past its window the fade-out factor is 1 again, which would bring the alpha back;
            // the mark set in the same step ends the particle. The |= keeps a mark that another
            // operator has set.
            p.Dead |= age >= fadeOut.Max;
        }
    }

    protected override void Load(Kv kv)
    {
        fadeIn = PRange.Read(kv, "m_flStartFadeInTime", "m_flEndFadeInTime", 0, 0.5f);
        fadeOut = PRange.Read(kv, "m_flStartFadeOutTime", "m_flEndFadeOutTime", 0.5f, 1);
        startAlpha = kv.Float("m_flStartAlpha", 1);
        endAlpha = kv.Float("m_flEndAlpha");
    }

    /// <summary>
    /// Outside its window, or when the window is empty, a factor is 1 and so changes nothing. The
    /// start alpha therefore does not apply before the fade-in window opens.
    /// </summary>
    private static float Factor(PRange window, float age, float from, float to) =>
        !window.IsEmpty && window.Contains(age) ? window.Remap(age, new PRange(from, to)) : 1;
}

/// <summary>Scales the radius over a window of the particle's life.</summary>
[PClass("C_OP_InterpolateRadius")]
internal sealed class InterpolateRadius : POperator
{
    private PRange window;
    private FloatInputRange scale;
    private Easing easing;

    public override void Operate(PSystem s, float strength)
    {
        // Two constant scales need no Eval per particle; their literals are gathered once before
        // the loop.
        bool constant = scale.Min.IsConstant && scale.Max.IsConstant;
        var literals = new PRange(scale.Min.Literal, scale.Max.Literal);
        float share = PMath.Clamp01(strength);
        // An empty window gives an empty span, so the loop body does not run. Index i has to mean
        // the same particle in s.Live and in s.Init.
        var particles = window.IsEmpty ? [] : s.Live;
        for (int i = 0; i < particles.Length; i++)
        {
            ref var p = ref particles[i];
            float age = p.NormalizedAge;
            if (window.Contains(age))
            {
                // With scales 1 and 3, an eased progress of 0.5 gives a factor of 2, so an initial
                // radius of 10 becomes 20 at full strength. Outside the window the radius stays as
                // it was left.
                float factor = (constant ? literals : scale.Eval(s, i)).At(easing.At(window.Progress(age)));
                p.Radius = PMath.Lerp(p.Radius, factor * s.Init[i].Radius, share);
            }
        }
    }

    protected override void Load(Kv kv)
    {
        window = PRange.Window(kv);
        scale = new(F(kv, "m_flStartScale", 1), F(kv, "m_flEndScale", 1));
        easing = new(kv.Bool("m_bEaseInAndOut"), kv.Float("m_flBias", 0.5f));
    }
}

/// <summary>Fades the colour toward a given one.</summary>
[PClass("C_OP_ColorInterpolate")]
internal sealed class ColorInterpolate() : ColorFade(random: false);

/// <summary>Fades the colour toward one that each particle draws between two.</summary>
[PClass("C_OP_ColorInterpolateRandom")]
internal sealed class ColorInterpolateRandom() : ColorFade(random: true);

internal abstract class ColorFade(bool random) : POperator
{
    private PBox goals;
    private PRange window;
    private int field;
    private Easing easing;

    public override void Operate(PSystem s, float strength)
    {
        for (int i = 0; !window.IsEmpty && i < s.Count; i++)
        {
            ref var p = ref s.P[i];
            // Only the start is tested. After the end, Easing clamps the progress to 1, so the
            // goal colour goes on being applied for the rest of the life.
            if (p.NormalizedAge >= window.Min)
            {
                // Without random, only goals.Min counts, although Load fills both ends. With it, a
                // single draw moves all three channels together along the line between the two
                // colours.
                var goal = random ? PMath.Lerp(goals.Min, goals.Max, Random(s, p)) : goals.Min;
                var color = PMath.Lerp(s.Init[i].GetVec(field), goal, easing.At(window.Progress(p.NormalizedAge)));
                p.BlendVec(field, color, PMath.Clamp01(strength));
            }
        }
    }

    protected override void Load(Kv kv)
    {
        goals = new PBox(kv.Rgb(random ? "m_ColorFadeMin" : "m_ColorFade"), kv.Rgb("m_ColorFadeMax"));
        window = PRange.Read(kv, "m_flFadeStartTime", "m_flFadeEndTime", 0, 1);
        field = kv.Int("m_nFieldOutput", PAttr.TINT_RGB);
        easing = new(kv.Bool("m_bEaseInOut", true), 0.5f);
    }
}

/// <summary>Shapes progress from 0 to 1: smoothed at both ends if wanted, then bent so that 0.5 becomes the bias.</summary>
internal readonly struct Easing(bool smooth, float bias)
{
    /// <summary>
    /// Solves 0.5 ^ exponent = bias: a bias of 0.5 gives 1 (no bend), and 0.25 gives 2. A default
    /// Easing does not run this, so owners must build theirs in Load before calling At.
    /// </summary>
    private readonly float exponent = PMath.BiasExponent(bias);

    public float At(float progress)
    {
        // Callers pass progress beyond either end, and a negative base must not reach Pow. The
        // clamp also makes the curve hold its end values.
        progress = PMath.Clamp01(progress);
        return PMath.Pow(smooth ? PMath.SimpleSpline(progress) : progress, exponent);
    }
}
