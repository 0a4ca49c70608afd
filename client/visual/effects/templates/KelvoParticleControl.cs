namespace Kelvo.Client;

/// <summary>
/// Translates an effect's control points for one part of a template: it moves the part, stretches its emitter or its line between
/// two points, takes sizes and spin from points that carry numbers, and may drive the points of other parts itself.
/// </summary>
public sealed class KelvoParticleControl : Component
{
    /// <summary>In place of a control point's index.</summary>
    public const int None = -1;

    private const int MaskedPoints = 32;
    private const float ThinnestLine = 0.02f;
    private const float Tiny = 0.001f;
    private const float Tiniest = 1e-4f;

    /// <summary>The point that this part stands for. Unless it is 0, the part moves there.</summary>
    public int ControlPoint;

    public int EndControlPoint = None;
    public KelvoFxLine? Line;
    public LineFade? LineFade;

    /// <summary>Where the line ends, from its start, while the end point is unknown.</summary>
    public Vector3? EndOffset;

    public bool SpreadAlongPath;

    public int RadiusCp = None;
    public int RadiusComponent;
    public RadiusMode RadiusMode;

    /// <summary>From x to y becomes from z to w.</summary>
    public Vector4 RadiusRemap;

    public float RadiusToSize = 1;
    public int ShapeRadiusCp = None;
    public int ShapeRadiusComponent;
    public float ShapeRadiusScale = 1;
    public int SpinCp = None;
    public float SpinPerSpeed;

    /// <summary>The points that carry numbers and not places.</summary>
    public uint ValueCpMask;

    /// <summary>The points that the template drives itself, until the game sets them.</summary>
    public uint ProvidedCpMask;

    public PointDriver? Driver;

    /// <summary>Has the emitter in this part's place, and rides on the driver's path.</summary>
    public SceneObject? Carrier;

    private readonly Dictionary<int, Vector3> points = [];
    private float t0;
    private uint externalMask;

    internal float Age => Time.Now - t0;

    private KelvoFxEmitter? Emitter => (Carrier ?? Object).Get<KelvoFxEmitter>();

    private Vector3 Start => points.GetValueOrDefault(ControlPoint, Object.Position);

    public static bool Bit(uint mask, int index) => index is >= 0 and < MaskedPoints && (mask >> index & 1) != 0;

    /// <summary>For the game's code.</summary>
    public void SetPoint(int index, Vector3 value)
    {
        bool isValue = Bit(ValueCpMask, index);
        if (!Bit(ProvidedCpMask, index))
            TakeNumbers(index, value);
        else if (!isValue)
            externalMask |= 1u << index;

        if (!isValue)
            Place(index, value);
    }

    /// <summary>For drivers: a point that the game has taken over stays where it is.</summary>
    public void SetLocalPoint(int index, Vector3 position)
    {
        if (!Bit(externalMask, index))
            Place(index, position);
    }

    public bool TryGetPoint(int index, out Vector3 value) => points.TryGetValue(index, out value);

    public void ResetPoints()
    {
        points.Clear();
        externalMask = 0;
        t0 = Time.Now;
        Driver?.Restart();
    }

    protected override void OnEnable() => ResetPoints();

    protected override void OnLateFrame()
    {
        Driver?.Run(this);
        UpdateLine();
    }

    private void TakeNumbers(int index, Vector3 value)
    {
        points[index] = value;
        if (index == RadiusCp)
            ApplyRadius(RadiusOf(value[RadiusComponent]) * RadiusToSize);
        if (index == ShapeRadiusCp)
            Emitter?.ShapeRadius = MathF.Max(InOwnScale(value[ShapeRadiusComponent] * ShapeRadiusScale), Tiniest);
        if (index == SpinCp)
            Emitter?.Spin = -value.Length() * SpinPerSpeed;
    }

    private float InOwnScale(float metres) => metres / MathF.Max(Object.LossyScale.X, Tiniest);

    private float RadiusOf(float number) => RadiusMode switch
    {
        RadiusMode.Raw => number,
        RadiusMode.Scaled => number * RadiusRemap.W,
        _ => float.Lerp(RadiusRemap.Z, RadiusRemap.W, Maths.InverseLerp(RadiusRemap.X, RadiusRemap.Y, number)),
    };

    private void ApplyRadius(float size)
    {
        if (Line is null)
        {
            Emitter?.StartSize = MathF.Max(size, Tiny);
            return;
        }

        Line.Width = MathF.Max(size, ThinnestLine);
        LineFade?.BaseWidth = Line.Width;
    }

    private void Place(int index, Vector3 position)
    {
        points[index] = position;
        if (index == ControlPoint && index != 0)
            Object.Position = position;
        if (SpreadAlongPath && (index == ControlPoint || index == EndControlPoint))
            Spread();
        UpdateLine();
    }

    private void Spread()
    {
        if (!points.TryGetValue(EndControlPoint, out var end) || Object.Get<KelvoFxEmitter>() is not { } emitter)
            return;

        var span = end - Start;
        var xAxisForward = Maths.YawRotation(-90);
        emitter.ShapeIsEdge = true;
        emitter.ShapeRadius = MathF.Max(InOwnScale(span.Length() / 2), Tiny);
        emitter.ShapePosition = Object.InverseTransformPoint(Start + span / 2);
        emitter.ShapeRotation = span.Length() < Tiny
            ? Quaternion.Identity
            : Quaternion.Inverse(Object.Rotation) * Maths.LookRotation(span) * xAxisForward;
    }

    private void UpdateLine()
    {
        if (Line is null || EndControlPoint < 0)
            return;

        var end = points.TryGetValue(EndControlPoint, out var known) ? known : Start + EndOffset;
        if (end is null || LineFade?.Apply(Line, Age) == false)
            return;

        Line.From = Start;
        Line.To = end.Value;
    }
}

/// <summary>How a <see cref="KelvoParticleControl"/> turns a control point's number into a size.</summary>
public enum RadiusMode
{
    Remapped,
    Raw,
    Scaled,
}
