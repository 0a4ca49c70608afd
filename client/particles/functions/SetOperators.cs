namespace Kelvo.Client.Particles;

/// <summary>Sets a scalar attribute from an input that is read for each particle.</summary>
[PClass("C_OP_SetFloat")]
internal sealed class SetFloat() : FloatSetter(perParticle: true);

/// <summary>Sets a scalar attribute from an input that is read once for all particles.</summary>
[PClass("C_OP_SetFloatCollection")]
internal sealed class SetFloatCollection() : FloatSetter(perParticle: false);

internal abstract class FloatSetter(bool perParticle) : POperator
{
    private FloatInput value = FloatInput.Zero;
    private ScalarOutput output;
    private FloatInput share = FloatInput.Zero;

    public override void Operate(PSystem s, float strength)
    {
        float scale = output.InputScale;
        bool changesAge = output.Field is PAttr.LIFE_DURATION or PAttr.CREATION_TIME;
        float goal = 0;
        for (int i = 0; i < s.Count; i++)
        {
            int subject = perParticle ? i : -1;
            if (i == 0 || !value.IsSameFor(s.P[i - 1], s.P[i]) || changesAge)
                goal = value.Eval(s, subject) * scale;
            output.Blend(s, i, goal, share.Eval(s, subject) * strength);
        }
    }

    protected override void Load(Kv kv)
    {
        value = F(kv, "m_InputValue");
        output = ScalarOutput.WithMethod(kv, "m_nOutputField");
        share = F(kv, "m_Lerp", 1);
    }
}

/// <summary>Sets a vector attribute from an input.</summary>
[PClass("C_OP_SetVec")]
internal sealed class SetVec : POperator
{
    private VecInput value = VecInput.Zero;
    private int field;
    private PSetMethod method;
    private FloatInput share = FloatInput.Zero;
    private bool normalize;

    public override void Operate(PSystem s, float strength)
    {
        for (int i = 0; i < s.Count; i++)
        {
            var current = s.P[i].GetVec(field);
            var input = value.Eval(s, i);
            var goal = PSet.Apply(current, s.Init[i].GetVec(field), normalize ? PMath.SafeNormalize(input) : input, method, s.Dt);
            s.P[i].SetVecKeepingVelocity(field, PMath.Lerp(current, goal, PMath.Clamp01(share.Eval(s, i) * strength)));
        }
    }

    protected override void Load(Kv kv)
    {
        value = V(kv, "m_InputValue");
        field = kv.Int("m_nOutputField", PAttr.TINT_RGB);
        method = PSet.Read(kv);
        share = F(kv, "m_Lerp", 1);
        normalize = kv.Bool("m_bNormalizedOutput");
    }
}

/// <summary>Takes a scalar attribute from its initial value to a goal over a window of the life.</summary>
[PClass("C_OP_LerpScalar")]
internal sealed class LerpScalar : POperator
{
    private ScalarOutput output;
    private FloatInput goal = FloatInput.Zero;
    private PRange window;

    public override void Operate(PSystem s, float strength)
    {
        for (int i = 0; !window.IsEmpty && i < s.Count; i++)
        {
            float age = s.P[i].NormalizedAge;
            if (window.Contains(age))
            {
                float value = PMath.Lerp(s.Init[i].GetFloat(output.Field), goal.Eval(s, i) * output.InputScale, window.Progress(age));
                output.Blend(s, i, value, PMath.Clamp01(strength));
            }
        }
    }

    protected override void Load(Kv kv)
    {
        output = ScalarOutput.Plain(kv);
        goal = F(kv, "m_flOutput", 1);
        window = PRange.Window(kv);
    }
}

/// <summary>Takes a vector attribute from its initial value to a goal over a window of the life.</summary>
[PClass("C_OP_LerpVector")]
internal sealed class LerpVector : POperator
{
    private int field;
    private Vector3 goal;
    private PRange window;

    public override void Operate(PSystem s, float strength)
    {
        for (int i = 0; !window.IsEmpty && i < s.Count; i++)
        {
            float age = s.P[i].NormalizedAge;
            if (window.Contains(age))
                s.P[i].BlendVec(field, PMath.Lerp(s.Init[i].GetVec(field), goal, window.Progress(age)), PMath.Clamp01(strength));
        }
    }

    protected override void Load(Kv kv)
    {
        field = kv.Int("m_nFieldOutput", PAttr.TINT_RGB);
        goal = kv.Vec3("m_vecOutput");
        window = PRange.Window(kv);
    }
}

/// <summary>Takes a scalar attribute from its initial value to a goal during the end cap.</summary>
[PClass("C_OP_LerpEndCapScalar")]
internal sealed class LerpEndCapScalar : POperator
{
    private ScalarOutput output;
    private float goal;
    private float duration;

    public override void Operate(PSystem s, float strength)
    {
        for (int i = 0; s.InEndCap && i < s.Count; i++)
            output.Blend(s, i, PMath.Lerp(s.Init[i].GetFloat(output.Field), goal, s.EndCapProgress(duration)), PMath.Clamp01(strength));
    }

    protected override void Load(Kv kv)
    {
        output = ScalarOutput.Plain(kv);
        goal = kv.Float("m_flOutput", 1) * output.InputScale;
        duration = kv.Float("m_flLerpTime", 1);
    }
}

/// <summary>Takes a vector attribute from its initial value to a goal during the end cap.</summary>
[PClass("C_OP_LerpEndCapVector")]
internal sealed class LerpEndCapVector : POperator
{
    private int field;
    private Vector3 goal;
    private float duration;

    public override void Operate(PSystem s, float strength)
    {
        for (int i = 0; s.InEndCap && i < s.Count; i++)
            s.P[i].BlendVec(field, PMath.Lerp(s.Init[i].GetVec(field), goal, s.EndCapProgress(duration)), PMath.Clamp01(strength));
    }

    protected override void Load(Kv kv)
    {
        field = kv.Int("m_nFieldOutput");
        goal = kv.Vec3("m_vecOutput");
        duration = kv.Float("m_flLerpTime", 1);
    }
}

/// <summary>Keeps a scalar attribute within limits.</summary>
[PClass("C_OP_ClampScalar")]
internal sealed class ClampScalar : POperator
{
    private int field;
    private FloatInputRange limits;

    public override void Operate(PSystem s, float strength)
    {
        for (int i = 0; i < s.Count; i++)
        {
            var (min, max) = limits.Eval(s, i);
            float value = s.P[i].GetFloat(field);
            s.P[i].SetFloat(field, value < min ? min : MathF.Min(value, max));
        }
    }

    protected override void Load(Kv kv)
    {
        field = kv.Int("m_nFieldOutput", PAttr.RADIUS);
        limits = new(F(kv, "m_flOutputMin"), F(kv, "m_flOutputMax", 1));
    }
}

/// <summary>Keeps a vector attribute within a box.</summary>
[PClass("C_OP_ClampVector")]
internal sealed class ClampVector : POperator
{
    private int field;
    private VecInputBox limits;

    public override void Operate(PSystem s, float strength)
    {
        for (int i = 0; i < s.Count; i++)
        {
            var (min, max) = limits.Eval(s, i);
            s.P[i].BlendVec(field, Vector3.Min(Vector3.Max(s.P[i].GetVec(field), min), max), PMath.Clamp01(strength));
        }
    }

    protected override void Load(Kv kv)
    {
        field = kv.Int("m_nFieldOutput");
        limits = new(V(kv, "m_vecOutputMin"), V(kv, "m_vecOutputMax", Vector3.One));
    }
}

/// <summary>Answers for operators that definitions may name and that have no effect here.</summary>
[PClass("C_OP_ControlpointLight", "C_OP_SetUserEvent", "C_OP_LagCompensation", "C_OP_ModelCull")]
internal sealed class OperatorNone : POperator
{
    public override void Operate(PSystem s, float strength)
    {
    }
}
