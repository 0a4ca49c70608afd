namespace Kelvo.Ui;

/// <summary>
/// What the team last saw at each rune spot, or that a rune has been due there since. Both maps show the same sightings, so the large
/// one also knows what was seen while it was closed.
/// </summary>
internal sealed class RuneSightings
{
    /// <summary>In game units: a rune this near to a spot lies on it.</summary>
    private const float SpotRadius = 300;

    private float lastTime = float.MinValue;

    public Spot[] Spots { get; } =
    [
        .. from entry in Resources.Json(MapData.Res("map_runes"))?.Items ?? []
           where entry.Str("type") is "bounty" or "power"
           select new Spot(HudMinimap.InWorld(new Vector2(entry.Float("x"), entry.Float("y"))), entry.Str("type") == "bounty"),
    ];

    public void Update()
    {
        float now = GameClient.MatchTime;
        bool bountyDue = IsDue(now, Runes.BountyInterval);
        bool powerDue = IsDue(now, Runes.PowerInterval);
        lastTime = now;
        foreach (var spot in Spots)
        {
            if (ClientFog.Instance?.VisibleAt(spot.World) == true)
            {
                spot.Rune = RuneAt(spot.World);
                spot.MayHoldRune = false;
            }
            else if (spot.ForBounty && bountyDue)
            {
                spot.Rune = RuneType.Bounty;
            }
            else if (!spot.ForBounty && powerDue)
            {
                spot.Rune = null;
                spot.MayHoldRune = true;
            }
        }
    }

    private static RuneType? RuneAt(Vector3 spot)
    {
        for (int i = 0; i < ClientWorld.All.Count; i++)
        {
            if (ClientWorld.All[i] is { Kind: EntityKind.Rune, Dormant: false } rune
                && (rune.Position - spot).Flat().Length() < KelvoUnits.U(SpotRadius))
                return (RuneType)rune.Variant;
        }
        return null;
    }

    /// <summary>Whether the horn, or a multiple of the interval after it, has passed since the last update.</summary>
    private bool IsDue(float now, float interval)
    {
        // A duel begins without runes.
        float first = GameClient.Mode == MatchMode.Mid1v1 ? Runes.BountyInterval : 0;
        return now >= first && lastTime < MathF.Floor(now / interval) * interval;
    }

    /// <summary>A place where bounty runes, or else power runes, appear.</summary>
    public sealed record Spot(Vector3 World, bool ForBounty)
    {
        public RuneType? Rune { get; set; }

        /// <summary>A rune of unknown type was due here after the last sighting.</summary>
        public bool MayHoldRune { get; set; }
    }
}
