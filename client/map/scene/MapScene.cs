namespace Kelvo.Client;

/// <summary>The selected map as scene objects: ground, water, scenery, sun, and under "Entities" the buildings and map objects.</summary>
public sealed class MapScene
{
    /// <summary>The colour of the table, for cameras that look past its edge.</summary>
    public static readonly Color Backdrop = Color.Hex(0x4C4C62);

    private const string SceneryFile = "scenery";
    private const string LotusPoolGroup = "npc_kelvo_lotus_pool";
    private const string HutSuffix = "_hut";
    private const float LotusCircle = 1.7f;
    private const float LotusHeight = 0.6f;

    private static readonly Color[] HutTints = [Color.White, Color.Hex(0xFFE2C0), Color.Hex(0xD0DCFF)];

    private readonly MapLamps lamps;

    private MapScene(BakedScenery scenery, DirectionalLight? sun)
    {
        Root = new SceneObject("Map");
        Sun = sun ?? new SceneObject("Sun").Add<DirectionalLight>();
        LightingPreset.Day.Apply(Sun);
        Root.Add<MapGrading>();
        lamps = Root.Add(new MapLamps(scenery.Area));
        Root.Add<MapGround>().Show(scenery);
        MapPaving.Current = new MapPaving(scenery);

        Renderer = new SceneObject("Instances", Root).Add<KelvoInstancedRenderer>();
        Renderer.Batches.AddRange(SceneryBatches.From(scenery.Placed));
        foreach (var placed in scenery.Placed)
        {
            foreach (var placement in placed.Placements)
                lamps.Add(WorldProps.Models[placed.Model].Glows, placement.Matrix);
        }

        Entities = new SceneObject("Entities", Root);
        foreach (var (building, model) in MapData.Buildings.Zip(scenery.BuildingModels))
            AddEntity(building.Group!, building.Name!, model, building.Position, building.Yaw).Add(new BuildingRuin(model));
        foreach (var entry in MapData.Objects.Where(entry => WorldProps.Models.ContainsKey(entry.Group!)))
            AddEntity(entry.Group!, entry.Name!, entry.Group!, entry.Position, entry.Yaw);
        BaseLayers.Raise(Root);
        Wildlife.Release(scenery.Placed, Root);
        Resources.Unload(scenery);
    }

    public SceneObject Root { get; }

    /// <summary>One child for each group, and below it one for each building or map object.</summary>
    public SceneObject Entities { get; }

    public KelvoInstancedRenderer Renderer { get; }

    public DirectionalLight Sun { get; }

    /// <summary>Has the selected map's largest files read on other threads, ahead of <see cref="Build"/>.</summary>
    public static void Prefetch()
    {
        Resources.Prefetch<PropSet>(BakedProps.Path);
        Resources.Prefetch<BakedScenery>(MapData.Res(SceneryFile));
    }

    /// <summary>Builds the scene by daylight, with a sun of its own unless one is given.</summary>
    /// <exception cref="InvalidOperationException">The map's files are missing.</exception>
    public static MapScene Build(DirectionalLight? sun = null)
    {
        WorldProps.Publish();
        var scenery = MapData.Load() ? Resources.Load<BakedScenery>(MapData.Res(SceneryFile)) : null;
        return new MapScene(scenery ?? throw new InvalidOperationException($"The files of the map \"{MapData.Name}\" are missing."), sun);
    }

    /// <summary>Numbers the trees as the simulation does, and has the shadows baked before the first frame.</summary>
    public KelvoMapShadows SetUpShadows()
    {
        KelvoTrees.Init(Renderer);
        KelvoTrees.Align(MapData.Trees);
        return Renderer.Object.Add(new KelvoMapShadows
        {
            Sun = Sun,
            Instanced = Renderer,
            MapRoot = Root,
            BakedResolution = KelvoQuality.MapShadowResolution,
        });
    }

    private SceneObject AddEntity(string group, string name, string model, Vector3 position, float yaw)
    {
        var entity = new SceneObject(name, Entities.Find(group) ?? new SceneObject(group, Entities))
        {
            Position = position,
            Rotation = Maths.YawRotation(yaw),
        };
        WorldProps.Show(model, entity);
        lamps.Add(WorldProps.Models[model].Glows, entity.LocalToWorld, entity);

        // Towers and fountains shoot from their crystal or ember.
        if (WorldProps.Models[model].Glows is [var heart, ..])
            _ = new SceneObject(Attachments.Attack1, entity) { LocalPosition = heart.Position };
        if (group == LotusPoolGroup)
            AddLotuses(entity);
        if (model.EndsWith(HutSuffix))
            MakeHomely(entity, model);
        return entity;
    }

    /// <summary>Huts are all of one model, so each gets a tint, and on the highest quality some stores beside its door.</summary>
    private void MakeHomely(SceneObject hut, string model)
    {
        hut.Add(new KelvoEntityTint { Tint = HutTints[hut.Parent!.Children.Count % HutTints.Length] });
        var stores = new SceneObject("Stores", Root) { Position = hut.Position, Rotation = hut.Rotation };
        WorldProps.Show(model + "_stores", stores).CastShadows = false;
        stores.Add<KelvoDecor>();
    }

    private static void AddLotuses(SceneObject pool)
    {
        for (int number = 1; number <= KelvoMapObjectView.MaxLotuses; number++)
        {
            var lotus = WorldProps.Show("lotus", new SceneObject(KelvoMapObjectView.LotusPrefix + number, pool));
            lotus.Object.LocalPosition = new Vector3(0, LotusHeight, LotusCircle).RotatedY(360f * number / KelvoMapObjectView.MaxLotuses);
            lotus.CastShadows = false;
        }
    }
}
