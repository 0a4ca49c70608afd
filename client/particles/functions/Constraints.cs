/*
 * Corrects particle positions that break a limit: the length of a rope's links, a distance from a
 * point or a path, a plane, or the ground. Apply returns true when it moved something, which asks
 * for another pass, since one correction can break another limit. The rope is the exception and
 * always answers false. ConstrainDistanceToPath works out a centre and a limit for each particle
 * and leaves the actual move to ConstrainDistance.Confine.
 */
namespace Kelvo.Client.Particles;

/// <summary>Keeps the links between consecutive particles near their resting length. A particle without force scale is pinned.</summary>
[PClass("C_OP_RopeSpringConstraint")]
internal sealed class RopeSpringConstraint : PConstraint
{
    /// <summary>
    /// In seconds. The correction grows with the step, and at a speed of 15 a step of 0.1 would
    /// already give a share of 1.5, past the target.
    /// </summary>
    private const float LongestCorrectedStep = 0.1f;
    /// <summary>
    /// Stands in for the length of a link whose ends coincide, so that the division does not fail.
    /// Such a link has no direction, and its correction comes out as zero.
    /// </summary>
    private const float ShortestLink = 1.1920929e-7f;

    private FloatInput restFactor = FloatInput.Zero;
    private FloatInputRange slack;
    private FloatInput restingLength = FloatInput.Zero;
    private float correctionSpeed;

    public override object CreateState() => new PState<Measured>();

    public override bool ResetState(object state) => PState<Measured>.Clear(state);

    public override bool Apply(PSystem s)
    {
        if (s.Count == 0)
            return false;

        // This comes before the test for long steps, so the length is recorded on the first pass
        // with particles even if nothing is corrected then.
        float resting = RestingLength(s);
        if (s.Dt > LongestCorrectedStep)
            return false;

        // With a resting length of 10, a factor of 1 and the default slack, links between 9 and 11
        // are left alone.
        var allowed = slack.Eval(s, -1) * (resting * restFactor.EvalSystem(s));
        // Links are handled in order and each sees the previous correction, so a pull at one end
        // travels along the rope within a pass.
        for (int i = 1; i < s.Count; i++)
            Correct(ref s.P[i - 1], ref s.P[i], allowed, s.Dt * correctionSpeed);

        // A rope is always a little off, and must not ask for another pass.
        return false;
    }

    protected override void Load(Kv kv)
    {
        restFactor = F(kv, "m_flRestLength", 1);
        slack = new(F(kv, "m_flMinDistance", 0.9f), F(kv, "m_flMaxDistance", 1.1f));
        correctionSpeed = kv.Float("m_flAdjustmentScale", 15);
        restingLength = F(kv, "m_flInitialRestingLength", -1);
    }

    private static void Correct(ref Particle before, ref Particle after, PRange allowed, float share)
    {
        var link = after.Pos - before.Pos;
        float length = link.Length();
        // With both ends pinned nothing can move, and returning early also avoids dividing by zero
        // below.
        int movable = (before.ForceScale != 0 ? 1 : 0) + (after.ForceScale != 0 ? 1 : 0);
        if (allowed.Contains(length) || movable == 0)
            return;

        float target = length > allowed.Max ? allowed.Max : allowed.Min;
        // The two ends split the correction. For a length of 12, a limit of 11 and a share of
        // 0.25, each moves 0.125 towards the other; if one is pinned, the free end moves the whole
        // 0.25.
        var correction = link * ((target - length) / MathF.Max(length, ShortestLink) * share / movable);
        if (after.ForceScale != 0)
            after.Pos += correction;
        if (before.ForceScale != 0)
            before.Pos -= correction;
    }

    /// <summary>
    /// A length given by the input, from 0 up, is stored and stays in force if the input later
    /// turns negative. Without one, the length is measured from the particles once and then kept,
    /// so later stretching does not redefine it.
    /// </summary>
    private float RestingLength(PSystem s)
    {
        ref var kept = ref PState<Measured>.Of(s, this);
        if (restingLength.EvalSystem(s) is >= 0 and var given)
            kept.Length = given;
        if (kept.Length is { } known)
            return known;

        float sum = 0;
        for (int i = 1; i < s.Count; i++)
            sum += Vector3.Distance(s.P[i - 1].Pos, s.P[i].Pos);
        kept.Length = sum / s.Count;
        return sum / s.Count;
    }

    /// <summary>
    /// Null means that no length has been given or measured yet, which a length of 0 could not
    /// express.
    /// </summary>
    private record struct Measured(float? Length);
}

/// <summary>Keeps particles between two distances from a point.</summary>
[PClass("C_OP_ConstrainDistance")]
internal sealed class ConstrainDistance : PConstraint
{
    private const float OnTheCenter = 1e-6f;

    private FloatInputRange distances;
    private int cp;
    private Vector3 offset;
    private bool global;

    /// <summary>True when the particle had to be moved.</summary>
    public static bool Confine(ref Particle p, Vector3 center, float nearest, float farthest)
    {
        var outward = p.Pos - center;
        float distance = outward.Length();
        // A particle on the centre has no outward direction to be moved along, so it is left alone
        // even when it is too near. Both limits are allowed distances themselves.
        if (distance <= OnTheCenter || (distance >= nearest && distance <= farthest))
            return false;

        // Scaling the outward vector keeps the direction: at a distance of 2 with a nearest limit
        // of 5, it is multiplied by 2.5.
        p.Pos = center + outward * ((distance < nearest ? nearest : farthest) / distance);
        return true;
    }

    public override bool Apply(PSystem s)
    {
        // A global offset is a world position. Otherwise it turns and moves with the control
        // point.
        var center = global ? offset : s.Cp(cp).TransformPoint(offset);
        var (nearest, farthest) = distances.Eval(s, -1);
        bool moved = false;
        foreach (ref var p in s.Live)
            moved |= Confine(ref p, center, nearest, farthest);
        return moved;
    }

    protected override void Load(Kv kv)
    {
        distances = new(F(kv, "m_fMinDistance"), F(kv, "m_fMaxDistance", 100));
        cp = kv.Int("m_nControlPointNumber");
        offset = kv.Vec3("m_CenterOffset");
        global = kv.Bool("m_bGlobalCenter");
    }
}

/// <summary>Keeps particles on one side of a plane.</summary>
[PClass("C_OP_PlanarConstraint")]
internal sealed class PlanarConstraint : PConstraint
{
    private Vector3 point;
    private Vector3 normal;
    private int cp;
    private bool globalPoint;
    private bool globalNormal;
    private FloatInput radiusScale = FloatInput.Zero;
    private FloatInput reach = FloatInput.Zero;

    public override bool Apply(PSystem s)
    {
        ref readonly var frame = ref s.Cp(cp);
        var origin = globalPoint ? point : frame.TransformPoint(point);
        // The normal must have length 1, or the clearance below would not be a distance.
        var up = PMath.SafeNormalize(globalNormal ? normal : frame.TransformDir(normal));
        float farthest = reach.EvalSystem(s);
        bool moved = false;
        for (int i = 0; i < s.Count; i++)
        {
            ref var p = ref s.P[i];
            // Measures from the particle's edge, not its centre: 3 above the plane with a radius
            // of 5 gives -2, and the particle is raised by 2.
            float clearance = Vector3.Dot(up, p.Pos - origin) - p.Radius * radiusScale.Eval(s, i);
            // The reach is counted from the control point, even when the plane itself is given in
            // world space.
            if (clearance < 0 && Vector3.Distance(p.Pos, frame.Pos) <= farthest)
            {
                p.Pos -= up * clearance;
                moved = true;
            }
        }
        return moved;
    }

    protected override void Load(Kv kv)
    {
        point = kv.Vec3("m_PointOnPlane");
        normal = kv.Vec3("m_PlaneNormal", Vector3.UnitZ);
        cp = kv.Int("m_nControlPointNumber");
        globalPoint = kv.Bool("m_bGlobalOrigin");
        globalNormal = kv.Bool("m_bGlobalNormal");
        radiusScale = F(kv, "m_flRadiusScale", 1);
        reach = F(kv, "m_flMaximumDistanceToCP", 100000);
    }
}

/// <summary>Keeps each particle near a point that travels along a path.</summary>
[PClass("C_OP_ConstrainDistanceToPath")]
internal sealed class ConstrainDistanceToPath : PConstraint
{
    private float nearest;
    private PRange atEnds;
    private float atMiddle;
    private PPath path;
    private float travelTime;
    private int scaleField;
    private int progressField;

    public override bool Apply(PSystem s)
    {
        path.Points(s, s.Seed, Salt, out var start, out var mid, out var end);
        bool moved = false;
        foreach (ref var p in s.Live)
        {
            float t = PMath.Clamp01(Progress(ref p));
            var center = PPath.Bezier(start, mid, end, t);
            float farthest = Allowed(t) * (scaleField >= 0 ? p.GetFloat(scaleField) : 1);

            // Where the two limits contradict each other, the outer one holds for a particle beyond it.
            bool beyond = Vector3.Distance(p.Pos, center) > farthest;
            // If the nearest limit is 50 and the farthest 20, a particle at 30 would be pushed out
            // to 50. Dropping the inner limit to 0 brings it in to 20.
            moved |= ConstrainDistance.Confine(ref p, center, beyond ? 0 : nearest, farthest);
        }
        return moved;
    }

    protected override void Load(Kv kv)
    {
        nearest = kv.Float("m_fMinDistance");
        atEnds = PRange.Read(kv, "m_flMaxDistance0", "m_flMaxDistance1", 100, 100);
        atMiddle = kv.Float("m_flMaxDistanceMid", -1);
        path = PPath.Read(kv["m_PathParameters"]);
        travelTime = kv.Float("m_flTravelTime", 1);
        scaleField = kv.Int("m_nFieldScale", -1);
        progressField = kv.Int("m_nManualTField", -1);
    }

    /// <summary>
    /// A progress attribute takes precedence over age. With no positive travel time, the point is
    /// at the end of the path from the start.
    /// </summary>
    private float Progress(ref Particle p)
    {
        if (progressField >= 0)
            return p.GetFloat(progressField);
        return travelTime > 0 ? p.Age / travelTime : 1;
    }

    /// <summary>
    /// A negative middle value means there is none, and the limit runs straight between the ends.
    /// With ends of 100 and 200 and a middle of 50, it is 75 at t = 0.25 and 125 at t = 0.75.
    /// </summary>
    private float Allowed(float t)
    {
        if (atMiddle < 0)
            return atEnds.At(t);
        return t < 0.5f ? PMath.Lerp(atEnds.Min, atMiddle, 2 * t) : PMath.Lerp(atMiddle, atEnds.Max, 2 * t - 1);
    }
}

/// <summary>Lets particles bounce off the ground, slide along it or die on it.</summary>
[PClass("C_OP_WorldTraceConstraint")]
internal sealed class WorldTraceConstraint : PConstraint
{
    private FloatInput radiusScale = FloatInput.Zero;
    private FloatInput bounce = FloatInput.Zero;
    private FloatInput slide = FloatInput.Zero;
    private bool kill;
    private bool setNormal;
    private float minSpeed;

    public override bool Apply(PSystem s)
    {
        bool moved = false;
        for (int i = 0; i < s.Count; i++)
        {
            ref var p = ref s.P[i];
            float clearance = p.Radius * radiusScale.Eval(s, i);
            if (!ParticleWorld.GroundHeight(p.Pos, out float ground) || p.Pos.Z >= ground + clearance)
                continue;

            if (kill)
            {
                // A killed particle is not moved, so it does not ask for another pass.
                p.Dead = true;
                continue;
            }

            // The velocity is taken before the particle is lifted and written back afterwards, so
            // the lift itself does not turn into speed. Slide scales the horizontal part, and
            // bounce reverses the vertical one: falling at 100 with a bounce of 0.5 becomes rising
            // at 50.
            var velocity = s.Velocity(i) * new Vector3(new Vector2(slide.Eval(s, i)), -bounce.Eval(s, i));
            p.Pos.Z = ground + clearance;
            // Below the minimum speed the particle comes to rest instead of making ever smaller
            // hops.
            s.SetVelocity(i, velocity.Length() < minSpeed ? Vector3.Zero : velocity);
            if (setNormal)
                p.Normal = Vector3.UnitZ;
            moved = true;
        }
        return moved;
    }

    protected override void Load(Kv kv)
    {
        radiusScale = F(kv, "m_flRadiusScale", 1);
        bounce = F(kv, "m_flBounceAmount");
        slide = F(kv, "m_flSlideAmount");
        kill = kv.Bool("m_bKillonContact");
        setNormal = kv.Bool("m_bSetNormal");
        minSpeed = kv.Float("m_flMinSpeed");
    }
}
