namespace Kelvo.Sim;

/// <summary>Carrying a ward to a spot nearby, and planting it.</summary>
internal sealed class WardMode(BotBrain brain) : ModeLogic(brain, BotMode.Ward)
{
    /// <summary>How far from its spot a ward may stand.</summary>
    public const float Scatter = 100;

    private const float Reach = 1500;
    private const float QuietRadius = 500;
    private const float WardSpacing = 1000;
    private const float PlantRadius = 400;

    /// <summary>The match time from which the bot looks for its next spot.</summary>
    private float readyAt = KelvoVision.MatchTime + SimRandom.Range(90f, 120f);

    private Vector3? spot;

    /// <summary>Observers first.</summary>
    private Item? Ward => InBag(ItemNames.ObserverWard) ?? InBag(ItemNames.WardDispenser) ?? InBag(ItemNames.SentryWard);

    public override void Think()
    {
        if (spot is { } place)
            Brain.MoveTo(place, 100);
    }

    /// <summary>Plants the ward once the bot is at its spot, in whatever mode. True when it did.</summary>
    public bool UseWards()
    {
        if (spot is not { } place || Me.DistanceFrom(place) > PlantRadius || Ward is not { } ward || !Me.Items.CanUse(ward))
            return false;

        (ward.Logic as WardDispenserLogic)?.ObserverMode = true;
        var aside = Kit.Bearing(SimRandom.Range(0f, 360f)) * KelvoUnits.U(Scatter);
        if (!Me.Items.Use(ward, point: KelvoNav.NearestWalkable(place + aside)))
            return false;

        spot = null;
        readyAt = KelvoVision.MatchTime + SimRandom.Range(90f, 150f);
        return true;
    }

    protected override float Desire()
    {
        // The way to a spot may lead away from it at first, out of reach of it or nearer to another.
        var goal = Brain.Mode == BotMode.Ward ? spot : null;
        spot = null;
        if (KelvoVision.MatchTime < MathF.Max(0, readyAt) || Ward is null || IsDisturbed(QuietRadius))
            return 0;

        spot = goal is { } kept && IsFree(kept) ? kept : NearestFreeSpot();
        return spot is { } chosen ? Brain.DesireLevel(5, chosen) : 0;
    }

    private Vector3? NearestFreeSpot()
    {
        Vector3? nearest = null;
        float best = Reach;
        foreach (var place in Team.WardSpots)
        {
            float distance = Me.DistanceFrom(place);
            if (distance < best && IsFree(place))
            {
                nearest = place;
                best = distance;
            }
        }

        return nearest;
    }

    private bool IsFree(Vector3 place) => Team.CountRecentEnemies(place, QuietRadius) == 0 && !AlliedWardNear(place);

    private Item? InBag(string name) => Me.Items.Has(name) ? Me.Items.Get(name) : null;

    private bool AlliedWardNear(Vector3 point)
    {
        foreach (var ward in UnitCensus.Wards)
        {
            if (ward.Team == Me.Team && ward.DistanceFrom(point) < WardSpacing)
                return true;
        }

        return false;
    }
}
