namespace Kelvo.Ui;

/// <summary>An easing: the cubic Bézier from (0, 0) to (1, 1) with these two inner control points.</summary>
public readonly record struct Curve(float X1, float Y1, float X2, float Y2)
{
    public static readonly Curve Linear = new(0, 0, 1, 1);
    public static readonly Curve Ease = new(0.25f, 0.1f, 0.25f, 1);
    public static readonly Curve EaseIn = new(0.42f, 0, 1, 1);
    public static readonly Curve EaseOut = new(0, 0, 0.58f, 1);
    public static readonly Curve EaseInOut = new(0.42f, 0, 0.58f, 1);
    public static readonly Curve PageOut = new(0, 0.9f, 0, 0.9f);

    private const int NewtonRounds = 6;
    private const int BisectionRounds = 20;

    /// <summary>One coordinate of the curve at parameter t.</summary>
    public static float Bez(float t, float p1, float p2) => 3 * (1 - t) * (1 - t) * t * p1 + 3 * (1 - t) * t * t * p2 + t * t * t;

    /// <summary>The derivative of <see cref="Bez"/>.</summary>
    public static float Der(float t, float p1, float p2) => 3 * (1 - t) * (1 - t) * p1 + 6 * (1 - t) * t * (p2 - p1) + 3 * t * t * (1 - p2);

    public float Evaluate(float x)
    {
        if (x <= 0 || x >= 1 || (X1 == Y1 && X2 == Y2))
            return Maths.Clamp01(x);
        return Bez(Solve(x), Y1, Y2);
    }

    /// <summary>The parameter at which the curve reaches x, found the slow and sure way.</summary>
    public float Bisect(float x)
    {
        float low = 0, high = 1, middle = 0;
        for (int round = 0; round < BisectionRounds; round++)
        {
            middle = (low + high) / 2;
            (low, high) = Bez(middle, X1, X2) < x ? (middle, high) : (low, middle);
        }
        return middle;
    }

    private float Solve(float x)
    {
        float t = x;
        for (int round = 0; round < NewtonRounds; round++)
        {
            float error = Bez(t, X1, X2) - x;
            if (Math.Abs(error) < 1e-4f)
                break;
            float slope = Der(t, X1, X2);
            if (Math.Abs(slope) < 1e-5f)
                return Bisect(x);
            t = Maths.Clamp01(t - error / slope);
        }
        return t;
    }
}
