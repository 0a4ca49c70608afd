/*
 * Moves live particles one step at a time. Velocity is held as the step's move, Pos minus PrevPos,
 * and not in a field of its own. BasicMovement turns that pair into the next one, and the other
 * operators correct a particle's place, its move or both, so what they leave is what BasicMovement
 * carries on in the next step. Load reads an operator's settings and has to run before Operate,
 * which takes the time, control points and particles from the PSystem.
 */
namespace Kelvo.Client.Particles;

/// <summary>Moves the particles by their velocity, gravity and the definition's forces.</summary>
[PClass("C_OP_BasicMovement")]
internal sealed class BasicMovement : POperator
{
    /// <summary>
    /// Drag is a loss per 1/30 of a second, and this turns a step's length into a number of such
    /// losses.
    /// </summary>
    private const float DragStepsPerSecond = 30;

    private VecInput gravity = VecInput.Zero;
    private FloatInput dragInput = FloatInput.Zero;

    public override void Operate(PSystem s, float strength)
    {
        // Gravity that depends on the particle can't be evaluated once for the system, so the
        // forces are gathered without it and it is added to each particle's entry afterwards.
        bool ownGravity = gravity.NeedsParticle;
        var accel = s.GatherForces(ownGravity ? Vector3.Zero : gravity.EvalSystem(s));
        for (int i = 0; ownGravity && i < accel.Length; i++)
            accel[i] += gravity.Eval(s, i);

        // The stored move spans the previous step, so it is rescaled to this one.
        float drag = PMath.Clamp01(dragInput.EvalSystem(s));
        // With a drag of 0.1, a step of 1/60 s and a stored step of 1/30 s, drag keeps 0.9^0.5 =
        // 0.949 of the move and the shorter step halves that to 0.474. A drag of 1 keeps nothing,
        // so only the forces move the particle.
        float keep = (drag > 0 ? MathF.Pow(1 - drag, s.Dt * DragStepsPerSecond) : 1) * s.Dt / s.VelDt;
        float dtSquared = s.Dt * s.Dt;
        var particles = s.Live;
        for (int i = 0; i < particles.Length; i++)
        {
            ref var p = ref particles[i];
            var next = p.Pos + (p.Pos - p.PrevPos) * keep + accel[i] * (dtSquared * p.ForceScale);
            // The old place is stored only after the next one is worked out, because that sum
            // still needs the previous PrevPos.
            p.PrevPos = p.Pos;
            p.Pos = next;
            // A NaN would pass through the move into the following steps, so the particle is
            // marked dead; the |= keeps a mark that is already set.
            p.Dead |= float.IsNaN(next.X) | float.IsNaN(next.Y) | float.IsNaN(next.Z);
        }
    }

    protected override void Load(Kv kv)
    {
        gravity = V(kv, "m_Gravity");
        dragInput = F(kv, "m_fDrag");
    }
}

/// <summary>Keeps the speed of this step's move between two limits.</summary>
[PClass("C_OP_MaxVelocity")]
internal sealed class MaxVelocity : POperator
{
    private FloatInput maxSpeed = FloatInput.Zero;
    private float minSpeed;
    private int limitCp;
    private int limitAxis;

    public override void Operate(PSystem s, float strength)
    {
        // A control point number from 0 on replaces the input: one axis of that point's position
        // is then read as a speed.
        float limit = limitCp >= 0 ? s.Cp(limitCp).Pos.Axis(limitAxis) : maxSpeed.EvalSystem(s);
        foreach (ref var p in s.Live)
        {
            var move = p.Pos - p.PrevPos;
            float speed = move.Length() / s.Dt;
            // A particle almost at rest has no direction to scale, so the minimum doesn't set it
            // moving. The upper limit is tested first and wins if the two cross. At 500 units per
            // second and a limit of 200, the move shrinks to 0.4 of its length.
            if (speed > 1e-6f && (speed > limit || speed < minSpeed))
                p.Pos = p.PrevPos + move * ((speed > limit ? limit : minSpeed) / speed);
        }
    }

    protected override void Load(Kv kv)
    {
        maxSpeed = F(kv, "m_flMaxVelocity");
        minSpeed = kv.Float("m_flMinVelocity");
        limitCp = kv.Int("m_nOverrideCP", -1);
        limitAxis = kv.Int("m_nOverrideCPField");
    }
}

/// <summary>Slows particles down the nearer they come to a control point.</summary>
[PClass("C_OP_DampenToCP")]
internal sealed class DampenToCP : POperator
{
    private int cp;
    private float range;
    private float exponent;

    public override void Operate(PSystem s, float strength)
    {
        var center = s.Cp(cp).Pos;
        foreach (ref var p in s.Live)
        {
            float distance = Vector3.Distance(center, p.Pos);
            // Distance is not negative, so passing this test also means that range is above 0 and
            // can divide. At 25 of 100 units with an exponent of 1, full strength keeps 0.25 of
            // the move and half strength 0.625.
            if (distance < range)
                p.Pos = PMath.Lerp(p.PrevPos, p.Pos, PMath.Lerp(1, PMath.Pow(distance / range, exponent), PMath.Clamp01(strength)));
        }
    }

    protected override void Load(Kv kv)
    {
        cp = kv.Int("m_nControlPointNumber");
        range = kv.Float("m_flRange", 100);
        exponent = kv.Float("m_flScale", 1);
    }
}

/// <summary>Lines the particles up around their common centre.</summary>
[PClass("C_OP_MovementMaintainOffset")]
internal sealed class MovementMaintainOffset : POperator
{
    private Vector3 spacing;
    private int cp;
    private bool byRadius;

    public override void Operate(PSystem s, float strength)
    {
        var center = Vector3.Zero;
        var move = Vector3.Zero;
        foreach (ref var p in s.Live)
        {
            // Dividing inside the loop builds the averages without a division by zero when there
            // are no particles.
            center += p.Pos / s.Count;
            move += (p.Pos - p.PrevPos) / s.Count;
        }

        var step = s.Cp(cp).TransformDir(spacing);
        // The factor is symmetric around the centre: three particles get 1, 0 and -1 steps. They
        // also share the average move, so the line travels as one.
        for (int i = 0; i < s.Count; i++)
            s.P[i].Place(center + step * (((s.Count - 1) / 2f - i) * (byRadius ? s.P[i].Radius : 1)), move);
    }

    protected override void Load(Kv kv)
    {
        spacing = kv.Vec3("m_vecOffset");
        cp = kv.Int("m_nCP", -1);
        byRadius = kv.Bool("m_bRadiusScale");
    }
}

/// <summary>Keeps particles at a height above the ground.</summary>
[PClass("C_OP_MovementPlaceOnGround")]
internal sealed class MovementPlaceOnGround : POperator
{
    private FloatInput offset = FloatInput.Zero;
    private float rate;
    private bool byRadius;

    public override void Operate(PSystem s, float strength)
    {
        // Without a rate the whole gap closes at once. A rate of 5 and a step of 0.1 s close half
        // of it, so a particle 6 units too high sinks by 3.
        float share = (rate > 0 ? PMath.Clamp01(rate * s.Dt) : 1) * strength;
        for (int i = 0; i < s.Count; i++)
        {
            ref var p = ref s.P[i];
            if (ParticleWorld.GroundHeight(p.Pos, out float ground))
                p.Shift(Vector3.UnitZ * ((ground + offset.Eval(s, i) * (byRadius ? p.Radius : 1) - p.Pos.Z) * share));
        }
    }

    protected override void Load(Kv kv)
    {
        offset = F(kv, "m_flOffset");
        rate = kv.Float("m_flLerpRate");
        byRadius = kv.Bool("m_bScaleOffset");
    }
}

/// <summary>Swings particles around an axis through a control point.</summary>
[PClass("C_OP_MovementRotateParticleAroundAxis")]
internal sealed class MovementRotateParticleAroundAxis : POperator
{
    private VecInput axisInput = VecInput.Zero;
    private FloatInput rate = FloatInput.Zero;
    private TransformInput transform;
    private bool localSpace;

    public override void Operate(PSystem s, float strength)
    {
        var frame = transform.Get(s);
        frame.Pos = s.CpPosAt(frame, s.Time);
        var axis = PMath.SafeNormalize(axisInput.EvalSystem(s));
        if (localSpace)
            axis = frame.TransformDir(axis);
        var angle = MathF.SinCos(rate.EvalSystem(s) * PMath.Deg2Rad * s.Dt * strength);
        // The move turns by the same angle as the place, so that the velocity follows the circle.
        // At 180 degrees per second, a step of 1/60 s turns both by 3 degrees.
        foreach (ref var p in s.Live)
            p.Place(frame.Pos + PMath.RotateAround(p.Pos - frame.Pos, axis, angle), PMath.RotateAround(p.Pos - p.PrevPos, axis, angle));
    }

    protected override void Load(Kv kv)
    {
        axisInput = V(kv, "m_vecRotAxis", Vector3.UnitZ);
        rate = F(kv, "m_flRotRate", 180);
        transform = Tr(kv, "m_TransformInput");
        localSpace = kv.Bool("m_bLocalSpace");
    }
}

/// <summary>Reads a control point's position as the velocity of all particles.</summary>
[PClass("C_OP_RemapTransformToVelocity")]
internal sealed class RemapTransformToVelocity : POperator
{
    private TransformInput transform;

    public override void Operate(PSystem s, float strength)
    {
        // The position is read as units per second. Only PrevPos changes, so the particle stays
        // where it is in this step and the new velocity shows in the next move.
        var move = transform.Get(s).Pos * s.Dt;
        foreach (ref var p in s.Live)
            p.PrevPos = p.Pos - move;
    }

    protected override void Load(Kv kv) => transform = Tr(kv, "m_TransformInput");
}
