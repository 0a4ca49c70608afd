namespace Kelvo.Sim;

/// <summary>Destroying an enemy ward that the team can see.</summary>
internal sealed class DewardMode(BotBrain brain) : ModeLogic(brain, BotMode.Deward)
{
    private const float Reach = 1500;
    private const float QuietRadius = 800;

    private WardUnit? ward;

    public override object? Target => ward;

    public override void Think()
    {
        if (ward is not { IsAlive: true })
            return;

        if (Brain.Sees(ward))
            Brain.Attack(ward);
        else
            Brain.MoveTo(ward.Position, 0);
    }

    protected override float Desire()
    {
        Nearest<WardUnit> nearest = new(Reach);
        foreach (var candidate in UnitCensus.Wards)
        {
            if (IsKnown(candidate) && !candidate.Invulnerable && Me.CanAttack(candidate) && !Brain.HitsUnderTower(candidate))
                nearest.Offer(candidate, WayTo(candidate, candidate.Position));
        }

        ward = nearest.Found is not null && !IsDisturbed(QuietRadius) ? nearest.Found : null;
        return ward is null ? 0 : ErrandDesire(3, ward.Position);
    }

    /// <summary>Trees and cliffs on the way may hide a ward again and again.</summary>
    private bool IsKnown(WardUnit candidate) => Brain.IsVisibleEnemy(candidate)
        || (HasSetOutFor(candidate) && candidate.IsAlive && !Me.Reaches(candidate));
}
