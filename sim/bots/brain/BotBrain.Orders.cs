namespace Kelvo.Sim;

// The orders from which the modes are made.
public sealed partial class BotBrain
{
    private const float NewDestination = 100;

    /// <summary>Where the bot has to be more exactly than this, it stands still.</summary>
    private const float LeastStroll = 150;

    private Cadence strolling;

    /// <summary>Walks until it is near enough to a point, and then up and down there, as nobody waits without moving.</summary>
    internal void MoveTo(Vector3 point, float tolerance)
    {
        point = evading.KeepOut(point);
        if (me.DistanceFrom(point) <= tolerance)
        {
            Journey = null;
            if (tolerance >= LeastStroll && strolling.Due(2, 5))
                StrollAround(point, tolerance);

            return;
        }

        if (Journey is not { } journey || KelvoUnits.Flat(journey.Point, point) > NewDestination)
            Journey = (point, SimTime.Now);

        controller.MoveTo(controller.SnapToGround(point));
    }

    /// <summary>Buildings and trees take much of the ground around them, so one place in a few is found open.</summary>
    private void StrollAround(Vector3 point, float radius)
    {
        const int Tries = 8;
        for (int i = 0; i < Tries; i++)
        {
            float distance = SimRandom.Range(radius / 2, radius);
            var place = KelvoHeight.Snap(point + (Kit.Bearing(SimRandom.Range(0f, 360f)) * KelvoUnits.U(distance)));
            if (KelvoNav.Walkable(place) && KelvoNav.LineClear(me.Position, place))
            {
                controller.MoveTo(place);
                return;
            }
        }
    }

    internal void Attack(Unit target)
    {
        Journey = null;
        if (me.Orders.Target != target)
            controller.AttackUnit(target);
    }

    internal void StopAttacking()
    {
        if (me.Orders.Current == UnitOrders.Order.Attack)
            me.Orders.Stop();
    }

    internal void Fight(HeroUnit enemy)
    {
        if (!Sees(enemy))
        {
            MoveTo(team.LastSeen.TryGetValue(enemy, out var seen) ? seen.Position : me.Position, 10);
        }
        else if (Script?.Fight(enemy) != true)
        {
            Attack(enemy);
        }
    }

    internal void AttackOrApproach(Unit? target, Vector3 place)
    {
        if (target is not null)
        {
            Attack(target);
        }
        else
        {
            MoveTo(place, 150);
        }
    }

    /// <summary>The enemy creep with the least health near a point; a blow that is already under way is not given up for it.</summary>
    internal Unit? WeakestEnemyCreep(Vector3 point, float radius)
    {
        Nearest<Unit> weakest = new();
        foreach (var creep in UnitCensus.SideCreeps)
        {
            if (creep.DistanceFrom(point) < radius && IsVisibleEnemy(creep) && me.CanAttack(creep))
                weakest.Offer(creep, creep == me.Orders.WindupTarget ? 0 : creep.Health);
        }

        return weakest.Found;
    }
}
