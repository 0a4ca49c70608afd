/*
 * Evaluates the two-input expressions, on vectors or scalars, that particle definitions name. Read
 * and ReadScalar turn the name into an operation through tables built once, and Eval or EvalScalar
 * then computes it. Both divide through Quotient, so that a zero divisor yields 0 instead of
 * infinity or NaN.
 */
namespace Kelvo.Client.Particles;

/// <summary>The operations that expression functions apply to their two inputs. An unknown one adds.</summary>
internal static class PVectorExpr
{
    /// <summary>
    /// The index of a name is cast to VectorOp, so the list and the enum must keep the same order.
    /// Named turns ADD into VECTOR_EXPRESSION_ADD.
    /// </summary>
    private static readonly string[] VectorNames = Named("VECTOR", "ADD SUBTRACT MUL DIVIDE INPUT_1 MIN MAX CROSSPRODUCT LERP");
    private static readonly string[] ScalarNames = Named("SCALAR", "ADD SUBTRACT MUL DIVIDE INPUT_1 MIN MAX MOD EQUAL GT LT");

    public enum VectorOp
    {
        Add,
        Subtract,
        Multiply,
        Divide,
        First,
        Min,
        Max,
        Cross,
        Lerp,
    }

    public enum ScalarOp
    {
        Add,
        Subtract,
        Multiply,
        Divide,
        First,
        Min,
        Max,
        Remainder,
        Equal,
        Greater,
        Less,
    }

    public static VectorOp Read(Kv kv) => (VectorOp)kv.Enum("m_nExpression", 0, VectorNames);

    public static ScalarOp ReadScalar(Kv kv) => (ScalarOp)kv.Enum("m_nExpression", 0, ScalarNames);

    /// <summary>
    /// Only Lerp uses t. Divide works by axis: (4, 6, 8) by (2, 0, 4) gives (2, 0, 2).
    /// </summary>
    public static Vector3 Eval(VectorOp op, Vector3 a, Vector3 b, float t) => op switch
    {
        VectorOp.Subtract => a - b,
        VectorOp.Multiply => a * b,
        VectorOp.Divide => new Vector3(Quotient(a.X, b.X), Quotient(a.Y, b.Y), Quotient(a.Z, b.Z)),
        VectorOp.First => a,
        VectorOp.Min => Vector3.Min(a, b),
        VectorOp.Max => Vector3.Max(a, b),
        VectorOp.Cross => Vector3.Cross(a, b),
        VectorOp.Lerp => PMath.Lerp(a, b, PMath.Clamp01(t)),
        _ => a + b,
    };

    /// <summary>
    /// Comparisons are exact and give 1 or 0. A remainder takes the sign of a, so -7 by 3 gives -1.
    /// </summary>
    public static float EvalScalar(ScalarOp op, float a, float b) => op switch
    {
        ScalarOp.Subtract => a - b,
        ScalarOp.Multiply => a * b,
        ScalarOp.Divide => Quotient(a, b),
        ScalarOp.First => a,
        ScalarOp.Min => MathF.Min(a, b),
        ScalarOp.Max => MathF.Max(a, b),
        ScalarOp.Remainder => b == 0 ? 0 : a % b,
        ScalarOp.Equal => a == b ? 1 : 0,
        ScalarOp.Greater => a > b ? 1 : 0,
        ScalarOp.Less => a < b ? 1 : 0,
        _ => a + b,
    };

    private static float Quotient(float a, float b) => b == 0 ? 0 : a / b;

    private static string[] Named(string kind, string names) => [.. names.Split(' ').Select(name => $"{kind}_EXPRESSION_{name}")];
}
