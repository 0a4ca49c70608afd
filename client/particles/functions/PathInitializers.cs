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

/// <summary>
/// Places particles one after another along a path, or along a chain of control points; at the end it starts over or turns.
/// </summary>
[PClass("C_INIT_CreateSequentialPath", "C_INIT_CreateSequentialPathV2")]
internal sealed class CreateSequentialPath : StatefulInitializer<CreateSequentialPath.Walk>
{
    private const float Tolerance = 1e-5f;

    private FloatInput scatter = FloatInput.Zero;
    private FloatInput places = FloatInput.Zero;
    private bool loop;
    private bool pairs;
    private bool saveOffset;
    private PPath path;
    private bool secondVersion;

    public override void Init(PSystem s, int start, int count, float strength)
    {
        ref var walk = ref State(s);
        for (int i = start; i < start + count; i++)
        {
            ref var p = ref s.P[i];
            var (segment, t) = secondVersion ? NextV2(s, ref walk) : NextV1(s, ref walk);
            float reach = MathF.Max(scatter.Eval(s, i), 0);
            CreateAlongPath.PlaceBeside(ref p, segment.At(s, s.Seed, Salt, t), t, Random3(s, p, 1), reach, saveOffset);
        }
    }

    protected override void Load(Kv kv)
    {
        scatter = F(kv, "m_fMaxDistance");
        places = F(kv, "m_flNumToAssign", 100);
        loop = kv.Bool("m_bLoop", true);
        pairs = kv.Bool("m_bCPPairs");
        saveOffset = kv.Bool("m_bSaveOffset");
        path = PPath.Read(kv["m_PathParams"]);
        secondVersion = ClassName.EndsWith("V2");
        Declare(saveOffset ? Motion | Bit(PAttr.SCRATCH_VEC) | Bit(PAttr.SCRATCH_FLOAT) : Motion);
    }

    private static float StepFor(float places) => places > 1 ? 1 / (places - 1) : 0;

    private (PPath Segment, float T) NextV2(PSystem s, ref Walk walk)
    {
        int segments = pairs ? Math.Max(Math.Abs(path.EndCp - path.StartCp), 1) : 1;
        float wanted = places.EvalSystem(s);
        if (!walk.Ready || wanted != walk.Places)
            walk = walk with { Ready = true, Places = wanted, Step = StepFor(wanted) * segments };

        float t = walk.T;
        AdvanceV2(s, ref walk, segments);
        if (segments == 1)
            return (path, t);

        int index = Math.Min((int)t, segments - 1);
        int direction = Math.Sign(path.EndCp - path.StartCp);
        int first = path.StartCp + index * direction;
        return (path.Between(first, first + direction), MathF.Min(t - index, 1));
    }

    private void AdvanceV2(PSystem s, ref Walk walk, int end)
    {
        float next = walk.T + walk.Step;
        float nearestEnd = next > end / 2f ? end : 0;
        if (walk.Step > Tolerance && MathF.Abs(next - nearestEnd) < Tolerance)
            next = nearestEnd;

        float overshoot = walk.Step > 0 ? next - end : -next;
        if (next >= 0 && next <= end)
        {
            walk.T = next;
        }
        else if (loop)
        {
            // On a closed chain the end is the start, which must not get a second particle.
            bool open = end == 1 || Vector3.GreaterThanAny(Vector3.Abs(s.Cp(path.EndCp).Pos - s.Cp(path.StartCp).Pos), new Vector3(0.001f));
            walk.T = open && walk.T == end ? 0 : overshoot;
        }
        else
        {
            walk.T = walk.Step >= 0 ? end - overshoot : overshoot;
            walk.Step = -walk.Step;
        }
    }

    private (PPath Segment, float T) NextV1(PSystem s, ref Walk walk)
    {
        if (!walk.Ready)
        {
            int segments = pairs ? Math.Max(path.EndCp - path.StartCp, 1) : 1;
            walk = new Walk(true, 0, StepFor(places.EvalSystem(s)) * segments, Places: 0, Wrap: -1, path.StartCp);
        }

        var segment = pairs ? SegmentV1(ref walk) : path;
        if (walk.T is > 1.0000001f or < 0)
        {
            if (pairs || loop)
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
        walk.Cp += path.EndCp - path.StartCp > 1 ? walk.Step : 0;
        return (segment, t);
    }

    private PPath SegmentV1(ref Walk walk)
    {
        if ((int)walk.Cp > path.EndCp || (int)walk.Cp < path.StartCp)
        {
            if (loop)
            {
                walk.Cp = path.StartCp;
            }
            else
            {
                walk.TurnBack();
            }
        }

        int first = (int)walk.Cp;
        return path.Between(first, first == path.EndCp ? first : first + 1);
    }

    internal record struct Walk(bool Ready, float T, float Step, float Places, float Wrap, float Cp)
    {
        public void TurnBack()
        {
            T -= 2 * Step;
            Cp -= 2 * Step;
            Step = -Step;
            Wrap = -Wrap;
        }
    }
}
