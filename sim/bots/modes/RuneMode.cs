namespace Kelvo.Sim;

/// <summary>Gathering before the horn, and fetching runes.</summary>
internal sealed class RuneMode(BotBrain brain) : ModeLogic(brain, BotMode.Rune)
{
    private const float GatherUntil = -10;

    /// <summary>When the first waves meet. Until then bots take only runes on their way; the late ones leave before the horn.</summary>
    private const float FirstClash = 25;

    private const float RuneLead = 7;
    private const float RuneReach = 3000;
    private const float RuneAtHand = 500;
    private const float GatherRadius = 600;

    /// <summary>Near enough to take the rune at once, and far enough for two who wait for it not to jostle.</summary>
    private const float WaitingRadius = 130;

    // A spot this far from home is worth a longer walk.
    private const float RemoteFrom = 11000;
    private const float RemoteRuneReach = 5000;

    private int runeSpot = -1;

    public override object? Target => runeSpot < 0 ? null : RuneSpawner.Instance?.spots[runeSpot];

    public override void Think()
    {
        if (runeSpot < 0 || RuneSpawner.Instance is not { } spawner)
            return;

        if (KelvoVision.MatchTime < GatherUntil)
        {
            Brain.MoveTo(Team.GatheringSpot, GatherRadius);
        }
        else if (RuneAt(runeSpot) is not { } rune)
        {
            Brain.MoveTo(spawner.spots[runeSpot].world, WaitingRadius);
        }
        else if (!Pickups.HasOrder(Me))
        {
            Runes.Order(Me, rune);
        }
    }

    private static RuneObject? RuneAt(int spot)
    {
        foreach (var rune in RuneObject.All)
        {
            if (rune.Spot == spot && rune.Available)
                return rune;
        }

        return null;
    }

    protected override float Desire()
    {
        runeSpot = RuneSpawner.Instance is { } spawner && !IsLateForLane() ? NearestSpot(spawner) : -1;
        if (runeSpot < 0)
            return 0;

        var place = RuneSpawner.Instance!.spots[runeSpot].world;
        return Brain.DesireLevel(KelvoVision.MatchTime < 0 || Me.DistanceFrom(place) < RuneAtHand ? 5 : 3, place);
    }

    private int NearestSpot(RuneSpawner spawner)
    {
        int nearest = -1;
        float best = float.MaxValue;
        for (int spot = 0; spot < spawner.spots.Count; spot++)
        {
            float distance = WayTo(spawner.spots[spot], spawner.spots[spot].world);
            if (distance < best && WorthVisiting(spawner, spot, distance) && Brain.SafeAt(spawner.spots[spot].world))
            {
                nearest = spot;
                best = distance;
            }
        }

        return nearest;
    }

    private bool IsLateForLane() => KelvoVision.MatchTime < 0 && Brain.Lane?.Outermost is { } tower
        && KelvoVision.MatchTime + (Me.DistanceTo(tower) / Me.MoveSpeed) > FirstClash;

    private bool WorthVisiting(RuneSpawner spawner, int spot, float distance)
    {
        float now = KelvoVision.MatchTime;
        bool power = spawner.spots[spot].type == RuneSpawner.PowerSpot;
        if (now < 0)
            return power;

        bool due = RuneAt(spot) is not null || (power ? spawner.NextPowerTime : spawner.NextBountyTime) - now <= RuneLead;
        var place = spawner.spots[spot].world;
        float reach = KelvoUnits.Flat(place, Team.HomePoint) > RemoteFrom ? RemoteRuneReach : RuneReach;
        return due && distance <= (now < FirstClash ? Detour : reach) && CloserAlliesOn(spawner.spots[spot], place) == 0;
    }
}
