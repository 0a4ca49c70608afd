namespace Kelvo.Ui;

// Rune spots show what the team last saw there, or that a rune has been due since.
public sealed partial class HudMapIcons
{
    private const int None = -1;
    private const int Unknown = -2;
    private const float RuneSeeRadius = 300;
    private const float BountyEvery = 240;
    private const float PowerEvery = 120;

    private readonly List<Spot> spots = [];
    private float lastTime = float.MinValue;

    /// <summary>Whether one of the times first, first + every, … lies after a and no later than b.</summary>
    public static bool Crossed(float a, float b, float first, float every) =>
        b >= first && a < MathF.Floor((b - first) / every) * every + first;

    /// <summary>The type of the rune that is seen at a spot, or -1.</summary>
    public static int RuneAt(Vector3 spot)
    {
        for (var i = 0; i < ClientWorld.All.Count; i++)
        {
            if (ClientWorld.All[i] is { Kind: EntityKind.Rune, Dormant: false } rune
                && (rune.Position - spot).Flat().Length() < KelvoUnits.U(RuneSeeRadius))
                return rune.Variant;
        }
        return None;
    }

    private void BuildRuneSpots()
    {
        foreach (var entry in Resources.Json(MapData.Res("map_runes"))?.Items ?? [])
        {
            if (entry.Str("type") is not ("bounty" or "power"))
                continue;
            var world = HudMinimap.InWorld(new Vector2(entry.Float("x"), entry.Float("y")));
            spots.Add(new Spot(world, entry.Str("type") == "bounty", Icon(low, "rune_spot", 0)));
            Place(spots[^1].Icon, world);
        }
    }

    private void ShowRunes()
    {
        var now = GameClient.MatchTime;
        var bountyDue = Crossed(lastTime, now, 0, BountyEvery);
        var powerDue = Crossed(lastTime, now, 0, PowerEvery);
        lastTime = now;
        foreach (var spot in spots)
        {
            if (ClientFog.Instance?.VisibleAt(spot.World) == true)
                ShowRune(spot, RuneAt(spot.World));
            else if (spot.Bounty ? bountyDue : powerDue)
                ShowRune(spot, spot.Bounty ? (int)RuneType.Bounty : Unknown);
        }
    }

    private void ShowRune(Spot spot, int rune)
    {
        if (!Change(ref spot.Shown, rune))
            return;
        spot.Icon.Enabled = rune != None;
        if (rune == None)
            return;
        spot.Icon.Sprite = MinimapIcons.Get(rune == Unknown ? "minimap_rune_unknown" : Runes.MinimapIcon((RuneType)rune));
        Resize(spot.Icon, rune == (int)RuneType.Bounty ? 325 : 487);
    }

    private sealed record Spot(Vector3 World, bool Bounty, Image Icon)
    {
        /// <summary>A rune type, <see cref="None"/> or <see cref="Unknown"/>.</summary>
        public int Shown = None;
    }
}
