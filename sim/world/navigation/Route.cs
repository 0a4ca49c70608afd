using System.Runtime.CompilerServices;

namespace Kelvo.Sim;

/// <summary>The next few waypoints of a path, held by value. A path is searched anew long before more of them are needed.</summary>
internal struct Route
{
    private const int Capacity = 4;
    private const float WaypointRadius = 40;
    private const float RepathInterval = 0.5f;
    private const float RepathGoalShiftSquared = 4;

    private Waypoints points;
    private int count;
    private int index;
    private Vector3 goal;
    private float repathAt;

    /// <summary>Null when the last search found no way.</summary>
    public readonly Vector3? Next => index < count ? points[index] : null;

    public void Expire() => repathAt = 0;

    /// <summary>Searches when it is time and passes the waypoints that are reached. True when the way has changed.</summary>
    public bool Follow(Vector3 position, Vector3 towards, in Pace pace)
    {
        bool usedUp = index == Capacity - 1;
        bool searches = usedUp || pace.Now >= repathAt || Vector3.DistanceSquared(towards, goal) > RepathGoalShiftSquared;
        if (searches)
            Search(position, towards, pace);

        int before = index;
        while (index < count - 1 && MayPass(position, pace))
            index++;
        return searches || index != before;
    }

    private void Search(Vector3 position, Vector3 towards, in Pace pace)
    {
        using var path = RentedList<Vector3>.Rent();
        KelvoNav.Path(position, towards, pace.Team, path, Capacity);
        path.CopyTo(points);
        count = path.Count;
        index = 0;
        goal = towards;
        repathAt = pace.Now + RepathInterval;
    }

    /// <summary>A corner is cut only where the ground allows it; otherwise the walker would slide along the wall behind it.</summary>
    private readonly bool MayPass(Vector3 position, in Pace pace)
    {
        float distance = KelvoUnits.Flat(position, points[index]);
        return distance <= Walker.ArriveDistance(pace.Speed)
            || (distance < WaypointRadius && KelvoNav.LineClear(position, points[index + 1], pace.Team));
    }

    [InlineArray(Capacity)]
    private struct Waypoints
    {
        private Vector3 first;
    }
}
