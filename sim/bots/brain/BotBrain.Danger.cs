namespace Kelvo.Sim;

// How threatened a hero is.
public sealed partial class BotBrain
{
    public const float FountainRadius = 1250;

    private const float HeroThreatRadius = 800;
    private const float DangerSeconds = 3;
    private const float LowestLowHealth = 150;

    /// <summary>Between these match times bots lose their caution: fights that everybody leaves in time would never end a match.</summary>
    private const float DaringFrom = 6 * 60;

    private const float MostDaringAt = 20 * 60;

    public bool NearOwnFountain => team.Fountain is { } fountain && me.DistanceTo(fountain) < FountainRadius;

    /// <summary>Under an enemy tower or close to an enemy hero.</summary>
    public bool DangerForMe => UnderEnemyTower(me.Position) || NearestEnemyHero(HeroThreatRadius) is not null;

    public bool TowerHitsMe => TowerOn(me) is not null;

    /// <summary>A hero at half health or less that the next three seconds could kill.</summary>
    public static bool InDanger(HeroUnit hero)
    {
        if (hero.HealthPct > 50)
            return false;

        float damage = 0;
        foreach (var enemy in Unit.All)
            damage += enemy.IsAlive && hero.IsEnemy(enemy) ? ThreatOf(enemy, hero) : 0;

        return damage > hero.Health;
    }

    /// <summary>Less health than a typical enemy deals in a few seconds.</summary>
    public static bool LowHealth(HeroUnit hero)
    {
        float sum = 0f;
        int count = 0;
        foreach (var enemy in UnitCensus.Heroes)
        {
            if (enemy.Team != hero.Team && enemy.IsAlive)
            {
                sum += BotTeam.Estimate(enemy);
                count++;
            }
        }

        float ceiling = Math.Clamp(0.75f * hero.BaseMaxHealth, LowestLowHealth, 700);
        return hero.Health < Math.Clamp(0.75f * sum / Math.Max(1, count), LowestLowHealth, ceiling);
    }

    /// <summary>Hurt, with enemies in sight that could kill it with room to spare.</summary>
    public static bool Outmatched(HeroUnit hero)
    {
        float damage = 0;
        foreach (var enemy in UnitCensus.Heroes)
        {
            bool near = enemy.Team != hero.Team && enemy.IsAlive && enemy.DistanceTo(hero) <= 2000 && KelvoVision.Visible(enemy, hero.Team);
            damage += near ? BotTeam.Estimate(enemy) : 0;
        }

        return hero.HealthPct <= 66 && damage > 1.5f * hero.Health;
    }

    /// <summary>The damage a second of everybody who is attacking a unit.</summary>
    public static float IncomingDps(Unit target)
    {
        float dps = 0;
        foreach (var unit in Unit.All)
            dps += unit.Orders.Target == target && unit.IsAlive ? BotEstimate.AttackDps(unit, target) : 0;

        return dps;
    }

    /// <summary>A tower that is shooting at a unit.</summary>
    public static BuildingUnit? TowerOn(Unit unit)
    {
        foreach (var tower in UnitCensus.Towers)
        {
            if (tower.Orders.Target == unit)
                return tower;
        }

        return null;
    }

    public bool UnderEnemyTower(Vector3 point) => TowerOver(point, own: false) is not null;

    /// <summary>Whether an enemy tower reaches the place from which the bot would hit a target.</summary>
    public bool HitsUnderTower(Unit target)
    {
        float way = MathF.Max(0, me.WayToHit(target));
        return UnderEnemyTower(me.Position + (me.DirectionTo(target.Position) * KelvoUnits.U(way)));
    }

    /// <summary>Whether the hero that an enemy attacks is an ally in danger.</summary>
    public bool VictimInDanger(Unit enemy) =>
        (enemy.Brain is { } bot ? bot.Prey : enemy.Orders.Target) is HeroUnit victim && victim.Team == me.Team && InDanger(victim);

    /// <summary>Whether an enemy stands where an own tower, or an own hero other than the excepted one, can punish it.</summary>
    public bool DangerFor(Unit enemy, HeroUnit? except = null)
    {
        foreach (var ally in UnitCensus.Heroes)
        {
            if (ally.Team == me.Team && ally != except && ally.IsAlive && ally.DistanceTo(enemy) < HeroThreatRadius)
                return true;
        }

        return TowerOver(enemy.Position, own: true) is not null;
    }

    public int HeroesAttackingMe()
    {
        int count = 0;
        foreach (var enemy in UnitCensus.Heroes)
            count += IsVisibleEnemy(enemy) && me.DistanceTo(enemy) <= BotConst.NearbyRadius && Attacks(enemy, me) ? 1 : 0;

        return count;
    }

    /// <summary>Whether the bot would come out of the next seconds alive and in good enough shape, were it standing at a point.</summary>
    public bool SafeAt(Vector3 point)
    {
        const float Scratch = 0.2f;
        BotPlanner.Simulate(me, out float remaining, out float lost, point);
        float needed = team.CountRecentEnemies(point, 1500) switch
        {
            0 => Scratch,
            1 => 0.5f,
            _ => 0.7f,
        };
        float daring = Maths.InverseLerp(DaringFrom, MostDaringAt, KelvoVision.MatchTime);
        return remaining >= (lost > Scratch ? Maths.Lerp(needed, Scratch, daring) : Scratch);
    }

    private static float ThreatOf(Unit enemy, HeroUnit hero) => enemy switch
    {
        HeroUnit other when !KelvoVision.Visible(other, hero.Team) => 0,
        HeroUnit other when Attacks(other, hero) => BotEstimate.Damage(other, hero, DangerSeconds),
        HeroUnit other => other.DistanceTo(hero) < 1000 ? 0.4f * BotEstimate.Damage(other, hero, DangerSeconds) : 0,
        _ when enemy.Orders.Target == hero || (enemy is BuildingUnit { Kind: BuildingKind.Tower } && enemy.Reaches(hero)) =>
            DangerSeconds * BotEstimate.AttackDps(enemy, hero),
        _ => 0,
    };

    internal BuildingUnit? TowerOver(Vector3 point, bool own)
    {
        foreach (var tower in UnitCensus.Towers)
        {
            if (tower.Team == me.Team == own && tower.Reaches(point))
                return tower;
        }

        return null;
    }
}
