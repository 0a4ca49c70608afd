namespace Kelvo.Sim;

// Walking. A leg is one stretch towards one thing; at the start of each the unit turns before it walks.
public sealed partial class UnitOrders
{
    private const float MinArriveDistance = 8;
    private const float WaypointRadius = 40;
    private const float RepathInterval = 0.5f;
    private const float RepathGoalShiftSquared = 4;

    /// <summary>A unit this near its goal that has come no nearer for so many steps finds the spot taken, and stays beside it.</summary>
    private const float CrowdedGoalRadius = 250;
    private const int CrowdedGoalSteps = 10;

    /// <summary>The same over any number of legs: beside a building, a unit can change between path and straight line for ever.</summary>
    private const int CirclingSteps = 90;

    private readonly List<Vector3> waypoints = [];
    private int waypoint;
    private Vector3 pathGoal;
    private float repathAt;
    private bool? travelsStraight;

    private bool mayWalk;
    private float? walkThreshold;
    private bool stepping;
    private float nearestToLegEnd = float.PositiveInfinity;
    private int stepsWithoutProgress;
    private (Vector3 Goal, int Steps) nearGoal;

    /// <summary>Game units from its goal at which a unit has arrived. Steps are never shortened, so it grows with the speed.</summary>
    public static float ArriveDistance(float speed) => MathF.Max(MinArriveDistance, speed * SimTime.Dt / 2);

    /// <summary>What the unit walks towards has changed.</summary>
    public void NewLeg()
    {
        mayWalk = false;
        walkThreshold = null;
        nearestToLegEnd = float.PositiveInfinity;
        stepsWithoutProgress = 0;
    }

    public Vector3 SnapToGround(Vector3 p) => KelvoHeight.Snap(p);

    /// <summary>One step's worth of walking in a direction, at a speed in game units per second.</summary>
    public void Step(Vector3 d, float speed)
    {
        if (unit.MotionControlled)
            return;
        d = d.Flat();
        bool hasHeading = UnitsSquared(d) >= 0.25f;
        if (hasHeading)
            FaceTowards(d);
        mayWalk = mayWalk || !turning || (hasHeading && HasTurnedEnough(d));
        if (unit.IsRooted)
        {
            mayWalk = false;
            return;
        }

        stepping = true;
        CancelWindup();
        backswingEnd = 0;
        if (mayWalk && d.LengthSquared() > 1e-12f)
        {
            walkThreshold = null;
            var start = unit.Position;
            var to = start + Vector3.Normalize(d) * (KelvoUnits.U(speed) * SimTime.Dt);
            unit.Position = SnapToGround(unit.FlyingPathing ? Fly(start, to) : Walk(start, to));
            IsMoving = true;
        }
        Hold(Pose.Run, Activities.Run);
    }

    /// <summary>One step's worth of walking towards a place, straight or along a path.</summary>
    public void Travel(Vector3 goal)
    {
        if (fixedFacing)
            return;
        var position = unit.Position;
        bool straight = unit.FlyingPathing || KelvoNav.LineClear(position, goal, unit.Team);
        if (straight != travelsStraight)
        {
            travelsStraight = straight;
            repathAt = 0;
            NewLeg();
        }

        if (straight)
            Step(goal - position, unit.MoveSpeed);
        else if (NextWaypoint(position, goal) is { } next)
            Step(next - position, unit.MoveSpeed);
    }

    private Vector3 OpenGoal(Vector3 p) => unit.FlyingPathing ? p : KelvoNav.NearestWalkable(p, unit.Team);

    /// <summary>False once the unit has arrived.</summary>
    private bool WalkToMovePoint()
    {
        float distance = KelvoUnits.Flat(unit.Position, MovePoint);
        bool near = distance < CrowdedGoalRadius;
        nearGoal = (MovePoint, near && nearGoal.Goal == MovePoint ? nearGoal.Steps : 0);
        bool blocked = near && (stepsWithoutProgress >= CrowdedGoalSteps || nearGoal.Steps >= CirclingSteps);
        if (distance <= ArriveDistance(unit.MoveSpeed) || blocked)
        {
            nearGoal = default;
            return false;
        }
        Travel(MovePoint);
        nearGoal.Steps += IsMoving ? 1 : 0;
        if (IsMoving)
            NoteProgress(travelsStraight == true ? MovePoint : waypoints[waypoint]);
        else if (Current == Order.Move && travelsStraight == false && waypoints.Count == 0)
            SettleForReachableGoal();
        return true;
    }

    /// <summary>Measured towards the end of the leg: a way round a wall may lead away from the goal.</summary>
    private void NoteProgress(Vector3 legEnd)
    {
        float distance = KelvoUnits.Flat(unit.Position, legEnd);
        stepsWithoutProgress++;
        if (distance < nearestToLegEnd - 1)
        {
            nearestToLegEnd = distance;
            stepsWithoutProgress = 0;
        }
    }

    private void SettleForReachableGoal()
    {
        MovePoint = KelvoNav.NearestReachable(unit.Position, MovePoint, unit.Team);
        repathAt = 0;
    }

    private bool HasTurnedEnough(Vector3 d)
    {
        float angle = AngleTo(d);
        walkThreshold ??= KelvoTurn.MoveThreshold(angle, TurnParams);
        return angle <= walkThreshold;
    }

    /// <summary>Null while there is no path; a failed search is not repeated sooner than any other.</summary>
    private Vector3? NextWaypoint(Vector3 position, Vector3 goal)
    {
        if (SimTime.Now >= repathAt || Vector3.DistanceSquared(goal, pathGoal) > RepathGoalShiftSquared)
        {
            KelvoNav.Path(position, goal, unit.Team, waypoints);
            waypoint = 0;
            pathGoal = goal;
            repathAt = SimTime.Now + RepathInterval;
            NewLeg();
        }
        while (waypoint < waypoints.Count - 1 && KelvoUnits.Flat(position, waypoints[waypoint]) < WaypointRadius)
        {
            waypoint++;
            NewLeg();
        }
        return waypoint < waypoints.Count ? waypoints[waypoint] : null;
    }

    /// <summary>Where a step on the ground ends: at its end, slid along one axis, or where it began.</summary>
    private Vector3 Walk(Vector3 start, Vector3 to)
    {
        if (!KelvoNav.Walkable(start, unit.Team))
        {
            if (KelvoNav.Walkable(to, unit.Team))
                return to;
            unit.FindClearSpace(avoidUnits: false);
            return unit.Position;
        }
        foreach (var end in (ReadOnlySpan<Vector3>)[to, start with { X = to.X }, start with { Z = to.Z }])
        {
            if (KelvoNav.StepOpen(start, end, unit.Team))
                return end;
        }
        return start;
    }

    private Vector3 Fly(Vector3 start, Vector3 to)
    {
        bool heroLike = unit is HeroUnit or IllusionUnit;
        if (KelvoNav.FlyOpen(to, heroLike))
            return to;
        if (!KelvoNav.FlyOpen(start, heroLike))
            return KelvoNav.InGrid(to) && (!heroLike || KelvoNav.Walkable(to, Team.None)) ? to : start;
        foreach (var end in (ReadOnlySpan<Vector3>)[start with { X = to.X }, start with { Z = to.Z }])
        {
            if (KelvoNav.FlyOpen(end, heroLike))
                return end;
        }
        return start;
    }
}
