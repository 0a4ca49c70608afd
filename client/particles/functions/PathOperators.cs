/*
 * Keeps living particles on a path or at a control point, step after step. The two path operators
 * work out the curve's points once per call and then a goal for each particle: one deals out
 * places by order, the other reads the t and the offset that an initializer saved in Scratch and
 * ScratchVec. The third operator moves a single particle.
 */
namespace Kelvo.Client.Particles;

/// <summary>Holds the particles, in their order, at evenly spaced places on a path.</summary>
[PClass("C_OP_MaintainSequentialPath")]
internal sealed class MaintainSequentialPath : POperator
{
    private float slack;
    private float places;
    private float keptShare;
    private bool loop;
    private bool onePerParticle;
    private PPath path;

    public override void Operate(PSystem s, float strength)
    {
        float count = onePerParticle ? s.Count : places;
        path.Points(s, s.Seed, Salt, out var start, out var mid, out var end);
        int place = 0;
        int direction = 1;
        foreach (ref var p in s.Live)
        {
            if (place < 0 || place >= count)
            {
                // Without a loop the order turns round: 4 places give 0, 1, 2, 3, 2, 1, 0, 1. The
                // place is already one past the end, hence the two steps back.
                place = loop ? 0 : Math.Clamp(place - 2 * direction, 0, Math.Max(0, (int)count - 1));
                direction = loop ? 1 : -direction;
            }

            var goal = PPath.Bezier(start, mid, end, count > 1 ? place / (count - 1) : 0);
            // Both positions are pulled, as moving Pos alone would turn the correction into
            // velocity.
            p.Pos = Pulled(p.Pos, goal);
            p.PrevPos = Pulled(p.PrevPos, goal);
            place += direction;
        }
    }

    protected override void Load(Kv kv)
    {
        slack = kv.Float("m_fMaxDistance");
        places = kv.Float("m_flNumToAssign", 100);
        keptShare = 1 - kv.Float("m_flCohesionStrength", 1);
        loop = kv.Bool("m_bLoop", true);
        onePerParticle = kv.Bool("m_bUseParticleCount");
        path = PPath.Read(kv["m_PathParams"]);
    }

    /// <summary>
    /// Slack caps the distance before the kept share applies: 20 away with a slack of 8 and a
    /// cohesion of 0.25 leaves 0.75 * 8 = 6. Full cohesion or no slack puts the particle right on
    /// the goal.
    /// </summary>
    private Vector3 Pulled(Vector3 position, Vector3 goal) =>
        goal + PMath.SafeNormalize(position - goal) * (keptShare * MathF.Min(Vector3.Distance(position, goal), slack));
}

/// <summary>Holds each particle at the place on a path that its initializer saved for it, and lets go as it ages.</summary>
[PClass("C_OP_LockToSavedSequentialPath")]
internal sealed class LockToSavedSequentialPath : POperator
{
    private PRange fade;
    private PPath path;

    public override void Operate(PSystem s, float strength)
    {
        path.Points(s, s.Seed, Salt, out var start, out var mid, out var end);
        foreach (ref var p in s.Live)
        {
            float weight = fade.FadeOut(p.NormalizedAge) * strength;
            // The weight sets how much of the gap is closed: a particle 8 units off with a weight
            // of 0.25 moves by 2.
            p.Shift((PPath.Bezier(start, mid, end, p.Scratch) + p.ScratchVec - p.Pos) * weight);
        }
    }

    protected override void Load(Kv kv)
    {
        fade = PRange.Read(kv, "m_flFadeStart", "m_flFadeEnd", 1, 1);
        path = PPath.Read(kv["m_PathParams"]);
    }
}

/// <summary>Pins one particle to a control point, where no force moves it.</summary>
[PClass("C_OP_PinParticleToCP")]
internal sealed class PinParticleToCP : POperator
{
    private const int First = 0;
    private const int Last = 1;

    private static readonly string[] SelectionNames = ["PARTICLE_SELECTION_FIRST", "PARTICLE_SELECTION_LAST", "PARTICLE_SELECTION_NUMBER"];

    private int cp;
    private Vector3 offset;
    private bool local;
    private int selection;
    private FloatInput number = FloatInput.Zero;
    private FloatInput share = FloatInput.Zero;

    public override void Operate(PSystem s, float strength)
    {
        // A chosen number is truncated and kept within the particles: 12 among 5 picks index 4.
        ref var p = ref s.P[selection switch
        {
            First => 0,
            Last => s.Count - 1,
            _ => Math.Clamp((int)number.EvalSystem(s), 0, s.Count - 1),
        }];
        // A local offset turns with the control point, any other is added along the world's axes.
        var goal = local ? s.Cp(cp).TransformPoint(offset) : s.Cp(cp).Pos + offset;
        p.ForceScale = 0;
        p.Place(PMath.Lerp(p.Pos, goal, share.EvalSystem(s) * strength));
    }

    protected override void Load(Kv kv)
    {
        cp = kv.Int("m_nControlPointNumber");
        offset = kv.Vec3("m_vecOffset");
        local = kv.Bool("m_bOffsetLocal");
        selection = kv.Enum("m_nParticleSelection", First, SelectionNames);
        number = F(kv, "m_nParticleNumber");
        share = F(kv, "m_flInterpolation", 1);
    }
}
