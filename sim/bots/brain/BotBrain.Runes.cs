namespace Kelvo.Sim;

// Gathering before the horn, and fetching runes.
public sealed partial class BotBrain
{
    private const float GatherUntil = -10;
    private const float PowerSpotsOnlyUntil = 20;
    private const float RuneLead = 7;
    private const float RuneReach = 3000;
    private const float RuneAtHand = 500;
    private const float GatherRadius = 600;

    private int runeSpot = -1;
    private Cadence strolling;

    private static RuneObject? RuneAt(int spot)
    {
        foreach (var rune in RuneObject.All)
        {
            if (rune.Spot == spot && rune.Available)
                return rune;
        }

        return null;
    }

    private float RuneDesire()
    {
        runeSpot = -1;
        if (RuneSpawner.Instance is not { } spawner)
            return 0;

        float best = float.MaxValue;
        for (int spot = 0; spot < spawner.spots.Count; spot++)
        {
            float distance = me.DistanceFrom(spawner.spots[spot].world);
            if (distance < best && WorthVisiting(spawner, spot, distance) && SafeAt(spawner.spots[spot].world))
            {
                runeSpot = spot;
                best = distance;
            }
        }

        return runeSpot < 0 ? 0 : DesireLevel(KelvoVision.MatchTime < 0 || best < RuneAtHand ? 5 : 3, spawner.spots[runeSpot].world);
    }

    private bool WorthVisiting(RuneSpawner spawner, int spot, float distance)
    {
        float now = KelvoVision.MatchTime;
        bool power = spawner.spots[spot].type == RuneSpawner.PowerSpot;
        if (now < PowerSpotsOnlyUntil && (!power || now < 0))
            return power;

        bool due = RuneAt(spot) is not null || (power ? spawner.NextPowerTime : spawner.NextBountyTime) - now <= RuneLead;
        return due && distance <= RuneReach && !RuneClaimed(spot, spawner.spots[spot].world);
    }

    private bool RuneClaimed(int spot, Vector3 place)
    {
        foreach (var other in team.Bots)
        {
            if (other.Mode == BotMode.Rune && other.runeSpot == spot && IsCloserAlly(other, place))
                return true;
        }

        return false;
    }

    private void RuneThink()
    {
        if (runeSpot < 0 || RuneSpawner.Instance is not { } spawner)
            return;

        if (KelvoVision.MatchTime < GatherUntil)
        {
            StrollAround(team.GatheringSpot);
        }
        else if (RuneAt(runeSpot) is not { } rune)
        {
            MoveTo(spawner.spots[runeSpot].world, 80);
        }
        else if (!Pickups.HasOrder(me))
        {
            Runes.Order(me, rune);
        }
    }

    private void StrollAround(Vector3 spot)
    {
        if (!strolling.Due(1.5f, 2.5f))
            return;

        var offset = Vector3.UnitX.RotatedY(SimRandom.Range(0f, 360f)) * KelvoUnits.U(SimRandom.Range(GatherRadius / 2, GatherRadius));
        var nearby = KelvoHeight.Snap(spot + offset);
        bool pleasant = KelvoNav.Walkable(nearby) && nearby.Y >= spot.Y - 0.01f;
        MoveTo(pleasant && me.DistanceFrom(spot) <= GatherRadius ? nearby : spot, 100);
    }
}
