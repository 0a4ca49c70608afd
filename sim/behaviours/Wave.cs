namespace Kelvo.Sim;

/// <summary>A front that travels along a course and hits each enemy creature once, also among the waves that share a set.</summary>
public abstract class Wave(Course course, float length, float speed, HashSet<Unit> struck) : ThinkerLogic
{
    /// <summary>Widens the coarse search beyond the wave's own width.</summary>
    private const float SearchMargin = 100;

    public sealed override float ThinkInterval => EveryStep;

    protected LineSweep Sweep { get; } = new(course, length, speed);
    protected Course Course => Sweep.Course;
    protected float Length => Sweep.Length;
    protected float Speed => Sweep.Speed;

    protected abstract string Particle { get; }
    protected abstract float MaxHalfWidth { get; }

    public override void OnCreated() =>
        Effect = Fx.At(Particle, Course.Origin, Course.Rotation).Value(1, SimFx.SourceDir(Course.Direction) * Speed);

    public sealed override void OnThink()
    {
        Sweep.Advance();
        using var near = Foes(Sweep.Head, Sweep.To - Sweep.From + MaxHalfWidth + SearchMargin);
        foreach (var unit in near)
        {
            if (unit.IsAlive && Touches(unit, Sweep.From, Sweep.To) && struck.Add(unit))
                Hit(unit);
        }
        if (Sweep.Done)
            Destroy();
    }

    /// <summary>Whether the front touches the unit while it covers this stretch.</summary>
    protected abstract bool Touches(Unit unit, float from, float to);

    protected abstract void Hit(Unit unit);
}
