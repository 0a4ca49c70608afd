/*
 * Gives new particles their first angles, normals or other direction vectors, taken from control
 * points. Where the result depends on the particle's place, it is worked out for each one, so the
 * position has to be set before; the others compute one value and write it to the whole range.
 * Offsets are given in degrees and become radians in Load, so that Init can add them directly.
 * Load also declares the written attributes, which for a configurable field is known only after
 * that field is read.
 */
namespace Kelvo.Client.Particles;

/// <summary>Starts an angle as the heading from the particle toward a control point.</summary>
[PClass("C_INIT_Orient2DRelToCP")]
internal sealed class InitOrient2DRelToCP : PInitializer
{
    private int cp;
    private int field;
    private float offset;

    public override void Init(PSystem s, int start, int count, float strength)
    {
        // The difference runs from the particle to the control point, so the angle faces the
        // point; the other order would turn it by half a circle.
        foreach (ref var p in s.P.AsSpan(start, count))
            p.SetFloat(field, PMath.Heading(s.Cp(cp).Pos - p.Pos) + offset);
    }

    protected override void Load(Kv kv)
    {
        cp = kv.Int("m_nCP");
        field = kv.Int("m_nFieldOutput", PAttr.ROTATION);
        offset = kv.Float("m_flRotOffset") * PMath.Deg2Rad;
        Declare(Bit(field));
    }
}

/// <summary>Starts the normal along an axis of a control point.</summary>
[PClass("C_INIT_NormalAlignToCP")]
internal sealed class NormalAlignToCP : PInitializer
{
    /// <summary>
    /// The order has to match Axes, since a name's index here picks the vector there:
    /// PARTICLE_CP_AXIS_NEGATIVE_X is at 3, and so is -UnitX.
    /// </summary>
    private static readonly string[] AxisNames =
    [
        "PARTICLE_CP_AXIS_X", "PARTICLE_CP_AXIS_Y", "PARTICLE_CP_AXIS_Z",
        "PARTICLE_CP_AXIS_NEGATIVE_X", "PARTICLE_CP_AXIS_NEGATIVE_Y", "PARTICLE_CP_AXIS_NEGATIVE_Z",
    ];

    private static readonly Vector3[] Axes = [Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ, -Vector3.UnitX, -Vector3.UnitY, -Vector3.UnitZ];

    private TransformInput transform;
    private Vector3 axis;

    public override void Init(PSystem s, int start, int count, float strength)
    {
        // The axis is turned into the control point's frame once, as it is the same for the whole
        // range.
        var normal = transform.Get(s).TransformDir(axis);
        foreach (ref var p in s.P.AsSpan(start, count))
            p.Normal = normal;
    }

    protected override void Load(Kv kv)
    {
        transform = Tr(kv, "m_transformInput", kv.Int("m_nControlPointNumber"));
        // The clamp keeps a number outside the list from indexing past the array: 9 becomes 5, the
        // negative Z axis.
        axis = Axes[Math.Clamp(kv.Enum("m_nControlPointAxis", 0, AxisNames), 0, Axes.Length - 1)];
        Declare(Bit(PAttr.NORMAL));
    }
}

/// <summary>Starts an angle as the heading of an axis of a control point.</summary>
[PClass("C_INIT_RemapInitialTransformDirectionToRotation", "C_INIT_RemapInitialCPDirectionToRotation")]
internal sealed class RemapInitialTransformDirectionToRotation : PInitializer
{
    private TransformInput transform;
    private int field;
    private float offset;
    private Vector3 axis;

    public override void Init(PSystem s, int start, int count, float strength)
    {
        // No particle's position enters here, so the particles made in one call start with the
        // same angle.
        float angle = PMath.Heading(transform.Get(s).TransformDir(axis)) + offset;
        foreach (ref var p in s.P.AsSpan(start, count))
            p.SetFloat(field, angle);
    }

    protected override void Load(Kv kv)
    {
        transform = Tr(kv, "m_TransformInput");
        field = kv.Int("m_nFieldOutput", PAttr.YAW);
        offset = kv.Float("m_flOffsetRot") * PMath.Deg2Rad;
        // Numbers other than 1 and 2 mean X, also negative or too large ones; a missing entry
        // means Y.
        axis = kv.Int("m_nComponent", 1) switch { 1 => Vector3.UnitY, 2 => Vector3.UnitZ, _ => Vector3.UnitX };
        Declare(Bit(field));
    }
}

/// <summary>Starts a vector as the direction from a control point to the particle.</summary>
[PClass("C_INIT_RemapInitialDirectionToTransformToVector", "C_INIT_RemapInitialDirectionToCPToVector")]
internal sealed class RemapInitialDirectionToTransformToVector : PInitializer
{
    private TransformInput transform;
    private int field;
    private float scale;
    private float turn;
    private Vector3 turnAxis;
    private bool normalize;

    public override void Init(PSystem s, int start, int count, float strength)
    {
        var origin = transform.Get(s).Pos;
        foreach (ref var p in s.P.AsSpan(start, count))
        {
            var direction = normalize ? PMath.SafeNormalize(p.Pos - origin) : p.Pos - origin;
            // Scaling comes last, so it sets the final length. For a particle 50 units away and a
            // scale of 2, the vector is 2 long when normalized and 100 otherwise.
            p.SetVec(field, PMath.RotateAround(direction, turnAxis, turn) * scale);
        }
    }

    protected override void Load(Kv kv)
    {
        transform = Tr(kv, "m_TransformInput");
        field = kv.Int("m_nFieldOutput", PAttr.NORMAL);
        scale = kv.Float("m_flScale", 1);
        turnAxis = PMath.SafeNormalize(kv.Vec3("m_vecOffsetAxis"));
        // There is no rotation around an axis of zero length, so without a usable axis the angle
        // is set to 0 and the direction stays as it is.
        turn = PMath.IsZero(turnAxis) ? 0 : kv.Float("m_flOffsetRot") * PMath.Deg2Rad;
        normalize = kv.Bool("m_bNormalize");
        Declare(Bit(field));
    }
}

/// <summary>
/// Hands its whole block to FrameAngles, so the optional settings there take effect.
/// </summary>
[PClass("C_INIT_RemapTransformOrientationToRotations", "C_INIT_RemapCPOrientationToRotations")]
internal sealed class InitRemapTransformOrientationToRotations() : FrameAnglesInitializer(plain: false);

/// <summary>
/// Takes only the transform from its block; further settings in it are not passed on.
/// </summary>
[PClass("C_INIT_RemapQAnglesToRotation")]
internal sealed class InitRemapQAnglesToRotation() : FrameAnglesInitializer(plain: true);

/// <summary>Starts pitch, yaw and roll as those of a control point. A plain one knows neither offset nor normal.</summary>
internal abstract class FrameAnglesInitializer(bool plain) : PInitializer
{
    private FrameAngles angles;

    public override void Init(PSystem s, int start, int count, float strength) => angles.WriteTo(s, s.P.AsSpan(start, count));

    protected override void Load(Kv kv)
    {
        // An empty block in place of kv hides the optional settings from Read, which then falls
        // back to its defaults.
        angles = FrameAngles.Read(Tr(kv, "m_TransformInput"), plain ? Kv.Null : kv);
        // The normal is declared only if the angles that were just read will write it, so this has
        // to follow the Read.
        Declare(Bit(PAttr.PITCH) | Bit(PAttr.YAW) | Bit(PAttr.ROTATION) | (angles.WithNormal ? Bit(PAttr.NORMAL) : 0));
    }
}
