using static Kelvo.Sim.BotEstimate;

namespace Kelvo.Sim;

/// <summary>Following the own wave down a lane and taking the buildings on it.</summary>
internal sealed class PushMode(BotBrain brain, BotLane lane) : ModeLogic(brain, BotModes.Push(lane.Number))
{
    private const float PushCreepRadius = 900;
    private const float CreepCover = 700;
    private const float TankSeconds = 16;
    private const float RankSpacing = 130;
    private const float GateReach = 1000;

    /// <summary>
    /// Whether the team stands in a base that hardly anybody defends, or late in a match in any: it brings buildings down faster
    /// than they are repaired, and waiting for a wave would give the defenders time to revive.
    /// </summary>
    private bool Storming => lane == Team.RallyLane && (Team.HasOpening || BotTeam.StormsToTheEnd) && Team.Besieges(lane);

    public override void Think()
    {
        if (Brain.Prey is { IsAlive: true } && Brain.DesireOf(BotMode.Attack) > 0)
        {
            Brain.Fight(Brain.Prey);
        }
        else if (ShrugsOff(BotBrain.TowerOn(Me)) || !Brain.Laning.StepAwayFromTower(lane))
        {
            Brain.AttackOrApproach(PushTarget(), PushingPoint());
        }
    }

    protected override float Desire()
    {
        bool huntsBoss = Brain.DesireOf(BotMode.Roshan) > 0;
        if (huntsBoss || !lane.PushAssignees.Contains(Me) || Team.Opposite(lane).Exposed is not { } objective)
            return 0;

        bool rallying = lane == Team.RallyLane && !Brain.LaningPhase;
        float fitness = Remap(Me.DistanceFrom(lane.OwnFrontLocation), 2000, 8000, 1, 0.5f) * Remap(Me.Health, 800, 400, 1, 0.6f);
        bool inReach = Me.DistanceFrom(lane.OwnFrontLocation) <= BotConst.WaveReach;
        if (!rallying && (fitness * lane.PushDesire < BotConst.DesireModerate || !inReach))
            return 0;

        if (IsAtTheGates(lane) && !RallyIsDeeper(objective))
            return Brain.DesireLevel(5, objective.Position);

        return rallying ? BotConst.RallyDesire : Brain.DesireLevel(4, objective.Position);
    }

    /// <summary>Whether the own wave has reached the base on a lane.</summary>
    private bool IsAtTheGates(BotLane lane) => Team.Opposite(lane).Exposed is { } objective
        && BotLane.StageOf(objective) >= BotLane.HighGround && lane.Beyond(objective.Position, lane.OwnFront) < GateReach;

    /// <summary>Whether the team has broken in farther where it rallies: other barracks must not draw it off the main building.</summary>
    private bool RallyIsDeeper(BuildingUnit objective) => Team.RallyLane is { } rally && (IsAtTheGates(rally) || Team.Besieges(rally))
        && BotLane.StageOf(Team.Opposite(rally).Exposed) > BotLane.StageOf(objective);

    /// <summary>
    /// Just behind the own wave, side by side with the other roles; at the building ahead once the wave is there or it is unguarded.
    /// </summary>
    private Vector3 PushingPoint()
    {
        if (Team.Opposite(lane).Exposed is { } objective && MayBesiege(objective)
            && (Storming || lane.Beyond(objective.Position, lane.OwnFront) < BotConst.SiegeReach))
        {
            return objective.Position;
        }

        float front = lane.Amount(lane.OwnFrontLocation);
        var behind = lane.LocationAlong(front, -MathF.Max(RankSpacing, Me.AttackRange / 2));
        var sideways = (lane.OwnFrontLocation - behind).Flat().Normalized().RotatedY(90);
        int file = Array.IndexOf(BotLineup.RoleOrder, Brain.Role) - (BotLineup.RoleOrder.Length / 2);
        return behind + (sideways * KelvoUnits.U(file * RankSpacing));
    }

    /// <summary>
    /// Whether a building is unguarded, or creeps draw the fire, or the bot can stand it while they keep the repairs off.
    /// </summary>
    private bool MayBesiege(BuildingUnit building) =>
        !building.Invulnerable && Me.CanAttack(building)
        && (Brain.CreepsNear(building.Position, CreepCover, own: true) > 0
            || Brain.TowerOver(building.Position, own: false) is not { } guard
            || (ShrugsOff(guard)
                && (Storming || Brain.CreepsNear(building.Position, BotConst.NearbyRadius + CreepCover, own: true) > 0)));

    /// <summary>Whether the bot, with a teammate beside it, can stand a tower's fire for as long as a building lasts.</summary>
    private bool ShrugsOff(BuildingUnit? tower) =>
        tower is not null && Me.Health > TankSeconds * AttackDps(tower, Me) && Brain.AllyNear(Me.Position, BotConst.SiegeReach);

    /// <summary>
    /// Enemy creeps first, unless the own wave holds them or the building is nearly down: a base never runs out of creeps.
    /// </summary>
    private Unit? PushTarget()
    {
        var creep = Brain.WeakestEnemyCreep(Me.Position, PushCreepRadius);
        if (Team.Opposite(lane).Exposed is not { } objective || Me.DistanceTo(objective) >= BotConst.SiegeReach
            || !MayBesiege(objective))
            return creep;

        bool waveHolds =
            Brain.CreepsNear(Me.Position, PushCreepRadius, own: true) >= Brain.CreepsNear(Me.Position, PushCreepRadius, own: false);
        return creep is null || waveHolds || Storming || objective.HealthPct < BotConst.NearlyDownPct ? objective : creep;
    }
}
