/*
 * Gives newly born particles their starting attributes: scalars, vectors, colours, sheet
 * sequences, yaw, age and lifetime. In each initializer, Load turns the settings into fields and
 * declares the attributes that will be written, and Init then works through the slice of s.P that
 * begins at start and holds count particles. Some initializers build on attributes already
 * present, such as SequenceLifeTime on Sequence and AgeNoise on Lifetime, so their place among the
 * other initializers matters. CreationNoise and AgeNoise share BirthNoise, and the two sequence
 * initializers differ only in the field they pass to SequencePicker.
 */
namespace Kelvo.Client.Particles;

/// <summary>Sets a scalar attribute from an input.</summary>
[PClass("C_INIT_InitFloat")]
internal sealed class InitFloat : PInitializer
{
    private FloatInput value = FloatInput.Zero;
    private ScalarOutput output;
    private FloatInput share = FloatInput.Zero;

    public override void Init(PSystem s, int start, int count, float strength)
    {
        for (int i = start; i < start + count; i++)
        {
            float current = s.P[i].GetFloat(output.Field);
            // The input is multiplied by InputScale before the method combines it with the current
            // value, so the scale never touches what the particle already held.
            float result = PSet.Apply(current, current, value.Eval(s, i) * output.InputScale, output.Method, s.Dt);
            // The share blends between the old value and the result: with 10 stored, a result of
            // 20 and a share of 0.25, the particle ends up with 12.5. A share of 0 leaves it as it
            // was.
            PSet.Write(ref s.P[i], output.Field, PMath.Lerp(current, result, share.Eval(s, i)));
        }
    }

    protected override void Load(Kv kv)
    {
        value = F(kv, "m_InputValue");
        output = ScalarOutput.WithMethod(kv, "m_nOutputField");
        share = F(kv, "m_InputStrength", 1);
        // Any method but Replace builds on the value already in the field, and the second argument
        // announces that.
        Declare(Bit(output.Field), output.Method != PSetMethod.Replace);
    }
}

/// <summary>Sets a vector attribute from an input.</summary>
[PClass("C_INIT_InitVec")]
internal sealed class InitVec : PInitializer
{
    private VecInput value = VecInput.Zero;
    private int field;
    private PSetMethod method;
    private bool normalize;
    private bool keepVelocity;

    public override void Init(PSystem s, int start, int count, float strength)
    {
        for (int i = start; i < start + count; i++)
        {
            ref var p = ref s.P[i];
            var current = p.GetVec(field);
            var input = value.Eval(s, i);
            // Only the input is normalized, not the outcome, so the stored vector can have another
            // length once the method has combined it with the current one.
            var result = PSet.Apply(current, current, normalize ? PMath.SafeNormalize(input) : input, method, s.Dt);
            p.SetVec(field, result);
            // PrevPos moves by the same amount as Pos, so the step between them, and with it the
            // velocity, survives. If Pos goes from 0 to 5 while PrevPos was -1, PrevPos becomes 4
            // and the step is still 1.
            if (keepVelocity)
                p.PrevPos += result - current;
        }
    }

    protected override void Load(Kv kv)
    {
        value = V(kv, "m_InputValue");
        field = kv.Int("m_nOutputField", PAttr.TINT_RGB);
        method = PSet.Read(kv);
        normalize = kv.Bool("m_bNormalizedOutput");
        // Shifting PrevPos makes sense only when the field is the position, so for any other field
        // the setting is ignored.
        keepVelocity = field == PAttr.XYZ && kv.Bool("m_bWritePreviousPosition", true);
        // Motion is declared instead of the single field when PrevPos is written along with the
        // position.
        Declare(keepVelocity ? Motion : Bit(field), method != PSetMethod.Replace);
    }
}

/// <summary>A colour on the line between two, optionally tinted by a control point that holds numbers up to 255.</summary>
[PClass("C_INIT_RandomColor")]
internal sealed class RandomColor : PInitializer
{
    /// <summary>
    /// The order must match TintBlend, because Load casts the number found through this list
    /// straight to that enum.
    /// </summary>
    private static readonly string[] BlendNames =
        ["PARTICLEBLEND_DEFAULT", "PARTICLEBLEND_OVERLAY", "PARTICLEBLEND_DARKEN", "PARTICLEBLEND_LIGHTEN", "PARTICLEBLEND_MULTIPLY"];

    private PBox colors;
    private PBox tintLimits;
    private float tintShare;
    private int tintCp;
    private int field;
    private TintBlend blend;
    private float amplification;

    private enum TintBlend
    {
        Replace,
        Overlay,
        Darken,
        Lighten,
        Multiply,
    }

    public override void Init(PSystem s, int start, int count, float strength)
    {
        // The position is read as a colour, so a coordinate of 127.5 becomes 0.5. The upper limit
        // is applied first and the lower one last, so the lower limit wins if the two cross. One
        // tint serves the whole batch.
        var tint = Vector3.Max(Vector3.Min(s.Cp(tintCp).Pos / 255, tintLimits.Max), tintLimits.Min);
        foreach (ref var p in s.P.AsSpan(start, count))
        {
            // A single random number drives all three channels. Separate numbers would leave the
            // line between the two colours and fill the box they span.
            var color = PMath.Lerp(colors.Min, colors.Max, Random(s, p));
            // Amplification acts on the tinted colour alone, so it has no effect at a tint share
            // of 0. The outcome is not limited to 1.
            p.SetVec(field, PMath.Lerp(color, Tinted(color, tint) * amplification, tintShare));
        }
    }

    protected override void Load(Kv kv)
    {
        colors = new PBox(kv.Rgb("m_ColorMin"), kv.Rgb("m_ColorMax"));
        tintLimits = new PBox(kv.Color255("m_TintMin", Vector4.Zero).AsVector3(), kv.Rgb("m_TintMax"));
        tintShare = PMath.Clamp01(kv.Float("m_flTintPerc"));
        tintCp = kv.Int("m_nTintCP");
        field = kv.Int("m_nFieldOutput", PAttr.TINT_RGB);
        blend = (TintBlend)kv.Enum("m_nTintBlendMode", 0, BlendNames);
        amplification = kv.Float("m_flLightAmplification", 1);
        Declare(Bit(field));
    }

    /// <summary>
    /// Both branches give the tint itself at a colour of 0.5, so there is no jump between them. A
    /// tint of 0.5 changes nothing: 0.25 gives 2 * 0.25 * 0.5 = 0.25, and 0.75 gives 1 - 2 * 0.25 *
    /// 0.5 = 0.75.
    /// </summary>
    private static float Overlay(float color, float tint) => color < 0.5f ? 2 * color * tint : 1 - 2 * (1 - color) * (1 - tint);

    /// <summary>
    /// Replace has no arm of its own and takes the last one, which ignores the particle's colour.
    /// </summary>
    private Vector3 Tinted(Vector3 color, Vector3 tint) => blend switch
    {
        TintBlend.Overlay => new Vector3(Overlay(color.X, tint.X), Overlay(color.Y, tint.Y), Overlay(color.Z, tint.Z)),
        TintBlend.Darken => Vector3.Min(color, tint),
        TintBlend.Lighten => Vector3.Max(color, tint),
        TintBlend.Multiply => color * tint,
        _ => tint,
    };
}

/// <summary>Sets one component of a vector attribute at random.</summary>
[PClass("C_INIT_RandomVectorComponent")]
internal sealed class RandomVectorComponent : PInitializer
{
    private PRange range;
    private int field;
    private int component;

    public override void Init(PSystem s, int start, int count, float strength)
    {
        // The vector is read back first so that the other two components keep their values.
        foreach (ref var p in s.P.AsSpan(start, count))
            p.SetVec(field, p.GetVec(field).WithElement(component, range.At(Random(s, p))));
    }

    protected override void Load(Kv kv)
    {
        range = PRange.Read(kv, "m_flMin", "m_flMax");
        field = kv.Int("m_nFieldOutput");
        // WithElement throws on an index outside 0 to 2, so a bad setting is pulled into range
        // here.
        component = Math.Clamp(kv.Int("m_nComponent"), 0, 2);
        Declare(Bit(field));
    }
}

/// <summary>Picks the sheet sequence of the first texture layer.</summary>
[PClass("C_INIT_RandomSequence")]
internal sealed class RandomSequence() : SequencePicker(PAttr.SEQUENCE_NUMBER);

/// <summary>Picks the sheet sequence of the second texture layer.</summary>
[PClass("C_INIT_RandomSecondSequence")]
internal sealed class RandomSecondSequence() : SequencePicker(PAttr.SEQUENCE_NUMBER1);

/// <summary>Picks by weight, in turn, or at random.</summary>
internal abstract class SequencePicker(int field) : StatefulInitializer<int>
{
    /// <summary>
    /// UpTo is the running total of the weights up to and including the entry, not the entry's own
    /// weight.
    /// </summary>
    private (int Sequence, float UpTo)[] weighted = [];
    private int min;
    private int choices;
    private bool linear;

    public override void Init(PSystem s, int start, int count, float strength)
    {
        foreach (ref var p in s.P.AsSpan(start, count))
            p.SetFloat(field, Pick(s, Random(s, p)));
    }

    protected override void Load(Kv kv)
    {
        min = kv.Int("m_nSequenceMin");
        // Both ends are included, so 3 to 5 gives three choices. At least one choice remains when
        // the maximum lies below the minimum, which also keeps the remainder in Pick from dividing
        // by zero.
        choices = Math.Max(kv.Int("m_nSequenceMax") - min + 1, 1);
        linear = kv.Bool("m_bLinear");
        ReadWeights(kv["m_WeightedList"]);
        Declare(Bit(field));
    }

    private void ReadWeights(Kv list)
    {
        float sum = 0;
        // The lambda adds to sum as it goes, so the entries must be visited once and in order.
        // Weights of 1, 0 and 3 become bounds of 1, 1 and 4; a negative weight counts as 0.
        weighted = [.. list.Elements().Select(entry => (entry.Int("m_nSequence"), sum += MathF.Max(entry.Float("m_flWeight", 1), 0)))];
    }

    /// <summary>
    /// A weighted list takes precedence: when it has entries, the range and the linear setting are
    /// not consulted.
    /// </summary>
    private int Pick(PSystem s, float chance)
    {
        if (weighted.Length > 0)
            return ByWeight(chance);

        // With a minimum of 3 and three choices, the linear counter yields 3, 4, 5, 3 and so on,
        // continuing across batches because it lives in the state. At random, a chance of 0.5
        // gives 1.5, cut to 1, and so sequence 4.
        return min + (linear ? State(s)++ % choices : (int)(chance * choices));
    }

    private int ByWeight(float chance)
    {
        // If the weights add up to nothing, a total of 1 stands in. A chance above 0 then reaches
        // no bound, and the last entry is returned.
        float total = weighted[^1].UpTo > 0 ? weighted[^1].UpTo : 1;
        foreach (var (sequence, upTo) in weighted)
        {
            // With bounds of 1, 1 and 4, a chance of 0.5 looks for 2 and finds the third entry. An
            // entry of weight 0 after the first shares its predecessor's bound, so the predecessor
            // always matches before it.
            if (upTo >= chance * total)
                return sequence;
        }
        return weighted[^1].Sequence;
    }
}

/// <summary>Spells the coordinates of a control point as a row of digits: x from sequence 0 on, y from 10, z from 20.</summary>
[PClass("C_INIT_SequenceFromCP")]
internal sealed class SequenceFromCP : PInitializer
{
    private int cp;
    private float spacing;
    private bool byRadius;

    public override void Init(PSystem s, int start, int count, float strength)
    {
        var row = s.P.AsSpan(start, count);
        int shown = 0;
        // Digits are peeled off from the right, so the row is filled backwards: z before y before
        // x, and the last digit of each number first. The placement below turns this around again.
        for (int axis = 2; axis >= 0; axis--)
        {
            // A coordinate below 1 contributes no digit, not even a 0. When the particles run out,
            // the digits not yet peeled off are dropped, which hits the leading digits of x first.
            for (int rest = (int)s.Cp(cp).Pos[axis]; rest > 0 && shown < count; rest /= 10)
                row[shown++].Sequence = rest % 10 + 10 * axis;
        }

        // Along the screen, however the camera is turned.
        var right = PMath.DirToSource(Camera.Main?.Object.Right ?? Vector3.UnitX);
        // The offsets centre the row and put particle 0 furthest right. For x = 12 alone, the 2
        // goes to +0.5 and the 1 to -0.5 spacings, so it reads correctly from the left.
        for (int i = 0; i < shown; i++)
            row[i].Shift(right * spacing * (((shown - 1) / 2f - i) * (byRadius ? row[i].Radius : 1)));
        // Particles without a digit have nothing to show and get a negative lifetime; with no
        // digits at all, that is the whole batch.
        foreach (ref var spare in row[shown..])
            spare.Lifetime = -1;
    }

    protected override void Load(Kv kv)
    {
        cp = kv.Int("m_nCP", 1);
        // Only the X part of the offset is used, as the distance between neighbouring digits.
        spacing = kv.Vec3("m_vecOffset").X;
        byRadius = kv.Bool("m_bRadiusScale");
        Declare(Bit(PAttr.SEQUENCE_NUMBER), multipleOverride: true);
    }
}

/// <summary>Turns some of the particles around.</summary>
[PClass("C_INIT_RandomYawFlip")]
internal sealed class RandomYawFlip : PInitializer
{
    private float share;

    public override void Init(PSystem s, int start, int count, float strength)
    {
        // The half turn is added to the yaw the particle already has. The share is a fraction, so
        // 0.5 flips about half of them.
        foreach (ref var p in s.P.AsSpan(start, count))
            p.Yaw += share > Random(s, p) ? MathF.PI : 0;
    }

    protected override void Load(Kv kv)
    {
        share = kv.Float("m_flPercent", 0.5f);
        Declare(Bit(PAttr.YAW), multipleOverride: true);
    }
}

/// <summary>Sets a scalar attribute by noise at the place and time of birth.</summary>
[PClass("C_INIT_CreationNoise")]
internal sealed class CreationNoise : PInitializer
{
    private int field;
    private BirthNoise noise;
    private PRange output;
    private float worldTimeScale;

    public override void Init(PSystem s, int start, int count, float strength)
    {
        // World time shifts the noise as well when its scale is not 0, so the same birth place and
        // creation time can give another value later on.
        foreach (ref var p in s.P.AsSpan(start, count))
            PSet.Write(ref p, field, output.At(noise.At(p, ParticleWorld.Time * worldTimeScale)));
    }

    protected override void Load(Kv kv)
    {
        field = kv.Int("m_nFieldOutput", PAttr.RADIUS);
        noise = BirthNoise.Read(kv, 0.1f, 0.001f);
        // The range is scaled once here, which is why Init writes the mapped noise without scaling
        // it.
        output = PRange.Output(kv) * PSet.InputScale(field);
        worldTimeScale = kv.Float("m_flWorldTimeScale");
        Declare(Bit(field));
    }
}

/// <summary>Lets particles start part of the way through their lives.</summary>
[PClass("C_INIT_AgeNoise")]
internal sealed class AgeNoise : PInitializer
{
    private BirthNoise noise;
    private PRange age;

    public override void Init(PSystem s, int start, int count, float strength)
    {
        foreach (ref var p in s.P.AsSpan(start, count))
        {
            // Birth is moved back by a fraction of the lifetime: with a lifetime of 4 and a
            // fraction of 0.25, it lies one second earlier. Lifetime must already be set, and the
            // noise still sees the old creation time.
            p.CreationTime -= p.Lifetime * age.At(noise.At(p, 0));
            // Age is derived from the creation time and has to follow it, or the two would
            // disagree.
            p.Age = s.Time - p.CreationTime;
        }
    }

    protected override void Load(Kv kv)
    {
        noise = BirthNoise.Read(kv, 1, 1);
        age = PRange.Read(kv, "m_flAgeMin", "m_flAgeMax", 0, 1);
        Declare(Bit(PAttr.CREATION_TIME), multipleOverride: true);
    }
}

/// <summary>A particle lives for one pass through its sheet sequence.</summary>
[PClass("C_INIT_SequenceLifeTime")]
internal sealed class SequenceLifeTime : PInitializer
{
    private float frameRate;

    public override void Init(PSystem s, int start, int count, float strength)
    {
        // Without a positive rate there is no length to compute, and the particle keeps its
        // lifetime.
        if (frameRate <= 0)
            return;
        var sheet = s.Def.FirstSheet() ?? PSheet.Default;
        // Fifteen frames at a rate of 30 make half a second. The sequence has to be chosen before
        // this runs.
        foreach (ref var p in s.P.AsSpan(start, count))
            p.Lifetime = sheet.FrameCount((int)p.Sequence) / frameRate;
    }

    protected override void Load(Kv kv)
    {
        frameRate = kv.Float("m_flFramerate", 30);
        Declare(Bit(PAttr.LIFE_DURATION));
    }
}

/// <summary>A falling particle lives until it reaches the ground.</summary>
[PClass("C_INIT_LifespanFromVelocity")]
internal sealed class LifespanFromVelocity : PInitializer
{
    private float maxDistance;

    public override void Init(PSystem s, int start, int count, float strength)
    {
        for (int i = start; i < start + count; i++)
        {
            ref var p = ref s.P[i];
            var velocity = s.Velocity(i);
            // The threshold keeps out particles that rise, hover or sink so slowly that the
            // division would give huge times. They keep their lifetime, as do those with no ground
            // height to be found.
            if (velocity.Z < -0.001f && ParticleWorld.GroundHeight(p.Pos, out float ground))
            {
                float fall = (p.Pos.Z - ground) / -velocity.Z;
                // Speed is taken as constant: 200 units above the ground at 100 down gives 2
                // seconds. A positive maximum of 150 cuts a straight fall to 1.5. A particle
                // already below the ground would get a negative time and gets 0 instead.
                p.Lifetime = MathF.Max(maxDistance > 0 ? MathF.Min(fall, maxDistance / velocity.Length()) : fall, 0);
            }
        }
    }

    protected override void Load(Kv kv)
    {
        maxDistance = kv.Float("m_flMaxTraceLength", -1);
        Declare(Bit(PAttr.LIFE_DURATION));
    }
}

/// <summary>Noise from 0 to 1 over the place and time of a particle's birth.</summary>
internal readonly record struct BirthNoise(bool Abs, bool AbsInverted, Vector3 Origin, float TimeScale, float PlaceScale)
{
    /// <summary>
    /// The plain absolute value wins when both settings are on, so At never sees both flags. The
    /// single offset is added along X only.
    /// </summary>
    public static BirthNoise Read(Kv kv, float timeScale, float placeScale) => new(
        kv.Bool("m_bAbsVal"),
        kv.Bool("m_bAbsValInv") && !kv.Bool("m_bAbsVal"),
        kv.Vec3("m_vecOffsetLoc") + Vector3.UnitX * kv.Float("m_flOffset"),
        kv.Float("m_flNoiseScale", timeScale),
        kv.Float("m_flNoiseScaleLoc", placeScale));

    /// <summary>
    /// Time slides the sample point along X, so particles born at one spot at different times get
    /// different values. TimeScale and PlaceScale set how fast the noise changes along each.
    /// </summary>
    public float At(in Particle p, float drift) =>
        PNoise.Map(PNoise.Noise3(p.Pos * PlaceScale + Origin + Vector3.UnitX * (p.CreationTime * TimeScale + drift)), Abs, AbsInverted);
}
