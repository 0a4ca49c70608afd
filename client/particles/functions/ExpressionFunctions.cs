/*
 * Evaluates configured expressions and writes the results to particle attributes or to a
 * coordinate of a control point. The vector initializer and the vector operator share
 * VectorExpression, whose Result evaluates the inputs for one particle and combines the outcome
 * with the attribute's present and initial values. The initializer writes that result outright to
 * new particles, while the operators blend it into the live ones by strength. The two scalar
 * functions multiply their result by a further input before it is written.
 */
namespace Kelvo.Client.Particles;

/// <summary>An expression of two vector inputs, and the attribute that it is written to.</summary>
internal readonly record struct VectorExpression(
    PVectorExpr.VectorOp Op, VecInput First, VecInput Second, FloatInput Lerp, int Field, PSetMethod Method, bool Normalized)
{
    /// <summary>
    /// The caller reads the three inputs, as it chooses their keys and defaults; the settings
    /// common to both users are read here. Without an output key, the result goes to the tint.
    /// </summary>
    public static VectorExpression Read(Kv kv, VecInput first, VecInput second, FloatInput lerp) => new(
        PVectorExpr.Read(kv), first, second, lerp, kv.Int("m_nOutputField", PAttr.TINT_RGB), PSet.Read(kv), kv.Bool("m_bNormalizedOutput"));

    /// <summary>What the attribute of a particle is to become, given its initial value.</summary>
    public Vector3 Result(PSystem s, int i, Vector3 initial)
    {
        var value = PVectorExpr.Eval(Op, First.Eval(s, i), Second.Eval(s, i), Lerp.Eval(s, i));
        // Only the expression is normalized, before the set method combines it with the other
        // values, so the attribute itself need not end up with unit length.
        return PSet.Apply(s.P[i].GetVec(Field), initial, Normalized ? PMath.SafeNormalize(value) : value, Method, s.Dt);
    }
}

/// <summary>Starts a vector attribute at the value of an expression.</summary>
[PClass("C_INIT_SetVectorAttributeToVectorExpression")]
internal sealed class InitVectorExpression : PInitializer
{
    private VectorExpression expression;

    public override void Init(PSystem s, int start, int count, float strength)
    {
        // Covers just the new particles: start 10 and count 3 mean 10, 11 and 12. The present
        // value is passed as the initial one too, since the start of the particle is still being
        // set up.
        for (int i = start; i < start + count; i++)
            s.P[i].SetVec(expression.Field, expression.Result(s, i, s.P[i].GetVec(expression.Field)));
    }

    protected override void Load(Kv kv)
    {
        expression = VectorExpression.Read(kv, V(kv, "m_vInput1", Vector3.One), V(kv, "m_vInput2", Vector3.One), F(kv, "m_flLerp", 0.5f));
        // Has to follow the line above, because the attribute is known only once the expression
        // has been read.
        Declare(Bit(expression.Field));
    }
}

/// <summary>Keeps a vector attribute at the value of an expression.</summary>
[PClass("C_OP_SetVectorAttributeToVectorExpression")]
internal sealed class OpVectorExpression : POperator
{
    private VectorExpression expression;

    public override void Operate(PSystem s, float strength)
    {
        // The initial value comes from s.Init and not from the particle, whose attribute this loop
        // has already changed in earlier steps. The clamp keeps a strength above 1 from
        // overshooting the result.
        for (int i = 0; i < s.Count; i++)
            s.P[i].BlendVec(expression.Field, expression.Result(s, i, s.Init[i].GetVec(expression.Field)), PMath.Clamp01(strength));
    }

    protected override void Load(Kv kv) =>
        expression = VectorExpression.Read(kv, V(kv, "m_vInput1", Vector3.One), V(kv, "m_vInput2", Vector3.One), F(kv, "m_flLerp", 0.5f));
}

/// <summary>Keeps a scalar attribute at a measure of two vectors.</summary>
[PClass("C_OP_SetFloatAttributeToVectorExpression")]
internal sealed class OpFloatFromVectorExpression : POperator
{
    /// <summary>
    /// The order must match the Measure enum, because Load casts the index of the name: the entry
    /// at index 3 becomes Measure.Length. Insert or move entries in both together.
    /// </summary>
    private static readonly string[] MeasureNames =
    [
        "VECTOR_FLOAT_EXPRESSION_DOTPRODUCT", "VECTOR_FLOAT_EXPRESSION_DISTANCE", "VECTOR_FLOAT_EXPRESSION_DISTANCESQR",
        "VECTOR_FLOAT_EXPRESSION_INPUT1_LENGTH", "VECTOR_FLOAT_EXPRESSION_INPUT1_LENGTHSQR", "VECTOR_FLOAT_EXPRESSION_INPUT1_NOISE",
    ];

    private Measure measure;
    private VecInput first = VecInput.Zero;
    private VecInput second = VecInput.Zero;
    private FloatInput factor = FloatInput.Zero;
    private ScalarOutput output;

    private enum Measure
    {
        Dot,
        Distance,
        DistanceSquared,
        Length,
        LengthSquared,
        Noise,
    }

    public override void Operate(PSystem s, float strength)
    {
        // Both inputs are evaluated for each particle, even when the measure uses only the first.
        // The factor scales the measure before it is blended in.
        for (int i = 0; i < s.Count; i++)
            output.Blend(s, i, Of(first.Eval(s, i), second.Eval(s, i)) * factor.Eval(s, i), PMath.Clamp01(strength));
    }

    protected override void Load(Kv kv)
    {
        measure = (Measure)kv.Enum("m_nExpression", 0, MeasureNames);
        first = V(kv, "m_vInput1", Vector3.One);
        second = V(kv, "m_vInput2", Vector3.One);
        factor = F(kv, "m_flOutputRemap", 1);
        output = ScalarOutput.WithMethod(kv, "m_nOutputField");
    }

    /// <summary>
    /// Dot falls to the last arm, along with any number outside the enum. The two lengths and the
    /// noise ignore b. For a = (3, 4, 0) and b = (0, 0, 0), Distance gives 5 and DistanceSquared
    /// 25.
    /// </summary>
    private float Of(Vector3 a, Vector3 b) => measure switch
    {
        Measure.Distance => Vector3.Distance(a, b),
        Measure.DistanceSquared => Vector3.DistanceSquared(a, b),
        Measure.Length => a.Length(),
        Measure.LengthSquared => a.LengthSquared(),
        Measure.Noise => PNoise.Noise3(a),
        _ => Vector3.Dot(a, b),
    };
}

/// <summary>Writes an expression of two numbers into one coordinate of a control point.</summary>
[PClass("C_OP_SetControlPointFieldToScalarExpression")]
internal sealed class SetControlPointFieldToScalarExpression : PPreEmission
{
    private PVectorExpr.ScalarOp op;
    private FloatInput first = FloatInput.Zero;
    private FloatInput second = FloatInput.Zero;
    private FloatInput factor = FloatInput.Zero;
    private int cp;
    private int component;

    /// <summary>
    /// The inputs are evaluated for the system as a whole, as no particle is involved. The factor
    /// applies after the operation: a result of 5 with factor 2 writes 10.
    /// </summary>
    public override void Operate(PSystem s, float strength) =>
        s.SetCpComponent(cp, component, PVectorExpr.EvalScalar(op, first.EvalSystem(s), second.EvalSystem(s)) * factor.EvalSystem(s));

    protected override void Load(Kv kv)
    {
        op = PVectorExpr.ReadScalar(kv);
        first = F(kv, "m_flInput1");
        second = F(kv, "m_flInput2");
        // The default of 1 leaves the result of the operation as it is.
        factor = F(kv, "m_flOutputRemap", 1);
        cp = kv.Int("m_nOutputCP", 1);
        component = kv.Int("m_nOutVectorField");
    }
}
