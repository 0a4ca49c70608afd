namespace Kelvo.Sim;

// Running from a lost fight, healing at the fountain, and buying back.
public sealed partial class BotBrain
{
    private const float HealedPct = 90;
    private const float EnemyNotice = 2200;
    private const float RestRadius = 600;
    private const float BuybackDelay = 2;

    /// <summary>A flight lasts this long after the last lost prediction, or the bot would turn round at the edge of every range.</summary>
    private const float ShortestFlight = 0.7f;

    /// <summary>Below this health the bot heads home even when nobody threatens it, until it has <see cref="RecoveredPct"/>.</summary>
    private const float SpentPct = 25;

    /// <summary>The same when neither a lane nor a fight keeps it.</summary>
    private const float WornPct = 40;

    private const float RecoveredPct = 55;

    private float fleeUntil;
    private bool recovering;
    private float? diedAt;

    private float RetreatDesire()
    {
        if (NearOwnFountain && (me.HealthPct < HealedPct || me.ManaPct < HealedPct || shopper.HasErrandAtHome))
            return BotConst.DesireAbsolute;

        if (AnyEnemyNear() && !SafeAt(me.Position))
            fleeUntil = SimTime.Now + ShortestFlight;

        bool needed = LaningPhase || Mode is BotMode.Attack or BotMode.DefendAlly || Mode.IsDefend();
        recovering = me.HealthPct < (recovering ? RecoveredPct : needed ? SpentPct : WornPct);
        return me.Find<WraithForm>() is not null ? 0
            : SimTime.Now < fleeUntil ? DesireLevel(7, team.HomePoint)
            : recovering ? DesireLevel(6, team.HomePoint)
            : shopper.NeedsTripHome ? DesireLevel(4, me.Position)
            : 0;
    }

    private bool AnyEnemyNear()
    {
        foreach (var unit in Unit.All)
        {
            if (me.DistanceTo(unit) < EnemyNotice && IsVisibleEnemy(unit))
                return true;
        }

        return false;
    }

    private void RetreatThink()
    {
        if (me.DistanceFrom(team.HomePoint) <= RestRadius / 2)
        {
            StopAttacking();
        }
        else if (!AntimageScript.Escape(this))
        {
            MoveTo(team.HomePoint, 0);
        }
    }

    private void ConsiderBuyback()
    {
        diedAt ??= SimTime.Now;
        if (SimTime.Now >= diedAt + BuybackDelay && team.LateGame && me.CanBuyback && (!shopper.CoreItemsLeft || BaseIsStormed()))
            me.Buyback();
    }

    private bool BaseIsStormed()
    {
        int attackers = 0;
        foreach (var enemy in team.Enemy.Bots)
        {
            bool storming = enemy.me.IsAlive && enemy.Mode.IsPush() && enemy.ModeDesire >= BotConst.DesireVeryHigh;
            attackers += storming && team.LanePushedIn(team.Lane(enemy.Mode.Lane())) ? 1 : 0;
        }

        return attackers > 1 && team.TeamDefendLane is not null;
    }
}
