/*
 * Sets attributes of new particles from a control point's position, the order of emission, another
 * attribute, a distance or a unit's scale. Apart from the last, each initializer finds how far its
 * input lies along an input range, bends that progress by a bias and reads the output range there.
 * A set method then combines the result with the present value, which serves as the initial one
 * too. Only the emission count is kept between calls. Initializers that read a particle's own
 * attributes depend on earlier ones having set them.
 */
namespace Kelvo.Client.Particles;

/// <summary>The times of birth to which an initializer is limited. A negative start opens it to all, a negative end for ever.</summary>
internal readonly record struct BirthWindow(float Start, float End)
{
    public static BirthWindow Read(Kv kv) => new(kv.Float("m_flStartTime", -1), kv.Float("m_flEndTime", -1));

    /// <summary>
    /// Both bounds are inclusive: 2 to 5 admits 2 and 5. A negative start makes the end irrelevant,
    /// so -1 to 3 still admits a birth at 10.
    /// </summary>
    public bool Admits(in Particle p) => Start < 0 || (p.CreationTime >= Start && (End < 0 || p.CreationTime <= End));
}

/// <summary>Remaps the position of a control point, axis by axis, to a vector attribute.</summary>
[PClass("C_INIT_RemapTransformToVector", "C_INIT_RemapCPtoVector")]
internal sealed class RemapTransformToVector : PInitializer
{
    private int field;
    private PBox input;
    private PBox output;
    private TransformInput transform;
    private TransformInput localSpace;
    private BirthWindow window;
    private PSetMethod method;
    private bool accelerate;
    private float bias;

    public override void Init(PSystem s, int start, int count, float strength)
    {
        // The value depends on the system and not on a particle, so one serves the whole batch.
        var value = Remapped(s);
        foreach (ref var p in s.P.AsSpan(start, count))
        {
            if (!window.Admits(p))
                continue;

            var current = p.GetVec(field);
            // Velocity is the gap between Pos and PrevPos, so moving PrevPos back adds speed
            // without changing the place: a value of 100 with a VelDt of 0.01 moves it by 1 unit.
            // The set method plays no part here.
            if (accelerate)
                p.PrevPos -= value * s.VelDt;
            else
                p.SetVecKeepingVelocity(field, PSet.Apply(current, current, value, method, s.Dt));
        }
    }

    protected override void Load(Kv kv)
    {
        field = kv.Int("m_nFieldOutput", PAttr.XYZ);
        input = PBox.Read(kv, "m_vInputMin", "m_vInputMax", 0, 1);
        output = PBox.Read(kv, "m_vOutputMin", "m_vOutputMax", 0, 1);
        transform = Tr(kv, "m_TransformInput");
        localSpace = TransformInput.ReadOptional(kv["m_LocalSpaceTransform"]);
        window = BirthWindow.Read(kv);
        // The offset flag wins over a set method in the definition.
        method = kv.Bool("m_bOffset") ? PSetMethod.AddCurrent : PSet.Read(kv);
        // Only a position has a velocity to change, so the flag is dropped for other attributes.
        accelerate = kv.Bool("m_bAccelerate") && field == PAttr.XYZ;
        bias = kv.Float("m_flRemapBias", 0.5f);
        Declare(Bit(field), method != PSetMethod.Replace);
    }

    private Vector3 Remapped(PSystem s)
    {
        var frame = localSpace.Get(s);
        // The point is measured in the local frame, so the input box moves and turns with that
        // frame.
        var point = frame.InverseTransformPoint(transform.Get(s).Pos);
        var progress = Vector3.Zero;
        for (int axis = 0; axis < 3; axis++)
            progress[axis] = input.Axis(axis).BiasedProgress(point[axis], bias);
        // A position was remapped in the local frame and must return to world space, while other
        // attributes are used as they are.
        return field == PAttr.XYZ ? frame.TransformPoint(output.At(progress)) : output.At(progress);
    }
}

/// <summary>Remaps a particle's number in the order of emission to a scalar attribute.</summary>
[PClass("C_INIT_RemapParticleCountToScalar")]
internal sealed class RemapParticleCountToScalar : StatefulInitializer<int>
{
    private ScalarOutput output;
    private (int Min, int Max) numbers;
    private (int Cp, int Component) scale;
    private PRange values;
    private bool onlyInRange;
    private bool invert;
    private bool wrap;
    private float bias;

    public override void Init(PSystem s, int start, int count, float strength)
    {
        var range = Numbers(s);
        // The number runs on across batches, so it differs from the particle's index.
        ref int number = ref State(s);
        for (int i = start; i < start + count; i++)
        {
            if (!onlyInRange || range.Contains(number))
                output.Start(s, i, values.At(PMath.Bias(range.Progress(number), bias)));
            // Particles outside the range are counted too, or the number could never reach a range
            // that starts above 0. With a Max of 3, wrapping gives 0, 1, 2, 3, 0.
            number = wrap && number >= range.Max ? 0 : number + 1;
        }
    }

    protected override void Load(Kv kv)
    {
        output = ScalarOutput.WithMethod(kv);
        numbers = (kv.Int("m_nInputMin"), kv.Int("m_nInputMax", 10));
        scale = (kv.Int("m_nScaleControlPoint", -1), kv.Int("m_nScaleControlPointField", -1));
        values = PRange.Output(kv);
        onlyInRange = kv.Bool("m_bActiveRange");
        invert = kv.Bool("m_bInvert");
        wrap = kv.Bool("m_bWrap");
        bias = kv.Float("m_flRemapBias", 0.5f);
        Declare(Bit(output.Field), output.Method != PSetMethod.Replace);
    }

    private PRange Numbers(PSystem s)
    {
        // Inverted numbers count back from the last index: with 20 particles, 0 to 10 becomes 9 to
        // 19.
        var range = invert ? new PRange(s.Count - 1 - numbers.Max, s.Count - 1 - numbers.Min) : new PRange(numbers.Min, numbers.Max);
        if (scale is not ( >= 0, >= 0))
            return range;

        range *= s.Cp(scale.Cp).Pos.AxisOrZero(scale.Component);
        // Particle numbers are whole, so the scaled ends are made whole as well: 0 to 10 times
        // 0.25 is 0 to 2.5, which becomes 0 to 2.
        return new PRange(MathF.Truncate(range.Min), MathF.Truncate(range.Max));
    }
}

/// <summary>Remaps a scalar attribute to a point on the line between two vectors.</summary>
[PClass("C_INIT_RemapScalarToVector")]
internal sealed class RemapScalarToVector : PInitializer
{
    private int inputField;
    private int field;
    private PRange input;
    private PBox output;
    private BirthWindow window;
    private PSetMethod method;
    private int cp;
    private bool local;
    private float bias;

    public override void Init(PSystem s, int start, int count, float strength)
    {
        ref readonly var frame = ref s.Cp(local ? cp : -1);
        foreach (ref var p in s.P.AsSpan(start, count))
        {
            // The window counts only when the input is the time of birth.
            if (inputField == PAttr.CREATION_TIME && !window.Admits(p))
                continue;

            // One progress serves all three axes, which keeps the result on the line: 0.25 between
            // (0, 0, 0) and (4, 8, 12) gives (1, 2, 3).
            var value = output.At(new Vector3(input.BiasedProgress(p.GetFloat(inputField), bias)));
            value = field switch
            {
                PAttr.XYZ => frame.TransformPoint(value),
                PAttr.NORMAL => frame.TransformDir(value),
                _ => value,
            };
            var current = p.GetVec(field);
            p.SetVec(field, PSet.Apply(current, current, value, method, s.Dt));
            // Without this, PrevPos would stay behind and the move would read as velocity.
            if (field == PAttr.XYZ)
                p.PrevPos = p.Pos;
        }
    }

    protected override void Load(Kv kv)
    {
        inputField = kv.Int("m_nFieldInput", PAttr.CREATION_TIME);
        field = kv.Int("m_nFieldOutput", PAttr.XYZ);
        input = PRange.Input(kv);
        output = PBox.Read(kv, "m_vecOutputMin", "m_vecOutputMax", 0, 1);
        window = BirthWindow.Read(kv);
        method = PSet.Read(kv);
        cp = kv.Int("m_nControlPointNumber");
        local = kv.Bool("m_bLocalCoords", true);
        bias = kv.Float("m_flRemapBias", 0.5f);
        Declare(Bit(field), method != PSetMethod.Replace);
    }
}

/// <summary>Remaps a particle's distance from a control point to a scalar attribute.</summary>
[PClass("C_INIT_DistanceToCPInit")]
internal sealed class DistanceToCPInit : PInitializer
{
    private ScalarOutput output;
    private FloatInputRange distances;
    private FloatInputRange values;
    private int cp;
    private bool onlyInRange;
    private Vector3 axes;
    private float bias;

    public override void Init(PSystem s, int start, int count, float strength)
    {
        for (int i = start; i < start + count; i++)
        {
            // The gap is scaled by axis before it is measured: (3, 4, 12) with axes of (1, 1, 0)
            // gives 5, which ignores height.
            float distance = ((s.P[i].Pos - s.Cp(cp).Pos) * axes).Length();
            var range = distances.Eval(s, i);
            // Outside an active range the attribute keeps its value. Both ranges are evaluated for
            // each particle, as their ends are inputs and not constants.
            if (!onlyInRange || range.Contains(distance))
                output.Start(s, i, values.Eval(s, i).At(range.BiasedProgress(distance, bias)));
        }
    }

    protected override void Load(Kv kv)
    {
        output = ScalarOutput.WithMethod(kv);
        distances = new(F(kv, "m_flInputMin"), F(kv, "m_flInputMax", 128));
        values = new(F(kv, "m_flOutputMin"), F(kv, "m_flOutputMax", 1));
        cp = kv.Int("m_nStartCP");
        onlyInRange = kv.Bool("m_bActiveRange");
        axes = kv.Vec3("m_vecDistanceScale", Vector3.One);
        bias = kv.Float("m_flRemapBias", 0.5f);
        Declare(Bit(output.Field), output.Method != PSetMethod.Replace);
    }
}

/// <summary>Gives particles the model scale of a control point's unit as their radius.</summary>
[PClass("C_INIT_RadiusFromCPObject")]
internal sealed class RadiusFromCPObject : PInitializer
{
    private int cp;

    public override void Init(PSystem s, int start, int count, float strength)
    {
        // Without a valid unit the radius stays as it was.
        if (s.Cp(cp).Entity is not { IsValid: true } unit)
            return;

        foreach (ref var p in s.P.AsSpan(start, count))
            p.Radius = unit.ModelScale;
    }

    protected override void Load(Kv kv)
    {
        cp = kv.Int("m_nControlPoint");
        Declare(Bit(PAttr.RADIUS));
    }
}
