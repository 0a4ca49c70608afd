using static Kelvo.Sim.BotEstimate;

namespace Kelvo.Sim;

// Pushing a lane, defending one, and joining the others when there is nothing to do.
public sealed partial class BotBrain
{
    private const float PushCreepRadius = 900;
    private const float SiegeReach = 1200;
    private const float CreepCover = 700;
    private const float DefendRadius = 1100;
    private const float TankSeconds = 16;
    private const float RankSpacing = 130;
    private const float AssembleRadius = 400;
    private const float NearlyDownPct = 25;

    /// <summary>How far a bot walks to a building that only creeps attack.</summary>
    private const float DefendWalk = 5000;

    /// <summary>The team's calls come before every errand of level 4, and after every fight.</summary>
    private const float RallyDesire = 0.565f;

    private const float TeamDefendDesire = 0.58f;

    private Vector3 assembleAt;

    private float PushDesire(BotLane lane)
    {
        if (!lane.PushAssignees.Contains(me) || team.Opposite(lane).Exposed is not { } objective)
            return 0;

        bool rallying = lane == team.RallyLane && !LaningPhase;
        float fitness = Remap(me.DistanceFrom(lane.OwnFrontLocation), 2000, 8000, 1, 0.5f) * Remap(me.Health, 800, 400, 1, 0.6f);
        if (!rallying && (fitness * lane.PushDesire < BotConst.DesireModerate || me.DistanceFrom(lane.OwnFrontLocation) > WaveReach))
            return 0;

        bool atTheGates = BotLane.StageOf(objective) >= BotLane.HighGround && lane.Beyond(objective.Position, lane.OwnFront) < 1000;
        return atTheGates ? DesireLevel(5, objective.Position) : rallying ? RallyDesire : DesireLevel(4, objective.Position);
    }

    private void PushThink(BotLane lane)
    {
        if (Prey is { IsAlive: true } && DesireOf(BotMode.Attack) > 0)
        {
            Fight(Prey);
        }
        else if (ShrugsOff(TowerOn(me)) || !StepAwayFromTower(lane))
        {
            AttackOrApproach(PushTarget(lane), PushingPoint(lane));
        }
    }

    /// <summary>
    /// Just behind the own wave, side by side with the other roles; at the building ahead once the wave is there or it is unguarded.
    /// </summary>
    private Vector3 PushingPoint(BotLane lane)
    {
        if (team.Opposite(lane).Exposed is { } objective && lane.Beyond(objective.Position, lane.OwnFront) < SiegeReach
            && MayBesiege(objective))
        {
            return objective.Position;
        }

        float front = lane.Amount(lane.OwnFrontLocation);
        var behind = lane.LocationAlong(front, -MathF.Max(RankSpacing, me.AttackRange / 2));
        var sideways = (lane.OwnFrontLocation - behind).Flat().Normalized().RotatedY(90);
        int file = Array.IndexOf(BotLineup.RoleOrder, Role) - (BotLineup.RoleOrder.Length / 2);
        return behind + (sideways * KelvoUnits.U(file * RankSpacing));
    }

    /// <summary>
    /// Whether a building is unguarded, or creeps draw the fire, or the bot can stand it while they keep the repairs off.
    /// </summary>
    private bool MayBesiege(BuildingUnit building) =>
        !building.Invulnerable && me.CanAttack(building)
        && (CreepsNear(building.Position, CreepCover, own: true) > 0 || TowerOver(building.Position, own: false) is not { } guard
            || (ShrugsOff(guard) && CreepsNear(building.Position, BotConst.NearbyRadius + CreepCover, own: true) > 0));

    /// <summary>Whether the bot, with a teammate beside it, can stand a tower's fire for as long as a building lasts.</summary>
    private bool ShrugsOff(BuildingUnit? tower) =>
        tower is not null && me.Health > TankSeconds * AttackDps(tower, me) && AllyNear(me.Position, SiegeReach);

    /// <summary>
    /// Enemy creeps first, unless the own wave holds them or the building is nearly down: a base never runs out of creeps.
    /// </summary>
    private Unit? PushTarget(BotLane lane)
    {
        var creep = WeakestEnemyCreep(me.Position, PushCreepRadius);
        if (team.Opposite(lane).Exposed is not { } objective || me.DistanceTo(objective) >= SiegeReach || !MayBesiege(objective))
            return creep;

        bool waveHolds = CreepsNear(me.Position, PushCreepRadius, own: true) >= CreepsNear(me.Position, PushCreepRadius, own: false);
        return creep is null || waveHolds || objective.HealthPct < NearlyDownPct ? objective : creep;
    }

    private float DefendDesire(BotLane lane)
    {
        int stage = BotLane.StageOf(lane.Exposed);
        if (lane.Exposed is not { } building || (LaningPhase && stage == 1 && lane != Lane))
            return 0;

        if (lane == team.TeamDefendLane)
            return TeamDefendDesire;

        bool inBase = stage >= BotLane.HighGround;
        if (!BotTeam.LaneUnderAttack(lane, out int enemies) || enemies > 2
            || (!inBase && enemies == 0 && me.DistanceTo(building) > DefendWalk))
        {
            return 0;
        }

        int needed = Math.Max(enemies, 1) + (!inBase ? 0 : enemies == 0 ? 1 : 2);
        foreach (var other in team.Bots)
            needed -= other.Mode == BotModes.Defend(lane.Number) && IsCloserAlly(other, building.Position) ? 1 : 0;

        return needed > 0 ? DesireLevel(inBase ? 5 : 4, building.Position) : 0;
    }

    private void DefendThink(BotLane lane)
    {
        if (lane.Exposed is not { } building)
        {
            LaningThink(lane);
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
        using var enemies = EnemiesInRadius(building.Position, DefendRadius, TargetType.Hero | TargetType.Creep);
        foreach (var enemy in enemies)
        {
            if (enemy.Team != Sim.Team.Neutral)
                (enemy.IsHero ? ref hero : ref other).Offer(enemy, enemy == me.Orders.WindupTarget ? 0 : enemy.Health);
        }

        return hero.Found ?? other.Found;
    }

    private float AssembleDesire()
    {
        if (LaningPhase)
            return 0;

        Nearest<HeroUnit> working = new();
        Nearest<HeroUnit> anybody = new();
        foreach (var other in team.Bots)
        {
            if (IsLivingAlly(other.me) && other.Mode is not (BotMode.Assemble or BotMode.Retreat))
                (other.Mode.IsSiege() || other.Mode == BotMode.Farm ? ref working : ref anybody).Offer(other.me, me.DistanceTo(other.me));
        }

        assembleAt = (working.Found ?? anybody.Found)?.Position ?? Lane?.OwnFrontLocation ?? team.HomePoint;
        return DesireLevel(2, assembleAt);
    }

    private void UseGlyph()
    {
        if (Glyph.CooldownLeft(me.Team) > 0)
            return;

        foreach (var building in BuildingUnit.AllBuildings)
        {
            if (building.Team == me.Team && building.IsAlive && BotLane.StageOf(building) > 0 && building.HealthPct <= NearlyDownPct
                && !building.Invulnerable && CreepsNear(building.Position, PushCreepRadius, own: false) > 2)
            {
                Glyph.Use(me.Team);
                return;
            }
        }
    }
}
