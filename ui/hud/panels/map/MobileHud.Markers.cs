namespace Kelvo.Ui;

// What both maps share: the markers of buildings, and what is known of the runes.
public sealed partial class MobileHud
{
    /// <summary>A marker stands for the building within this many game units of it.</summary>
    private const float MarkerReach = 250;
    private const float MarkerCheckPeriod = 0.5f;

    private readonly List<(Image Image, Vector2 Point)> markers = [];
    private float nextMarkerCheck;

    internal RuneSightings RuneSightings { get; } = new();

    public void AddBuildingMarkers(UiRect map, float towerSize)
    {
        foreach (var building in Resources.Json(MapData.Res("map_buildings"))?.Items ?? [])
        {
            string type = building.Str("type") ?? "";
            var point = new Vector2(building.Float("x"), building.Float("y"));
            bool own = building.Str("team") == "r" == (Hero.Team == Team.Radiant);
            var marker = MobileUi.Img(map, type, type == "fountain" ? "ring" : "map_marker", own ? MobileUi.Radiant : MobileUi.Dire);
            marker.Rect.SetAnchor(HudMinimap.Fraction(point));
            marker.Rect.SizeDelta = new Vector2(towerSize * type switch { "tower" => 1, "rax" => 0.75f, "ancient" => 1.7f, _ => 1.3f });
            marker.Rect.Angle = type == "ancient" ? 45 : 0;
            markers.Add((marker, point));
        }
    }

    /// <summary>Takes a fallen building off the maps.</summary>
    private void HideMarkersNear(Vector3 world) => ShowMarkersNear(HudMinimap.InGameUnits(world), shown: false);

    /// <summary>In the sandbox buildings come and go without events, so the markers follow the entities.</summary>
    private void RefreshBuildingMarkers()
    {
        if (GameClient.Mode != MatchMode.Demo || Time.Unscaled < nextMarkerCheck)
            return;
        nextMarkerCheck = Time.Unscaled + MarkerCheckPeriod;
        for (int i = 0; i < ClientWorld.All.Count; i++)
        {
            if (ClientWorld.All[i] is { Kind: EntityKind.Building } building)
                ShowMarkersNear(HudMinimap.InGameUnits(building.Position), building.Alive && (building.Flags & EntityFlags.NoDraw) == 0);
        }
    }

    private void ShowMarkersNear(Vector2 point, bool shown)
    {
        foreach (var marker in markers)
        {
            if (Exists(marker.Image) && Vector2.Distance(marker.Point, point) < MarkerReach)
                marker.Image.SetActive(shown);
        }
    }
}
