/*
 * Marks particles as dead by age, size, alpha, number or place. The operators only set Dead and
 * leave the array alone, so counts and indices hold while they loop. A mark is never cleared here:
 * each test is joined with |= or sets true outright, so the operators can run one after another in
 * any combination. Strength plays no part in the tests.
 */
namespace Kelvo.Client.Particles;

/// <summary>Removes particles at the end of their lives.</summary>
[PClass("C_OP_Decay")]
internal sealed class Decay : POperator
{
    public override bool EndsParticles => true;

    public override void Operate(PSystem s, float strength)
    {
        // Reaching the lifetime exactly is enough, so a particle with a lifetime of 0 is marked
        // the first time this runs.
        foreach (ref var p in s.Live)
            p.Dead |= p.Age >= p.Lifetime;
    }
}

/// <summary>Removes all particles some time into the end cap.</summary>
[PClass("C_OP_EndCapTimedDecay")]
internal sealed class EndCapTimedDecay : POperator
{
    private float delay;

    public override void Operate(PSystem s, float strength)
    {
        // The delay runs from the start of the end cap, not from a particle's birth. With a delay
        // of 0, the first step inside the end cap marks them all.
        if (!s.InEndCap || s.Time - s.EndCapTime < delay)
            return;

        foreach (ref var p in s.Live)
            p.Dead = true;
    }

    protected override void Load(Kv kv) => delay = kv.Float("m_flDecayTime");
}

/// <summary>Removes particles that have shrunk away.</summary>
[PClass("C_OP_RadiusDecay")]
internal sealed class RadiusDecay : POperator
{
    private float minRadius;

    public override bool EndsParticles => true;

    public override void Operate(PSystem s, float strength)
    {
        // The limit itself counts as shrunk away, so a minimum of 0 still removes particles whose
        // radius is exactly 0.
        foreach (ref var p in s.Live)
            p.Dead |= p.Radius <= minRadius;
    }

    protected override void Load(Kv kv) => minRadius = kv.Float("m_flMinRadius", 1);
}

/// <summary>Removes particles that have faded away.</summary>
[PClass("C_OP_AlphaDecay")]
internal sealed class AlphaDecay : POperator
{
    private float minAlpha;

    public override bool EndsParticles => true;

    public override void Operate(PSystem s, float strength)
    {
        // The two alphas are multiplied as one opacity: 0.5 and 0.1 give 0.05, which a minimum of
        // 0.05 or more removes.
        foreach (ref var p in s.Live)
            p.Dead |= p.Alpha * p.Alpha2 <= minAlpha;
    }

    protected override void Load(Kv kv) => minAlpha = kv.Float("m_flMinAlpha");
}

/// <summary>Removes the oldest particles beyond a number.</summary>
[PClass("C_OP_DecayMaintainCount")]
internal sealed class DecayMaintainCount : POperator
{
    private int limit;
    private float delay;
    private bool byLifetime;

    /// <summary>
    /// Only the lifetime test ends a particle by its age; the count limit alone lets it live for as
    /// long as few enough others follow it.
    /// </summary>
    public override bool EndsParticles => byLifetime;

    public override void Operate(PSystem s, float strength)
    {
        for (int i = 0; i < s.Count; i++)
        {
            ref var p = ref s.P[i];
            // Relies on the oldest particles coming first. With 120 particles and a limit of 100,
            // indices 0 to 19 are marked; below the limit the difference is negative and none are.
            // The delay extends each lifetime in the second test only.
            p.Dead |= i < s.Count - limit || (byLifetime && p.Age >= p.Lifetime + delay);
        }
    }

    protected override void Load(Kv kv)
    {
        limit = kv.Int("m_nParticlesToMaintain", 100);
        delay = kv.Float("m_flDecayDelay");
        byLifetime = kv.Bool("m_bLifespanDecay", true);
    }
}

/// <summary>Removes particles outside, or inside, a ball around a control point.</summary>
[PClass("C_OP_DistanceCull")]
internal sealed class DistanceCull : POperator
{
    private int cp;
    private Vector3 offset;
    private float radius;
    private bool cullInside;

    public override void Operate(PSystem s, float strength)
    {
        // The offset is added in world axes and does not turn with the control point.
        var center = s.Cp(cp).Pos + offset;
        foreach (ref var p in s.Live)
        {
            bool inside = Vector3.DistanceSquared(p.Pos, center) <= radius * radius;
            // Equal flags mean removal: with cullInside off, particles outside go; with it on,
            // those inside go. The surface of the ball counts as inside.
            p.Dead |= inside == cullInside;
        }
    }

    protected override void Load(Kv kv)
    {
        cp = kv.Int("m_nControlPoint");
        offset = kv.Vec3("m_vecPointOffset");
        radius = kv.Float("m_flDistance");
        cullInside = kv.Bool("m_bCullInside");
    }
}

/// <summary>Removes particles behind a plane through a control point.</summary>
[PClass("C_OP_PlaneCull")]
internal sealed class PlaneCull : POperator
{
    private int cp;
    private Vector3 direction;
    private float offset;
    private bool localSpace;

    public override void Operate(PSystem s, float strength)
    {
        ref readonly var frame = ref s.Cp(cp);
        // The unit normal makes the dot product below a true distance, so offset is in world units
        // whatever the length of the direction.
        var normal = PMath.SafeNormalize(localSpace ? frame.TransformDir(direction) : direction);
        // A positive offset moves the plane along the normal: with 10, a particle 5 in front of
        // the control point is removed. One exactly on the plane stays.
        foreach (ref var p in s.Live)
            p.Dead |= Vector3.Dot(normal, p.Pos - frame.Pos) < offset;
    }

    protected override void Load(Kv kv)
    {
        cp = kv.Int("m_nPlaneControlPoint");
        direction = kv.Vec3("m_vecPlaneDirection", Vector3.UnitZ);
        offset = kv.Float("m_flPlaneOffset");
        localSpace = kv.Bool("m_bLocalSpace");
    }
}
