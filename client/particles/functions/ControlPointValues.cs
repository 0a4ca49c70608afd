/*
 * Writes numbers into control points: a remapped speed or distance, a model scale, a colour as
 * hue, saturation and value, or an attribute of a particle. Operate works its value out afresh
 * from the system and stores it with SetCpComponent for one coordinate or SetCpPos for all three.
 * The position of an output point thus carries values for others to read and need not be a place.
 * Nothing is remembered between steps.
 */
namespace Kelvo.Client.Particles;

/// <summary>Remaps the speed of a control point to a coordinate of another.</summary>
[PClass("C_OP_RemapSpeedtoCP")]
internal sealed class RemapSpeedtoCP : PPreEmission
{
    private int inputCp;
    private int outputCp;
    private int component;
    private PRange speeds;
    private PRange values;

    /// <summary>
    /// Only the length of the velocity counts, so the direction of travel has no effect on the
    /// output.
    /// </summary>
    public override void Operate(PSystem s, float strength) =>
        s.SetCpComponent(outputCp, component, speeds.Remap(s.CpVelocity(inputCp).Length(), values));

    protected override void Load(Kv kv)
    {
        inputCp = kv.Int("m_nInControlPointNumber");
        outputCp = kv.Int("m_nOutControlPointNumber", 1);
        component = kv.Int("m_nField");
        speeds = PRange.Input(kv);
        values = PRange.Output(kv);
    }
}

/// <summary>Remaps the distance between two control points to a coordinate of a third.</summary>
[PClass("C_OP_DistanceBetweenCPsToCP")]
internal sealed class DistanceBetweenCPsToCP : PPreEmission
{
    private (int Start, int End) way;
    private int outputCp;
    private int component;
    private PRange distances;
    private PRange values;

    public override void Operate(PSystem s, float strength) =>
        s.SetCpComponent(outputCp, component, distances.Remap(Vector3.Distance(s.Cp(way.Start).Pos, s.Cp(way.End).Pos), values));

    protected override void Load(Kv kv)
    {
        way = (kv.Int("m_nStartCP"), kv.Int("m_nEndCP", 1));
        outputCp = kv.Int("m_nOutputCP", 2);
        component = kv.Int("m_nOutputCPField");
        RunOnce = kv.Bool("m_bSetOnce");
        // These keys are named here because the default range is 0 to 128 units.
        distances = PRange.Read(kv, "m_flInputMin", "m_flInputMax", 0, 128);
        values = PRange.Output(kv);
    }
}

/// <summary>Writes the model scale of a control point's unit into all coordinates of another.</summary>
[PClass("C_OP_SetControlPointFromObjectScale")]
internal sealed class SetControlPointFromObjectScale : PPreEmission
{
    private int inputCp;
    private int outputCp;

    /// <summary>
    /// An entity that is missing or no longer valid counts as scale 1. The single number is spread
    /// over X, Y and Z.
    /// </summary>
    public override void Operate(PSystem s, float strength) =>
        s.SetCpPos(outputCp, new Vector3(s.Cp(inputCp).Entity is { IsValid: true } unit ? unit.ModelScale : 1));

    protected override void Load(Kv kv)
    {
        inputCp = kv.Int("m_nCPInput");
        outputCp = kv.Int("m_nCPOutput", 1);
    }
}

/// <summary>Writes hue, saturation and value into a control point: of the colour in another if a third says so, else of its own.</summary>
[PClass("C_OP_HSVShiftToCP")]
internal sealed class HSVShiftToCP : PPreEmission
{
    private int colorCp;
    private int switchCp;
    private int outputCp;
    private Vector3 usual;

    /// <summary>
    /// The colour point holds channels of 0 to 255, while Hsv works on 0 to 1. The X of the switch
    /// point is read at each call, so the source can change while the system runs.
    /// </summary>
    public override void Operate(PSystem s, float strength) =>
        s.SetCpPos(outputCp, s.Cp(switchCp).Pos.X > 0 ? Hsv(s.Cp(colorCp).Pos / 255) : usual);

    protected override void Load(Kv kv)
    {
        colorCp = kv.Int("m_nColorCP", 60);
        switchCp = kv.Int("m_nColorGemEnableCP", 61);
        outputCp = kv.Int("m_nOutputCP", 62);
        // Converted once here, as it does not change afterwards.
        usual = Hsv(kv.Rgb("m_DefaultHSVColor"));
    }

    /// <summary>
    /// Hue comes out as a fraction of a full turn. Orange (1, 0.5, 0) has value 1 and spread 1, so
    /// sixths is 0.5, the hue 0.083 and the saturation 1.
    /// </summary>
    private static Vector3 Hsv(Vector3 rgb)
    {
        float value = MathF.Max(rgb.X, MathF.Max(rgb.Y, rgb.Z));
        float spread = value - MathF.Min(rgb.X, MathF.Min(rgb.Y, rgb.Z));
        // Greys and black have no hue; leaving here also keeps the divisions by spread and value
        // away from zero.
        if (spread <= 0 || value <= 0)
            return new Vector3(0, 0, value);

        int strongest = 0;
        // Stops at index 2 at the latest, because value is one of the three channels. On a tie the
        // first one wins.
        while (rgb[strongest] < value)
            strongest++;
        // Red, green and blue sit at 0, 2 and 4 sixths, and the other two channels pull the hue to
        // either side. Magenta (1, 0, 1) gives -1, which is why the result goes through Fraction.
        float sixths = 2 * strongest + (rgb[(strongest + 1) % 3] - rgb[(strongest + 2) % 3]) / spread;
        return new Vector3(PMath.Fraction(sixths / 6), spread / value, value);
    }
}

/// <summary>Writes an attribute of one particle into a control point.</summary>
[PClass("C_OP_RemapVectortoCP")]
internal sealed class RemapVectortoCP : POperator
{
    private int cp;
    private int field;
    private int particle;

    public override void Operate(PSystem s, float strength)
    {
        // The cast makes a negative index huge, so one comparison rejects both ends. If there is
        // no such particle, the control point keeps its last value.
        if ((uint)particle < s.Count)
            s.SetCpPos(cp, s.P[particle].GetVec(field));
    }

    protected override void Load(Kv kv)
    {
        cp = kv.Int("m_nOutControlPointNumber", -1);
        field = kv.Int("m_nFieldInput");
        particle = kv.Int("m_nParticleNumber");
    }
}

/// <summary>Definitions may name it; it does nothing.</summary>
[PClass("C_OP_ForceControlPointStub")]
internal sealed class ForceControlPointStub : PPreEmission
{
    public override void Operate(PSystem s, float strength)
    {
    }
}
