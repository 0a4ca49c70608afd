/*
 * Turns control points without moving them: to given or random angles, steadily about an axis, to
 * a level heading, or toward a target. Operate takes the point as it stands, changes its rotation
 * and hands it back through SetCp, which is what makes the change reach the system. No class here
 * keeps state between steps, so the steady turn builds on the rotation already stored in the
 * point.
 */
namespace Kelvo.Client.Particles;

/// <summary>Turns a control point to given or random angles.</summary>
[PClass("C_OP_SetControlPointOrientation")]
internal sealed class SetControlPointOrientation : PPreEmission
{
    private HeadFrame head;
    private bool atRandom;
    private int cp;
    private PBox angles;
    private float share;

    public override void Operate(PSystem s, float strength)
    {
        // The hash takes only seed and salt, so a system gets the same random angles at each step.
        // Without atRandom, Min alone holds the given angles.
        var goal = PMath.QAngle(atRandom ? angles.At(PRandom.Hash3(s.Seed, Salt)) : angles.Min);
        // The right factor of a quaternion product applies first, so the angles count from the
        // axes of the head.
        if (!head.InWorld)
            goal = s.Cp(head.Cp).Rotation * goal;
        // A share below 1 covers that part of the remaining turn per call, whatever the step's
        // length: at 0.5, a gap of 80 degrees to a still goal becomes 40, then 20.
        s.SetCp(cp, s.Cp(cp) with { Rotation = share < 1 ? Quaternion.Slerp(s.Cp(cp).Rotation, goal, share) : goal });
    }

    protected override void Load(Kv kv)
    {
        head = HeadFrame.Read(kv);
        atRandom = kv.Bool("m_bRandomize");
        RunOnce = kv.Bool("m_bSetOnce");
        cp = kv.Int("m_nCP", 1);
        angles = PBox.Read(kv, "m_vecRotation", "m_vecRotationB");
        share = F(kv, "m_flInterpolation", 1).Literal;
    }
}

/// <summary>Keeps a control point turning about an axis.</summary>
[PClass("C_OP_SetControlPointRotation")]
internal sealed class SetControlPointRotation : PPreEmission
{
    private VecInput axis = VecInput.Zero;
    private FloatInput rate = FloatInput.Zero;
    private int cp;
    private int frameCp;

    public override void Operate(PSystem s, float strength)
    {
        var worldAxis = s.Cp(frameCp).TransformDir(PMath.SafeNormalize(axis.EvalSystem(s)));
        if (PMath.IsZero(worldAxis))
            return;

        // The rate is in degrees per second: 180 over a step of 0.1 s turns by 18 degrees.
        var turn = Quaternion.CreateFromAxisAngle(worldAxis, rate.EvalSystem(s) * s.Dt * PMath.Deg2Rad);
        // With turn on the left, it applies after the present rotation and so about the world
        // axis. Normalizing stops rounding errors from piling up over the steps.
        s.SetCp(cp, s.Cp(cp) with { Rotation = Quaternion.Normalize(turn * s.Cp(cp).Rotation) });
    }

    protected override void Load(Kv kv)
    {
        axis = V(kv, "m_vecRotAxis", Vector3.UnitZ);
        rate = F(kv, "m_flRotRate", 180);
        cp = kv.Int("m_nCP");
        frameCp = kv.Int("m_nLocalCP", -1);
    }
}

/// <summary>Gives a control point the level heading of another. No ground is sampled.</summary>
[PClass("C_OP_SetCPOrientationToGroundNormal")]
internal sealed class SetCPOrientationToGroundNormal : PPreEmission
{
    private int inputCp;
    private int outputCp;

    public override void Operate(PSystem s, float strength)
    {
        var heading = s.Cp(inputCp).Fwd with { Z = 0 };
        var point = s.Cp(outputCp);
        // A heading straight up or down has no level part, so +X stands in for it.
        point.SetForward(heading.LengthSquared() > 1e-6f ? heading : Vector3.UnitX);
        s.SetCp(outputCp, point);
    }

    protected override void Load(Kv kv)
    {
        inputCp = kv.Int("m_nInputCP");
        outputCp = kv.Int("m_nOutputCP");
    }
}

/// <summary>Aims one control point at another.</summary>
[PClass("C_OP_SetCPOrientationToPointAtCP")]
internal sealed class SetCPOrientationToPointAtCP : PPreEmission
{
    private int targetCp;
    private int aimedCp;
    private Vector3 axes;

    public override void Operate(PSystem s, float strength)
    {
        var aimed = s.Cp(aimedCp);
        var direction = (s.Cp(targetCp).Pos - aimed.Pos) * axes;
        // Points that coincide, or stand one above the other when height is ignored, give no
        // direction; the aimed point then keeps its rotation.
        if (direction.LengthSquared() >= 1e-6f)
        {
            aimed.SetForward(direction);
            s.SetCp(aimedCp, aimed);
        }
    }

    protected override void Load(Kv kv)
    {
        targetCp = kv.Int("m_nInputCP");
        aimedCp = kv.Int("m_nOutputCP");
        // A mask and a sign in one: with both flags set, a target at (3, 0, 4) from the aimed
        // point gives the direction (-3, 0, 0).
        axes = new Vector3(1, 1, kv.Bool("m_b2DOrientation") ? 0 : 1) * (kv.Bool("m_bPointAway") ? -1 : 1);
        RunOnce = kv.Bool("m_bSetOnce");
    }
}
