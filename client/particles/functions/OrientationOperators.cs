/*
 * Turns live particles in each step, either by changing an angle or by writing a direction to a
 * vector attribute. The spinning operators add to the present angle, while those built on Facing
 * close part of the gap to a heading. Those built on DirectionOutput only work out a direction and
 * leave scaling and blending to it, and FrameAngles writes a control point's angles. Load fills
 * these helpers from the definition before Operate uses them. Angles are stored in radians, though
 * the definition gives degrees.
 */
namespace Kelvo.Client.Particles;

/// <summary>Turns each particle at its own rotation speed.</summary>
[PClass("C_OP_SpinUpdate")]
internal sealed class SpinUpdate : POperator
{
    public override void Operate(PSystem s, float strength)
    {
        // Strength shortens the time and not the speed, so RotationSpeed itself stays unchanged:
        // half strength turns a step of 0.1 s into 0.05 s.
        float time = s.Dt * strength;
        foreach (ref var p in s.Live)
            p.Rotation += p.RotationSpeed * time;
    }
}

[PClass("C_OP_Spin")]
internal sealed class Spin() : SpinAll(PAttr.ROTATION);

[PClass("C_OP_SpinYaw")]
internal sealed class SpinYaw() : SpinAll(PAttr.YAW);

/// <summary>Turns all particles at one rate, which may slow down as they age.</summary>
internal abstract class SpinAll(int field) : POperator
{
    private FloatInput rateInput = FloatInput.Zero;
    private float finalRate;
    private float slowingTime;

    public override void Operate(PSystem s, float strength)
    {
        float rate = rateInput.EvalSystem(s);
        // The final rate takes the sign of the starting rate, so slowing down doesn't reverse the
        // spin: from -90 with a final rate of 30, the goal is -30.
        float goal = rate >= 0 ? finalRate : -finalRate;
        foreach (ref var p in s.Live)
        {
            // Going from 90 to 30 degrees per second over 2 s, a particle aged 1 s turns at 60,
            // and from 2 s on it stays at 30. Without a slowing time the rate is constant, and
            // nothing is divided by zero.
            float degrees = slowingTime > 0 ? PMath.Lerp(rate, goal, PMath.Clamp01(p.Age / slowingTime)) : rate;
            // The rate is still in degrees here, because the input is evaluated anew in each step
            // and can't be converted in Load.
            p.AddFloat(field, degrees * PMath.Deg2Rad * s.Dt * strength);
        }
    }

    protected override void Load(Kv kv)
    {
        rateInput = F(kv, "m_nSpinRateDegrees");
        finalRate = kv.Float("m_nSpinRateMinDegrees");
        slowingTime = kv.Float("m_fSpinRateStopTime");
    }
}

/// <summary>Turns particles the way they move over the ground.</summary>
[PClass("C_OP_OrientTo2dDirection")]
internal sealed class OrientTo2dDirection : POperator
{
    private Facing facing;

    public override void Operate(PSystem s, float strength)
    {
        for (int i = 0; i < s.Count; i++)
        {
            var velocity = s.Velocity(i);
            // The limit is for the squared length, so below a speed of 0.001 the particle keeps
            // its angle instead of following a heading made of rounding noise.
            if (velocity.LengthSquared() >= 1e-6f)
                facing.Turn(ref s.P[i], velocity, strength);
        }
    }

    protected override void Load(Kv kv) => facing = Facing.Read(kv, PAttr.ROTATION);
}

/// <summary>Turns particles toward a control point.</summary>
[PClass("C_OP_Orient2DRelToCP")]
internal sealed class Orient2DRelToCP : POperator
{
    private Facing facing;
    private int cp;

    public override void Operate(PSystem s, float strength)
    {
        foreach (ref var p in s.Live)
            facing.Turn(ref p, s.Cp(cp).Pos - p.Pos, strength);
    }

    protected override void Load(Kv kv)
    {
        facing = Facing.Read(kv, PAttr.ROTATION);
        cp = kv.Int("m_nCP");
    }
}

/// <summary>Turns particles the way a control point looks.</summary>
[PClass("C_OP_RemapTransformOrientationToYaw")]
internal sealed class RemapTransformOrientationToYaw : POperator
{
    private Facing facing;
    private TransformInput transform;

    public override void Operate(PSystem s, float strength)
    {
        // Read once, since the goal is the same for the particles; they may still differ while
        // each closes the gap from its own angle.
        var forward = transform.Get(s).Fwd;
        foreach (ref var p in s.Live)
            facing.Turn(ref p, forward, strength);
    }

    protected override void Load(Kv kv)
    {
        facing = Facing.Read(kv, PAttr.YAW);
        transform = Tr(kv, "m_TransformInput");
    }
}

/// <summary>Gives particles the pitch, yaw and roll of a control point.</summary>
[PClass("C_OP_RemapTransformOrientationToRotations", "C_OP_RemapCPOrientationToRotations")]
internal sealed class RemapTransformOrientationToRotations : POperator
{
    private FrameAngles angles;

    public override void Operate(PSystem s, float strength) => angles.WriteTo(s, s.Live);

    protected override void Load(Kv kv) => angles = FrameAngles.Read(Tr(kv, "m_TransformInput"), kv);
}

/// <summary>Turns a vector attribute around an axis that each particle draws.</summary>
[PClass("C_OP_RotateVector")]
internal sealed class RotateVector : POperator
{
    private int field;
    /// <summary>
    /// The corners between which the axis is drawn. They need not be unit vectors, because the
    /// drawn axis is normalized before use.
    /// </summary>
    private PBox axes;
    private PRange rate;
    private bool normalize;
    private FloatInput scale = FloatInput.Zero;

    public override void Operate(PSystem s, float strength)
    {
        for (int i = 0; i < s.Count; i++)
        {
            ref var p = ref s.P[i];
            // The rate is already in radians. At 180 degrees per second with a scale of 1, a step
            // of 0.1 s at full strength turns the vector by 18 degrees.
            float angle = scale.Eval(s, i) * s.Dt * rate.At(Random(s, p, 3)) * strength;
            var turned = PMath.RotateAround(p.GetVec(field), PMath.SafeNormalize(axes.At(Random3(s, p))), angle);
            // The result goes back to the attribute it came from, so the turns add up over the
            // steps. Normalizing keeps rounding from slowly changing the length, but it also drops
            // any length the vector had.
            p.SetVec(field, normalize ? PMath.SafeNormalize(turned) : turned);
        }
    }

    protected override void Load(Kv kv)
    {
        field = kv.Int("m_nFieldOutput", PAttr.NORMAL);
        axes = new PBox(kv.Vec3("m_vecRotAxisMin", Vector3.UnitZ), kv.Vec3("m_vecRotAxisMax", Vector3.UnitZ));
        // Both ends default to 180, so the rate varies between particles only if the definition
        // sets them apart.
        rate = PRange.Read(kv, "m_flRotRateMin", "m_flRotRateMax", 180, 180) * PMath.Deg2Rad;
        normalize = kv.Bool("m_bNormalize", true);
        scale = F(kv, "m_flScale", 1);
    }
}

/// <summary>Writes each particle's velocity to a vector attribute.</summary>
[PClass("C_OP_RemapVelocityToVector")]
internal sealed class RemapVelocityToVector : POperator
{
    private DirectionOutput output;

    public override void Operate(PSystem s, float strength)
    {
        // Goes by index because the velocity is asked for by index and must belong to the same
        // particle.
        for (int i = 0; i < s.Count; i++)
            output.Blend(ref s.P[i], s.Velocity(i), strength);
    }

    protected override void Load(Kv kv) => output = DirectionOutput.Read(kv);
}

/// <summary>Writes the way from a control point to each particle to a vector attribute.</summary>
[PClass("C_OP_RemapDirectionToCPToVector")]
internal sealed class RemapDirectionToCPToVector : POperator
{
    private DirectionOutput output;
    private int cp;
    private float angle;
    private Vector3 axis;
    private int strengthField;

    public override void Operate(PSystem s, float strength)
    {
        // The angle is fixed, so its sine and cosine are worked out once for the loop.
        var turn = MathF.SinCos(angle);
        foreach (ref var p in s.Live)
        {
            // With no strength attribute the weight is 1. Otherwise the particle's own value is
            // limited to 0 to 1 and multiplied by the operator's strength: 0.5 and 0.5 blend in a
            // quarter of the direction.
            float weight = strengthField is >= 0 and not PAttr.UNUSED ? PMath.Clamp01(p.GetFloat(strengthField)) : 1;
            output.Blend(ref p, PMath.RotateAround(p.Pos - s.Cp(cp).Pos, axis, turn), weight * strength);
        }
    }

    protected override void Load(Kv kv)
    {
        output = DirectionOutput.Read(kv);
        cp = kv.Int("m_nCP");
        angle = kv.Float("m_flOffsetRot") * PMath.Deg2Rad;
        axis = PMath.SafeNormalize(kv.Vec3("m_vecOffsetAxis"));
        strengthField = kv.Int("m_nFieldStrength", -1);
    }
}

/// <summary>Writes a control point's forward axis to a vector attribute.</summary>
[PClass("C_OP_RemapControlPointDirectionToVector")]
internal sealed class RemapControlPointDirectionToVector : POperator
{
    private DirectionOutput output;
    private int cp;

    public override void Operate(PSystem s, float strength)
    {
        foreach (ref var p in s.Live)
            output.Blend(ref p, s.Cp(cp).Fwd, strength);
    }

    protected override void Load(Kv kv)
    {
        output = DirectionOutput.Read(kv);
        cp = kv.Int("m_nControlPointNumber");
    }
}

/// <summary>Writes a control point's velocity to a vector attribute.</summary>
[PClass("C_OP_RemapCPVelocityToVector")]
internal sealed class RemapCPVelocityToVector : POperator
{
    private DirectionOutput output;
    private int cp;

    public override void Operate(PSystem s, float strength)
    {
        // One velocity serves the whole loop; the output's scale and normalizing are applied to it
        // in Blend.
        var velocity = s.CpVelocity(cp);
        foreach (ref var p in s.Live)
            output.Blend(ref p, velocity, 1);
    }

    protected override void Load(Kv kv)
    {
        output = DirectionOutput.Read(kv);
        cp = kv.Int("m_nControlPoint");
    }
}

/// <summary>An angle attribute that turns toward a direction in the ground plane, by a share of the way in each step.</summary>
internal readonly record struct Facing(int Field, float Offset, float Share)
{
    /// <summary>
    /// The field passed in is only the default, ROTATION or YAW depending on the operator, and the
    /// definition may name another.
    /// </summary>
    public static Facing Read(Kv kv, int field) =>
        new(kv.Int("m_nFieldOutput", field), kv.Float("m_flRotOffset") * PMath.Deg2Rad, kv.Float("m_flSpinStrength", 1));

    /// <summary>
    /// The share is of the gap that is left, and it counts per step, not per second. With a share
    /// of 0.25 and a goal 80 degrees away, the first step turns by 20 and the second by 15.
    /// </summary>
    public void Turn(ref Particle p, Vector3 direction, float strength) =>
        p.SetFloat(Field, PMath.TurnToward(p.GetFloat(Field), PMath.Heading(direction) + Offset, Share * strength));
}

/// <summary>The vector attribute that an operator writes a direction to.</summary>
internal readonly record struct DirectionOutput(int Field, float Scale, bool Normalize)
{
    public static DirectionOutput Read(Kv kv) =>
        new(kv.Int("m_nFieldOutput", PAttr.NORMAL), kv.Float("m_flScale", 1), kv.Bool("m_bNormalize"));

    /// <summary>
    /// Normalizing comes before scaling, so Scale is then the length written. For (30, 40, 0) and a
    /// scale of 2, that gives (1.2, 1.6, 0), and (60, 80, 0) without it. The clamp keeps a strength
    /// above 1 from overshooting the direction.
    /// </summary>
    public void Blend(ref Particle p, Vector3 direction, float share) =>
        p.BlendVec(Field, (Normalize ? PMath.SafeNormalize(direction) : direction) * Scale, PMath.Clamp01(share));
}
