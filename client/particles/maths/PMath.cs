namespace Kelvo.Client.Particles;

/// <summary>Curves and angles of the particle system, and the way between its space (game units, z up) and the engine's.</summary>
public static class PMath
{
    public const float UnitToMeter = KelvoUnits.ToOstra;
    public const float MeterToUnit = KelvoUnits.FromOstra;
    public const float Deg2Rad = Maths.Deg2Rad;
    public const float Rad2Deg = Maths.Rad2Deg;

    /// <summary>A particle-space position in engine space.</summary>
    public static Vector3 ToOstra(Vector3 position) => DirToOstra(position) * UnitToMeter;

    /// <summary>An engine position in particle space.</summary>
    public static Vector3 ToSource(Vector3 position) => DirToSource(position) * MeterToUnit;

    public static Vector3 DirToOstra(Vector3 direction) => Vector3.Shuffle(direction, 0, 2, 1);

    public static Vector3 DirToSource(Vector3 direction) => DirToOstra(direction);

    public static float Clamp01(float value) => float.ClampNative(value, 0, 1);

    public static Vector3 Clamp01(Vector3 value) => Vector3.Clamp(value, Vector3.Zero, Vector3.One);

    public static float Fraction(float value) => value - MathF.Floor(value);

    public static float Lerp(float a, float b, float t) => a + (b - a) * t;

    public static Vector3 Lerp(Vector3 a, Vector3 b, float t) => a + (b - a) * t;

    public static Vector3 Lerp(Vector3 a, Vector3 b, Vector3 t) => a + (b - a) * t;

    /// <summary>x for an index up to 0, y for 1, z from 2 on.</summary>
    public static float Axis(this Vector3 vector, int index) => vector[Math.Clamp(index, 0, 2)];

    public static float AxisOrZero(this Vector3 vector, int index) => index is >= 0 and <= 2 ? vector[index] : 0;

    public static bool IsZero(Vector3 vector) => vector.LengthSquared() < 1e-10f;

    public static float RemapValClamped(float value, float a, float b, float c, float d)
    {
        if (a == b)
            return value >= b ? d : c;

        return Lerp(c, d, Clamp01((value - a) / (b - a)));
    }

    public static float SimpleSpline(float value) => value * value * (3 - 2 * value);

    public static float Pow(float value, float exponent) => exponent == 1 ? value : MathF.Pow(value, exponent);

    /// <summary>The power that takes 0.5 to <paramref name="amount"/>.</summary>
    public static float BiasExponent(float amount) => amount == 0.5f ? 1 : -MathF.Log2(amount > 0 ? amount : 1e-6f);

    public static float Bias(float x, float amount) => Pow(MathF.Max(x, 0), BiasExponent(amount));

    public static float SchlickBias(float x, float bias) => x / ((1 - x) * (1 / bias - 2) + 1);

    public static float BiasCurve(float x, PBiasType type, float parameter)
    {
        x = Clamp01(x);
        if (parameter == 0)
            return x;

        float p = Math.Clamp(parameter, -0.999f, 0.999f);
        return type switch
        {
            PBiasType.Exponential => MathF.Pow(x, (1 - p) / (1 + p)),
            PBiasType.Gain when x < 0.5f => 0.5f * SchlickBias(2 * x, (p + 1) / 2),
            PBiasType.Gain => 1 - 0.5f * SchlickBias(2 - 2 * x, (1 - p) / 2),
            _ => SchlickBias(x, (p + 1) / 2),
        };
    }

    public static float FadeInOut(float inStart, float inEnd, float outStart, float outEnd, float t)
    {
        if (inStart > t || (outEnd > 0 && t > outEnd))
            return 0;

        float weight = inEnd > inStart && inEnd > t ? (t - inStart) / (inEnd - inStart) : 1;
        float fadeFrom = MathF.Max(outStart, inEnd);
        return fadeFrom < t && fadeFrom < outEnd ? MathF.Min(weight, (t - outEnd) / (fadeFrom - outEnd)) : weight;
    }

    public static Vector3 SafeNormalize(Vector3 vector)
    {
        float length = vector.Length();
        return length > 1e-12f ? vector / length : Vector3.Zero;
    }

    /// <summary>The axes for pitch, yaw and roll in degrees.</summary>
    public static void AngleVectors(Vector3 angles, out Vector3 fwd, out Vector3 right, out Vector3 up)
    {
        var (sp, cp) = MathF.SinCos(angles.X * Deg2Rad);
        var (sy, cy) = MathF.SinCos(angles.Y * Deg2Rad);
        var (sr, cr) = MathF.SinCos(angles.Z * Deg2Rad);
        fwd = new Vector3(cp * cy, cp * sy, -sp);
        right = new Vector3(-sr * sp * cy + cr * sy, -sr * sp * sy - cr * cy, -sr * cp);
        up = new Vector3(cr * sp * cy + sr * sy, cr * sp * sy - sr * cy, cr * cp);
    }

    /// <summary>The rotation for pitch, yaw and roll in degrees.</summary>
    public static Quaternion QAngle(Vector3 angles)
    {
        AngleVectors(angles, out var fwd, out var right, out var up);
        return FromAxes(fwd, -right, up);
    }

    /// <summary>The rotation that takes x, y and z to the given axes.</summary>
    public static Quaternion FromAxes(Vector3 fwd, Vector3 left, Vector3 up) =>
        Quaternion.CreateFromRotationMatrix(Matrix4x4.Create(new Vector4(fwd, 0), new Vector4(left, 0), new Vector4(up, 0), Vector4.UnitW));

    /// <summary>The inverse of <see cref="QAngle"/>, but in radians.</summary>
    public static void QuaternionToAngles(Quaternion rotation, out float pitch, out float yaw, out float roll)
    {
        var frame = new ControlPoint { Rotation = rotation };
        float flat = frame.Fwd.AsVector2().Length();
        bool vertical = flat <= 0.001f;
        pitch = MathF.Atan2(-frame.Fwd.Z, flat);
        yaw = vertical ? MathF.Atan2(-frame.Left.X, frame.Left.Y) : Heading(frame.Fwd);
        roll = vertical ? 0 : MathF.Atan2(frame.Left.Z, frame.Up.Z);
    }

    /// <summary>The angle of a direction in the ground plane, in radians.</summary>
    public static float Heading(Vector3 direction) => MathF.Atan2(direction.Y, direction.X);

    /// <summary>Turns an angle by a share of the shorter way to its goal; all in radians.</summary>
    public static float TurnToward(float angle, float goal, float share)
    {
        float turn = Fraction((goal - angle) / MathF.Tau) * MathF.Tau;
        return angle + (turn > MathF.PI ? turn - MathF.Tau : turn) * Clamp01(share);
    }

    public static Vector3 RotateAround(Vector3 vector, Vector3 axis, float angle) => RotateAround(vector, axis, MathF.SinCos(angle));

    public static Vector3 RotateAround(Vector3 vector, Vector3 axis, (float Sin, float Cos) angle) =>
        vector * angle.Cos + Vector3.Cross(axis, vector) * angle.Sin + axis * (Vector3.Dot(axis, vector) * (1 - angle.Cos));
}

/// <summary>The shapes of <see cref="PMath.BiasCurve"/>.</summary>
public enum PBiasType
{
    Standard,
    Gain,
    Exponential,
}
