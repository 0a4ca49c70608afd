namespace Kelvo.Client.Particles;

/// <summary>Places particles in a ball around a control point and sends them outward.</summary>
[PClass("C_INIT_CreateWithinSphere", "C_INIT_CreateWithinSphereTransform")]
internal sealed class CreateWithinSphere : PInitializer
{
    private FloatInputRange radius;
    private VecInput bias = VecInput.Zero;
    private Vector3 folded;
    private TransformInput transform;
    private FloatInputRange speed;
    private float speedExponent;
    private VecInputBox localVelocity;

    public override void Init(PSystem s, int start, int count, float strength)
    {
        var frame = transform.Get(s);
        for (int i = start; i < start + count; i++)
        {
            ref var p = ref s.P[i];
            var point = PRandom.InUnitSphere(SeedOf(s, p), Salt);
            var sided = Vector3.ConditionalSelect(Vector3.Equals(folded, Vector3.Zero), point, Vector3.Abs(point));
            var direction = frame.TransformDir(PMath.SafeNormalize(sided * bias.Eval(s, i)));
            var velocity = direction * speed.Eval(s, i).At(PMath.Pow(Random(s, p, 5), speedExponent))
                + frame.TransformDir(localVelocity.Eval(s, i).At(Random3(s, p, 6)));
            p.Place(s.CpPosAt(frame, p.CreationTime) + direction * radius.Eval(s, i).At(point.Length()), velocity * s.VelDt);
        }
    }

    protected override void Load(Kv kv)
    {
        radius = new(F(kv, "m_fRadiusMin"), F(kv, "m_fRadiusMax"));
        bias = V(kv, "m_vecDistanceBias", Vector3.One);
        folded = kv.Vec3("m_vecDistanceBiasAbs");
        transform = MainTransform(kv);
        speed = new(F(kv, "m_fSpeedMin"), F(kv, "m_fSpeedMax"));
        speedExponent = kv.Float("m_fSpeedRandExp", 1);
        localVelocity = new(V(kv, "m_LocalCoordinateSystemSpeedMin"), V(kv, "m_LocalCoordinateSystemSpeedMax"));
        Declare(Motion);
    }
}

/// <summary>Places particles at rest in a box around a control point.</summary>
[PClass("C_INIT_CreateWithinBox")]
internal sealed class CreateWithinBox : PInitializer
{
    private VecInputBox box;
    private int cp;
    private bool localSpace;

    public override void Init(PSystem s, int start, int count, float strength)
    {
        ref readonly var frame = ref s.Cp(cp);
        for (int i = start; i < start + count; i++)
        {
            var point = box.Eval(s, i).At(Random3(s, s.P[i]));
            s.P[i].Place(localSpace ? frame.TransformPoint(point) : frame.Pos + point);
        }
    }

    protected override void Load(Kv kv)
    {
        box = new(V(kv, "m_vecMin"), V(kv, "m_vecMax"));
        cp = kv.Int("m_nControlPointNumber");
        localSpace = kv.Bool("m_bLocalSpace");
        Declare(Motion);
    }
}

/// <summary>Places particles on a ring around a control point, evenly or at random, and sends them outward.</summary>
[PClass("C_INIT_RingWave")]
internal sealed class RingWave : PInitializer
{
    private TransformInput transform;
    private FloatInput perOrbit = FloatInput.Zero;
    private FloatInput radius = FloatInput.Zero;
    private FloatInput thickness = FloatInput.Zero;
    private FloatInputRange speed;
    private FloatInput roll = FloatInput.Zero;
    private FloatInput pitch = FloatInput.Zero;
    private FloatInput yaw = FloatInput.Zero;
    private bool even;
    private bool flatVelocity;

    public override void Init(PSystem s, int start, int count, float strength)
    {
        var frame = transform.Get(s);
        for (int i = start; i < start + count; i++)
        {
            ref var p = ref s.P[i];
            var direction = Direction(s, i);
            var heading = flatVelocity ? PMath.SafeNormalize(direction with { Z = 0 }) : direction;
            float distance = radius.Eval(s, i) + thickness.Eval(s, i) * Random(s, p, 1);
            var velocity = frame.TransformDir(heading) * speed.Eval(s, i).At(Random(s, p, 2));
            p.Place(s.CpPosAt(frame, p.CreationTime) + frame.TransformDir(direction * distance), velocity * s.VelDt);
        }
    }

    protected override void Load(Kv kv)
    {
        transform = MainTransform(kv);
        perOrbit = F(kv, "m_flParticlesPerOrbit", -1);
        radius = F(kv, "m_flInitialRadius");
        thickness = F(kv, "m_flThickness");
        speed = new(F(kv, "m_flInitialSpeedMin"), F(kv, "m_flInitialSpeedMax"));
        roll = F(kv, "m_flRoll");
        pitch = F(kv, "m_flPitch");
        yaw = F(kv, "m_flYaw");
        even = kv.Bool("m_bEvenDistribution");
        flatVelocity = kv.Bool("m_bXYVelocityOnly", true);
        Declare(Motion);
    }

    private Vector3 Direction(PSystem s, int i)
    {
        float places = perOrbit.Eval(s, i);
        float turns = places <= 0 ? Random(s, s.P[i]) : (even ? s.P[i].Id % places : s.P[i].Id) / places;
        var (sin, cos) = MathF.SinCos(MathF.Tau * turns);
        PMath.AngleVectors(new Vector3(pitch.Eval(s, i), yaw.Eval(s, i), roll.Eval(s, i)), out var fwd, out var right, out _);
        return fwd * cos - right * sin;
    }
}

/// <summary>Places particles on the curve that a circle draws as it rolls around another.</summary>
[PClass("C_INIT_CreateInEpitrochoid")]
internal sealed class CreateInEpitrochoid : PInitializer
{
    private int firstAxis;
    private int secondAxis;
    private TransformInput transform;
    private FloatInput density = FloatInput.Zero;
    private FloatInput arm = FloatInput.Zero;
    private FloatInput fixedRadius = FloatInput.Zero;
    private FloatInput rollingRadius = FloatInput.Zero;
    private bool byNumber;
    private bool localSpace;
    private bool asOffset;

    public override void Init(PSystem s, int start, int count, float strength)
    {
        var frame = transform.Get(s);
        for (int i = start; i < start + count; i++)
        {
            var offset = localSpace ? frame.TransformDir(CurvePoint(s, i)) : CurvePoint(s, i);
            if (!asOffset)
                s.P[i].Place(frame.Pos);
            s.P[i].Shift(offset);
        }
    }

    protected override void Load(Kv kv)
    {
        firstAxis = Math.Clamp(kv.Int("m_nComponent1"), 0, 2);
        secondAxis = Math.Clamp(kv.Int("m_nComponent2", 1), 0, 2);
        transform = Tr(kv, "m_TransformInput");
        density = F(kv, "m_flParticleDensity", 10);
        arm = F(kv, "m_flOffset", 4);
        fixedRadius = F(kv, "m_flRadius1", 40);
        rollingRadius = F(kv, "m_flRadius2", 24);
        byNumber = kv.Bool("m_bUseCount");
        localSpace = kv.Bool("m_bUseLocalCoords");
        asOffset = kv.Bool("m_bOffsetExistingPos");
        Declare(Motion, asOffset);
    }

    private Vector3 CurvePoint(PSystem s, int i)
    {
        float rolling = rollingRadius.Eval(s, i);
        float reach = fixedRadius.Eval(s, i) + rolling;
        float angle = (byNumber ? s.P[i].Id : s.Time) * density.Eval(s, i);
        float spin = angle * reach / (rolling == 0 ? 1 : rolling);
        return Vector3.Zero
            .WithElement(firstAxis, reach * MathF.Cos(angle) - arm.Eval(s, i) * MathF.Cos(spin))
            .WithElement(secondAxis, reach * MathF.Sin(angle) - arm.Eval(s, i) * MathF.Sin(spin));
    }
}

/// <summary>Spreads consecutive particles evenly over a sphere.</summary>
[PClass("C_INIT_CreateSpiralSphere")]
internal sealed class CreateSpiralSphere : PInitializer
{
    private const float GoldenTurn = 10.166408f;

    private TransformInput transform;
    private FloatInput density = FloatInput.Zero;
    private FloatInput radius = FloatInput.Zero;
    private FloatInputRange speed;
    private bool byMaxParticles;

    public override void Init(PSystem s, int start, int count, float strength)
    {
        var frame = transform.Get(s);
        for (int i = start; i < start + count; i++)
        {
            ref var p = ref s.P[i];
            float places = byMaxParticles ? s.Def.MaxParticles : MathF.Max(density.Eval(s, i), 1);
            float place = p.Id % places + 0.5f;
            var (ring, height) = MathF.SinCos(MathF.Acos(MathF.Max(1 - 2 * place / places, -1)));
            var (sin, cos) = MathF.SinCos(place * GoldenTurn);
            var direction = frame.TransformDir(new Vector3(ring * cos, ring * sin, height));
            float outward = speed.Eval(s, i).At(PRandom.Hash((int)p.Id + s.Seed, Salt));
            p.Place(frame.Pos + direction * radius.Eval(s, i), direction * (outward * s.VelDt));
        }
    }

    protected override void Load(Kv kv)
    {
        transform = MainTransform(kv);
        density = F(kv, "m_flDensity", 1);
        radius = F(kv, "m_flInitialRadius", 1);
        speed = new(F(kv, "m_flInitialSpeedMin"), F(kv, "m_flInitialSpeedMax"));
        byMaxParticles = kv.Bool("m_bUseParticleCount");
        Declare(Motion);
    }
}

/// <summary>Places particles on those of the parent system; without any, the new ones die.</summary>
[PClass("C_INIT_CreateFromParentParticles")]
internal sealed class CreateFromParentParticles : StatefulInitializer<float>
{
    private float velocityScale;
    private float increment;
    private bool atRandom;
    private int randomSeed;
    private bool subFrame;
    private bool setRopeSegment;

    public override void Init(PSystem s, int start, int count, float strength)
    {
        foreach (ref var p in s.P.AsSpan(start, count))
        {
            if (s.Parent is not { Count: > 0 } parent)
            {
                p.Dead = true;
                continue;
            }

            int index = Math.Clamp(Pick(s, p, parent.Count), 0, parent.Count - 1);
            ref var source = ref parent.P[index];
            float back = subFrame && s.Dt > 0 ? PMath.Clamp01(p.Age / s.Dt) : 0;
            p.Place(PMath.Lerp(source.Pos, source.PrevPos, back), parent.Velocity(index) * (velocityScale * s.VelDt));
            p.ParentIndex = index;
            p.ParentId = source.Id;
            if (setRopeSegment)
                p.RopeSegment = index;
        }
    }

    protected override void Load(Kv kv)
    {
        velocityScale = kv.Float("m_flVelocityScale");
        increment = kv.Float("m_flIncrement", 1);
        atRandom = kv.Bool("m_bRandomDistribution");
        randomSeed = kv.Int("m_nRandomSeed");
        subFrame = kv.Bool("m_bSubFrame", true);
        setRopeSegment = kv.Bool("m_bSetRopeSegmentID");
        Declare(Motion);
    }

    private int Pick(PSystem s, in Particle p, int choices)
    {
        if (atRandom)
            return (int)(choices * PRandom.Hash(randomSeed + (int)p.Id, Salt + s.Seed));

        int index = (int)State(s) % choices;
        State(s) += increment;
        return index;
    }
}
