namespace Kelvo.Client.Particles;

/// <summary>Which control point a function takes for its frame, and whether that point's orientation counts.</summary>
public readonly record struct TransformInput(bool Valid, int Cp, bool UseOrientation)
{
    private const string ControlPointType = "PT_TYPE_CONTROL_POINT";

    public static TransformInput Read(Kv kv, int defCp) => kv.IsNumber
        ? new TransformInput(true, kv.AsInt(), true)
        : new TransformInput(
            kv.String("m_nType", ControlPointType) is ControlPointType or "PT_TYPE_CONTROL_POINT_RANGE",
            kv.Int("m_nControlPoint", defCp),
            kv.Bool("m_bUseOrientation", true));

    /// <summary>For functions that stay in world axes unless a transform is written.</summary>
    public static TransformInput ReadOptional(Kv kv) => kv.IsNull ? default : Read(kv, 0);

    public ControlPoint Get(PSystem s)
    {
        if (!Valid)
            return ControlPoint.Identity;

        ref readonly var point = ref s.Cp(Cp);
        return UseOrientation ? point : ControlPoint.Identity with { Pos = point.Pos, PrevPos = point.PrevPos, Entity = point.Entity };
    }
}
