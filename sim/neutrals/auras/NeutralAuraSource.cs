namespace Kelvo.Sim;

/// <summary>The hidden modifier on a creep that keeps its aura's buff on the units around it.</summary>
public abstract class NeutralAuraSource<TBuff> : NeutralPassiveModifier
    where TBuff : NeutralAuraBuff, new()
{
    /// <summary>How long a buff outlives the last pass that found its unit.</summary>
    public const float Linger = 0.5f;

    public override float ThinkInterval => 0.1f;

    protected abstract TargetTeam TeamFilter { get; }
    protected abstract TargetType TypeFilter { get; }
    protected abstract float Radius { get; }
    protected virtual bool AuraOn => Parent.IsAlive;

    public override void OnThink()
    {
        if (!AuraOn)
            return;

        using var reached = RentedList<Unit>.Rent();
        NeutralFind.InRadiusCached(Parent.Team, Parent.Position, Radius, TeamFilter, TypeFilter, TargetFlags.Invulnerable, reached);
        foreach (var unit in reached)
            Give(unit);
    }

    private void Give(Unit unit)
    {
        var buff = unit.Find<TBuff>();
        if (buff is { AllowMultiple: true })
            buff = unit.Find<TBuff>(Parent);
        if (buff is null)
        {
            Apply(unit, new TBuff(), Linger);
            return;
        }

        buff.SetDuration(Linger);

        // A buff whose creator is gone gives nothing, so the carrier that keeps it alive takes it over.
        if (buff.Caster is not { IsAlive: true })
            buff.Rebind(Parent, Ability);
    }
}
