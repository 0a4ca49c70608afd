using System.Diagnostics.CodeAnalysis;

namespace Kelvo.Sim;

// Choosing whom to attack.
public sealed partial class UnitOrders
{
    private const float IdleSearchInterval = 0.25f;
    private const float RetargetInterval = 0.1f;
    private const float MinChallengerRange = 300;
    private const int HeroClass = 1, SiegeClass = 4, AttachedClass = 7;

    // By the target's relationship class: none, hero, building, barracks, siege, ward, courier, attached.
    private static readonly int[] SiegePriority = [4, 2, 5, 10, 3, 1, 0, 10];
    private static readonly int[] OtherPriority = [6, 6, 2, 3, 4, 1, 0, 6];

    private float acquireTimer;
    private bool autoTarget;

    /// <summary>Where a player has left his hero, or who follows him, to choose its targets itself. An order ends that.</summary>
    private Vector3? post;

    /// <summary>The unit attacks a target it found by itself and may swap it for a better one.</summary>
    public bool AutoTarget => autoTarget && Current == Order.Attack;

    /// <summary>Whom a player has told his hero to attack.</summary>
    public Unit? OrderedTarget =>
        Current == Order.Attack && post is null && putOff is null && unit is HeroUnit { Brain: null } ? Target : null;

    /// <summary>Higher is preferred.</summary>
    public static int TargetPriority(Unit attacker, Unit target) => (attacker.Def.RelationshipClass, target.Def.RelationshipClass) switch
    {
        (SiegeClass, var kind) => SiegePriority[kind],
        (HeroClass, AttachedClass) => SiegePriority[AttachedClass],
        (_, var kind) => OtherPriority[kind],
    };

    public bool CanTarget([NotNullWhen(true)] Unit? t) => Valid(t) && unit.IsEnemy(t) && !t.AttackImmune && unit.CanPickOut(t);

    public bool InAttackRange(Unit t) => unit.AttackRange >= GapTo(t);

    /// <summary>The best target around. A current one within attack range gives way only to a higher priority.</summary>
    public Unit? FindAttackTarget(Unit? current)
    {
        if (!unit.Def.CanAttack)
            return null;
        if (CreepAggro.ActiveAnger(unit) is { } anger && CanEngage(anger))
            return anger;
        if (!CanEngage(current))
            current = null;

        float range = unit.AttackRange;
        if (current is null || !InAttackRange(current))
            return Search(unit.Def.CanMove ? MathF.Max(range, unit.AcquisitionRange) : range, current);
        var challenger = Search(MathF.Max(range, MinChallengerRange), null);
        return challenger is not null && TargetPriority(unit, challenger) > TargetPriority(unit, current) ? challenger : current;
    }

    /// <summary>The ground between the two units, from hull to hull.</summary>
    internal float GapTo(Unit t) => unit.DistanceTo(t) - unit.HullRadius - t.HullRadius;

    private bool CanEngage([NotNullWhen(true)] Unit? t) => CanTarget(t) && (unit.Def.CanMove || InAttackRange(t));

    private bool SearchIsDue()
    {
        acquireTimer -= SimTime.Dt;
        return acquireTimer <= 0;
    }

    private void AcquireWhileIdle()
    {
        if (!autoAcquire || !unit.Def.CanAttack || !SearchIsDue() || unit.IsHexed)
            return;
        acquireTimer = IdleSearchInterval;
        if (!IsAtPost(unit) && IsLeftAlone())
            post = unit.Position;
        if (FindAttackTarget(null) is not { } found)
            return;
        Current = Order.Attack;
        autoTarget = post is not null || !CreepAggro.PlayerControlled(unit);
        SetTarget(found);
    }

    /// <summary>A player's hero, or one of his squad whom he has not sent anywhere.</summary>
    private bool IsLeftAlone() => !unit.SquadManual && ServesPlayer();

    private bool ServesPlayer() => (unit as HeroUnit ?? Squad.OwnerOf(unit)) is { Brain: null };

    private bool IsAtPost(Unit t) => post is { } place && t.WithinRadius(place, unit.HullRadius + unit.AcquisitionRange);

    /// <summary>
    /// Whether a unit that nobody has told to attack would harm its side by it: give itself away, wake who leaves it alone, run off or
    /// under a tower.
    /// </summary>
    private bool LeadsAstray(Unit t) => post is not null
        && (IsHiding() || IsPeaceful(t) || (!InAttackRange(t) && (!IsAtPost(t) || (IsUnderEnemyTower(t) && !IsLedTo(t)))));

    /// <summary>The unit's hero stands under a tower himself and fights that enemy.</summary>
    private bool IsLedTo(Unit t) => Squad.OwnerOf(unit) is { } hero && hero.Orders.Target == t && IsUnderEnemyTower(hero);

    /// <summary>
    /// An invisibility that has yet to set in counts too: an attack would end it, as the first step ends the protection of who returns.
    /// </summary>
    private bool IsHiding() => unit.OutOfGame || unit.With(ModifierTrait.Invisible).MoveNext();

    private bool IsPeaceful(Unit t) => t.Team == Team.Neutral && t.Orders.AttackingTarget?.Team != unit.Team;

    private bool IsUnderEnemyTower(Unit t)
    {
        foreach (var building in BuildingUnit.AllBuildings)
        {
            if (building.IsAlive && building.Def.CanAttack && unit.IsEnemy(building) && building.Orders.InAttackRange(t))
                return true;
        }

        return false;
    }

    private void Retarget()
    {
        bool provoked = CreepAggro.ActiveAnger(unit) is { } anger && anger != Target && CanEngage(anger);
        if (!provoked && !SearchIsDue())
            return;
        acquireTimer = RetargetInterval;
        var found = FindAttackTarget(Target);
        if (found is null)
            Target = null;
        else if (found != Target)
            SetTarget(found);
    }

    /// <summary>The best enemy within the range, the hint competing from wherever it is.</summary>
    private Unit? Search(float range, Unit? hint)
    {
        var center = unit.Position;
        float radius = unit.HullRadius + range;
        float attackRange = unit.AttackRange;
        Unit? best = null;
        (int Priority, int Threat, float Nearness) bestRank = default;
        foreach (var candidate in Unit.All)
        {
            if (!unit.IsEnemy(candidate) || (candidate != hint && !candidate.WithinRadius(center, radius)) || !CanTarget(candidate)
                || LeadsAstray(candidate))
                continue;
            float distance = unit.DistanceTo(candidate) - candidate.HullRadius;
            var rank = (TargetPriority(unit, candidate), attackRange >= distance ? ThreatOf(candidate) : 0, -distance);
            if (best is null || rank.CompareTo(bestRank) > 0)
            {
                best = candidate;
                bestRank = rank;
            }
        }
        return best;
    }

    private int ThreatOf(Unit enemy)
    {
        var victim = enemy.Orders.AttackingTarget;
        if (victim == unit)
            return 2;
        return victim?.Team == unit.Team ? 1 : 0;
    }
}
