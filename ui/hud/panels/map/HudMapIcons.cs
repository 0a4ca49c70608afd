using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The icons of a map: boss pits, rune spots and map objects. Their sizes are given in game units.</summary>
public sealed partial class HudMapIcons : UiComponent
{
    private const float Period = 0.25f;

    private static readonly Color TormentorWaiting = new Color32(100, 100, 100);
    private static readonly Color NeutralGrey = new(0.78f, 0.78f, 0.78f);
    private static readonly Color DimGrey = new(0.4f, 0.4f, 0.4f, 0.75f);

    private readonly Dictionary<int, Image> objects = [];
    private float perUnit;
    private float minSize;
    private float next;
    private UiRect low = null!;
    private UiRect? high;
    private Image roshan = null!;
    private Image tormentor = null!;

    internal static HudMapIcons Create(UiRect map, float perUnit, float minSize, RuneSightings runes)
    {
        var icons = map.Object.Add(new HudMapIcons { perUnit = perUnit, minSize = minSize, runes = runes });
        icons.low = HudMinimap.Layer(map, "MapIconsLow");
        icons.roshan = icons.Icon(icons.low, "minimap_roshancamp", 550);
        icons.tormentor = icons.Icon(icons.low, "minimap_tormentor", 450);
        icons.BuildRuneSpots();
        return icons;
    }

    /// <summary>Adds the layer of the map objects, above whatever lies on the map by now.</summary>
    public void Objects() => high = HudMinimap.Layer(Rect, "MapIconsHigh");

    protected override void OnEnable() => next = 0;

    protected override void OnFrame()
    {
        if (Time.Unscaled < next || ClientWorld.LocalTeam == Team.None)
            return;
        next = Time.Unscaled + Period;
        ShowBoss(roshan, GameClient.Roshan, GameClient.Roshan.Status == BossStatus.MaybeAlive ? BossMaybe : BossDead);
        ShowBoss(tormentor, GameClient.Tormentor, TormentorWaiting);
        if (high is not null)
            ShowObjects(high);
        ShowRunes();
    }

    private static void Place(Image icon, Vector3 world) => icon.Rect.SetAnchor(HudMinimap.Fraction(world));

    private static void ShowBoss(Image icon, BossState boss, Color whileAway)
    {
        icon.Enabled = boss.Status != BossStatus.None;
        icon.Color = boss.Status == BossStatus.Alive ? BossAlive : whileAway;
        Place(icon, boss.Pos);
    }

    private static Color ColorOf(ClientEntity thing) => ((MapObjectKind)thing.Variant, thing.State) switch
    {
        (MapObjectKind.Outpost, _) or (MapObjectKind.Watcher, Watcher.Active) =>
            thing.Team == Team.None ? NeutralGrey : HudMinimap.TeamColor(thing.Team),
        (MapObjectKind.Watcher, Watcher.Destroyed) => DimGrey,
        (MapObjectKind.Watcher, _) => NeutralGrey,
        _ => Color.White,
    };

    private Image Icon(UiRect layer, string sprite, float size)
    {
        var icon = Img(layer, sprite, MinimapIcons.Get(sprite));
        icon.Enabled = false;
        Resize(icon, size);
        return icon;
    }

    private void Resize(Image icon, float size) => icon.Rect.SizeDelta = new Vector2(Math.Max(minSize, perUnit * size));

    private void ShowObjects(UiRect layer)
    {
        for (int i = 0; i < ClientWorld.All.Count; i++)
        {
            if (ClientWorld.All[i] is not { Kind: EntityKind.MapObject } thing)
                continue;
            var kind = (MapObjectKind)thing.Variant;
            if (!objects.TryGetValue(thing.Id, out var icon))
                Place(icon = objects[thing.Id] = ObjectIcon(kind, layer), thing.Position);
            icon.Enabled = kind != MapObjectKind.WisdomShrine || thing.State > 0;
            icon.Color = ColorOf(thing);
        }
        foreach (var (id, icon) in objects)
        {
            if (ClientWorld.Get(id) is null && objects.Remove(id))
                icon.Object.Destroy();
        }
    }

    private Image ObjectIcon(MapObjectKind kind, UiRect layer) => kind switch
    {
        MapObjectKind.WisdomShrine => Icon(low, "minimap_rune_xp", 487),
        MapObjectKind.LotusPool => Icon(layer, "minimap_lotuspool", 500),
        MapObjectKind.Watcher => Icon(layer, "minimap_watcher", 200),
        MapObjectKind.Outpost => Icon(layer, "minimap_miscbuilding", 500),
        _ => Icon(layer, "minimap_underlord_portal", 500),
    };
}
