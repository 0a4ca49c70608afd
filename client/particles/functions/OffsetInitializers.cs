/*
 * Adjusts particles that have just been created, in the range of s.P that begins at start and
 * holds count entries. Each initializer works from values already in the particle, such as its
 * position, radius or normal, so those have to be set before it runs. Pos and PrevPos together
 * hold the starting velocity, which is why it matters whether both are changed alike. Load reads
 * the settings and declares which attributes are written.
 */
namespace Kelvo.Client.Particles;

/// <summary>Shifts new particles by a random offset.</summary>
[PClass("C_INIT_PositionOffset")]
internal sealed class PositionOffset : PInitializer
{
    private VecInputBox box;
    private TransformInput transform;
    private bool localSpace;
    private bool byRadius;

    public override void Init(PSystem s, int start, int count, float strength)
    {
        // With the identity frame the offset is taken along the world's axes; otherwise it turns
        // with the control point.
        var frame = localSpace ? transform.Get(s) : ControlPoint.Identity;
        for (int i = start; i < start + count; i++)
        {
            ref var p = ref s.P[i];
            // The radius multiplies the drawn offset, so a draw of 2 units moves a particle of
            // radius 5 by 10 at full strength.
            p.Shift(frame.TransformDir(box.Eval(s, i).At(Random3(s, p))) * (byRadius ? p.Radius * strength : strength));
        }
    }

    protected override void Load(Kv kv)
    {
        box = new(V(kv, "m_OffsetMin"), V(kv, "m_OffsetMax"));
        transform = MainTransform(kv);
        localSpace = kv.Bool("m_bLocalCoords");
        byRadius = kv.Bool("m_bProportional");
        Declare(Motion, multipleOverride: true);
    }
}

/// <summary>Stretches the places of new particles around a control point, more or less as time passes.</summary>
[PClass("C_INIT_PositionWarp")]
internal sealed class PositionWarp : PInitializer
{
    private VecInputBox warp;
    private int scaleCp;
    private int cp;
    private int scaleAxis;
    private float duration;
    private float startTime;
    private float previousShare;
    private bool invert;
    private bool byNumber;

    public override void Init(PSystem s, int start, int count, float strength)
    {
        var center = s.Cp(cp).Pos;
        float scale = scaleCp >= 0 ? s.Cp(scaleCp).Pos.Axis(scaleAxis) : 1;
        for (int i = start; i < start + count; i++)
        {
            ref var p = ref s.P[i];
            // The duration is counted in seconds or, by number, in particle ids. With a duration
            // of 4 and a start at 1, a particle made at time 3 is halfway. The Max keeps a
            // negative duration from turning the range around.
            float progress = new PRange(0, MathF.Max(duration, 0)).Progress(byNumber ? p.Id : s.Time - startTime);
            // The three axes get the same progress, so the factor runs straight from the minimum
            // to the maximum: from 1 to 3, halfway gives 2.
            var factor = warp.Eval(s, i).At(new Vector3(invert ? 1 - progress : progress)) * scale;
            p.Pos = center + (p.Pos - center) * factor;
            // The share decides what the warp does to the starting velocity. With the centre at 0,
            // Pos 10, PrevPos 9 and a factor of 2, Pos becomes 20. A share of 1 puts PrevPos at
            // 18, for a move of 2, and a share of 0 leaves it at 9, for a move of 11.
            p.PrevPos = center + (p.PrevPos - center) * PMath.Lerp(Vector3.One, factor, previousShare);
        }
    }

    protected override void Load(Kv kv)
    {
        warp = new(V(kv, "m_vecWarpMin", Vector3.One), V(kv, "m_vecWarpMax", Vector3.One));
        scaleCp = kv.Int("m_nScaleControlPointNumber", -1);
        cp = kv.Int("m_nControlPointNumber");
        scaleAxis = kv.Int("m_nRadiusComponent", 1);
        duration = kv.Float("m_flWarpTime");
        startTime = kv.Float("m_flWarpStartTime");
        previousShare = PMath.Clamp01(kv.Float("m_flPrevPosScale", 1));
        invert = kv.Bool("m_bInvertWarp");
        byNumber = kv.Bool("m_bUseCount");
        Declare(Motion, multipleOverride: true);
    }
}

/// <summary>Sets new particles down on the ground.</summary>
[PClass("C_INIT_PositionPlaceOnGround")]
internal sealed class PositionPlaceOnGround : PInitializer
{
    private FloatInput offset = FloatInput.Zero;
    private FloatInput reach = FloatInput.Zero;
    private int field;
    private bool movesPosition;
    private bool needsGround;
    private float offsetByRadius;

    public override void Init(PSystem s, int start, int count, float strength)
    {
        for (int i = start; i < start + count; i++)
        {
            ref var p = ref s.P[i];
            var point = p.GetVec(field);
            bool found = ParticleWorld.GroundHeight(point, out float ground);
            // Ground farther off than twice the reach, 256 units by default, leaves the particle
            // alone. If no ground is found, it is skipped only when ground is required, and
            // otherwise still gets the offsets.
            if (found ? MathF.Abs(point.Z - ground) > 2 * reach.Eval(s, i) : needsGround)
                continue;

            // For ground at 10, a point at 50, an offset of 2 and a radius of 4 with factor 0.5,
            // the lift is -40 + 2 + 2 = -36, which ends at 14.
            float lift = (found ? ground - point.Z : 0) + offset.Eval(s, i) + p.Radius * offsetByRadius;
            p.PrevPos.Z += lift;
            p.Pos.Z += movesPosition ? lift : 0;
        }
    }

    protected override void Load(Kv kv)
    {
        offset = F(kv, "m_flOffset");
        reach = F(kv, "m_flMaxTraceLength", 128);
        field = kv.Int("m_nAttribute");
        // Pos follows only when the position itself was the point tested. Lifting both places
        // keeps the starting velocity, while lifting PrevPos alone changes it.
        movesPosition = field == PAttr.XYZ && !kv.Bool("m_bSetPXYZOnly");
        needsGround = kv.Bool("m_bOffsetonColOnly");
        offsetByRadius = kv.Float("m_flOffsetByRadiusFactor");
        Declare(Motion, multipleOverride: true);
    }
}

/// <summary>Tilts the normals of new particles at random.</summary>
[PClass("C_INIT_NormalOffset")]
internal sealed class NormalOffset : PInitializer
{
    private PBox box;
    private int frameCp;
    private bool normalize;

    public override void Init(PSystem s, int start, int count, float strength)
    {
        foreach (ref var p in s.P.AsSpan(start, count))
        {
            var normal = p.Normal + s.Cp(frameCp).TransformDir(box.At(Random3(s, p)));
            // The offset is added and not applied as a rotation, so it changes the length too: (0,
            // 0, 1) plus (1, 0, 0) is 1.41 long until it is normalized.
            p.Normal = normalize ? PMath.SafeNormalize(normal) : normal;
        }
    }

    protected override void Load(Kv kv)
    {
        box = PBox.Read(kv, "m_OffsetMin", "m_OffsetMax");
        frameCp = kv.Bool("m_bLocalCoords") ? kv.Int("m_nControlPointNumber") : -1;
        normalize = kv.Bool("m_bNormalize");
        Declare(Bit(PAttr.NORMAL), multipleOverride: true);
    }
}
