/*
 * Ties particles to control points, and in SetControlPointsToParticle control points to particles.
 * PositionLock adds the move that its point made since the last step, so it keeps the previous
 * frame per system and depends on running step after step. SetToCP, MovementRigidAttachToCP and
 * NormalLock need no such memory: they work out a goal from the point as it is now.
 */
namespace Kelvo.Client.Particles;

/// <summary>Carries particles along with a control point, for their whole life or until they are let go.</summary>
[PClass("C_OP_PositionLock")]
internal sealed class PositionLock : StatefulOperator<PositionLock.Track>
{
    private TransformInput transform;
    private RandomWindow release;
    private float startExponent;
    private float endExponent;
    private float range;
    private float jumpThreshold;
    private float previousShare;
    private bool lockRotation;
    private Vector3 scale;
    private int field;

    public override void Operate(PSystem s, float strength)
    {
        var frame = transform.Get(s);
        frame.Pos = s.CpPosAt(frame, s.Time);
        // The old frame has to be copied out before the next line replaces it. The new one is
        // stored ahead of the early return, so the next step measures from here even when nothing
        // moves now.
        var (begun, last) = State(s);
        State(s) = new Track(true, frame);

        var delta = frame.Pos - last.Pos;
        bool turned = lockRotation && !(PMath.IsZero(frame.Fwd - last.Fwd) && PMath.IsZero(frame.Up - last.Up));
        // In the first step the stored track is a default one; without this test the particles
        // would be thrown by the point's whole distance from the origin.
        if (!begun || (PMath.IsZero(delta) && !turned))
            return;

        // A teleport must not turn into velocity.
        float share = delta.LengthSquared() > jumpThreshold * jumpThreshold ? 1 : previousShare;
        foreach (ref var p in s.Live)
        {
            var value = field == PAttr.XYZ ? p.Pos : p.GetVec(field);
            // When turned, the value goes into the old frame's local space, is scaled there and
            // comes out through the new frame, which covers both turn and shift. Otherwise the
            // shift alone is scaled, along world axes.
            var move = turned ? frame.TransformPoint(last.InverseTransformPoint(value) * scale) - value : delta * scale;
            move *= Grip(s, p, frame.Pos) * strength;
            if (field == PAttr.XYZ)
            {
                p.Pos += move;
                // The gap between Pos and PrevPos acts as velocity. A share of 1 leaves the gap as
                // it was; with 0.25, a move of 8 widens it by 6, and the particle carries that on.
                p.PrevPos += move * share;
            }
            else
            {
                p.SetVec(field, value + move);
            }
        }
    }

    protected override void Load(Kv kv)
    {
        transform = MainTransform(kv);
        release = RandomWindow.Read(kv, start: 1);
        startExponent = kv.Float("m_flStartTime_exp", 1);
        endExponent = kv.Float("m_flEndTime_exp", 1);
        // Only the literal is kept, so the range is one fixed number for all particles.
        range = F(kv, "m_flRange").Literal;
        jumpThreshold = kv.Float("m_flJumpThreshold", 512);
        previousShare = kv.Float("m_flPrevPosScale", 1);
        lockRotation = kv.Bool("m_bLockRot");
        scale = kv.Vec3("m_vecScale", Vector3.One);
        field = kv.Int("m_nFieldOutput");
    }

    /// <summary>
    /// The share of the point's move that a particle takes: none when out of range, reduced in the
    /// step of its birth, and fading out once its release window begins.
    /// </summary>
    private float Grip(PSystem s, in Particle p, Vector3 center)
    {
        // A range of zero or less turns this test off. The distance is taken to the point's new
        // position.
        if (range > 0 && Vector3.Distance(p.Pos, center) > range)
            return 0;

        // A particle born during this step follows only the part of the move that it lived through.
        float grip = PMath.Clamp01(p.Age / s.Dt);
        float age = PMath.Clamp01(p.NormalizedAge);
        // Before either end of the start range no release can have begun, so the draws are
        // skipped. Age is clamped to 1, so a start range of 1 to 1 never lets go.
        if (age <= release.Start.Min && age <= release.Start.Max)
            return grip;

        // The extra index asks for a second draw, so that the start and the end of the release are
        // not tied to the same number.
        var window = release.Draw(PMath.Pow(Random(s, p), startExponent), PMath.Pow(Random(s, p, 1), endExponent));
        return grip * window.FadeOut(age);
    }

    internal record struct Track(bool Begun, ControlPoint Frame);
}

/// <summary>Pulls particles onto a control point without giving them velocity.</summary>
[PClass("C_OP_SetToCP")]
internal sealed class SetToCP : POperator
{
    private int cp;
    private Vector3 offset;
    private bool localSpace;

    public override void Operate(PSystem s, float strength)
    {
        var goal = localSpace ? s.Cp(cp).TransformPoint(offset) : s.Cp(cp).Pos + offset;
        // Strength is the share of the remaining gap closed per step: at 0.25, a gap of 8 shrinks
        // to 6, then to 4.5.
        foreach (ref var p in s.Live)
            p.Shift((goal - p.Pos) * PMath.Clamp01(strength));
    }

    protected override void Load(Kv kv)
    {
        cp = kv.Int("m_nControlPointNumber");
        offset = kv.Vec3("m_vecOffset");
        localSpace = kv.Bool("m_bOffsetLocal");
    }
}

/// <summary>Holds particles at the offset from a control point that one of their attributes stores.</summary>
[PClass("C_OP_MovementRigidAttachToCP")]
internal sealed class MovementRigidAttachToCP : POperator
{
    private int cp;
    private int scaleCp;
    private int scaleAxis;
    private int inputField;
    private int field;
    private bool localSpace;

    public override void Operate(PSystem s, float strength)
    {
        ref readonly var frame = ref s.Cp(cp);
        // The scale point's position is used as a store for a number: one of its axes is the
        // factor. A negative index means no scaling.
        float scale = scaleCp < 0 ? 1 : s.Cp(scaleCp).Pos.AxisOrZero(scaleAxis);
        foreach (ref var p in s.Live)
        {
            var offset = p.GetVec(inputField) * scale;
            p.BlendVec(field, localSpace ? frame.TransformPoint(offset) : frame.Pos + offset, PMath.Clamp01(strength));
        }
    }

    protected override void Load(Kv kv)
    {
        cp = kv.Int("m_nControlPointNumber");
        scaleCp = kv.Int("m_nScaleControlPoint", -1);
        scaleAxis = kv.Int("m_nScaleCPField");
        // By default the offset is kept in PREV_XYZ, so whatever fills that attribute must store
        // an offset there and not an earlier position.
        inputField = kv.Int("m_nFieldInput", PAttr.PREV_XYZ);
        field = kv.Int("m_nFieldOutput");
        localSpace = kv.Bool("m_bOffsetLocal", true);
    }
}

/// <summary>Turns the normals with a control point.</summary>
[PClass("C_OP_NormalLock")]
internal sealed class NormalLock : POperator
{
    private int cp;

    public override void Operate(PSystem s, float strength)
    {
        // Starts from the initial normal each time; turning the current one would add the rotation
        // again in every step.
        for (int i = 0; i < s.Count; i++)
            s.P[i].Normal = s.Cp(cp).TransformDir(s.Init[i].Normal);
    }

    protected override void Load(Kv kv) => cp = kv.Int("m_nControlPointNumber");
}

/// <summary>Puts control points on particles, so that child systems can follow them.</summary>
[PClass("C_OP_SetControlPointsToParticle")]
internal sealed class SetControlPointsToParticle : POperator
{
    /// <summary>
    /// Must stay equal to the index of the rotations name in ModeNames.
    /// </summary>
    private const int FromRotations = 1;

    private static readonly string[] ModeNames = ["PARTICLE_ORIENTATION_SET_FROM_VELOCITY", "PARTICLE_ORIENTATION_SET_FROM_ROTATIONS"];

    private int firstCp;
    private int points;
    private int firstParticle;
    private bool orient;
    private int mode;

    public override void Operate(PSystem s, float strength)
    {
        // The cast turns a negative index into a huge one, so a single comparison covers both
        // ends. With 3 particles, a first particle of 1 and 4 points, two points are set and the
        // other two keep their values.
        for (int n = 0; n < points && (uint)(firstParticle + n) < s.Count; n++)
        {
            ref var p = ref s.P[firstParticle + n];
            // Works on a copy that changes only the position, so without orient the point keeps
            // its rotation. The copy takes effect through SetCp below.
            var point = s.Cp(firstCp + n) with { Pos = p.Pos };
            if (orient && mode == FromRotations)
            {
                // Particles hold these angles in radians, while QAngle takes degrees.
                point.Rotation = PMath.QAngle(new Vector3(p.Pitch, p.Yaw, p.Rotation) * PMath.Rad2Deg);
            }
            else if (orient)
            {
                point.SetForward(p.Pos - p.PrevPos);
            }
            s.SetCp(firstCp + n, point);
        }
    }

    protected override void Load(Kv kv)
    {
        firstCp = kv.Int("m_nFirstControlPoint");
        points = kv.Int("m_nNumControlPoints", 1);
        firstParticle = kv.Int("m_nFirstSourcePoint");
        orient = kv.Bool("m_bSetOrientation");
        mode = kv.Enum("m_nOrientationMode", 0, ModeNames);
    }
}
