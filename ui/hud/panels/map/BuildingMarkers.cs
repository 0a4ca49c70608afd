namespace Kelvo.Ui;

/// <summary>The markers of buildings on both maps.</summary>
internal sealed class BuildingMarkers(HeroMirror hero)
{
    /// <summary>A marker stands for the building within this many game units of it.</summary>
    private const float MarkerReach = 250;
    private const float CheckPeriod = 0.5f;

    private readonly List<(Image Image, Vector2 Point, Team Side)> markers = [];
    private float nextCheck;

    public void AddTo(UiRect map, float towerSize)
    {
        foreach (var building in Resources.Json(MapData.Res("map_buildings"))?.Items ?? [])
        {
            string type = building.Str("type") ?? "";
            var point = new Vector2(building.Float("x"), building.Float("y"));
            var side = building.Str("team") == "r" ? Team.Radiant : Team.Dire;
            var marker = MobileUi.Img(map, type, type == "fountain" ? "ring" : "map_marker", ColorOf(side));
            marker.Rect.SetAnchor(HudMinimap.Fraction(point));
            marker.Rect.SizeDelta = new Vector2(towerSize * type switch { "tower" => 1, "rax" => 0.75f, "ancient" => 1.7f, _ => 1.3f });
            marker.Rect.Angle = type == "ancient" ? 45 : 0;
            markers.Add((marker, point, side));
        }
    }

    /// <summary>Takes a fallen building off the maps.</summary>
    public void HideNear(Vector3 world) => ShowNear(world, shown: false);

    /// <summary>
    /// Events don't tell everything: a player who returns to a match has missed some, and in the sandbox buildings also come back and
    /// the hero changes sides.
    /// </summary>
    public void Refresh()
    {
        if (Time.Unscaled < nextCheck)
            return;

        nextCheck = Time.Unscaled + CheckPeriod;
        foreach (var (marker, _, side) in markers)
            marker.Color = ColorOf(side);
        for (int i = 0; i < ClientWorld.All.Count; i++)
        {
            if (ClientWorld.All[i] is { Kind: EntityKind.Building } building && (!building.Alive || GameClient.Mode == MatchMode.Demo))
                ShowNear(building.Position, building.Alive && !building.Has(EntityFlags.NoDraw));
        }
    }

    private Color ColorOf(Team side) => side == hero.Team ? MobileUi.Radiant : MobileUi.Dire;

    private void ShowNear(Vector3 world, bool shown)
    {
        var point = HudMinimap.InGameUnits(world);
        foreach (var marker in markers)
        {
            if (Exists(marker.Image) && Vector2.Distance(marker.Point, point) < MarkerReach)
                marker.Image.SetActive(shown);
        }
    }
}
