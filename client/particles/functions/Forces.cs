/*
 * Adds accelerations to the particles of a system. Each AddForces goes through accel, where entry
 * i belongs to s.P[i], and adds to what is there, so that several forces sum up and their order
 * does not matter beyond rounding. Strength is a plain factor here and is not clamped. Positions
 * and velocities are only read; turning the sums into movement is left to the caller.
 */
namespace Kelvo.Client.Particles;

/// <summary>Pulls toward a control point; a negative amount pushes away.</summary>
[PClass("C_OP_AttractToControlPoint")]
internal sealed class AttractToControlPoint : PForce
{
    private Vector3 componentScale;
    private FloatInput amount = FloatInput.Zero;
    private float exponent;
    private TransformInput transform;
    private FloatInput minAmount = FloatInput.Zero;
    private FloatInput minDistance = FloatInput.Zero;
    private bool applyMin;

    public override void AddForces(PSystem s, Span<Vector3> accel, float strength)
    {
        var center = transform.Get(s).Pos;
        var scale = componentScale * strength;
        for (int i = 0; i < accel.Length; i++)
        {
            var offset = s.P[i].Pos - center;
            float distance = offset.Length();
            // Inside the minimum distance the falloff is taken at distance 1. The offset keeps its
            // true length, so the pull there shrinks evenly to nothing at the centre.
            distance = distance < minDistance.Eval(s, i) ? 1 : distance;
            // Skips a particle that sits on the centre, where there is no direction and the
            // division would fail.
            if (distance > 1.1920929e-7f)
            {
                // The minimum is a floor on the signed amount, so it can turn a push into a pull:
                // an amount of -50 with a minimum of 10 acts as 10.
                float pull = applyMin ? MathF.Max(amount.Eval(s, i), minAmount.Eval(s, i)) : amount.Eval(s, i);
                // The offset points away from the centre, hence the subtraction. Dividing by
                // distance makes it a unit direction, which the falloff then scales: amount 100,
                // exponent -2 and distance 10 give a pull of 100 * 0.01 = 1.
                accel[i] -= scale * offset * (pull / distance * (exponent == 0 ? 1 : MathF.Pow(distance, exponent)));
            }
        }
    }

    protected override void Load(Kv kv)
    {
        componentScale = kv.Vec3("m_vecComponentScale", Vector3.One);
        amount = F(kv, "m_fForceAmount", 100);
        // Negates the power and cuts it toward zero to a multiple of a quarter: 2 becomes -2, 1.3
        // becomes -1.25, and 0.2 becomes 0, which means no falloff.
        exponent = MathF.Truncate(kv.Float("m_fFalloffPower", 2) * -4) / 4;
        transform = MainTransform(kv);
        minAmount = F(kv, "m_fForceAmountMin");
        minDistance = F(kv, "m_fMinimumDistance");
        applyMin = kv.Bool("m_bApplyMinForce");
    }
}

/// <summary>A new random push in every step.</summary>
[PClass("C_OP_RandomForce")]
internal sealed class RandomForce : PForce
{
    private PBox force;

    public override void AddForces(PSystem s, Span<Vector3> accel, float strength)
    {
        // The key joins the seed, the particle's Id and the step index, so the push changes with
        // each step yet can be repeated. Using the Id instead of i keeps it independent of the
        // particle's place in the array.
        for (int i = 0; i < accel.Length; i++)
            accel[i] += force.At(PRandom.Hash3(PRandom.StepKey(s.Seed, (int)s.P[i].Id, s.StepIndex), Salt)) * strength;
    }

    protected override void Load(Kv kv) => force = PBox.Read(kv, "m_MinForce", "m_MaxForce");
}

/// <summary>A swirl around an axis through a control point.</summary>
[PClass("C_OP_TwistAroundAxis")]
internal sealed class TwistAroundAxis : PForce
{
    private float amount;
    private Vector3 twistAxis;
    private bool localSpace;
    private int cp;

    public override void AddForces(PSystem s, Span<Vector3> accel, float strength)
    {
        ref readonly var frame = ref s.Cp(cp);
        var axis = localSpace ? frame.TransformDir(twistAxis) : twistAxis;
        // The cross product is normalized, so neither the length of the axis nor the distance from
        // it changes the push; only amount and strength do.
        for (int i = 0; i < accel.Length; i++)
            accel[i] += PMath.SafeNormalize(Vector3.Cross(axis, s.P[i].Pos - frame.Pos)) * (amount * strength);
    }

    protected override void Load(Kv kv)
    {
        amount = kv.Float("m_fForceAmount");
        twistAxis = kv.Vec3("m_TwistAxis", Vector3.UnitZ);
        localSpace = kv.Bool("m_bLocalSpace");
        cp = kv.Int("m_nControlPointNumber");
    }
}

/// <summary>Turbulence that neither gathers nor scatters the particles.</summary>
[PClass("C_OP_CurlNoiseForce")]
internal sealed class CurlNoiseForce : PForce
{
    private VecInput frequencyInput = VecInput.Zero;
    private VecInput scaleInput = VecInput.Zero;
    private VecInput offsetInput = VecInput.Zero;

    public override void AddForces(PSystem s, Span<Vector3> accel, float strength)
    {
        // The three inputs are evaluated once for the whole system, before the loop, and so cannot
        // vary by particle.
        var frequency = frequencyInput.EvalSystem(s);
        var scale = scaleInput.EvalSystem(s) * strength;
        var offset = offsetInput.EvalSystem(s);
        // Frequency scales the position per axis before the noise is sampled: at 0.02, one unit of
        // noise space covers 50 units of the world.
        for (int i = 0; i < accel.Length; i++)
            accel[i] += scale * PNoise.Curl(offset + frequency * s.P[i].Pos);
    }

    protected override void Load(Kv kv)
    {
        frequencyInput = V(kv, "m_vecNoiseFreq", new Vector3(0.02f));
        scaleInput = V(kv, "m_vecNoiseScale", new Vector3(1000));
        offsetInput = V(kv, "m_vecOffset");
    }
}

/// <summary>Four octaves of noise.</summary>
[PClass("C_OP_TurbulenceForce")]
internal sealed class TurbulenceForce : PForce
{
    private readonly (float Scale, Vector3 Amount)[] octaves = new (float, Vector3)[4];

    public override void AddForces(PSystem s, Span<Vector3> accel, float strength)
    {
        foreach (var (scale, amount) in octaves)
        {
            // Each octave samples at the particle's position times its own scale. Octaves with
            // equal scales therefore sample the same noise, and their amounts simply add up.
            for (int i = 0; i < accel.Length; i++)
                accel[i] += PNoise.Noise3Vec(s.P[i].Pos * scale) * amount * strength;
        }
    }

    protected override void Load(Kv kv)
    {
        for (int i = 0; i < octaves.Length; i++)
            octaves[i] = (kv.Float($"m_flNoiseCoordScale{i}", 1), kv.Vec3($"m_vecNoiseAmount{i}", Vector3.One));
    }
}

/// <summary>Steers every particle toward the mean direction and speed of the flock.</summary>
[PClass("C_OP_VelocityMatchingForce")]
internal sealed class VelocityMatchingForce : PForce
{
    private float directionScale;
    private float speedScale;

    public override void AddForces(PSystem s, Span<Vector3> accel, float strength)
    {
        var mean = Vector3.Zero;
        // The mean must be complete before any steering starts. Dividing inside the loop means
        // that an empty span divides nothing.
        for (int i = 0; i < accel.Length; i++)
            mean += s.Velocity(i) / accel.Length;

        var meanDirection = PMath.SafeNormalize(mean);
        for (int i = 0; i < accel.Length; i++)
        {
            float speed = s.Velocity(i).Length();
            var direction = PMath.SafeNormalize(s.Velocity(i));
            // The first part changes speed along the particle's own direction, the second turns
            // that direction toward the mean. At speed 10, with a mean speed of 20 and a speed
            // scale of 0.1, the first part adds 1.
            var steer = direction * ((mean.Length() - speed) * speedScale) + (meanDirection - direction) * (directionScale * speed);
            // Steer is a change of velocity, so it is divided by the step time to become an
            // acceleration. The floor of 0.001 covers a step of zero length.
            accel[i] += steer * (strength / MathF.Max(s.Dt, 0.001f));
        }
    }

    protected override void Load(Kv kv)
    {
        directionScale = kv.Float("m_flDirScale", 0.01f);
        speedScale = kv.Float("m_flSpdScale", 0.1f);
    }
}

/// <summary>Every particle of the parent system is a whirl that fades toward its radius.</summary>
[PClass("C_OP_ParentVortices")]
internal sealed class ParentVortices : PForce
{
    private float scale;
    private Vector3 axis;

    public override void AddForces(PSystem s, Span<Vector3> accel, float strength)
    {
        // Without a parent system the span is empty and no force is added. Otherwise the cost is
        // the parent's particles times this system's.
        foreach (ref var vortex in s.Parent is { } parent ? parent.Live : [])
        {
            for (int i = 0; i < accel.Length; i++)
            {
                var offset = s.P[i].Pos - vortex.Pos;
                // Falls in a straight line from 1 at the whirl's centre to 0 at its radius and
                // stays 0 beyond: at distance 25 of radius 100 it is 0.75. The floor of 1 keeps a
                // tiny or zero radius out of the division.
                float nearness = MathF.Max(1 - offset.Length() / MathF.Max(vortex.Radius, 1), 0);
                accel[i] += PMath.SafeNormalize(Vector3.Cross(axis, offset)) * (nearness * scale * strength);
            }
        }
    }

    protected override void Load(Kv kv)
    {
        scale = kv.Float("m_flForceScale", 1);
        axis = PMath.SafeNormalize(kv.Vec3("m_vecTwistAxis", Vector3.UnitZ));
    }
}
