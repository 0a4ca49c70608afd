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
        if (ward is { IsAlive: true })
            Brain.Attack(ward);
    }

    protected override float Desire()
    {
        Nearest<WardUnit> nearest = new(Reach);
        foreach (var candidate in UnitCensus.Wards)
        {
            if (Me.DistanceTo(candidate) < Reach && Brain.IsVisibleEnemy(candidate) && !candidate.Invulnerable && Me.CanAttack(candidate)
                && !Brain.HitsUnderTower(candidate))
                nearest.Offer(candidate, Me.DistanceTo(candidate));
        }

        ward = nearest.Found is not null && Team.CountRecentEnemies(Me.Position, QuietRadius) == 0 ? nearest.Found : null;
        return ward is null ? 0 : ErrandDesire(3, ward.Position);
    }
}
