/*
 * Passes attributes from the particles of a parent system to those of its child, at birth or on
 * later steps. The two initializers pick a source among the parent's present particles or those it
 * has just removed, and keep a cursor per system so that a new batch carries on where the last one
 * stopped. The operator keeps no cursor: it looks up each particle's source anew on each call and
 * blends towards it.
 */
namespace Kelvo.Client.Particles;

/// <summary>Starts an attribute as that of a particle of the parent system.</summary>
[PClass("C_INIT_InheritFromParentParticles")]
internal sealed class InitInheritFromParentParticles : StatefulInitializer<int>
{
    private float scale;
    private int field;
    private int increment;
    private bool atRandom;

    public override void Init(PSystem s, int start, int count, float strength)
    {
        if (s.Parent is not { Count: > 0 } parent)
            return;

        foreach (ref var p in s.P.AsSpan(start, count))
        {
            p.SetVec(field, parent.P[Math.Clamp(SourceOf(s, p, parent.Count), 0, parent.Count - 1)].GetVec(field) * scale);
            // Velocity is the gap between the two positions, so a new place must set both, or the
            // particle starts with a jump.
            if (field == PAttr.XYZ)
                p.PrevPos = p.Pos;
        }
    }

    protected override void Load(Kv kv)
    {
        scale = kv.Float("m_flScale", 1);
        field = kv.Int("m_nFieldOutput", PAttr.RADIUS);
        increment = kv.Int("m_nIncrement", 1);
        atRandom = kv.Bool("m_bRandomDistribution");
        Declare(Bit(field));
    }

    private int SourceOf(PSystem s, in Particle p, int sources)
    {
        if (atRandom)
            return (int)(PRandom.Hash(s.Seed + (int)p.Id, Salt) * sources);
        if (p.ParentIndex >= 0 && p.ParentIndex < sources)
            return (int)p.ParentIndex;

        // The cursor moves only for particles that neither draw at random nor carry a usable
        // parent index. With 5 parent particles and an increment of 2 it gives 0, 2, 4, 1, 3.
        ref int cursor = ref State(s);
        int source = cursor % sources;
        cursor += increment;
        return source;
    }
}

/// <summary>Starts particles as those that the parent's last step removed, in turn.</summary>
[PClass("C_INIT_InitFromParentKilled")]
internal sealed class InitFromParentKilled : StatefulInitializer<(int Cursor, int ParentStep)>
{
    private int field;

    public override void Init(PSystem s, int start, int count, float strength)
    {
        if (s.Parent is not { KilledCount: > 0 } parent)
            return;

        ref var walk = ref State(s);
        // The removed particles change with each parent step, so the walk restarts then. Within
        // one step it goes on: two batches of 2 over 3 removed particles take 0 and 1, then 2 and
        // 0.
        if (walk.ParentStep != parent.StepIndex)
            walk = (0, parent.StepIndex);
        foreach (ref var p in s.P.AsSpan(start, count))
            Copy(ref parent.Killed[walk.Cursor++ % parent.KilledCount], ref p);
    }

    protected override void Load(Kv kv)
    {
        field = kv.Int("m_nAttributeToCopy", PAttr.XYZ);
        Declare(Bit(field), multipleOverride: true);
    }

    /// <summary>A negative attribute stands for place, velocity, colour and radius together.</summary>
    private void Copy(ref Particle from, ref Particle to)
    {
        // A copied place brings its displacement along, so that the new particle continues the old
        // one's movement.
        if (field <= PAttr.XYZ)
            to.Place(from.Pos, from.Pos - from.PrevPos);
        else
            to.SetVec(field, from.GetVec(field));
        if (field >= 0)
            return;

        to.Color = from.Color;
        to.Radius = from.Radius;
    }
}

/// <summary>Keeps an attribute at that of a particle of the parent system.</summary>
[PClass("C_OP_InheritFromParentParticles", "C_OP_InheritFromParentParticlesV2")]
internal sealed class InheritFromParentParticles : POperator
{
    private static readonly string[] OrphanNames =
        ["MISSING_PARENT_DO_NOTHING", "MISSING_PARENT_KILL", "MISSING_PARENT_FIND_NEW", "MISSING_PARENT_SAME_INDEX"];

    private float scale;
    private int field;
    private int increment;
    private bool atRandom;
    private Orphan orphan;
    private float share;

    private enum Orphan
    {
        Stays,
        Dies,
        FindsNew,
        TakesSameIndex,
    }

    public override bool EndsParticles => orphan == Orphan.Dies;

    public override void Operate(PSystem s, float strength)
    {
        if (s.Parent is not { } parent)
            return;

        for (int i = 0; i < s.Count; i++)
        {
            ref var p = ref s.P[i];
            int source = SourceOf(s, i, parent);
            // The cast makes -1 a huge number, so one comparison rejects both an id that was not
            // found and an index past the end.
            if ((uint)source >= parent.Count && orphan == Orphan.TakesSameIndex)
                source = i;

            if ((uint)source < parent.Count)
            {
                var goal = parent.P[source].GetVec(field) * scale;
                // The blend applies once per call, whatever Dt is: at a share of 0.5 and full
                // strength, a value of 0 goes to 4, then 6, for a goal of 8.
                p.SetVecKeepingVelocity(field, PMath.Lerp(p.GetVec(field), goal, PMath.Clamp01(share * strength)));
            }
            else if (orphan == Orphan.Dies)
            {
                p.Dead = true;
            }
        }
    }

    protected override void Load(Kv kv)
    {
        scale = kv.Float("m_flScale", 1);
        field = kv.Int("m_nFieldOutput", PAttr.TINT_RGB);
        increment = kv.Int("m_nIncrement", 1);
        atRandom = kv.Bool("m_bRandomDistribution");
        orphan = (Orphan)kv.Enum("m_nMissingParentBehavior", 0, OrphanNames);
        share = kv.Float("m_flInterpolation", 1);
    }

    private int SourceOf(PSystem s, int i, PSystem parent)
    {
        ref var p = ref s.P[i];
        // A particle without a parent id goes by its index, which may pass the parent's count: 2 *
        // 5 = 10 with 8 parent particles. Operate then treats it as an orphan.
        if (p.ParentId < 0)
            return atRandom ? (int)(Random(s, p) * parent.Count) : increment * i;

        // Matches by id, not by index, at a cost of child particles times parent particles.
        for (int source = 0; source < parent.Count; source++)
        {
            if (parent.P[source].Id == p.ParentId)
                return source;
        }
        return -1;
    }
}
