namespace Kelvo.Sim;

/// <summary>An aura buff that a weaker source must not take over.</summary>
public interface IAuraPriorityBuff
{
    /// <summary>The rank of the source that the buff stands for now.</summary>
    int AuraPriority { get; }
}

/// <summary>Hands one buff of a class to every unit in a radius and keeps it alive for as long as it reaches the unit.</summary>
public sealed class ItemAura
{
    public const float DefaultLinger = 0.5f;
    public const float Interval = 0.1f;

    public float Radius;
    public TargetTeam TeamFilter = TargetTeam.Friendly;
    public TargetType TypeFilter = Area.Creatures;
    public TargetFlags FlagFilter;

    /// <summary>How long a buff outlives the last tick that reached its unit.</summary>
    public float Linger = DefaultLinger;

    public Func<Modifier>? CreateBuff;

    /// <summary>Units for which it answers true are skipped.</summary>
    public Predicate<Unit>? Reject;

    public int SourcePriority = 1;

    /// <summary>A buff made in advance; it also tells the class of this aura's buffs.</summary>
    private Modifier? spare;

    public void Tick(Unit source, AbilitySlot? ability) => Tick(source, source.Position, source.Team, ability);

    public void Tick(Unit? caster, Vector3 center, Team team, AbilitySlot? ability)
    {
        if (CreateBuff is null || !Exists(caster))
            return;

        using var reached = Area.Find(caster, center, Radius, TargetTeam.None, TypeFilter, FlagFilter | TargetFlags.Invulnerable);
        foreach (var unit in reached)
        {
            if ((TeamFilter & (unit.Team == team ? TargetTeam.Friendly : TargetTeam.Enemy)) != 0 && Reject?.Invoke(unit) != true)
                Apply(unit, caster, ability);
        }
    }

    /// <summary>Gives the buff to one unit, or extends the one it has.</summary>
    public void Apply(Unit unit, Unit caster, AbilitySlot? ability)
    {
        var buff = spare ??= CreateBuff!();
        if (FindBuff(unit, buff.GetType()) is { } existing)
        {
            if (!Exists(existing.Caster) || existing.Caster.Team == caster.Team)
            {
                Extend(existing, caster, ability);
                return;
            }

            existing.Destroy();
        }

        if (unit.AddModifier(buff, caster, ability, Linger) == buff)
            spare = null;
    }

    private static Modifier? FindBuff(Unit unit, Type buffClass)
    {
        foreach (var modifier in unit.Modifiers)
        {
            if (modifier.GetType() == buffClass)
                return modifier;
        }

        return null;
    }

    private void Extend(Modifier buff, Unit caster, AbilitySlot? ability)
    {
        if (buff is IAuraPriorityBuff ranked && ranked.AuraPriority > SourcePriority)
            return;

        buff.SetDuration(Linger);
        bool realSourceKeepsIt = caster is IllusionUnit && buff.Caster is { IsAlive: true } and not IllusionUnit;
        if (!realSourceKeepsIt)
            buff.Rebind(caster, ability);
    }
}
