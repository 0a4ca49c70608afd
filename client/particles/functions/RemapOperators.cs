namespace Kelvo.Client.Particles;

/// <summary>Measures something about each particle, maps it from an input range to an output range and writes it to an attribute.</summary>
internal abstract class RemapOperator : POperator
{
    protected ScalarOutput Output { get; private set; }
    protected PRange InputRange { get; private set; }
    protected PRange OutputRange { get; private set; }

    protected void LoadRemap(Kv kv, ScalarOutput output, bool inDegrees = true)
    {
        Output = output;
        InputRange = PRange.Input(kv);
        OutputRange = PRange.Output(kv) * (inDegrees ? output.InputScale : 1);
    }

    protected void Write(PSystem s, int i, float measured, float share) =>
        Output.Blend(s, i, InputRange.Remap(measured, OutputRange), PMath.Clamp01(share));
}

/// <summary>Maps one scalar attribute to another.</summary>
[PClass("C_OP_RemapScalar")]
internal sealed class RemapScalar : RemapOperator
{
    private int inputField;

    public override void Operate(PSystem s, float strength)
    {
        for (int i = 0; i < s.Count; i++)
            Write(s, i, s.P[i].GetFloat(inputField), strength);
    }

    protected override void Load(Kv kv)
    {
        inputField = kv.Int("m_nFieldInput", PAttr.RADIUS);
        LoadRemap(kv, ScalarOutput.Plain(kv));
    }
}

/// <summary>Maps the speed to an attribute.</summary>
[PClass("C_OP_RemapSpeed")]
internal sealed class RemapSpeed : RemapOperator
{
    private bool perStep;

    public override void Operate(PSystem s, float strength)
    {
        for (int i = 0; i < s.Count; i++)
            Write(s, i, (perStep ? s.P[i].Pos - s.P[i].PrevPos : s.Velocity(i)).Length(), strength);
    }

    protected override void Load(Kv kv)
    {
        perStep = kv.Bool("m_bIgnoreDelta");
        LoadRemap(kv, ScalarOutput.WithMethod(kv));
    }
}

/// <summary>Maps how far a particle differs from the one before it to an attribute.</summary>
[PClass("C_OP_DifferencePreviousParticle")]
internal sealed class DifferencePreviousParticle : RemapOperator
{
    private int inputField;

    public override void Operate(PSystem s, float strength)
    {
        for (int i = 1; i < s.Count; i++)
            Write(s, i, Vector3.Distance(s.P[i].GetVec(inputField), s.P[i - 1].GetVec(inputField)), 1);
    }

    protected override void Load(Kv kv)
    {
        inputField = kv.Int("m_nFieldInput");
        LoadRemap(kv, ScalarOutput.Plain(kv), inDegrees: false);
    }
}

/// <summary>Maps visibility to an attribute; every particle counts as fully visible.</summary>
[PClass("C_OP_RemapVisibilityScalar")]
internal sealed class RemapVisibilityScalar : RemapOperator
{
    public override void Operate(PSystem s, float strength)
    {
        for (int i = 0; i < s.Count; i++)
            Write(s, i, 1, strength);
    }

    protected override void Load(Kv kv) => LoadRemap(kv, ScalarOutput.Plain(kv, PAttr.ALPHA), inDegrees: false);
}

/// <summary>Maps how far a particle has come from one control point to another to an attribute.</summary>
[PClass("C_OP_PercentageBetweenTransforms", "C_OP_PercentageBetweenCPs")]
internal sealed class PercentageBetweenTransforms : RemapOperator
{
    private TransformInput from;
    private TransformInput to;
    private bool onlyInRange;
    private bool radial;

    public override void Operate(PSystem s, float strength)
    {
        var start = from.Get(s).Pos;
        var span = to.Get(s).Pos - start;
        float length = span.Length();
        for (int i = 0; length >= 1e-4f && i < s.Count; i++)
        {
            var offset = s.P[i].Pos - start;
            float progress = (radial ? offset.Length() : Vector3.Dot(offset, span) / length) / length;
            if (!onlyInRange || InputRange.Contains(progress))
                Write(s, i, progress, strength);
        }
    }

    protected override void Load(Kv kv)
    {
        from = Tr(kv, "m_TransformStart", kv.Int("m_nStartCP"));
        to = Tr(kv, "m_TransformEnd", kv.Int("m_nEndCP", 1));
        onlyInRange = kv.Bool("m_bActiveRange");
        radial = kv.Bool("m_bRadialCheck", true);
        LoadRemap(kv, ScalarOutput.WithMethod(kv));
    }
}

/// <summary>Maps one coordinate of a control point to an attribute.</summary>
[PClass("C_OP_RemapCPtoScalar")]
internal sealed class OpRemapCPtoScalar : RemapOperator
{
    private int cp;
    private int axis;
    private PRange ages;
    private float rate;

    /// <summary>The ages in seconds that a remap acts on; a negative end is open, a negative start opens both.</summary>
    public static PRange ReadAges(Kv kv)
    {
        var (start, end) = PRange.Read(kv, "m_flStartTime", "m_flEndTime", -1, -1);
        return new PRange(start < 0 ? float.MinValue : start, start < 0 || end < 0 ? float.MaxValue : end);
    }

    public override void Operate(PSystem s, float strength)
    {
        float share = PMath.Clamp01(strength) * (rate > 0 ? PMath.Clamp01(rate * s.Dt) : 1);
        for (int i = 0; i < s.Count; i++)
        {
            if (ages.Contains(s.P[i].Age))
                Write(s, i, s.Cp(cp).Pos.Axis(axis), share);
        }
    }

    protected override void Load(Kv kv)
    {
        cp = kv.Int("m_nCPInput");
        axis = kv.Int("m_nField");
        ages = ReadAges(kv);
        rate = kv.Float("m_flInterpRate");
        LoadRemap(kv, ScalarOutput.WithMethod(kv));
    }
}

/// <summary>Maps the distance from a control point to an attribute.</summary>
[PClass("C_OP_DistanceToTransform", "C_OP_DistanceToCP")]
internal sealed class DistanceToTransform : POperator
{
    private ScalarOutput output;
    private FloatInputRange inputRange;
    private FloatInputRange outputRange;
    private TransformInput from;
    private bool onlyInRange;
    private ScalarOutput target;
    private Vector3 componentScale;

    public override void Operate(PSystem s, float strength)
    {
        var center = from.Get(s).Pos;
        for (int i = 0; i < s.Count; i++)
        {
            float distance = ((s.P[i].Pos - center) * componentScale).Length();
            var range = inputRange.Eval(s, i);
            if (!onlyInRange || range.Contains(distance))
                target.Blend(s, i, range.Remap(distance, outputRange.Eval(s, i)) * output.InputScale, PMath.Clamp01(strength));
        }
    }

    protected override void Load(Kv kv)
    {
        output = ScalarOutput.WithMethod(kv);
        inputRange = new(F(kv, "m_flInputMin"), F(kv, "m_flInputMax", 128));
        outputRange = new(F(kv, "m_flOutputMin"), F(kv, "m_flOutputMax", 1));
        from = Tr(kv, "m_TransformStart", kv.Int("m_nStartCP"));
        onlyInRange = kv.Bool("m_bActiveRange");
        target = kv.Bool("m_bAdditive") ? output with { Method = PSetMethod.AddCurrent } : output;
        componentScale = kv.Vec3("m_vecComponentScale", Vector3.One);
    }
}

/// <summary>Maps the distance between two control points to an attribute.</summary>
[PClass("C_OP_DistanceBetweenTransforms", "C_OP_DistanceBetweenCPs")]
internal sealed class DistanceBetweenTransforms : POperator
{
    private ScalarOutput output;
    private TransformInput from;
    private TransformInput to;
    private FloatInputRange inputRange;
    private FloatInputRange outputRange;

    public override void Operate(PSystem s, float strength)
    {
        float distance = Vector3.Distance(from.Get(s).Pos, to.Get(s).Pos);
        float value = inputRange.Eval(s, -1).Remap(distance, outputRange.Eval(s, -1)) * output.InputScale;
        for (int i = 0; i < s.Count; i++)
            output.Blend(s, i, value, PMath.Clamp01(strength));
    }

    protected override void Load(Kv kv)
    {
        output = ScalarOutput.WithMethod(kv);
        from = Tr(kv, "m_TransformStart", kv.Int("m_nStartCP"));
        to = Tr(kv, "m_TransformEnd", kv.Int("m_nEndCP", 1));
        inputRange = new(F(kv, "m_flInputMin"), F(kv, "m_flInputMax", 128));
        outputRange = new(F(kv, "m_flOutputMin"), F(kv, "m_flOutputMax", 1));
    }
}

/// <summary>Maps the position of a control point to a vector attribute, or to an acceleration.</summary>
[PClass("C_OP_RemapCPtoVector")]
internal sealed class OpRemapCPtoVector : StatefulOperator<OpRemapCPtoVector.Watch>
{
    private int cp;
    private int field;
    private int frameCp;
    private PBox input;
    private PBox output;
    private PRange ages;
    private float settleTime;
    private PSetMethod method;
    private bool asRate;
    private bool accelerate;

    public override void Operate(PSystem s, float strength)
    {
        var value = Mapped(s);
        float settled = settleTime > 0 ? Settled(s) : 1;
        for (int i = 0; i < s.Count; i++)
        {
            ref var p = ref s.P[i];
            if (!ages.Contains(p.Age))
                continue;

            if (accelerate)
            {
                p.PrevPos -= value * (s.Dt * s.Dt);
                continue;
            }

            var current = p.GetVec(field);
            var goal = PMath.Lerp(current, Goal(current, s.Init[i].GetVec(field), value, s.Dt), settled);
            goal = field is PAttr.TINT_RGB or PAttr.ALPHA2 or PAttr.GLOW_RGB or PAttr.GLOW_ALPHA ? PMath.Clamp01(goal) : goal;
            p.SetVecKeepingVelocity(field, PMath.Lerp(current, goal, PMath.Clamp01(strength)));
        }
    }

    protected override void Load(Kv kv)
    {
        cp = kv.Int("m_nCPInput");
        field = kv.Int("m_nFieldOutput");
        frameCp = kv.Int("m_nLocalSpaceCP", -1);
        input = PBox.Read(kv, "m_vInputMin", "m_vInputMax", 0, 1);
        output = PBox.Read(kv, "m_vOutputMin", "m_vOutputMax", 0, 1);
        ages = OpRemapCPtoScalar.ReadAges(kv);
        settleTime = kv.Float("m_flInterpRate");
        method = PSet.Read(kv);
        asRate = kv.Bool("m_bOffset");
        accelerate = field == PAttr.XYZ && kv.Bool("m_bAccelerate");
    }

    private Vector3 Mapped(PSystem s)
    {
        var value = s.Cp(cp).Pos;
        for (int axis = 0; axis < 3; axis++)
            value[axis] = input.Axis(axis).Remap(value[axis], output.Axis(axis));
        return field == PAttr.XYZ ? s.Cp(frameCp).TransformPoint(value) : s.Cp(frameCp).TransformDir(value);
    }

    // Unlike elsewhere, the ramp method starts from the initial value here.
    private Vector3 Goal(Vector3 current, Vector3 initial, Vector3 value, float dt) =>
        asRate ? current + value * dt : PSet.Apply(method == PSetMethod.Ramp ? initial : current, initial, value, method, dt);

    /// <summary>0 while the control point moves; grows to 1 once it rests.</summary>
    private float Settled(PSystem s)
    {
        ref var watch = ref State(s);
        var position = s.Cp(cp).Pos;
        if (!watch.Begun)
        {
            watch = new Watch(true, -position, 0);
            return 1;
        }

        float end = watch.Since + settleTime;
        if (!PMath.IsZero(position - watch.Position) || s.Time > end)
            watch = new Watch(true, position, s.Time);
        return new PRange(watch.Since, end).Progress(s.Time);
    }

    internal record struct Watch(bool Begun, Vector3 Position, float Since);
}
