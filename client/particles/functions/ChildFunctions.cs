/*
 * Passes positions from a parent system to the control points of its children, choosing the
 * children by their group id. The first two operators take the parent's particles as the source,
 * the last one its control points. In each, a child's control point is copied, given the new
 * position and optionally a new direction, and stored back with SetCp, so the rest of it is kept.
 * Children that are left without a source keep their control points unchanged.
 */
namespace Kelvo.Client.Particles;

/// <summary>Puts several control points of each child of a group on consecutive particles.</summary>
[PClass("C_OP_SetChildControlPoints")]
internal sealed class SetChildControlPoints : POperator
{
    private int group;
    private int firstCp;
    private int points;
    private int firstParticle;
    private bool reverse;
    private bool orient;

    public override void Operate(PSystem s, float strength)
    {
        foreach (var child in s.Children)
        {
            // The group test sits in the loop condition, so a child of another group ends the loop
            // at once. The unsigned cast makes a negative index huge, so one comparison rejects
            // both ends of the range.
            for (int n = 0; child.Def.GroupId == group && n < points && (uint)(firstParticle + n) < s.Count; n++)
            {
                // Reversed, the count runs back from the newest end of the array: with 5 particles
                // and a first particle of 1, the sources are 3, 2, 1 and 0.
                int source = reverse ? s.Count - 1 - (firstParticle + n) : firstParticle + n;
                var point = child.Cp(firstCp + n) with { Pos = s.P[source].Pos };
                // A particle at rest has no direction of travel, so its normal is used.
                if (orient)
                    point.SetForward(PMath.IsZero(s.Velocity(source)) ? s.P[source].Normal : s.Velocity(source));
                child.SetCp(firstCp + n, point);
            }
        }
    }

    protected override void Load(Kv kv)
    {
        group = kv.Int("m_nChildGroupID");
        firstCp = kv.Int("m_nFirstControlPoint");
        // Only the literal value of the input is taken, once, so this number and the next one do
        // not vary while the system runs.
        points = (int)F(kv, "m_nNumControlPoints", 1).Literal;
        firstParticle = (int)F(kv, "m_nFirstSourcePoint").Literal;
        reverse = kv.Bool("m_bReverse");
        orient = kv.Bool("m_bSetOrientation");
    }
}

/// <summary>Gives each child of a group one particle as a control point.</summary>
[PClass("C_OP_SetPerChildControlPoint")]
internal sealed class SetPerChildControlPoint : POperator
{
    private int group;
    private int cp;
    private FloatInput children = FloatInput.Zero;
    private FloatInput increment = FloatInput.Zero;
    private FloatInput firstParticle = FloatInput.Zero;
    private bool orient;
    private int orientationField;
    private bool onePerParticle;

    public override void Operate(PSystem s, float strength)
    {
        int left = onePerParticle ? s.Count : (int)children.EvalSystem(s);
        // A step of at least 1 keeps neighbouring children from receiving the same particle.
        int step = Math.Max((int)increment.EvalSystem(s), 1);
        int source = (int)firstParticle.EvalSystem(s);
        foreach (var child in s.Children)
        {
            // The countdown is reached only for children of the right group, so others do not use
            // up a turn.
            if (child.Def.GroupId != group || left-- <= 0)
                continue;

            // A turn without a particle still counts and still advances the source. Starting at 0
            // with a step of 2 and 5 particles, three children get particles 0, 2 and 4, and a
            // fourth gets none.
            if ((uint)source < s.Count)
                Hand(ref s.P[source], child);
            source += step;
        }
    }

    protected override void Load(Kv kv)
    {
        group = kv.Int("m_nChildGroupID");
        cp = kv.Int("m_nFirstControlPoint");
        children = F(kv, "m_nNumControlPoints", 1);
        increment = F(kv, "m_nParticleIncrement", 1);
        firstParticle = F(kv, "m_nFirstSourcePoint");
        orient = kv.Bool("m_bSetOrientation");
        orientationField = kv.Int("m_nOrientationField", PAttr.NORMAL);
        onePerParticle = kv.Bool("m_bNumBasedOnParticleCount");
    }

    private void Hand(ref Particle p, PSystem child)
    {
        var point = child.Cp(cp) with { Pos = p.Pos };
        // The direction comes from whichever vector attribute the settings name, the normal by
        // default.
        if (orient)
            point.SetForward(p.GetVec(orientationField));
        child.SetCp(cp, point);
    }
}

/// <summary>Deals consecutive control points out to the children of a group, one each.</summary>
[PClass("C_OP_SetParentControlPointsToChildCP")]
internal sealed class SetParentControlPointsToChildCP : PPreEmission
{
    private int group;
    private int childCp;
    private int points;
    private int firstCp;
    private bool orient;

    public override void Operate(PSystem s, float strength)
    {
        int dealt = 0;
        foreach (var child in s.Children)
        {
            if (child.Def.GroupId != group || dealt >= points)
                continue;

            // The index advances only for children that receive a point, so the source points stay
            // consecutive even when other groups lie in between.
            ref readonly var source = ref s.Cp(firstCp + dealt++);
            var point = child.Cp(childCp) with { Pos = source.Pos };
            // Without orientation, the child's point keeps its own axes and only its position
            // follows.
            child.SetCp(childCp, orient ? point.WithAxesOf(source) : point);
        }
    }

    protected override void Load(Kv kv)
    {
        group = kv.Int("m_nChildGroupID");
        childCp = kv.Int("m_nChildControlPoint");
        points = kv.Int("m_nNumControlPoints", 1);
        firstCp = kv.Int("m_nFirstSourcePoint");
        orient = kv.Bool("m_bSetOrientation");
    }
}
