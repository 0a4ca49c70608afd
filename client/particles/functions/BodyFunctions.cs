/*
 * Ties particles to a unit's hitboxes, bones or snapshot points, and keeps them there. The
 * initializers store the binding in Hitbox and HitboxRel, mostly moving the particle as well;
 * LockToBone and MoveToHitbox later read those two values to find where the bound spot has gone.
 * An operator therefore has an effect only on particles that were bound at birth.
 * SetControlPointsToModelParticles stands apart: it moves control points and touches no particle.
 */
namespace Kelvo.Client.Particles;

/// <summary>Starts particles in a unit's hitboxes.</summary>
[PClass("C_INIT_CreateOnModel", "C_INIT_CreateOnModelAtHeight")]
internal sealed class CreateOnModel() : BodyInitializer(mayOnlyBind: false, usesSnapshot: false);

/// <summary>Binds particles to a unit's hitboxes, and may leave them where they are.</summary>
[PClass("C_INIT_SetHitboxToModel")]
internal sealed class SetHitboxToModel() : BodyInitializer(mayOnlyBind: true, usesSnapshot: false);

/// <summary>Starts particles at the points of a snapshot.</summary>
[PClass("C_INIT_InitSkinnedPositionFromCPSnapshot", "C_INIT_InitFromCPSnapshot")]
internal sealed class InitFromCPSnapshot() : BodyInitializer(mayOnlyBind: false, usesSnapshot: true);

/// <summary>
/// Carries the work of the three initializers above, which differ only in the two flags: whether a
/// setting may leave the particle in place, and whether a snapshot is tried before the hitboxes.
/// </summary>
internal abstract class BodyInitializer(bool mayOnlyBind, bool usesSnapshot) : PInitializer
{
    private int snapshotCp;
    private int cp;
    private int desiredHitbox;
    private VecInput boxScale = VecInput.Zero;
    private bool onlyBinds;
    private bool atRandom;

    public override void Init(PSystem s, int start, int count, float strength)
    {
        // An initializer that wants a snapshot but finds none at the control point falls back to
        // hitboxes, so its particles are still placed.
        if (usesSnapshot && s.CpSnapshot(snapshotCp) is { } snapshot)
            PlaceOnSnapshot(s, s.P.AsSpan(start, count), snapshot);
        else
            PlaceInHitboxes(s, s.P.AsSpan(start, count));
    }

    protected override void Load(Kv kv)
    {
        snapshotCp = kv.Int("m_nSnapshotControlPointNumber", -1);
        // The settings are nested as fallbacks: the transform input comes first, then the model
        // input, then the plain control point number.
        cp = Tr(kv, "m_transformInput", PHitbox.CpOf(kv["m_modelInput"], kv.Int("m_nControlPointNumber"))).Cp;
        desiredHitbox = kv.Int("m_nDesiredHitbox", -1);
        boxScale = V(kv, "m_vecHitBoxScale", Vector3.One);
        onlyBinds = mayOnlyBind && kv.Bool("m_bMaintainHitbox");
        atRandom = kv.Bool("m_bRandom");
        Declare(Motion | Bit(PAttr.HITBOX_INDEX) | Bit(PAttr.HITBOX_RELATIVE_XYZ));
    }

    private void PlaceOnSnapshot(PSystem s, Span<Particle> born, PSnapshot snapshot)
    {
        ref readonly var frame = ref s.Cp(cp);
        // A control point without a unit borrows the one behind point 0, while the frame still
        // comes from the control point itself.
        var unit = frame.Entity ?? s.Cp(0).Entity;
        foreach (ref var p in born)
        {
            // In turn, the particle's id picks the point: id 12 among 10 points gives point 2, and
            // the unsigned cast keeps a negative id from giving a negative index. At random, the
            // result is capped at the last point.
            int point = atRandom ? Math.Min(snapshot.Count - 1, (int)(snapshot.Count * Random(s, p))) : (int)((uint)p.Id % snapshot.Count);
            // The point shares the field with real hitboxes. LockToBone takes values from 0 up as
            // hitboxes and treats the rest as snapshot points.
            p.Hitbox = PHitbox.OfSnapshotPoint(point);
            p.HitboxRel = Vector3.Zero;
            // If no unit can supply the point, its stored position is carried through the control
            // point's frame instead.
            if (unit is null || !unit.SnapshotPoint(snapshot, point, out var place))
                place = frame.TransformPoint(snapshot.Points[point]);
            p.Place(place);
        }
    }

    private void PlaceInHitboxes(PSystem s, Span<Particle> born)
    {
        // The snapshot's control point is preferred when a unit stands behind it.
        ref readonly var frame = ref s.Cp(s.Cp(snapshotCp).Entity is null ? cp : snapshotCp);
        var scale = boxScale.EvalSystem(s);
        foreach (ref var p in born)
        {
            // This position is used when no hitbox yields a point; the particle's binding then
            // stays as it was.
            var place = frame.Pos;
            // Both steps must succeed before anything is stored, so a binding is never kept
            // without a place that belongs to it.
            if (PHitbox.RandomPoint(frame.Entity, desiredHitbox, scale, SeedOf(s, p), Salt, out int hitbox, out var rel)
                && PHitbox.World(frame.Entity, hitbox, rel, out var onBody))
            {
                p.Hitbox = hitbox;
                p.HitboxRel = rel;
                place = onBody;
            }

            // When only binding, the particle stays put, although the stored offset belongs to a
            // random point in the box.
            if (!onlyBinds)
                p.Place(place);
        }
    }
}

/// <summary>Binds each particle to the bone that is nearest to it.</summary>
[PClass("C_INIT_SetHitboxToClosest")]
internal sealed class SetHitboxToClosest : PInitializer
{
    private int cp;
    private bool moveOntoBone;

    public override void Init(PSystem s, int start, int count, float strength)
    {
        var unit = s.Cp(cp).Entity;
        foreach (ref var p in s.P.AsSpan(start, count))
        {
            // Without a nearby bone, the particle keeps its position and any earlier binding.
            if (!PHitbox.Closest(unit, p.Pos, out int bone, out var rel))
                continue;

            p.Hitbox = bone;
            // A particle moved onto the joint has no offset left. Otherwise its present distance
            // from the bone is kept and the particle does not move.
            p.HitboxRel = moveOntoBone ? Vector3.Zero : rel;
            if (moveOntoBone && PHitbox.World(unit, bone, Vector3.Zero, out var joint))
                p.Place(joint);
        }
    }

    protected override void Load(Kv kv)
    {
        cp = kv.Int("m_nControlPointNumber");
        moveOntoBone = kv.Bool("m_bUpdatePosition");
        Declare(Bit(PAttr.HITBOX_INDEX) | Bit(PAttr.HITBOX_RELATIVE_XYZ), multipleOverride: true);
    }
}

/// <summary>Holds bound particles on their bone or snapshot point as the unit moves.</summary>
[PClass("C_OP_LockToBone", "C_OP_SnapshotRigidSkinToBones", "C_OP_SnapshotSkinToBones")]
internal sealed class LockToBone : POperator
{
    private int cp;
    private PRange fade;
    private float jump;
    private float previousShare;

    public override void Operate(PSystem s, float strength)
    {
        if (s.Cp(cp).Entity is not { IsValid: true } unit)
            return;

        var snapshot = AnySnapshot(s);
        foreach (ref var p in s.Live)
        {
            if (!PlaceOf(p, unit, snapshot, out var goal))
                continue;

            // Strength fades out across the range: at a progress of 0.25, three quarters of it
            // remain. Without a range it does not fade.
            var move = (goal - p.Pos) * (fade.IsEmpty ? strength : strength * (1 - fade.Progress(p.NormalizedAge)));
            p.Pos += move;
            // Whatever PrevPos does not follow turns into velocity: a move of 10 with a share of
            // 0.25 shifts PrevPos by 2.5 and leaves 7.5 as motion. A move beyond the jump
            // threshold is followed in full, so a teleporting unit does not fling its particles.
            p.PrevPos += move.Length() > jump ? move : move * previousShare;
        }
    }

    protected override void Load(Kv kv)
    {
        cp = PHitbox.CpOf(kv["m_transformInput"], PHitbox.CpOf(kv["m_modelInput"], kv.Int("m_nControlPointNumber")));
        fade = PRange.Read(kv, "m_flLifeTimeFadeStart", "m_flLifeTimeFadeEnd");
        jump = kv.Float("m_flJumpThreshold", 100);
        previousShare = kv.Float("m_flPrevPosScale", 1);
    }

    /// <summary>
    /// Searches this system first and then its parents, and the nearest snapshot wins. The search
    /// ends with null above the topmost system.
    /// </summary>
    private static PSnapshot? AnySnapshot(PSystem? s) => s is null ? null : s.Def.Snapshot ?? AnySnapshot(s.Parent);

    private static bool PlaceOf(in Particle p, IParticleEntity unit, PSnapshot? snapshot, out Vector3 place)
    {
        if (p.Hitbox >= 0)
            return PHitbox.World(unit, (int)p.Hitbox, p.HitboxRel, out place);

        bool found = unit.SnapshotPoint(snapshot, PHitbox.SnapshotPointOf(p), out place);
        // The offset is added even if the point was not found, so the place counts only when the
        // result is true.
        place += p.HitboxRel;
        return found;
    }
}

/// <summary>Draws bound particles from where they were born to their hitbox, over their life.</summary>
[PClass("C_OP_MoveToHitbox")]
internal sealed class MoveToHitbox : POperator
{
    private int cp;
    private PRange ages;
    private float previousShare;

    public override void Operate(PSystem s, float strength)
    {
        var unit = s.Cp(cp).Entity;
        for (int i = 0; i < s.Count; i++)
        {
            ref var p = ref s.P[i];
            // Passes over particles that have no hitbox, including those bound to snapshot points,
            // and those too young to start moving.
            if (p.Hitbox < 0 || p.NormalizedAge < ages.Min || !PHitbox.World(unit, (int)p.Hitbox, p.HitboxRel, out var goal))
                continue;

            // The path starts at the birth position, not the current one, so at full strength the
            // place depends on age and the hitbox alone. Born at 0 with the hitbox at 10, a
            // particle halfway through the range is drawn to 5.
            var move = (PMath.Lerp(s.Init[i].Pos, goal, ages.IsEmpty ? 1 : ages.Progress(p.NormalizedAge)) - p.Pos) * strength;
            p.Pos += move;
            p.PrevPos += move * previousShare;
        }
    }

    protected override void Load(Kv kv)
    {
        cp = PHitbox.CpOf(kv["m_modelInput"], kv.Int("m_nControlPointNumber"));
        ages = PRange.Read(kv, "m_flLifeTimeLerpStart", "m_flLifeTimeLerpEnd", 0, 1);
        previousShare = kv.Float("m_flPrevPosScale", 1);
    }
}

/// <summary>Puts control points on an attachment, or on consecutive bones, of the unit behind point 0.</summary>
[PClass("C_OP_SetControlPointsToModelParticles")]
internal sealed class SetControlPointsToModelParticles : POperator
{
    private int firstCp;
    private int points;
    private int firstBone;
    private string? attachment;

    /// <summary>
    /// Operate reads only control points and the unit, so it can do its work with no particle
    /// alive.
    /// </summary>
    public override bool NeedsParticles => false;

    public override void Operate(PSystem s, float strength)
    {
        if (s.Cp(0).Entity is not { IsValid: true } unit)
            return;

        for (int n = 0; n < points; n++)
        {
            var point = s.Cp(firstCp + n);
            // Each point gets the same attachment when there is one. If the name is empty or not
            // found, point n takes bone firstBone + n, and if that fails too it is left alone.
            if (!string.IsNullOrEmpty(attachment) && unit.GetAttachment(attachment, out var place, out var fwd, out var left, out var up))
                s.SetCp(firstCp + n, point with { Pos = place, Fwd = fwd, Left = left, Up = up });
            else if (unit.GetBone(firstBone + n, out place, out var rotation))
                s.SetCp(firstCp + n, point with { Pos = place, Rotation = rotation });
        }
    }

    protected override void Load(Kv kv)
    {
        firstCp = kv.Int("m_nFirstControlPoint");
        points = kv.Int("m_nNumControlPoints", 1);
        firstBone = kv.Int("m_nFirstSourcePoint");
        attachment = kv.String("m_AttachmentName");
    }
}
