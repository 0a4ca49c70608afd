namespace Kelvo.Sim;

/// <summary>
/// The rules of turning and walking, for units and for the prediction of the own hero alike. It knows only the ground, and all its
/// state is in the value: a copy is a saved state. A leg is one stretch towards one thing; at the start of each, turning comes first.
/// </summary>
public struct Walker
{
    /// <summary>Whoever is this near the goal and gets nowhere for a while finds the spot taken, and stays beside it.</summary>
    public const float CrowdedGoalRadius = 250;

    /// <summary>The tolerance that every direction meets.</summary>
    public const float AnyFacing = 180;

    private const int CrowdedGoalSteps = 20;
    private const float SpotRadius = 24;
    private const float SameGoalRadius = 300;
    private const float StaysOnFoot = 10;
    private const float StaysSettled = 0.5f;
    private const float MinArriveDistance = 8;
    private const float MinHeading = 0.5f;
    private const float MinFacingSquared = 0.1f;
    private const float NoDirectionSquared = 1e-12f;

    /// <summary>Game yaw: degrees from +x towards +z.</summary>
    public float Yaw;

    private float idealYaw;
    private float angularSpeed;
    private bool turning;

    private Route route;
    private bool? travelsStraight;
    private bool flew;
    private Vector3 goalOnFoot;
    private float onFootUntil;
    private bool mayWalk;
    private bool passesLeft;
    private float? walkThreshold;
    private Vector3 goalWithoutWay;
    private Vector3 settledFor;
    private float settledUntil;
    private Vector3 spot;
    private int stepsOnTheSpot;

    /// <summary>Counts the changes of course.</summary>
    public int Leg { readonly get; private set; }

    /// <summary>The last <see cref="Travel"/> found no way to its goal.</summary>
    public readonly bool HasNoWay => travelsStraight == false && route.Next is null;

    /// <summary>Whether <see cref="Turn"/> has anything to do.</summary>
    public readonly bool IsTurning => turning && (Yaw != idealYaw || angularSpeed != 0);

    /// <summary>Game units from its goal at which a walker has arrived. Steps are never shortened, so it grows with the speed.</summary>
    public static float ArriveDistance(float speed) => MathF.Max(MinArriveDistance, speed * SimTime.Dt / 2);

    /// <summary>The point, or open ground beside it on the walker's side.</summary>
    public static Vector3 OpenGoal(Vector3 position, Vector3 point, in Pace pace) =>
        pace.Flight == Flight.None ? KelvoNav.NearestWalkable(point, pace.Team, position) : point;

    /// <summary>
    /// Where an order to walk to a point leads now. To prove that there is no way takes a search of the whole map, so whoever repeats the
    /// order is sent to the place for which the walker has just settled.
    /// </summary>
    public readonly Vector3 Destination(Vector3 position, Vector3 point, in Pace pace)
    {
        var goal = OpenGoal(position, point, pace);
        return goal == goalWithoutWay && pace.Now < settledUntil ? settledFor : goal;
    }

    public void FaceYaw(float yaw)
    {
        idealYaw = yaw;
        turning = true;
    }

    public void FaceTowards(Vector3 direction)
    {
        if (direction.Flat().LengthSquared() >= NoDirectionSquared)
            FaceYaw(KelvoTurn.YawOf(direction));
    }

    /// <summary>Ends the turn and takes its momentum away.</summary>
    public void StopTurning()
    {
        turning = false;
        angularSpeed = 0;
    }

    public readonly float AngleTo(Vector3 direction) => MathF.Abs(KelvoTurn.AngleDiff(KelvoTurn.YawOf(direction), Yaw));

    public readonly bool IsFacing(Vector3 direction, float tolerance) => TooNearToFace(direction) || AngleTo(direction) <= tolerance;

    /// <summary>How closely the walker must face the direction before it may cast or attack.</summary>
    public readonly float Tolerance(Vector3 direction, float turnRate) =>
        TooNearToFace(direction) ? AnyFacing : KelvoTurn.CastTolerance(AngleTo(direction), KelvoTurn.For(turnRate));

    /// <summary>One step's worth of turning.</summary>
    public void Turn(float turnRate, bool triple = false)
    {
        if (IsTurning)
            KelvoTurn.Step(ref Yaw, ref angularSpeed, idealYaw, KelvoTurn.For(turnRate), SimTime.Dt, triple);
    }

    /// <summary>What the walker heads for has changed.</summary>
    public void NewLeg()
    {
        ChangeCourse();
        stepsOnTheSpot = 0;
    }

    /// <summary>
    /// Where somebody who is in the way pushes the walker: not only away, a unit direction, but also to the side on which it passes.
    /// Two who meet head-on both take their right.
    /// </summary>
    public readonly Vector3 SlipPast(Vector3 away)
    {
        const float RunsInto = -0.3f;
        const float HeadOn = 0.02f;
        var heading = Vector3.UnitX.RotatedY(-Yaw);
        float along = Vector3.Dot(heading, away);
        if (along > RunsInto)
            return away;

        var side = heading - away * along;
        return away + (side.Length() > HeadOn ? side.Normalized() : heading.RotatedY(90));
    }

    /// <summary>A goal that is closed to somebody on foot is reached beside it.</summary>
    public bool HasArrived(Vector3 position, Vector3 goal, in Pace pace)
    {
        var end = FliesTo(position, goal, pace) ? goal : KelvoNav.NearestWalkable(goal, pace.Team, position);
        float distance = KelvoUnits.Flat(position, end);
        return distance <= ArriveDistance(pace.Speed) || (distance < CrowdedGoalRadius && stepsOnTheSpot >= CrowdedGoalSteps);
    }

    /// <summary>For a goal without a way: the nearest place that has one.</summary>
    public Vector3 SettleFor(Vector3 position, Vector3 goal, in Pace pace)
    {
        route.Expire();
        goalWithoutWay = goal;
        settledFor = KelvoNav.NearestReachable(position, goal, pace.Team);
        settledUntil = pace.Now + StaysSettled;
        return settledFor;
    }

    /// <summary>One step's worth of walking towards a place, straight or along a path.</summary>
    public Stride Travel(ref Vector3 position, Vector3 goal, in Pace pace)
    {
        bool flies = FliesTo(position, goal, pace);
        bool straight = flies || KelvoNav.LineClear(position, goal, pace.Team);
        if (straight != travelsStraight)
        {
            travelsStraight = straight;
            route.Expire();
            ChangeCourse();
        }

        if (!straight && route.Follow(position, goal, pace))
            ChangeCourse();
        if ((straight ? goal : route.Next) is not { } legEnd)
            return Stride.None;

        var before = position;
        var stride = Step(ref position, legEnd - position, pace);
        if (stride == Stride.Walked)
            NoteProgress(position);
        if (flies && stride == Stride.Walked && position.Flat() == before.Flat())
            Land(goal, pace.Now);
        return stride;
    }

    /// <summary>One step's worth of walking in a direction.</summary>
    public Stride Step(ref Vector3 position, Vector3 direction, in Pace pace)
    {
        direction = direction.Flat();
        bool hasHeading = (direction * KelvoUnits.FromOstra).LengthSquared() >= MinHeading * MinHeading;
        if (hasHeading)
            FaceTowards(direction);
        mayWalk = mayWalk || !turning || (hasHeading && HasTurnedEnough(direction, pace.TurnRate));
        if (pace.Rooted)
        {
            mayWalk = false;
            return Stride.None;
        }

        if (!mayWalk || direction.LengthSquared() <= NoDirectionSquared)
            return Stride.Turned;

        walkThreshold = null;
        if (pace.Steered && pace.Flight == Flight.None)
            direction = OpenWay(position, direction, pace.Team);
        var to = position + Vector3.Normalize(direction) * (KelvoUnits.U(pace.Speed) * SimTime.Dt);
        var end = pace.Flight == Flight.None ? Walk(position, to, pace.Team) : Fly(position, to, pace.Flight == Flight.Hero);
        position = KelvoHeight.Snap(end);
        return Stride.Walked;
    }

    /// <summary>
    /// The open direction next to the wanted one, on the side where the walker passes already; the wanted one itself if it leads straight
    /// into something. A slanted wall is a staircase of closed cells, in whose corners sliding along an axis would end.
    /// </summary>
    private Vector3 OpenWay(Vector3 position, Vector3 direction, Team team)
    {
        const float Reach = 250;
        const int Turn = 15;
        const int WidestTurn = 60;
        var ahead = direction.Normalized() * KelvoUnits.U(Reach);
        if (KelvoNav.LineClear(position, position + ahead, team))
            return ahead;

        for (int turn = Turn; turn <= WidestTurn; turn += Turn)
        {
            foreach (bool left in (ReadOnlySpan<bool>)[passesLeft, !passesLeft])
            {
                var way = ahead.RotatedY(left ? -turn : turn);
                if (KelvoNav.LineClear(position, position + way, team))
                {
                    passesLeft = left;
                    return way;
                }
            }
        }

        return ahead;
    }

    private static bool TooNearToFace(Vector3 direction) => (direction.Flat() * KelvoUnits.FromOstra).LengthSquared() < MinFacingSquared;

    /// <summary>Where a step on the ground ends: at its end, slid along one axis, or where it began.</summary>
    private static Vector3 Walk(Vector3 start, Vector3 to, Team team)
    {
        if (!KelvoNav.Walkable(start, team))
            return KelvoNav.Walkable(to, team) ? to : KelvoNav.NearestWalkable(start, team);

        foreach (var end in (ReadOnlySpan<Vector3>)[to, start with { X = to.X }, start with { Z = to.Z }])
        {
            if (KelvoNav.StepOpen(start, end, team))
                return end;
        }
        return start;
    }

    private static Vector3 Fly(Vector3 start, Vector3 to, bool hero)
    {
        if (KelvoNav.FlyOpen(to, hero))
            return to;
        if (!KelvoNav.FlyOpen(start, hero))
            return KelvoNav.InGrid(to) && (!hero || KelvoNav.Walkable(to, Team.None)) ? to : start;
        foreach (var end in (ReadOnlySpan<Vector3>)[start with { X = to.X }, start with { Z = to.Z }])
        {
            if (KelvoNav.FlyOpen(end, hero))
                return end;
        }
        return start;
    }

    /// <summary>
    /// After a flight that ended before an obstacle the walker keeps to the ground. The path may lead back to where it can fly; if it flew
    /// straight from there again, it would never get away. Also notes where a flight has ended.
    /// </summary>
    private bool FliesTo(Vector3 position, Vector3 goal, in Pace pace)
    {
        bool mayFly = pace.Flight != Flight.None;
        bool flies = mayFly && (pace.Now >= onFootUntil || KelvoUnits.Flat(goalOnFoot, goal) > SameGoalRadius);
        if (!flies && (mayFly || flew) && !KelvoNav.LineClear(position, goal, pace.Team))
            Land(goal, pace.Now);
        flew = mayFly;
        return flies;
    }

    private void Land(Vector3 goal, float now)
    {
        goalOnFoot = goal;
        onFootUntil = now + StaysOnFoot;
    }

    private void ChangeCourse()
    {
        Leg++;
        mayWalk = false;
        walkThreshold = null;
    }

    /// <summary>A new course doesn't start the count over: whoever is pushed to and fro before the goal would never arrive.</summary>
    private void NoteProgress(Vector3 position)
    {
        stepsOnTheSpot++;
        if (KelvoUnits.Flat(position, spot) <= SpotRadius)
            return;

        spot = position;
        stepsOnTheSpot = 0;
    }

    private bool HasTurnedEnough(Vector3 direction, float turnRate)
    {
        float angle = AngleTo(direction);
        walkThreshold ??= KelvoTurn.MoveThreshold(angle, KelvoTurn.For(turnRate));
        return angle <= walkThreshold;
    }
}
