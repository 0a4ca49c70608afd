namespace Kelvo.Sim;

/// <summary>Times a bot's last hits and denies.</summary>
internal sealed class LastHitter(BotBrain brain)
{
    private const float LongestWaitForKill = 0.5f;

    /// <summary>A core steps into range of a creep that is below this health and will be ripe within so many seconds.</summary>
    private const float StepInHealthPct = 60;

    private const float StepInSeconds = 3;

    private readonly HeroUnit me = brain.Hero;

    /// <summary>By how many seconds the bot misjudges the next creep. Drawn anew with every thought, errors would even out.</summary>
    private float error;

    /// <summary>The creep that the bot is about to finish.</summary>
    public Unit? Target { get; private set; }

    /// <summary>Attacks, or waits for, the first creep that one blow will soon finish. False when there is none.</summary>
    public bool Consider(Vector3 from, Vector3 anchor, float searchRadius, float lastHitLeash, float denyLeash)
    {
        if (Target is { IsAlive: false })
            error = BotConst.TimingError(brain.Diff);

        Target = null;
        foreach (var creep in UnitCensus.SideCreeps)
        {
            if (creep.DistanceFrom(from) <= searchRadius && MayFinish(creep)
                && TryLastHit(creep, anchor, creep.Team == me.Team ? denyLeash : lastHitLeash))
            {
                Target = creep;
                return true;
            }
        }

        return false;
    }

    /// <summary>Where to stand so as to reach the enemy creep that will be the next to fall; null while none is near its end.</summary>
    public Vector3? PlaceForNext(float searchRadius)
    {
        Nearest<CreepUnit> next = new(StepInSeconds);
        foreach (var creep in UnitCensus.SideCreeps)
        {
            if (me.DistanceTo(creep) <= searchRadius && brain.IsVisibleEnemy(creep) && creep.HealthPct < StepInHealthPct)
                next.Offer(creep, CreepTimeline.Predict(creep, me, me.Blow(me.DamageMin, creep)).KillableIn);
        }

        if (next.Found is not { } found)
            return null;

        float gap = MathF.Max(0, me.WayToHit(found));
        return me.Position + (me.DirectionTo(found.Position) * KelvoUnits.U(gap));
    }

    private bool MayFinish(CreepUnit creep) => creep.Team == me.Team
        ? brain.Diff >= BotDifficulty.Hard && me.CanDeny(creep)
        : brain.IsVisibleEnemy(creep) && (brain.Core || !CoreWants(creep));

    private bool TryLastHit(CreepUnit creep, Vector3 anchor, float leash)
    {
        float distance = me.DistanceTo(creep);
        float gap = MathF.Max(0, me.WayToHit(creep));
        if (KelvoUnits.Flat(me.Position + (me.DirectionTo(creep.Position) * KelvoUnits.U(gap)), anchor) >= leash)
            return false;

        var (killableIn, deadIn) = CreepTimeline.Predict(creep, me, me.Blow(me.DamageMin, creep));

        // Nobody misjudges a creep that one blow kills already.
        float ripeIn = killableIn > 0 ? killableIn + error : 0;
        bool swinging = me.Orders.WindupTarget == creep;

        // Bots think before blows fall, so in the step in which a swing lands its end already lies in the past.
        float strikesIn = swinging
            ? MathF.Max(0, me.Orders.WindupEnd - SimTime.Now)
            : me.WindUp + (gap / MathF.Max(KelvoRules.MinMoveSpeed, me.MoveSpeed));
        float landsIn = strikesIn + me.FlightTime(distance - gap);
        float early = ripeIn - landsIn;
        if (early >= LongestWaitForKill || (!swinging && error + deadIn <= landsIn))
            return false;

        if (gap <= 0 && early > 0)
        {
            me.Orders.Stop();
            me.Orders.FaceTowards(creep.Position - me.Position);
        }
        else
        {
            brain.Attack(creep);
        }

        return true;
    }

    /// <summary>Whether a human or a bot with a core role is placed to take a creep.</summary>
    private bool CoreWants(CreepUnit creep)
    {
        foreach (var ally in UnitCensus.Heroes)
        {
            if (brain.IsLivingAlly(ally) && ally.Brain?.Core != false
                && (ally.Brain?.LastHitTarget == creep || ally.WayToHit(creep) < 400))
            {
                return true;
            }
        }

        return false;
    }
}
