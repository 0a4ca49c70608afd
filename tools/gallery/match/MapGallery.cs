/*
 * Builds the game's map and looks at it from chosen places. Show does the shared work: it builds
 * the scene, sets up shadows, applies the quality, aims the camera and sets the light, with fog if
 * asked. The entries for places, bases, the whole board and the ruin call it and then adjust the
 * result, as the galleries of effects and heroes do. Only Props goes without the map and sets
 * models out on a plain floor.
 */
namespace Kelvo.Tools;

/// <summary>Places on the map. Every entry takes "--quality low|medium|high", "--night" and "--fog".</summary>
public static class MapGallery
{
    private const float BaseDistance = 62;
    private const float BasePitch = 54;
    private const int FogTexels = 256;
    private const string RuinedTower = "kelvo_goodguys_tower2_mid";

    /// <summary>
    /// Game units, with the height as y; Show converts them to the scene's scale.
    /// </summary>
    private static readonly Dictionary<string, Vector3> Places = new()
    {
        ["lane"] = new(-2900, 128, -2400),
        ["burnt-lane"] = new(2750, 128, 2500),
        ["river"] = new(0, 0, 0),
        ["cliff"] = new(-650, 128, -4700),
        ["burnt-cliff"] = new(650, 128, 3000),
        ["camp"] = new(-3400, 128, -1880),
        ["lair"] = new(-3300, 0, 3200),
        ["shop"] = new(150, 128, -2450),
        ["fountain"] = new(-7400, 384, -7250),
        ["pond"] = new(1900, 0, -7400),
    };

    [GalleryEntry("map", "the game's view of :lane, burnt-lane, river, cliff, burnt-cliff, camp, lair, shop, fountain, pond or :x,y")]
    private static void Place(GalleryStage stage)
    {
        Show(stage, PlaceNamed(stage.Argument), KelvoUnits.U(KelvoCameraRig.DistanceNormal), KelvoCameraRig.PitchNormal);
        stage.Camera.FieldOfView = KelvoCameraRig.VFovNormal(Screen.Height);
    }

    [GalleryEntry("map-base", "the south-western base, or with :burnt the north-eastern one")]
    private static void Base(GalleryStage stage) =>
        Show(stage, stage.Argument == "burnt" ? new Vector3(5500, 256, 5200) : new Vector3(-5500, 256, -5500), BaseDistance, BasePitch);

    [GalleryEntry("map-above", "the whole board", Width = 1400, Height = 1400)]
    private static void Above(GalleryStage stage)
    {
        // The pitch stays just short of straight down. With the camera 620 away, the near plane of
        // 300 set below still lies well in front of the board.
        Show(stage, Vector3.Zero, 620, 89.9f);
        stage.Camera.NearClip = 300;
        KelvoInstancedRenderer.RealtimeTreeShadows = false;
    }

    [GalleryEntry("map-props", "the models of the world whose names contain :text; by default the intact buildings")]
    private static void Props(GalleryStage stage)
    {
        // With an argument, a name needs to contain just one of the comma-separated texts. Without
        // one, a model is kept if another's name contains it after a slash and followed by
        // "_damaged", which marks it as the intact half of a pair.
        var models = stage.Argument.Length > 0
            ? WorldProps.Models.Keys.Where(name => stage.Argument.Split(',').Any(name.Contains)).ToList()
            : WorldProps.Models.Keys.Where(name => WorldProps.Models.Keys.Any(other => other.Contains($"/{name}_damaged"))).ToList();
        if (models.Count == 0)
            throw new GalleryException($"No model's name contains \"{stage.Argument}\".");

        // One spacing for all, from the average of the larger side of each model, so an unusually
        // large one may reach into its neighbour's cell.
        float spacing = models.Select(name => WorldProps.MeshOf(name).Bounds.Size).Average(size => Math.Max(size.X, size.Y)) * 1.45f;
        int columns = Maths.Ceil(MathF.Sqrt(models.Count * 1.4f));
        int rows = (models.Count + columns - 1) / columns;
        foreach (var (index, name) in models.Index())
        {
            // Centres the grid on the origin: 7 models give 4 columns and 2 rows, with x from -1.5
            // to 1.5 and z from -0.5 to 0.5 spacings.
            var place = new Vector3(index % columns - (columns - 1) / 2f, 0, index / columns - (rows - 1) / 2f) * spacing;
            WorldProps.Show(name, new SceneObject(name, place, Maths.YawRotation(170)));
        }

        stage.AddGround(Color.Hex(0x5A5E68));
        stage.Camera.FieldOfView = 30;
        stage.Camera.Orbit(Vector3.UnitY * spacing * 0.1f, spacing * (columns + 0.4f) * 1.1f, 48);
    }

    [GalleryEntry("map-ruin", "a fallen tower, and trees as they fall, lie and are gone")]
    private static void Ruin(GalleryStage stage)
    {
        const float Reach = 15;
        const float SecondsBetweenCuts = 0.36f;
        var tower = Show(stage, Places["lane"], GalleryStage.GameDistance, GalleryStage.GamePitch).Entities.FindDeep(RuinedTower)!;
        // The ruin falls without animation, so it lies there from the start, and the standing
        // tower is then switched off.
        tower.Get<BuildingRuin>()!.Fall(animate: false, shownModel: null);
        tower.SetActive(false);
        // Each cut is followed by a pause, so the trees end up at different stages: the last has
        // been falling for 0.36 seconds, the one before for 0.72, and so on. The index is the
        // tree's place in the full list, which Cut expects, not its rank among those nearby.
        foreach (var (index, _) in KelvoTrees.All.Index().Where(entry => Vector3.Distance(entry.Item.Position, tower.Position) < Reach))
        {
            KelvoTreeFx.Cut(index);
            KelvoTreeFx.Tick(SecondsBetweenCuts);
            stage.Host.Advance(SecondsBetweenCuts);
        }
    }

    /// <summary>Builds the map and looks at a place in game units, with its height as y.</summary>
    public static MapScene Show(GalleryStage stage, Vector3 place, float distance, float pitch)
    {
        var scene = MapScene.Build(stage.Sun);
        scene.SetUpShadows();
        KelvoQuality.Apply(stage.Options.Choice("quality", KelvoQualityLevel.High));
        stage.Camera.Orbit(place * KelvoUnits.ToOstra, distance, pitch);
        // Follows the same "night" option as the stage's own sun, so the two agree.
        new DayNightLight().Update(day: !stage.Options.Has("night"));
        if (stage.Options.Has("fog"))
            HideEastOf(place * KelvoUnits.ToOstra);
        return scene;
    }

    private static Vector3 PlaceNamed(string name)
    {
        // Exactly two parts are read as coordinates: "100,-200" becomes (100, 128, -200). Text
        // that is no number raises a FormatException, which the gallery command reports as a usage
        // error.
        if (name.Split(',') is [var x, var y])
            return new Vector3(float.Parse(x), 128, float.Parse(y));
        // An empty argument means the lane.
        return Places.TryGetValue(name.Length > 0 ? name : "lane", out var place)
            ? place
            : throw new GalleryException($"The map has no \"{name}\".");
    }

    private static void HideEastOf(Vector3 point)
    {
        const float Span = 200;
        var fog = new Texture(FogTexels, 1, TextureFormat.R8);
        // A steep ramp around the middle texel: 126 holds 248, 128 holds 128 and 130 holds 8, and
        // beyond these the values are clamped to 255 on the west and 0 on the east.
        fog.SetPixels<byte>([.. Enumerable.Range(0, FogTexels).Select(x => (byte)Math.Clamp(128 + (FogTexels / 2 - x) * 60, 0, 255))]);
        Shader.Globals.SetTexture("_KelvoFogMap", fog);
        // The texture spans 200 units with the point at its middle. The zeros for the other axis
        // keep the fog the same from north to south.
        Shader.Globals.SetVector("_KelvoFogRect", new Vector4(point.X - Span / 2, 0, 1 / Span, 0));
        Shader.Globals.SetVector("_KelvoFogParams", new Vector4(1, 0.42f, 0, 0));
    }
}
