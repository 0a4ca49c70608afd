/*
 * Gives new particles their place on a curve or on a chain of control points. CreateAlongPath
 * draws places at random, while the SequentialPath classes walk: Init asks Next for a segment and
 * a t for each particle, and the walk is kept per system, so the next batch goes on from there.
 * Both ways end in PlaceBeside, which scatters the particle and may save t and the offset. On a
 * chain, the first walk keeps T within a segment beside a separate Cp, and the second lets T run
 * over the whole chain.
 */
namespace Kelvo.Client.Particles;

/// <summary>Places particles at random on a path.</summary>
[PClass("C_INIT_CreateAlongPath")]
internal sealed class CreateAlongPath : PInitializer
{
    private float scatter;
    private PPath path;
    private bool saveOffset;
    private bool randomSegment;

    /// <summary>Puts a particle at rest beside a point of a path, and may note where for later operators.</summary>
    public static void PlaceBeside(ref Particle p, Vector3 point, float t, Vector3 chance, float scatter, bool save)
    {
        // Each axis is scattered by itself, so the particles fill a cube: a chance of 0.75 with a
        // scatter of 8 gives +4.
        var offset = (2 * chance - Vector3.One) * scatter;
        p.Place(point + offset);
        if (save)
        {
            p.ScratchVec = offset;
            p.Scratch = t;
        }
    }

    public override void Init(PSystem s, int start, int count, float strength)
    {
        foreach (ref var p in s.P.AsSpan(start, count))
        {
            // From control points 2 to 5, a draw of 0.5 gives 2 + (int)1.5 = 3, the segment from 3
            // to 4.
            int first = path.StartCp + (int)(Random(s, p, 7) * (path.EndCp - path.StartCp));
            var segment = randomSegment ? path.Between(first, first + 1) : path;
            float t = Random(s, p);
            PlaceBeside(ref p, segment.At(s, SeedOf(s, p), Salt, t), t, Random3(s, p, 3), scatter, saveOffset);
        }
    }

    protected override void Load(Kv kv)
    {
        scatter = MathF.Max(kv.Float("m_fMaxDistance"), 0);
        path = PPath.Read(kv["m_PathParams"]);
        saveOffset = kv.Bool("m_bSaveOffset");
        randomSegment = kv.Bool("m_bUseRandomCPs");
        Declare(Motion);
    }
}

/// <summary>Places particles one after another along a path.</summary>
internal abstract class SequentialPath<TWalk> : StatefulInitializer<TWalk>
    where TWalk : struct
{
    private FloatInput scatter = FloatInput.Zero;
    private bool saveOffset;

    protected FloatInput Places { get; private set; } = FloatInput.Zero;

    /// <summary>At the end of the path the walk starts over, or else it turns.</summary>
    protected bool Loop { get; private set; }

    /// <summary>The path is a chain of control points instead of one curve between two.</summary>
    protected bool Pairs { get; private set; }

    protected PPath Path { get; private set; }

    public override void Init(PSystem s, int start, int count, float strength)
    {
        ref var walk = ref State(s);
        for (int i = start; i < start + count; i++)
        {
            ref var p = ref s.P[i];
            var (segment, t) = Next(s, ref walk);
            float reach = MathF.Max(scatter.Eval(s, i), 0);
            // The system's seed as the key puts its particles on one curve, even with a random
            // bulge.
            CreateAlongPath.PlaceBeside(ref p, segment.At(s, s.Seed, Salt, t), t, Random3(s, p, 1), reach, saveOffset);
        }
    }

    /// <summary>
    /// Both ends count as places, so 5 of them lie 0.25 apart. With one or fewer the walk stands
    /// still.
    /// </summary>
    protected static float StepFor(float places) => places > 1 ? 1 / (places - 1) : 0;

    protected abstract (PPath Segment, float T) Next(PSystem s, ref TWalk walk);

    protected override void Load(Kv kv)
    {
        scatter = F(kv, "m_fMaxDistance");
        Places = F(kv, "m_flNumToAssign", 100);
        Loop = kv.Bool("m_bLoop", true);
        Pairs = kv.Bool("m_bCPPairs");
        saveOffset = kv.Bool("m_bSaveOffset");
        Path = PPath.Read(kv["m_PathParams"]);
        Declare(saveOffset ? Motion | Bit(PAttr.SCRATCH_VEC) | Bit(PAttr.SCRATCH_FLOAT) : Motion);
    }
}

/// <summary>Keeps the number of places with which it began, and walks a chain by the control point that it has reached.</summary>
[PClass("C_INIT_CreateSequentialPath")]
internal sealed class CreateSequentialPath : SequentialPath<CreateSequentialPath.Walk>
{
    protected override (PPath Segment, float T) Next(PSystem s, ref Walk walk)
    {
        if (!walk.Ready)
        {
            int segments = Pairs ? Math.Max(Path.EndCp - Path.StartCp, 1) : 1;
            walk = new Walk(true, 0, StepFor(Places.EvalSystem(s)) * segments, Wrap: -1, Path.StartCp);
        }

        // SegmentOf must run before the test of T, since it may turn the walk and so change T and
        // Wrap.
        var segment = Pairs ? SegmentOf(ref walk) : Path;
        // The limit lies just above 1, so that an end which rounding has pushed up by a hair still
        // counts as the end.
        if (walk.T is > 1.0000001f or < 0)
        {
            if (Pairs || Loop)
            {
                walk.T += walk.Wrap;
            }
            else
            {
                walk.TurnBack();
            }
        }

        float t = walk.T;
        walk.T += walk.Step;
        walk.Cp += Path.EndCp - Path.StartCp > 1 ? walk.Step : 0;
        return (segment, t);
    }

    private PPath SegmentOf(ref Walk walk)
    {
        if ((int)walk.Cp > Path.EndCp || (int)walk.Cp < Path.StartCp)
        {
            if (Loop)
            {
                walk.Cp = Path.StartCp;
            }
            else
            {
                walk.TurnBack();
            }
        }

        int first = (int)walk.Cp;
        return Path.Between(first, first == Path.EndCp ? first : first + 1);
    }

    internal record struct Walk(bool Ready, float T, float Step, float Wrap, float Cp)
    {
        /// <summary>
        /// T has already stepped past the end, so it goes back two steps: with a step of 0.5, T =
        /// 1.5 becomes 0.5, and the end at 1 is not used twice. Wrap turns too, as a walk backwards
        /// leaves T below 0.
        /// </summary>
        public void TurnBack()
        {
            T -= 2 * Step;
            Cp -= 2 * Step;
            Step = -Step;
            Wrap = -Wrap;
        }
    }
}

/// <summary>Follows a changing number of places, and measures a chain as a whole.</summary>
[PClass("C_INIT_CreateSequentialPathV2")]
internal sealed class CreateSequentialPathV2 : SequentialPath<CreateSequentialPathV2.Walk>
{
    private const float Tolerance = 1e-5f;

    protected override (PPath Segment, float T) Next(PSystem s, ref Walk walk)
    {
        int segments = Pairs ? Math.Max(Math.Abs(Path.EndCp - Path.StartCp), 1) : 1;
        float wanted = Places.EvalSystem(s);
        // A new number of places changes the step but keeps T, so the walk goes on, forwards, from
        // where it is.
        if (!walk.Ready || wanted != walk.Places)
            walk = walk with { Ready = true, Places = wanted, Step = StepFor(wanted) * segments };

        float t = walk.T;
        Advance(s, ref walk, segments);
        if (segments == 1)
            return (Path, t);

        // With 2 segments, t = 1.5 is halfway along the second. At t = 2 the index would be 2, so
        // Min keeps the second segment and its end.
        int index = Math.Min((int)t, segments - 1);
        int direction = Math.Sign(Path.EndCp - Path.StartCp);
        int first = Path.StartCp + index * direction;
        return (Path.Between(first, first + direction), MathF.Min(t - index, 1));
    }

    private void Advance(PSystem s, ref Walk walk, int end)
    {
        float next = walk.T + walk.Step;
        // Repeated addition drifts, so a T within Tolerance of an end is set to it. The exact
        // comparison with the end further down depends on that.
        float nearestEnd = next > end / 2f ? end : 0;
        if (walk.Step > Tolerance && MathF.Abs(next - nearestEnd) < Tolerance)
            next = nearestEnd;

        float overshoot = walk.Step > 0 ? next - end : -next;
        if (next >= 0 && next <= end)
        {
            walk.T = next;
        }
        else if (Loop)
        {
            // On a closed chain the end is the start, which must not get a second particle.
            bool open = end == 1 || Vector3.GreaterThanAny(Vector3.Abs(s.Cp(Path.EndCp).Pos - s.Cp(Path.StartCp).Pos), new Vector3(0.001f));
            // From its exact end an open chain restarts at 0. A closed one goes on by the
            // overshoot: from 2 with a step of 0.5 it reaches 0.5. A single curve counts as open.
            walk.T = open && walk.T == end ? 0 : overshoot;
        }
        else
        {
            // Reflects the walk: with an end of 2, a T of 2.5 becomes 1.5, and -0.5 at the start
            // becomes 0.5.
            walk.T = walk.Step >= 0 ? end - overshoot : overshoot;
            walk.Step = -walk.Step;
        }
    }

    internal record struct Walk(bool Ready, float T, float Step, float Places);
}
