namespace Kelvo.Client.Particles;

/// <summary>A vector of a definition; the counterpart of <see cref="FloatInput"/>.</summary>
public sealed class VecInput
{
    public static readonly VecInput Zero = Const(Vector3.Zero);

    private static readonly Vector3 StandardGravity = new(0, 0, -800);

    private readonly Source source;
    private readonly Vector3 literal;
    private readonly int salt;
    private readonly int attr;
    private readonly Vector3 attrScale;
    private readonly int cp;
    private readonly int deltaCp;
    private readonly Vector3 cpScale;
    private readonly Vector3 cpRelativePosition;
    private readonly Vector3 cpRelativeDir;
    private readonly FloatInput x = FloatInput.Zero;
    private readonly FloatInput y = FloatInput.Zero;
    private readonly FloatInput z = FloatInput.Zero;
    private readonly FloatInput driver = FloatInput.Zero;
    private readonly PRange driverRange;
    private readonly PBox driven;
    private readonly PGradient? gradient;
    private readonly PBox random;

    private VecInput(Vector3 literal) => this.literal = literal;

    private VecInput(Kv kv, Vector3 def, int salt)
    {
        source = SourceNamed(kv.String("m_nType"));
        literal = source == Source.LiteralColor ? kv.Rgb("m_LiteralColor") : kv.Vec3("m_vLiteralValue", def);
        this.salt = salt;
        attr = kv.Int("m_nVectorAttribute", PAttr.TINT_RGB);
        attrScale = kv.Vec3("m_vVectorAttributeScale", Vector3.One);
        cp = kv.Int("m_nControlPoint");
        deltaCp = kv.Int("m_nDeltaControlPoint");
        cpScale = kv.Vec3("m_vCPValueScale", Vector3.One);
        cpRelativePosition = kv.Vec3("m_vCPRelativePosition");
        cpRelativeDir = kv.Vec3("m_vCPRelativeDir", Vector3.UnitX);
        random = PBox.Read(kv, "m_vRandomMin", "m_vRandomMax");
        if (source == Source.FloatComponents)
        {
            x = FloatInput.Read(kv["m_FloatComponentX"], 0, 3 * salt + 1);
            y = FloatInput.Read(kv["m_FloatComponentY"], 0, 3 * salt + 2);
            z = FloatInput.Read(kv["m_FloatComponentZ"], 0, 3 * salt + 3);
        }
        else if (source is >= Source.FloatInterpClamped and <= Source.FloatInterpGradient)
        {
            driver = FloatInput.Read(kv["m_FloatInterp"], 0, 3 * salt + 4);
            driverRange = PRange.Read(kv, "m_flInterpInput0", "m_flInterpInput1", 0, 1);
            driven = PBox.Read(kv, "m_vInterpOutput0", "m_vInterpOutput1", 0, 1);
            gradient = PGradient.Read(kv["m_Gradient"]);
        }

        NeedsParticle = x.NeedsParticle || y.NeedsParticle || z.NeedsParticle || driver.NeedsParticle
            || source is Source.ParticleVector or Source.ParticleInitialVector or Source.ParticleVelocity
                or Source.CpRelativeRandomDir or Source.RandomUniform or Source.RandomUniformOffset;
    }

    private enum Source : byte
    {
        Literal,
        LiteralColor,
        ParticleVector,
        ParticleInitialVector,
        ParticleVelocity,
        CpValue,
        CpRelativePosition,
        CpRelativeDir,
        CpRelativeRandomDir,
        FloatComponents,
        FloatInterpClamped,
        FloatInterpOpen,
        FloatInterpGradient,
        RandomUniform,
        RandomUniformOffset,
        CpDelta,
        CameraPosition,
        Gravity,
    }

    public bool NeedsParticle { get; }

    public static VecInput Const(Vector3 value) => new(value);

    public static VecInput Read(Kv kv, Vector3 def, int salt) => kv.IsObject ? new VecInput(kv, def, salt) : Const(kv.AsVec3(def));

    public Vector3 EvalSystem(PSystem s) => Eval(s, -1);

    /// <summary>The value for particle <paramref name="i"/>, or for the system when that is negative.</summary>
    public Vector3 Eval(PSystem s, int i) => source <= Source.LiteralColor ? literal : Compute(s, i);

    private static Source SourceNamed(string? name) => name switch
    {
        "PVEC_TYPE_LITERAL_COLOR" => Source.LiteralColor,
        "PVEC_TYPE_PARTICLE_VECTOR" => Source.ParticleVector,
        "PVEC_TYPE_PARTICLE_INITIAL_VECTOR" => Source.ParticleInitialVector,
        "PVEC_TYPE_PARTICLE_VELOCITY" => Source.ParticleVelocity,
        "PVEC_TYPE_CP_VALUE" => Source.CpValue,
        "PVEC_TYPE_CP_RELATIVE_POSITION" => Source.CpRelativePosition,
        "PVEC_TYPE_CP_RELATIVE_DIR" => Source.CpRelativeDir,
        "PVEC_TYPE_CP_RELATIVE_RANDOM_DIR" => Source.CpRelativeRandomDir,
        "PVEC_TYPE_FLOAT_COMPONENTS" => Source.FloatComponents,
        "PVEC_TYPE_FLOAT_INTERP_CLAMPED" => Source.FloatInterpClamped,
        "PVEC_TYPE_FLOAT_INTERP_OPEN" => Source.FloatInterpOpen,
        "PVEC_TYPE_FLOAT_INTERP_GRADIENT" => Source.FloatInterpGradient,
        "PVEC_TYPE_RANDOM_UNIFORM" => Source.RandomUniform,
        "PVEC_TYPE_RANDOM_UNIFORM_OFFSET" => Source.RandomUniformOffset,
        "PVEC_TYPE_CP_DELTA" => Source.CpDelta,
        "PVEC_TYPE_CLOSEST_CAMERA_POSITION" => Source.CameraPosition,
        "PVEC_TYPE_PARTICLE_GRAVITY" => Source.Gravity,
        _ => Source.Literal,
    };

    private Vector3 Compute(PSystem s, int i) => source switch
    {
        Source.ParticleVector => Attribute(s.P, i),
        Source.ParticleInitialVector => Attribute(s.Init, i),
        Source.ParticleVelocity => i < 0 ? Vector3.Zero : s.Velocity(i),
        Source.CpValue => s.Cp(cp).Pos * cpScale,
        Source.CpRelativePosition => s.Cp(cp).TransformPoint(cpRelativePosition),
        Source.CpRelativeDir => s.Cp(cp).TransformDir(cpRelativeDir),
        Source.CpRelativeRandomDir => s.Cp(cp).TransformDir(PRandom.OnUnitSphere(i < 0 ? s.Seed : (int)s.P[i].Id, salt)),
        Source.FloatComponents => new Vector3(x.Eval(s, i), y.Eval(s, i), z.Eval(s, i)),
        Source.FloatInterpClamped => driven.At(new Vector3(PMath.Clamp01(Drive(s, i)))),
        Source.FloatInterpOpen => driven.At(new Vector3(Drive(s, i))),
        Source.FloatInterpGradient => gradient?.Eval(PMath.Clamp01(Drive(s, i))) ?? Vector3.One,
        Source.RandomUniform => Random(s, i),
        Source.RandomUniformOffset => Random(s, i) + Attribute(s.P, i),
        Source.CpDelta => s.Cp(cp).Pos - s.Cp(deltaCp).Pos,
        Source.CameraPosition => ParticleWorld.CameraPos,
        _ => StandardGravity,
    };

    private Vector3 Attribute(Particle[] particles, int i) => i < 0 ? Vector3.Zero : particles[i].GetVec(attr) * attrScale;

    private float Drive(PSystem s, int i) =>
        driverRange.Min == driverRange.Max ? 0 : (driver.Eval(s, i) - driverRange.Min) / (driverRange.Max - driverRange.Min);

    private Vector3 Random(PSystem s, int i) =>
        random.At(PRandom.Hash3(i < 0 ? s.Seed : (int)s.P[i].Id + s.Seed * PRandom.SystemStride, 3 * salt + 11));
}
