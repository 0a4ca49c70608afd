/*
 * Builds number inputs from a definition and holds their settings. A plain number becomes a shared
 * instance through Const, while an object goes through the private constructor, which reads the
 * settings of all sources and mappings whether or not the chosen ones use them. Names are turned
 * into enum members by the lookup methods, which fall back to a default for an unknown name. The
 * fields are readonly, so an input can be shared once built; the evaluating half of the class
 * picks out those that its source and mapping need.
 */
namespace Kelvo.Client.Particles;

public sealed partial class FloatInput
{
    // Most inputs are one of a few plain numbers.
    private static readonly Dictionary<float, FloatInput> constants = [];

    /// <summary>
    /// Static fields are initialized in the order they are written, so this must stay below the
    /// dictionary that Const uses.
    /// </summary>
    public static readonly FloatInput Zero = Const(0);

    private readonly Source source;
    private readonly Mapping mapping;
    /// <summary>
    /// Lets Eval return Literal at once, without looking at source, mapping or sign.
    /// </summary>
    private readonly bool isPlain;
    /// <summary>
    /// Goes into the hash with the random key, so inputs with different salts draw different values
    /// for the same particle.
    /// </summary>
    private readonly int salt;

    private readonly int cp;
    private readonly int scalarAttr;
    private readonly int vectorAttr;
    private readonly int component;
    private readonly bool reverseOrder;
    /// <summary>
    /// The constructor from an object fills in four entries, and evaluation indexes them from 0 to
    /// 3.
    /// </summary>
    private readonly float[] byDetail = [];

    private readonly PRange random;
    /// <summary>
    /// A negative seed means that the system's own seed is used.
    /// </summary>
    private readonly int randomSeed;
    private readonly bool varying;
    private readonly bool signFlip;

    private readonly float mult;
    private readonly PRange input;
    private readonly PRange output;
    private readonly PRange notch;
    private readonly float notchOutside;
    private readonly float notchInside;
    private readonly PBiasType bias;
    private readonly float biasParameter;
    /// <summary>
    /// Null when no curve could be read; the curve mapping then passes its value through.
    /// </summary>
    private readonly PCurve? curve;
    private readonly bool curveLooped;
    private readonly MidpointRounding rounding;

    private readonly int noiseAttr;
    private readonly PRange noiseOutput;
    private readonly float noiseScale;
    private readonly float noiseOffset;
    private readonly Vector3 noiseOffsetRate;

    /// <summary>
    /// Leaves source and mapping at the enum value 0, Literal and Direct, which is what a plain
    /// number needs.
    /// </summary>
    private FloatInput(float literal)
    {
        Literal = literal;
        isPlain = true;
    }

    private FloatInput(Kv kv, float def, int salt)
    {
        // Null means that no source could be made out. The input is then a literal of def, though
        // the mapping and the sign flip below still apply to it.
        var named = SourceOf(kv);
        source = named ?? Source.Literal;
        // A recognized source has its own written value read, and def is not used even if that
        // value is missing.
        Literal = named is null ? def : kv.Float("m_flLiteralValue");
        mapping = MappingNamed(kv.String("m_nMapType"));
        this.salt = salt;

        cp = kv.Int("m_nControlPoint");
        scalarAttr = kv.Int("m_nScalarAttribute", PAttr.RADIUS);
        vectorAttr = kv.Int("m_nVectorAttribute", PAttr.TINT_RGB);
        component = kv.Int("m_nVectorComponent");
        reverseOrder = kv.Bool("m_bReverseOrder");
        byDetail = [kv.Float("m_flLOD0"), kv.Float("m_flLOD1"), kv.Float("m_flLOD2"), kv.Float("m_flLOD3")];

        random = PRange.Read(kv, "m_flRandomMin", "m_flRandomMax", 0, 1);
        randomSeed = kv.Int("m_nRandomSeed", -1);
        // Any other mode, or none, gives draws that stay the same from step to step.
        varying = kv.String("m_nRandomMode") == "PF_RANDOM_MODE_VARYING";
        signFlip = kv.Bool("m_bHasRandomSignFlip");

        mult = kv.Float("m_flMultFactor", 1);
        input = PRange.Read(kv, "m_flInput0", "m_flInput1", 0, 1);
        output = PRange.Read(kv, "m_flOutput0", "m_flOutput1", 0, 1);
        notch = PRange.Read(kv, "m_flNotchedRangeMin", "m_flNotchedRangeMax", 0, 1);
        notchOutside = kv.Float("m_flNotchedOutputOutside");
        notchInside = kv.Float("m_flNotchedOutputInside", 1);
        bias = BiasNamed(kv.String("m_nBiasType"));
        biasParameter = kv.Float("m_flBiasParameter");
        curve = PCurve.Read(kv["m_Curve"]);
        curveLooped = kv.String("m_nInputMode") == "PF_INPUT_MODE_LOOPED";
        rounding = RoundingNamed(kv.String("m_nRoundType"));

        noiseAttr = kv.Int("m_nNoiseInputVectorAttribute");
        noiseOutput = PRange.Read(kv, "m_flNoiseOutputMin", "m_flNoiseOutputMax", 0, 1);
        noiseScale = kv.Float("m_flNoiseScale", 0.1f);
        noiseOffset = kv.Float("m_flNoiseOffset");
        noiseOffsetRate = kv.Vec3("m_vecNoiseOffsetRate");
        // Must come after source, signFlip and mapping are set, since IsConstant reads the first
        // two. A literal with a multiplier is constant but not plain, so it still goes through the
        // mapping.
        isPlain = IsConstant && mapping == Mapping.Direct;
    }

    /// <summary>
    /// The order carries meaning: NeedsParticle tests for the span from ParticleNoise to
    /// RopeSegmentNormalized, so a new source that reads the particle belongs inside it, and others
    /// outside. Literal must remain first, as the default value of the field.
    /// </summary>
    private enum Source : byte
    {
        Literal,
        RandomUniform,
        RandomBiased,
        CollectionAge,
        EndCapAge,
        CpComponent,
        CpChangeAge,
        CpSpeed,
        DetailLevel,
        ConcurrentDefCount,
        CameraDistance,
        CameraDot,
        ParticleNoise,
        ParticleAge,
        ParticleAgeNormalized,
        ParticleFloat,
        ParticleInitialFloat,
        ParticleVectorComponent,
        ParticleInitialVectorComponent,
        ParticleSpeed,
        ParticleNumber,
        ParticleNumberNormalized,
        RopeSegment,
        RopeSegmentNormalized,
        CpIsSet,
        SnapshotCount,
    }

    /// <summary>
    /// Direct must remain first, because the constructor for plain numbers leaves the mapping at 0.
    /// </summary>
    private enum Mapping : byte
    {
        Direct,
        Mult,
        Remap,
        RemapBiased,
        Curve,
        Notched,
        Round,
    }

    /// <summary>The written value, for settings that take no other source.</summary>
    public float Literal { get; }

    /// <summary>
    /// Returns the same instance for equal values and adds a new one to the dictionary on first
    /// use.
    /// </summary>
    public static FloatInput Const(float value) => constants.GetValueOrDefault(value) ?? (constants[value] = new(value));

    /// <summary>Never fails: what cannot be understood is the literal <paramref name="def"/>.</summary>
    public static FloatInput Read(Kv kv, float def, int salt) =>
        kv.IsObject ? new FloatInput(kv, def, salt) : Const(kv.Type == KvType.String ? def : kv.AsFloat(def));

    private static Source? SourceOf(Kv kv)
    {
        // A type that is present decides alone. With an unknown type, a written literal of 5 and a
        // def of 1, the result is the literal 1, not 5.
        if (kv.Has("m_nType"))
            return SourceNamed(kv.String("m_nType"));

        // Without a type, a written literal is enough to count as one; an object with neither
        // gives null and so def.
        return kv.Has("m_flLiteralValue") ? Source.Literal : null;
    }

    /// <summary>
    /// Several names may lead to one source: the three camera distances are evaluated alike, and a
    /// named value uses its written literal.
    /// </summary>
    private static Source? SourceNamed(string? name) => name switch
    {
        "PF_TYPE_LITERAL" => Source.Literal,
        "PF_TYPE_NAMED_VALUE" => Source.Literal,
        "PF_TYPE_RANDOM_UNIFORM" => Source.RandomUniform,
        "PF_TYPE_RANDOM_BIASED" => Source.RandomBiased,
        "PF_TYPE_COLLECTION_AGE" => Source.CollectionAge,
        "PF_TYPE_ENDCAP_AGE" => Source.EndCapAge,
        "PF_TYPE_CONTROL_POINT_COMPONENT" => Source.CpComponent,
        "PF_TYPE_CONTROL_POINT_CHANGE_AGE" => Source.CpChangeAge,
        "PF_TYPE_CONTROL_POINT_SPEED" => Source.CpSpeed,
        "PF_TYPE_PARTICLE_DETAIL_LEVEL" => Source.DetailLevel,
        "PF_TYPE_CONCURRENT_DEF_COUNT" => Source.ConcurrentDefCount,
        "PF_TYPE_CLOSEST_CAMERA_DISTANCE" => Source.CameraDistance,
        "PF_TYPE_RENDERER_CAMERA_DISTANCE" => Source.CameraDistance,
        "PF_TYPE_PARTICLE_SCREENSPACE_CAMERA_DISTANCE" => Source.CameraDistance,
        "PF_TYPE_RENDERER_CAMERA_DOT_PRODUCT" => Source.CameraDot,
        "PF_TYPE_PARTICLE_SCREENSPACE_CAMERA_DOT_PRODUCT" => Source.CameraDot,
        "PF_TYPE_PARTICLE_NOISE" => Source.ParticleNoise,
        "PF_TYPE_PARTICLE_AGE" => Source.ParticleAge,
        "PF_TYPE_PARTICLE_AGE_NORMALIZED" => Source.ParticleAgeNormalized,
        "PF_TYPE_PARTICLE_FLOAT" => Source.ParticleFloat,
        "PF_TYPE_PARTICLE_INITIAL_FLOAT" => Source.ParticleInitialFloat,
        "PF_TYPE_PARTICLE_VECTOR_COMPONENT" => Source.ParticleVectorComponent,
        "PF_TYPE_PARTICLE_INITIAL_VECTOR_COMPONENT" => Source.ParticleInitialVectorComponent,
        "PF_TYPE_PARTICLE_SPEED" => Source.ParticleSpeed,
        "PF_TYPE_PARTICLE_NUMBER" => Source.ParticleNumber,
        "PF_TYPE_PARTICLE_NUMBER_NORMALIZED" => Source.ParticleNumberNormalized,
        "PF_TYPE_PARTICLE_ROPE_SEGMENT" => Source.RopeSegment,
        "PF_TYPE_PARTICLE_ROPE_SEGMENT_NORMALIZED" => Source.RopeSegmentNormalized,
        "PF_TYPE_CONTROL_POINT_IS_SET" => Source.CpIsSet,
        "PF_TYPE_SNAPSHOT_COUNT" => Source.SnapshotCount,
        _ => null,
    };

    /// <summary>
    /// An unknown or missing name leaves the value unmapped.
    /// </summary>
    private static Mapping MappingNamed(string? name) => name switch
    {
        "PF_MAP_TYPE_MULT" => Mapping.Mult,
        "PF_MAP_TYPE_REMAP" => Mapping.Remap,
        "PF_MAP_TYPE_REMAP_BIASED" => Mapping.RemapBiased,
        "PF_MAP_TYPE_CURVE" => Mapping.Curve,
        "PF_MAP_TYPE_NOTCHED" => Mapping.Notched,
        "PF_MAP_TYPE_ROUND" => Mapping.Round,
        _ => Mapping.Direct,
    };

    private static PBiasType BiasNamed(string? name) => name switch
    {
        "PF_BIAS_TYPE_GAIN" => PBiasType.Gain,
        "PF_BIAS_TYPE_EXPONENTIAL" => PBiasType.Exponential,
        _ => PBiasType.Standard,
    };

    /// <summary>
    /// The default rounds halves to the even neighbour: 2.5 gives 2 and 3.5 gives 4. Floor and ceil
    /// go by direction, so floor takes -1.2 to -2.
    /// </summary>
    private static MidpointRounding RoundingNamed(string? name) => name switch
    {
        "PF_ROUND_TYPE_FLOOR" => MidpointRounding.ToNegativeInfinity,
        "PF_ROUND_TYPE_CEIL" => MidpointRounding.ToPositiveInfinity,
        _ => MidpointRounding.ToEven,
    };
}
