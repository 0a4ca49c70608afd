namespace Kelvo.Sim;

/// <summary>A front that travels along a course and hits each enemy creature once, also among the waves that share a set.</summary>
public abstract class Wave(Course course, float length, float speed, HashSet<Unit> struck) : ThinkerLogic
{
    /// <summary>Widens the coarse search beyond the wave's own width.</summary>
    private const float SearchMargin = 100;

    /// <summary>What the wave shows its side on its way; nothing unless set.</summary>
    protected WaveSight Sight;

    public sealed override float ThinkInterval => EveryStep;

    protected LineSweep Sweep { get; } = new(course, length, speed);
    protected Course Course => Sweep.Course;
    protected float Length => Sweep.Length;
    protected float Speed => Sweep.Speed;
    protected float Travelled => Sweep.To;

    protected abstract string Particle { get; }
    protected abstract float MaxHalfWidth { get; }

    public override void OnCreated() =>
        Effect = Fx.At(Particle, Course.Origin, Course.Rotation).Travelling(Course.Direction, Speed);

    public sealed override void OnThink()
    {
        Sweep.Advance();
        OnAdvanced();
        using var near = Foes(Sweep.Head, Sweep.To - Sweep.From + MaxHalfWidth + SearchMargin);
        foreach (var unit in near)
        {
            if (Touches(unit, Sweep.From, Sweep.To))
                Strike(unit);
        }
        Sight.Follow(Sweep.Head, Team);
        if (!Sweep.Done)
            return;
        Sight.Linger(Sweep.Head, Team);
        Destroy();
        OnArrived();
    }

    /// <summary>Hits the unit unless it has been hit before.</summary>
    protected void Strike(Unit unit)
    {
        if (unit.IsAlive && Affects(unit) && struck.Add(unit))
            Hit(unit);
    }

    /// <summary>Whether the front touches the unit while it covers this stretch; by default it is a disc.</summary>
    protected virtual bool Touches(Unit unit, float from, float to) => Sweep.Touches(unit, MaxHalfWidth, MaxHalfWidth);

    /// <summary>A unit that is passed over may still be hit in a later step.</summary>
    protected virtual bool Affects(Unit unit) => true;

    protected abstract void Hit(Unit unit);

    /// <summary>The front has moved and is about to hit.</summary>
    protected virtual void OnAdvanced() { }

    /// <summary>The wave has ended by running its whole length.</summary>
    protected virtual void OnArrived() { }
}
