/*
 * Sets the starting velocity of newly born particles. A velocity is stored as the distance between
 * the position and the previous position over s.VelDt, so moving PrevPos back by velocity times
 * VelDt adds to it. Three of the initializers add in this way and their contributions sum up,
 * whereas VelocityFromCP overwrites what is there, so its place in the order matters. Each Init
 * handles the particles from start up to, but not including, start + count, with settings that
 * Load has read.
 */
namespace Kelvo.Client.Particles;

/// <summary>Adds a velocity by noise at the place and time of birth.</summary>
[PClass("C_INIT_InitialVelocityNoise")]
internal sealed class InitialVelocityNoise : PInitializer
{
    private Vector3 abs;
    private Vector3 absInverted;
    private VecInput placeOffset = VecInput.Zero;
    private FloatInput timeOffset = FloatInput.Zero;
    private VecInputBox output;
    private FloatInput timeScale = FloatInput.Zero;
    private FloatInput placeScale = FloatInput.Zero;
    private TransformInput transform;
    private bool perStep;

    public override void Init(PSystem s, int start, int count, float strength)
    {
        var frame = transform.Get(s);
        for (int i = start; i < start + count; i++)
        {
            ref var p = ref s.P[i];
            // Uses the particle's own creation time, so particles born at different moments within
            // one step can get different noise.
            float time = p.CreationTime * timeScale.Eval(s, i) + timeOffset.Eval(s, i);
            // Time is added equally to the three axes, which slides the sampling point diagonally
            // through the noise as time passes.
            var noise = PNoise.Noise3Vec(new Vector3(time) + p.Pos * placeScale.Eval(s, i) + placeOffset.Eval(s, i));
            // The two vectors serve as switches for each axis: any value other than 0 turns the
            // option on.
            for (int axis = 0; axis < 3; axis++)
                noise[axis] = PNoise.Map(noise[axis], abs[axis] != 0, absInverted[axis] != 0);
            // With perStep the output is the distance moved in one step, not a speed. Otherwise an
            // output of 100 with a VelDt of 0.02 moves PrevPos by 2.
            p.PrevPos -= frame.TransformDir(output.Eval(s, i).At(noise)) * (perStep ? 1 : s.VelDt);
        }
    }

    protected override void Load(Kv kv)
    {
        abs = kv.Vec3("m_vecAbsVal");
        absInverted = kv.Vec3("m_vecAbsValInv");
        placeOffset = V(kv, "m_vecOffsetLoc");
        timeOffset = F(kv, "m_flOffset");
        output = new(V(kv, "m_vecOutputMin"), V(kv, "m_vecOutputMax", Vector3.One));
        timeScale = F(kv, "m_flNoiseScale", 1);
        placeScale = F(kv, "m_flNoiseScaleLoc", 0.01f);
        transform = TransformInput.ReadOptional(kv["m_TransformInput"]);
        perStep = kv.Bool("m_bIgnoreDt");
        Declare(Bit(PAttr.PREV_XYZ), multipleOverride: true);
    }
}

/// <summary>Adds a speed in a random direction and a random velocity in a control point's frame.</summary>
[PClass("C_INIT_VelocityRandom")]
internal sealed class VelocityRandom : PInitializer
{
    private int cp;
    private FloatInputRange speed;
    private VecInputBox localVelocity;

    public override void Init(PSystem s, int start, int count, float strength)
    {
        for (int i = start; i < start + count; i++)
        {
            ref var p = ref s.P[i];
            // Direction, speed and local velocity use different salts, so that one draw does not
            // decide another.
            var scattered = PRandom.OnUnitSphere(SeedOf(s, p), Salt + 1) * speed.Eval(s, i).At(Random(s, p));
            // The scattered part stays in world axes; only the boxed velocity is turned by the
            // control point.
            p.PrevPos -= (scattered + s.Cp(cp).TransformDir(localVelocity.Eval(s, i).At(Random3(s, p, 4)))) * s.VelDt;
        }
    }

    protected override void Load(Kv kv)
    {
        cp = kv.Int("m_nControlPointNumber");
        speed = new(F(kv, "m_fSpeedMin"), F(kv, "m_fSpeedMax"));
        localVelocity = new(V(kv, "m_LocalCoordinateSystemSpeedMin"), V(kv, "m_LocalCoordinateSystemSpeedMax"));
        Declare(Bit(PAttr.PREV_XYZ), multipleOverride: true);
    }
}

/// <summary>Replaces the velocity, or only its direction, by an input.</summary>
[PClass("C_INIT_VelocityFromCP")]
internal sealed class VelocityFromCP : PInitializer
{
    private VecInput input = VecInput.Zero;
    private TransformInput transform;
    private float scale;
    private bool directionOnly;

    public override void Init(PSystem s, int start, int count, float strength)
    {
        var frame = transform.Get(s);
        for (int i = start; i < start + count; i++)
        {
            var velocity = frame.TransformDir(input.Eval(s, i)) * scale;
            // With directionOnly the present speed is kept, so a particle at rest stays at rest
            // and needs an earlier initializer to give it speed. The size of scale then cancels
            // out, but a negative scale still reverses the direction.
            s.SetVelocity(i, directionOnly ? PMath.SafeNormalize(velocity) * s.Velocity(i).Length() : velocity);
        }
    }

    protected override void Load(Kv kv)
    {
        input = V(kv, "m_velocityInput");
        transform = TransformInput.ReadOptional(kv["m_transformInput"]);
        scale = kv.Float("m_flVelocityScale", 1);
        directionOnly = kv.Bool("m_bDirectionOnly");
        // The velocity lives in the previous position, so that is the attribute to declare.
        Declare(Bit(PAttr.PREV_XYZ), multipleOverride: true);
    }
}

/// <summary>Adds the velocity of a control point.</summary>
[PClass("C_INIT_InheritVelocity")]
internal sealed class InheritVelocity : PInitializer
{
    private int cp;
    private float scale;

    public override void Init(PSystem s, int start, int count, float strength)
    {
        // The same for the whole batch, so it is worked out once before the loop.
        var move = s.CpVelocity(cp) * (scale * s.VelDt);
        // The loop variable must be a ref, or the subtraction would change a copy of the particle.
        foreach (ref var p in s.P.AsSpan(start, count))
            p.PrevPos -= move;
    }

    protected override void Load(Kv kv)
    {
        cp = kv.Int("m_nControlPointNumber");
        scale = kv.Float("m_flVelocityScale", 1);
        Declare(Bit(PAttr.PREV_XYZ), multipleOverride: true);
    }
}
