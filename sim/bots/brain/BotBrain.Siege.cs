using static Kelvo.Sim.BotEstimate;

namespace Kelvo.Sim;

// Pushing a lane, defending one, and joining the others when there is nothing to do.
public sealed partial class BotBrain
{
    private const float PushCreepRadius = 900;
    private const float SiegeReach = 1200;
    private const float CreepCover = 700;
    private const float DefendRadius = 1100;
    private const float AssembleRadius = 400;
    private const float GlyphHealthPct = 25;

    private Vector3 assembleAt;

    private float PushDesire(BotLane lane)
    {
        if (!lane.PushAssignees.Contains(me) || team.Opposite(lane).Exposed is not { } objective)
        {
            return 0;
        }

        float fitness = Remap(me.DistanceFrom(lane.OwnFrontLocation), 2000, 8000, 1, 0.5f) * Remap(me.Health, 800, 400, 1, 0.6f);
        if (fitness * lane.PushDesire < BotConst.DesireModerate)
        {
            return 0;
        }

        bool atTheGates = BotLane.StageOf(objective) >= BotLane.HighGround && lane.Beyond(objective.Position, lane.OwnFront) < 1000;
        return DesireLevel(atTheGates ? 5 : 4, objective.Position);
    }

    private void PushThink(BotLane lane)
    {
        if (Prey is { IsAlive: true } && DesireOf(BotMode.Attack) > 0)
        {
            Fight(Prey);
        }
        else if (StepAwayFromTower(lane))
        {
            return;
        }
        else if ((WeakestEnemyCreep(me.Position, PushCreepRadius) ?? BuildingToHit(lane)) is { } target)
        {
            Attack(target);
        }
        else
        {
            MoveTo(lane.OwnFrontLocation, 200);
        }
    }

    /// <summary>The building ahead, when creeps are there to draw the fire of the towers around it.</summary>
    private BuildingUnit? BuildingToHit(BotLane lane) =>
        team.Opposite(lane).Exposed is { Invulnerable: false } objective && me.CanAttack(objective) && me.DistanceTo(objective) < SiegeReach
        && (CreepsNear(objective.Position, CreepCover, own: true) > 0 || !UnderEnemyTower(objective.Position)) ? objective : null;

    private float DefendDesire(BotLane lane)
    {
        int stage = BotLane.StageOf(lane.Exposed);
        if (lane.Exposed is not { } building || (LaningPhase && stage == 1 && lane != Lane))
        {
            return 0;
        }

        if (lane == team.TeamDefendLane)
        {
            return DesireLevel(4, building.Position);
        }

        if (!BotTeam.LaneUnderAttack(lane, out int enemies) || enemies > 2)
        {
            return 0;
        }

        bool inBase = stage >= BotLane.HighGround;
        int needed = Math.Max(enemies, 1) + (!inBase ? 0 : enemies == 0 ? 1 : 2);
        foreach (BotBrain other in team.Bots)
        {
            needed -= other.Mode == BotModes.Defend(lane.Number) && IsCloserAlly(other, building.Position) ? 1 : 0;
        }

        return needed > 0 ? DesireLevel(inBase ? 5 : 4, building.Position) : 0;
    }

    private void DefendThink(BotLane lane)
    {
        if (lane.Exposed is not { } building)
        {
            LaningThink();
        }
        else if (Prey is { IsAlive: true } && Prey.DistanceTo(building) <= SiegeReach)
        {
            Fight(Prey);
        }
        else if (me.DistanceTo(building) > BotConst.NearbyRadius || Besieger(building) is not { } besieger)
        {
            MoveTo(building.Position, 300);
        }
        else if (besieger is HeroUnit hero)
        {
            Fight(hero);
        }
        else
        {
            Attack(besieger);
        }
    }

    /// <summary>The weakest enemy hero at a building, else the weakest of anything else there.</summary>
    private Unit? Besieger(BuildingUnit building)
    {
        Nearest<Unit> hero = new();
        Nearest<Unit> other = new();
        using RentedList<Unit> enemies = EnemiesInRadius(building.Position, DefendRadius, TargetType.Hero | TargetType.Creep);
        foreach (Unit enemy in enemies)
        {
            if (enemy.Team != Sim.Team.Neutral)
            {
                (enemy.IsHero ? ref hero : ref other).Offer(enemy, enemy == me.Orders.WindupTarget ? 0 : enemy.Health);
            }
        }

        return hero.Found ?? other.Found;
    }

    private float AssembleDesire()
    {
        if (LaningPhase)
        {
            return 0;
        }

        Nearest<HeroUnit> working = new();
        Nearest<HeroUnit> anybody = new();
        foreach (BotBrain other in team.Bots)
        {
            if (IsLivingAlly(other.me) && other.Mode is not (BotMode.Assemble or BotMode.Retreat))
            {
                (other.Mode.IsSiege() || other.Mode == BotMode.Farm ? ref working : ref anybody).Offer(other.me, me.DistanceTo(other.me));
            }
        }

        assembleAt = (working.Found ?? anybody.Found)?.Position ?? Lane?.OwnFrontLocation ?? team.HomePoint;
        return DesireLevel(2, assembleAt);
    }

    private void UseGlyph()
    {
        if (Glyph.CooldownLeft(me.Team) > 0)
        {
            return;
        }

        foreach (BuildingUnit building in BuildingUnit.AllBuildings)
        {
            if (building.Team == me.Team && building.IsAlive && BotLane.StageOf(building) > 0 && building.HealthPct <= GlyphHealthPct
                && !building.Invulnerable && CreepsNear(building.Position, PushCreepRadius, own: false) > 2)
            {
                Glyph.Use(me.Team);
                return;
            }
        }
    }
}
