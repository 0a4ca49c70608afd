namespace Kelvo.Sim;

/// <summary>A lane creep's mind: follow the lane and fight whatever comes within reach.</summary>
public sealed class CreepAI : SimComponent
{
    public const float CornerReach = 300;
    public const float CornerPassed = -0.7071f;
    public const float SearchPeriod = 0.1f;

    /// <summary>How far from its lane it follows an enemy, and how near it must be again to fight.</summary>
    private const float Leash = 1500, BackAgain = 500;

    /// <summary>How far its base reaches from its first waypoint.</summary>
    private const float Base = 3000;

    public Vector3[] path = [];
    public int index;

    private Unit unit = null!;
    private float nextSearch;

    /// <summary>The waypoint that was ordered last, unless something has interrupted the march since.</summary>
    private int? ordered;

    private bool turnsBack;

    protected override SimPhase Phase => SimPhase.Think;

    public override void SimTick()
    {
        if (!unit.IsAlive || path.Length == 0)
            return;

        AdvanceWaypoint();
        turnsBack = IsLedAstray();
        if (unit.Orders.IsCasting || unit.IsStunned || (!turnsBack && (KeepFighting() || PickFight())))
        {
            ordered = null;
            return;
        }

        March();
    }

    protected override void OnStart()
    {
        unit = Object.Get<Unit>()!;
        unit.Orders.autoAcquire = true;
    }

    /// <summary>Along its lane it may fight anywhere, and in its base until it has set out.</summary>
    private bool IsLedAstray()
    {
        bool defendsBase = index == 0 && KelvoUnits.Flat(unit.Position, path[0]) < (turnsBack ? Base - BackAgain : Base);
        if (defendsBase || unit.TauntedBy is not null)
            return false;

        float limit = turnsBack ? BackAgain : Leash;
        for (int leg = 1; leg < path.Length; leg++)
        {
            if (Course.SegmentDistance(unit.Position, path[leg - 1], path[leg]) <= limit)
                return false;
        }

        return true;
    }

    private bool KeepFighting()
    {
        if (unit.Orders is not { Current: UnitOrders.Order.Attack, Target: { IsAlive: true } target } orders)
            return false;

        if (!orders.AutoTarget && unit.TauntedBy is null)
            orders.AttackAuto(target);

        return true;
    }

    private bool PickFight()
    {
        if (SimTime.Now < nextSearch && CreepAggro.ActiveAnger(unit) is null)
            return false;

        nextSearch = SimTime.Now + SearchPeriod;
        if (unit.Orders.FindAttackTarget(null) is not { } target)
            return false;

        unit.Orders.AttackAuto(target);
        return true;
    }

    private void AdvanceWaypoint()
    {
        if (index >= path.Length - 1)
            return;

        var toWaypoint = (path[index] - unit.Position).Flat().Normalized();
        var nextLeg = (path[index + 1] - path[index]).Flat().Normalized();
        if (Vector3.Dot(toWaypoint, nextLeg) <= CornerPassed || KelvoUnits.Flat(unit.Position, path[index]) < CornerReach)
            index++;
    }

    /// <summary>A creep whose walk has ended at the last waypoint, or beside it in a crowd, stands.</summary>
    private void March()
    {
        var orders = unit.Orders;
        bool isThere = index == path.Length - 1 && ordered == index
            && KelvoUnits.Flat(unit.Position, orders.MovePoint) < Walker.CrowdedGoalRadius;
        if (isThere || orders.IsWalkingTo(path[index]))
            return;

        orders.MoveTo(path[index]);
        ordered = index;
    }
}
