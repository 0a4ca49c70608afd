namespace Kelvo.Client.Particles;

/// <summary>Changes an attribute at an even rate within a window of seconds.</summary>
[PClass("C_OP_RampScalarLinearSimple")]
internal sealed class RampScalarLinearSimple() : RampScalarSimple(spline: false);

/// <summary>Changes an attribute at an eased rate within a window of the life.</summary>
[PClass("C_OP_RampScalarSplineSimple")]
internal sealed class RampScalarSplineSimple() : RampScalarSimple(spline: true);

internal abstract class RampScalarSimple(bool spline) : POperator
{
    private int field;
    private float rate;
    private PRange window;
    private bool easeOut;

    /// <summary>The share of a ramp's rate that applies at an age inside its window.</summary>
    public static float SplineWeight(PRange window, float age, bool easeOut)
    {
        if (window.IsEmpty)
            return 0;

        float weight = PMath.SimpleSpline(window.Progress(age));
        return easeOut ? 1 - weight : weight;
    }

    public override void Operate(PSystem s, float strength)
    {
        foreach (ref var p in s.Live)
        {
            float age = spline ? p.NormalizedAge : p.Age;
            if (window.Contains(age))
                p.AddFloat(field, rate * s.Dt * strength * (spline ? SplineWeight(window, age, easeOut) : 1));
        }
    }

    protected override void Load(Kv kv)
    {
        field = kv.Int("m_nField", PAttr.RADIUS);
        rate = kv.Float("m_Rate") * PSet.InputScale(field);
        window = PRange.Window(kv);
        easeOut = kv.Bool("m_bEaseOut");
    }
}

/// <summary>Changes an attribute evenly.</summary>
[PClass("C_OP_RampScalarLinear")]
internal sealed class RampScalarLinear() : RampScalar(spline: false);

/// <summary>Changes an attribute with an easing.</summary>
[PClass("C_OP_RampScalarSpline")]
internal sealed class RampScalarSpline() : RampScalar(spline: true);

/// <summary>The rate and the window are those that each particle draws.</summary>
internal abstract class RampScalar(bool spline) : POperator
{
    private int field;
    private PRange rate;
    private RandomWindow windows;
    private float bias;
    private bool easeOut;

    public override void Operate(PSystem s, float strength)
    {
        foreach (ref var p in s.Live)
        {
            var window = windows.Draw(Random(s, p), Random(s, p, 1));
            float age = windows.AgeOf(p);
            if (window.Contains(age))
            {
                float weight = spline ? PMath.Bias(RampScalarSimple.SplineWeight(window, age, easeOut), bias) : 1;
                p.AddFloat(field, rate.At(Random(s, p, 2)) * s.Dt * strength * weight);
            }
        }
    }

    protected override void Load(Kv kv)
    {
        field = kv.Int("m_nField", PAttr.RADIUS);
        rate = PRange.Read(kv, "m_RateMin", "m_RateMax") * PSet.InputScale(field);
        windows = RandomWindow.Read(kv);
        bias = kv.Float("m_flBias", 0.5f);
        easeOut = kv.Bool("m_bEaseOut");
    }
}

/// <summary>A window of age whose start and end each particle draws for itself.</summary>
internal readonly record struct RandomWindow(PRange Start, PRange End, bool Proportional)
{
    public static RandomWindow Read(Kv kv, float start = 0) => new(
        PRange.Read(kv, "m_flStartTime_min", "m_flStartTime_max", start, start),
        PRange.Read(kv, "m_flEndTime_min", "m_flEndTime_max", 1, 1),
        kv.Bool("m_bProportionalOp", true));

    public PRange Draw(float startChance, float endChance) => new(Start.At(startChance), End.At(endChance));

    public float AgeOf(in Particle p) => Proportional ? p.NormalizedAge : p.Age;
}
