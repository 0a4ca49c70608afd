namespace Kelvo.Sim;

// Standing behind the own wave and taking last hits and denies.
public sealed partial class BotBrain
{
    private const float DenyLeash = 500;
    private const float TowerStepBack = 600;
    private const float LongestWaitForKill = 0.5f;

    /// <summary>The creep that the bot is about to finish.</summary>
    public Unit? LastHitTarget { get; private set; }

    private float LaningDesire()
    {
        if (!LaningPhase || Lane?.Outermost is not { } tower)
            return 0;

        bool farOut = -Lane.Beyond(tower.Position, Lane.EnemyFront) > 4000;
        return DesireLevel(farOut ? 2 : 3, Lane.EnemyFrontLocation);
    }

    private void LaningThink(BotLane? lane)
    {
        if (lane is null || StepAwayFromTower(lane)
            || ConsiderLastHit(me.Position, lane.EnemyFrontLocation, Core ? 1400 : 800, Core ? 875 : 500, DenyLeash))
        {
            return;
        }

        StopAttacking();
        MoveTo(StandingPoint(lane), 150);
    }

    private bool StepAwayFromTower(BotLane lane)
    {
        if (TowerHitsMe)
            MoveTo(lane.LocationAlong(lane.Amount(me.Position), -TowerStepBack), 50);

        return TowerHitsMe;
    }

    /// <summary>Behind the own wave; at the own tower while the wave is still on its way there.</summary>
    private Vector3 StandingPoint(BotLane lane)
    {
        float tower = lane.Outermost is { } outermost ? lane.Amount(outermost.Position) : 0;
        float front = MathF.Min(lane.OwnFront, lane.EnemyFront);
        return front > tower || lane.EnemyFront < tower
            ? lane.LocationAlong(front, -MathF.Max(350, 0.7f * me.AttackRange))
            : lane.LocationAlong(tower, -200);
    }

    /// <summary>Attacks, or waits for, the first creep that one blow will soon finish. False when there is none.</summary>
    private bool ConsiderLastHit(Vector3 from, Vector3 anchor, float searchRadius, float lastHitLeash, float denyLeash)
    {
        LastHitTarget = null;
        foreach (var creep in BotCensus.SideCreeps)
        {
            if (creep.DistanceFrom(from) <= searchRadius && MayFinish(creep)
                && TryLastHit(creep, anchor, creep.Team == me.Team ? denyLeash : lastHitLeash))
            {
                LastHitTarget = creep;
                return true;
            }
        }

        return false;
    }

    private bool MayFinish(CreepUnit creep) => creep.Team == me.Team
        ? Diff >= BotDifficulty.Hard && me.CanDeny(creep)
        : IsVisibleEnemy(creep) && (Core || !CoreWants(creep));

    private bool TryLastHit(CreepUnit creep, Vector3 anchor, float leash)
    {
        float distance = me.DistanceTo(creep);
        float gap = MathF.Max(0, distance - (me.AttackRange + me.HullRadius + creep.HullRadius));
        if (KelvoUnits.Flat(me.Position + (me.DirectionTo(creep.Position) * KelvoUnits.U(gap)), anchor) >= leash)
            return false;

        var (killableIn, deadIn) = CreepTimeline.Predict(creep, me, me.Blow(me.DamageMin, creep));
        float error = BotConst.TimingError(Diff);
        float walk = gap / MathF.Max(KelvoRules.MinMoveSpeed, me.MoveSpeed);
        float landsIn = walk + me.WindUp + me.FlightTime(distance - gap);
        bool swinging = me.Orders.WindupTarget == creep;
        if (!swinging && (error + deadIn <= landsIn || error + killableIn - landsIn >= LongestWaitForKill))
            return false;

        float early = error + killableIn - (swinging ? me.Orders.WindupEnd - SimTime.Now + me.FlightTime(distance) : landsIn);
        if (gap <= 0 && early > 0)
        {
            me.Orders.Stop();
            me.Orders.FaceTowards(creep.Position - me.Position);
        }
        else
        {
            Attack(creep);
        }

        return true;
    }

    /// <summary>Whether a human or a bot with a core role is placed to take a creep.</summary>
    private bool CoreWants(CreepUnit creep)
    {
        foreach (var ally in BotCensus.Heroes)
        {
            if (IsLivingAlly(ally) && ally.Brain?.Core != false
                && (ally.Brain?.LastHitTarget == creep || ally.DistanceTo(creep) < ally.AttackRange + 400))
            {
                return true;
            }
        }

        return false;
    }
}
