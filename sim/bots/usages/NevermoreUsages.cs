namespace Kelvo.Sim;

/// <summary>One of the three strikes ahead; the nearest that hits has the highest score.</summary>
[BotUsage("nevermore_shadowraze1", Strong)]
[BotUsage("nevermore_shadowraze2", Useful)]
[BotUsage("nevermore_shadowraze3", Opportune)]
public sealed class NevermoreShadowrazeUsage(int score) : Usage
{
    private const int WorthwhileHits = 3;

    protected override int Score()
    {
        bool clearing = Mode is BotMode.Laning or BotMode.Farm || Mode.IsSiege();
        if (Mode != BotMode.Attack && !(clearing && Brain.SpareMana))
            return 0;

        var center = Me.Ahead(V("shadowraze_range"));
        float radius = V("shadowraze_radius");
        int hits = 0;
        bool heroHit = false;
        bool preyHit = false;
        using var enemies = Brain.EnemiesInRadius(center, 2 * radius, TargetType.Hero | TargetType.Creep);
        foreach (var enemy in enemies)
        {
            if (Affects(enemy) && KelvoUnits.Flat(BotHistory.Predict(enemy, CastPoint, CastPoint), center) <= radius)
            {
                hits++;
                heroHit |= enemy.LooksLikeHero;
                preyHit |= enemy == Foe;
            }
        }

        return If(Mode == BotMode.Attack ? preyHit : hits >= WorthwhileHits && (heroHit || Mode != BotMode.Laning), score);
    }
}

/// <summary>Speeds up the attacks once they are falling on a hero or, with mana to spare, on a building.</summary>
[BotUsage("nevermore_frenzy")]
public sealed class NevermoreFrenzyUsage : Usage
{
    protected override int Score() =>
        If(Me.Orders.WindupTarget is HeroUnit || (Me.Orders.WindupTarget is BuildingUnit && Brain.SpareMana), Strong);
}

/// <summary>Releases the souls when enough of their lines would hit; the nearer an enemy, the more do.</summary>
[BotUsage("nevermore_requiem")]
public sealed class NevermoreRequiemUsage : Usage
{
    private const int WorthwhileHits = 12;

    protected override int Score()
    {
        if (Mode != BotMode.Attack)
            return 0;

        float radius = V("requiem_radius");
        float linesAtArmsLength = (Me.Logic<NevermoreNecromastery>()?.TotalSouls ?? 0) / 2 * 0.5f;
        int hits = 0;
        using var enemies = Brain.NearbyEnemyHeroes(radius);
        foreach (var enemy in enemies)
        {
            float distance = Me.DistanceFrom(BotHistory.Predict(enemy, CastPoint, CastPoint));
            if (distance <= radius && IsValidHero(enemy))
                hits += (int)Maths.Lerp(linesAtArmsLength, 1, distance / radius) * (enemy == Foe ? 2 : 1);
        }

        return If(hits >= WorthwhileHits, Strong);
    }
}
