namespace Kelvo.Client.Particles;

/// <summary>How a computed value is combined with the attribute that it is written to.</summary>
internal enum PSetMethod
{
    Replace,
    ScaleInitial,
    AddInitial,
    Ramp,
    ScaleCurrent,
    AddCurrent,
}

/// <summary>The write modes that functions share.</summary>
internal static class PSet
{
    private static readonly string[] Names =
    [
        "PARTICLE_SET_REPLACE_VALUE", "PARTICLE_SET_SCALE_INITIAL_VALUE", "PARTICLE_SET_ADD_TO_INITIAL_VALUE",
        "PARTICLE_SET_RAMP_CURRENT_VALUE", "PARTICLE_SET_SCALE_CURRENT_VALUE", "PARTICLE_SET_ADD_TO_CURRENT_VALUE",
    ];

    public static PSetMethod Read(Kv kv, string key = "m_nSetMethod") => (PSetMethod)kv.Enum(key, 0, Names);

    public static float Apply(float current, float initial, float value, PSetMethod method, float dt) => method switch
    {
        PSetMethod.ScaleInitial => initial * value,
        PSetMethod.AddInitial => initial + value,
        PSetMethod.Ramp => current + value * dt,
        PSetMethod.ScaleCurrent => current * value,
        PSetMethod.AddCurrent => current + value,
        _ => value,
    };

    public static Vector3 Apply(Vector3 current, Vector3 initial, Vector3 value, PSetMethod method, float dt) => new(
        Apply(current.X, initial.X, value.X, method, dt),
        Apply(current.Y, initial.Y, value.Y, method, dt),
        Apply(current.Z, initial.Z, value.Z, method, dt));

    public static bool IsAngle(int attr) => attr is PAttr.ROTATION or PAttr.ROTATION_SPEED or PAttr.YAW or PAttr.PITCH;

    /// <summary>Definitions give angles in degrees and particles keep radians; factors have no unit.</summary>
    public static float InputScale(int attr, PSetMethod method = PSetMethod.Replace) =>
        IsAngle(attr) && method is not (PSetMethod.ScaleInitial or PSetMethod.ScaleCurrent) ? PMath.Deg2Rad : 1;

    public static void Write(ref Particle p, int attr, float value) => p.SetFloat(attr, PAttr.IsInt(attr) ? MathF.Truncate(value) : value);
}

/// <summary>The scalar attribute that an operator writes, and the way it writes it.</summary>
internal readonly record struct ScalarOutput(int Field, PSetMethod Method = PSetMethod.Replace)
{
    public float InputScale => PSet.InputScale(Field, Method);

    public static ScalarOutput Plain(Kv kv, int field = PAttr.RADIUS) => new(kv.Int("m_nFieldOutput", field));

    public static ScalarOutput WithMethod(Kv kv, string key = "m_nFieldOutput") => new(kv.Int(key, PAttr.RADIUS), PSet.Read(kv));

    /// <summary>For a particle that is being born, whose current value is its initial one.</summary>
    public void Start(PSystem s, int i, float value)
    {
        float current = s.P[i].GetFloat(Field);
        PSet.Write(ref s.P[i], Field, PSet.Apply(current, current, value * InputScale, Method, s.Dt));
    }

    /// <summary>Moves the attribute by <paramref name="share"/> of the way to what the method makes of the value.</summary>
    public void Blend(PSystem s, int i, float value, float share)
    {
        ref var p = ref s.P[i];
        float current = p.GetFloat(Field);
        float initial = Method is PSetMethod.ScaleInitial or PSetMethod.AddInitial ? s.Init[i].GetFloat(Field) : current;
        PSet.Write(ref p, Field, PMath.Lerp(current, PSet.Apply(current, initial, value, Method, s.Dt), share));
    }
}
