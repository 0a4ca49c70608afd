namespace Kelvo.Sim;

/// <summary>A front that travels along a course and hits each enemy creature once, also among the waves that share a set.</summary>
public abstract class KitWave(KitAbility ability, Course course, float length, float speed, HashSet<Unit> struck) : KitThinker(ability)
{
    /// <summary>Widens the coarse search beyond the wave's own width.</summary>
    private const float SearchMargin = 100;

    private readonly KitAbility ability = ability;
    private float travelled;

    protected Course Course => course;
    protected float Length => length;

    /// <summary>Never 0, so the wave always ends.</summary>
    protected float Speed => MathF.Max(1, speed);

    protected abstract string Particle { get; }
    protected abstract float MaxHalfWidth { get; }

    /// <summary>Whether the front touches the unit while it covers this stretch.</summary>
    protected abstract bool Touches(Unit unit, float from, float to);

    protected abstract void Hit(Unit unit);

    protected override void OnLaunch() =>
        Effect = Fx.At(Particle, course.Origin, course.Rotation).Value(1, SimFx.SourceDir(course.Direction) * Speed);

    protected sealed override void Step()
    {
        float from = travelled;
        travelled = MathF.Min(length, from + Speed * SimTime.Dt);
        using var near = ability.Foes(course.At(travelled), travelled - from + MaxHalfWidth + SearchMargin);
        foreach (var unit in near)
        {
            if (unit.IsAlive && Touches(unit, from, travelled) && struck.Add(unit))
                Hit(unit);
        }
        if (travelled >= length)
            Finish();
    }
}
