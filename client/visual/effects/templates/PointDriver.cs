namespace Kelvo.Client;

/// <summary>Works out places in every frame and gives them to other parts of a template as their control points.</summary>
public abstract class PointDriver
{
    public int FirstCp;
    public int Count = 1;

    /// <summary>
    /// Each child gets one place on <see cref="FirstCp"/>; otherwise all of them, and the carrier, get all from there on.
    /// </summary>
    public bool PerChild;

    public SceneObject[] Children = [];

    private readonly List<Vector3> driven = [];
    private List<KelvoParticleControl>[]? targets;
    private List<KelvoParticleControl>? carrierTargets;

    internal virtual void Restart()
    {
    }

    internal void Run(KelvoParticleControl control)
    {
        Drive(control, driven);
        Feed(control);
    }

    /// <param name="control">The part that has this driver.</param>
    /// <param name="places">As the last frame left them.</param>
    protected abstract void Drive(KelvoParticleControl control, List<Vector3> places);

    private static List<KelvoParticleControl> ControlsIn(SceneObject? part)
    {
        List<KelvoParticleControl> controls = [];
        part?.GetAllInChildren(controls, includeInactive: true);
        return controls;
    }

    private static void Give(List<KelvoParticleControl> controls, int index, Vector3 place)
    {
        foreach (var control in controls)
            control.SetLocalPoint(index, place);
    }

    private void Feed(KelvoParticleControl control)
    {
        targets ??= Array.ConvertAll(Children, ControlsIn);
        carrierTargets ??= [.. ControlsIn(control.Carrier).Except([control])];
        int count = Math.Min(driven.Count, Count);
        if (PerChild)
        {
            for (int i = 0; i < Math.Min(count, targets.Length); i++)
                Give(targets[i], FirstCp, driven[i]);
            return;
        }

        for (int i = 0; i < count; i++)
        {
            foreach (var controls in targets)
                Give(controls, FirstCp + i, driven[i]);
            Give(carrierTargets, FirstCp + i, driven[i]);
        }
    }
}

/// <summary>One place that travels from one control point to another, and the carrier with it.</summary>
public sealed class PathDriver : PointDriver
{
    public int StartCp;
    public int EndCp = 1;
    public float Travel = 1;

    protected override void Drive(KelvoParticleControl control, List<Vector3> places)
    {
        var start = StartCp != 0 && control.TryGetPoint(StartCp, out var from) ? from : control.Object.Position;
        var end = control.TryGetPoint(EndCp, out var to) ? to : start;
        places.Clear();
        places.Add(Vector3.Lerp(start, end, Maths.Clamp01(control.Age / MathF.Max(Travel, 0.01f))));
        control.Carrier?.Position = places[0];
    }
}

/// <summary>Places spread evenly over a ring that grows. Lengths are game units.</summary>
public sealed class RingDriver : PointDriver
{
    public int RingCount = 2;
    public DriverScalar Radius;
    public float Speed;
    public DriverScalar MaxSpeed;
    public DriverScalar? MaxDistance;

    protected override void Drive(KelvoParticleControl control, List<Vector3> places)
    {
        float radius = Radius.Read(control) + control.Age * MathF.Min(Speed, MathF.Max(MaxSpeed.Read(control), 0));
        if (MaxDistance is { } limit)
            radius = MathF.Min(radius, MathF.Max(limit.Read(control), 0));

        int count = Math.Max(RingCount, 1);
        places.Clear();
        for (int i = 0; i < count; i++)
        {
            var outward = Vector3.Transform(Vector3.UnitZ.RotatedY(360f * i / count), control.Object.Rotation);
            places.Add(control.Object.Position + outward * KelvoUnits.U(radius));
        }
    }
}

/// <summary>Random places on a circle or within a ball, picked once or again and again. The radius is in game units.</summary>
public sealed class ShapeDriver : PointDriver
{
    public float Radius;
    public bool Sphere;
    public Vector3 Offset;
    public float Period;

    private float nextPick;

    internal override void Restart() => nextPick = 0;

    protected override void Drive(KelvoParticleControl control, List<Vector3> places)
    {
        if (control.Age < nextPick)
            return;

        places.Clear();
        for (int i = 0; i < Math.Max(Count, 1); i++)
        {
            var direction = Sphere ? Dice.InBall : Vector3.UnitZ.RotatedY(Dice.Range(0f, 360f));
            places.Add(control.Object.TransformPoint(Offset + direction * KelvoUnits.U(Radius)));
        }

        nextPick = Period > 0 ? control.Age + Period : float.PositiveInfinity;
    }
}

/// <summary>A number of a driver: a component of a control point times a scale, or a fixed value while that point is unknown.</summary>
public readonly record struct DriverScalar(float Value, int? Cp = null, int Component = 0, float Scale = 1)
{
    public float Read(KelvoParticleControl control) =>
        Cp is { } index && control.TryGetPoint(index, out var point) ? Scale * point[Math.Clamp(Component, 0, 2)] : Value;
}
