namespace Kelvo.Sim;

/// <summary>Foresees the blows that a creep will take in the next three seconds.</summary>
public static class CreepTimeline
{
    /// <summary>The time of something that does not happen within the horizon.</summary>
    public const float Never = 999;

    private const float Horizon = 3;

    [SurvivesWorld]
    private static readonly List<(float At, float Damage)> hits = [];

    /// <summary>In how many seconds one blow of a hero would kill the creep, and in how many the others will.</summary>
    public static (float KillableIn, float DeadIn) Predict(Unit creep, Unit hero, float blow)
    {
        hits.Clear();
        AddShotsInFlight(creep, hero);
        foreach (var attacker in Unit.All)
        {
            if (attacker.Orders.Target == creep && attacker != hero && attacker.IsAlive)
                AddAttacks(creep, attacker);
        }

        hits.Sort();
        float health = creep.Health;
        float killableIn = health < blow ? 0 : Never;
        foreach (var (at, damage) in hits)
        {
            health -= damage;
            killableIn = health < blow ? MathF.Min(killableIn, at) : killableIn;
            if (health <= 0)
                return (killableIn, at);
        }

        return (killableIn, Never);
    }

    private static void AddShotsInFlight(Unit creep, Unit hero)
    {
        using var shots = RentedList<(float Seconds, Unit Source)>.Rent();
        Projectiles.Incoming(creep, shots);
        foreach (var (seconds, source) in shots)
        {
            if (source != hero)
                hits.Add((seconds, source.Blow(source.MeanDamage, creep)));
        }
    }

    private static void AddAttacks(Unit creep, Unit attacker)
    {
        var orders = attacker.Orders;
        float distance = attacker.DistanceTo(creep);
        float gap = MathF.Max(0, attacker.WayToHit(creep));
        float first = orders.WindupTarget == creep
            ? orders.WindupEnd - SimTime.Now
            : attacker.WindUp + (gap / MathF.Max(KelvoRules.MinMoveSpeed, attacker.MoveSpeed))
                + MathF.Max(0, orders.NextAttack - SimTime.Now);
        float damage = attacker.Blow(attacker.MeanDamage, creep);
        float interval = attacker.SecondsPerAttack;
        for (float at = first + attacker.FlightTime(distance); at <= Horizon; at += interval)
            hits.Add((at, damage));
    }
}
