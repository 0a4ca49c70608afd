/*
 * Moves control points: Load reads the settings, and Operate works out a position and writes it
 * into the system. The placers of several points and of a random point share HeadFrame, which
 * turns a configured place into a world position through the frame of a head control point. The
 * others go through a transform input, measure the live particles, or follow how far a traveller
 * has come. Only the random placer keeps state of its own per system: the place it drew and the
 * time when the next draw is due.
 */
namespace Kelvo.Client.Particles;

/// <summary>Places up to four control points round another.</summary>
[PClass("C_OP_SetControlPointPositions")]
internal sealed class SetControlPointPositions : PPreEmission
{
    /// <summary>
    /// Used for a slot whose position key is absent; the length of this array also fixes how many
    /// slots Load makes.
    /// </summary>
    private static readonly Vector3[] UsualPlaces = [new(128, 0, 0), new(0, 128, 0), new(-128, 0, 0), new(0, -128, 0)];

    private (int Cp, Vector3 Place)[] slots = [];
    private HeadFrame head;

    public override void Operate(PSystem s, float strength)
    {
        // Read once before the loop, so that a slot which writes the head control point itself
        // does not shift the slots after it.
        var frame = s.Cp(head.Cp);
        foreach (var (cp, place) in slots)
            head.Place(s, frame, cp, place);
    }

    protected override void Load(Kv kv)
    {
        head = HeadFrame.Read(kv);
        RunOnce = kv.Bool("m_bSetOnce");
        // Keys count from 1 and the index from 0: i = 1 reads m_nCP2 and m_vecCP2Pos and falls
        // back on control point 2 at (0, 128, 0).
        slots = [.. UsualPlaces.Select((usual, i) => (kv.Int($"m_nCP{i + 1}", i + 1), kv.Vec3($"m_vecCP{i + 1}Pos", usual)))];
    }
}

/// <summary>The control point in whose frame others are placed, unless their places are given in the world.</summary>
internal readonly record struct HeadFrame(int Cp, bool InWorld, bool Orient)
{
    public static HeadFrame Read(Kv kv) => new(kv.Int("m_nHeadLocation"), kv.Bool("m_bUseWorldLocation"), kv.Bool("m_bOrient"));

    /// <summary>
    /// The caller looks up the frame by Cp and passes it in, so several places can share one
    /// lookup. With InWorld the frame gives no position, but with Orient it still gives its axes.
    /// </summary>
    public void Place(PSystem s, in ControlPoint frame, int cp, Vector3 place)
    {
        var point = s.Cp(cp) with { Pos = InWorld ? place : frame.TransformPoint(place) };
        s.SetCp(cp, Orient ? point.WithAxesOf(frame) : point);
    }
}

/// <summary>Places one control point in the frame of another.</summary>
[PClass("C_OP_SetSingleControlPointPosition")]
internal sealed class SetSingleControlPointPosition : PPreEmission
{
    private int cp;
    private VecInput place = VecInput.Zero;
    private TransformInput transform;

    public override void Operate(PSystem s, float strength) => s.SetCpPos(cp, transform.Get(s).TransformPoint(place.EvalSystem(s)));

    protected override void Load(Kv kv)
    {
        RunOnce = kv.Bool("m_bSetOnce");
        cp = kv.Int("m_nCP1", 1);
        place = V(kv, "m_vecCP1Pos", new Vector3(128, 0, 0));
        transform = Tr(kv, "m_transformInput");
    }
}

/// <summary>Places a control point at random in a box, once or at a rate.</summary>
[PClass("C_OP_SetRandomControlPointPosition")]
internal sealed class SetRandomControlPointPosition : StatefulPreEmission<(float Due, Vector3 Place)>
{
    private HeadFrame head;
    private int cp;
    /// <summary>
    /// Draws per second; at zero or below, one draw is kept.
    /// </summary>
    private float rate;
    private PBox box;

    public override void Operate(PSystem s, float strength)
    {
        ref var drawn = ref State(s);
        // Fresh state has Due at 0, so the first call draws. A rate of 4 makes the next draw due
        // 0.25 s later. The step index goes into the hash so that a later draw can land elsewhere.
        if (s.Time >= drawn.Due)
            drawn = (rate > 0 ? s.Time + 1 / rate : float.MaxValue, box.At(PRandom.Hash3(s.Seed + s.StepIndex, Salt)));
        // Done at each call and not only after a draw, so the point follows a moving head while
        // the drawn place stays fixed in its frame.
        head.Place(s, s.Cp(head.Cp), cp, drawn.Place);
    }

    protected override void Load(Kv kv)
    {
        head = HeadFrame.Read(kv);
        cp = kv.Int("m_nCP1", 1);
        rate = F(kv, "m_flReRandomRate", -1).Literal;
        box = PBox.Read(kv, "m_vecCPMinPos", "m_vecCPMaxPos");
    }
}

/// <summary>Places a control point amid the particles.</summary>
[PClass("C_OP_SetControlPointToCenter")]
internal sealed class SetControlPointToCenter : PPreEmission
{
    private int cp;
    private Vector3 offset;
    private bool average;

    public override void Operate(PSystem s, float strength)
    {
        // With no particles there is no centre and the average would divide by zero, so the point
        // keeps its last position.
        if (s.Count == 0)
            return;

        var sum = Vector3.Zero;
        var box = PBox.Empty;
        foreach (ref var p in s.Live)
        {
            sum += p.Pos;
            box = box.Including(new PBox(p.Pos, p.Pos));
        }
        // Particles at X = 0, 0 and 9 give 3 as the average, but 4.5 as the middle of the box,
        // which ignores how they crowd.
        s.SetCpPos(cp, (average ? sum / s.Count : (box.Min + box.Max) / 2) + offset);
    }

    protected override void Load(Kv kv)
    {
        cp = kv.Int("m_nCP1", 1);
        offset = kv.Vec3("m_vecCP1Pos");
        average = kv.Bool("m_bUseAvgParticlePos");
    }
}

/// <summary>Offsets a control point by as much as another has come on its way between two more.</summary>
[PClass("C_OP_CPOffsetToPercentageBetweenCPs")]
internal sealed class CPOffsetToPercentageBetweenCPs : POperator
{
    private const float ShortestWay = 1e-4f;
    /// <summary>
    /// Keeps the divisor above zero when Min equals Max; the share then jumps from 0 to 1 almost at
    /// once.
    /// </summary>
    private const float NarrowestInput = 1e-6f;

    private PRange input;
    private float bias;
    private (int Start, int End) way;
    private int frameCp;
    private int outputCp;
    private int travellerCp;
    private bool radial;
    private bool scaleByWay;
    private Vector3 offset;

    public override bool NeedsParticles => false;

    public override void Operate(PSystem s, float strength)
    {
        var whole = s.Cp(way.End).Pos - s.Cp(way.Start).Pos;
        var gone = s.Cp(travellerCp).Pos - s.Cp(way.Start).Pos;
        float length = whole.Length();
        if (length < ShortestWay)
            return;

        // The radial share ignores direction, the other projects onto the way. For a way of (10,
        // 0, 0) and a traveller at (5, 5, 0) from its start, they are 0.71 and 50 / 100 = 0.5.
        float share = radial ? gone.Length() / length : Vector3.Dot(whole, gone) / (length * length);
        // An input range of 0.5 to 1 turns a share of 0.75 into 0.5 before the bias; shares
        // outside the range stop at 0 or 1.
        share = PMath.Bias(PMath.Clamp01((share - input.Min) / MathF.Max(input.Max - input.Min, NarrowestInput)), bias);
        s.SetCpPos(outputCp, s.Cp(frameCp).TransformPoint(offset * share * (scaleByWay ? length : 1)));
    }

    protected override void Load(Kv kv)
    {
        input = PRange.Input(kv);
        bias = kv.Float("m_flInputBias", 0.5f);
        way = (kv.Int("m_nStartCP"), kv.Int("m_nEndCP", 1));
        frameCp = kv.Int("m_nOffsetCP", 2);
        outputCp = kv.Int("m_nOuputCP", 4);
        travellerCp = kv.Int("m_nInputCP", 3);
        radial = kv.Bool("m_bRadialCheck", true);
        scaleByWay = kv.Bool("m_bScaleOffset");
        offset = kv.Vec3("m_vecOffset");
    }
}
