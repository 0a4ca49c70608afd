namespace Kelvo.Sim;

/// <summary>Turns the map's data into the living world, and places heroes in it.</summary>
public static class ServerMap
{
    private const float HeroSpawnYaw = 45;

    [SurvivesWorld]
    private static readonly List<SceneObject> built = [];

    /// <summary>The world of the last build that ran to its end.</summary>
    [SurvivesWorld]
    public static GameWorld? BuiltFor { get; private set; }

    /// <summary>Builds the selected map. False, with the reason in the log, when one of its files is missing or damaged.</summary>
    public static bool Build()
    {
        if (!LoadFiles())
            return false;

        RemoveEarlierBuild();
        Trees.Init(MapData.Trees);
        if (KelvoBuildings.Setup() == 0 && MapData.Buildings.Count > 0)
            return Fail("[Kelvo] в units.json нет зданий карты");

        AddLanes(Create("Lanes").Add<LaneSpawner>());
        AddCamps(Create("NeutralCamps").Add<NeutralCamps>());
        Create("Runes").Add<RuneSpawner>();
        Create("Roshan").Add<RoshanSpawner>();
        RiverCurrents.Create();
        AddMapObjects(Create("MapObjects"));
        AddTormentor();
        BuiltFor = GameWorld.Instance;
        return true;
    }

    public static Vector3 Spawn(Team side) => MapData.Spawns.GetValueOrDefault(side);

    public static Vector3 Spawn(Team side, int slot) =>
        MapData.SpawnPoints.TryGetValue(side, out var points) && points.Count > 0 ? points[slot % points.Count] : Spawn(side);

    public static HeroUnit SpawnHero(string name, Team side, Vector3 position)
    {
        var body = new SceneObject(name, position, Maths.YawRotation(HeroSpawnYaw));
        var hero = body.Add<HeroUnit>();
        var controller = body.Add<HeroController>();
        hero.Init(name, side);
        hero.SpawnPoint = controller.SnapToGround(position);
        body.Position = hero.SpawnPoint;
        return hero;
    }

    private static bool LoadFiles()
    {
        try
        {
            if (!MapData.Load())
                return Fail("[Kelvo] нет Resources/GameData/map_server.json");
            _ = MapData.Misc;
        }
        catch (GameDataException damaged)
        {
            return Fail("[Kelvo] " + damaged.Message);
        }

        byte[]? grid = Resources.Bytes(MapData.Res(KelvoNav.FileName));
        if (!MapSeal.FitsGrid(grid) || !KelvoNav.Intact)
            return Fail($"[Kelvo] сетка проходимости {MapData.Res(KelvoNav.FileName)} отсутствует или повреждена");
        if (!MapSeal.FitsHeights(grid, Resources.Bytes(MapData.Res(KelvoHeight.FileName))) || !KelvoHeight.Ready)
            return Fail($"[Kelvo] карта высот {MapData.Res(KelvoHeight.FileName)} отсутствует или повреждена");
        return true;
    }

    private static bool Fail(string reason)
    {
        Log.Error(reason);
        return false;
    }

    private static SceneObject Create(string name)
    {
        built.Add(new SceneObject(name));
        return built[^1];
    }

    [ClearAtWorldStart]
    private static void ForgetDestroyed() => built.RemoveAll(static leftover => !Exists(leftover));

    private static void RemoveEarlierBuild()
    {
        built.AddRange(Scenes.FindAll<BuildingUnit>().Select(building => building.Object));
        built.AddRange(Scenes.FindAll<RiverCurrents>().Select(currents => currents.Object));
        foreach (var leftover in built)
        {
            if (Exists(leftover))
                leftover.DestroyNow();
        }

        built.Clear();
    }

    private static void AddLanes(LaneSpawner spawner)
    {
        foreach (var lane in MapData.Lanes)
            spawner.lanes.Add(new LaneSpawner.Lane { Name = lane.Name, Team = lane.Team, Spawn = lane.Spawn, Path = lane.Path });
    }

    private static void AddCamps(NeutralCamps spawner)
    {
        foreach (var camp in MapData.Camps)
        {
            spawner.camps.Add(new NeutralCamps.Camp
            {
                Tier = camp.Type,
                Position = camp.Position,
                Yaw = camp.Yaw,
                MinVariant = camp.MinType,
                MaxVariant = camp.MaxType,
                Forced = camp.Forced,
                MaxUpgrades = camp.MaxUpgrades,
                PullType = camp.PullType,
                BatchLimit = camp.BatchLimit,
                Box = camp.Box,
            });
        }
    }

    private static void AddMapObjects(SceneObject parent)
    {
        if (MapData.Objects.Count == 0)
            Log.Warning("[Kelvo] в map_server.json нет объектов карты");

        KelvoNav.AddBaseBlockers();
        foreach (var entry in MapData.Objects)
        {
            if (MapObjectOf(entry.Group) is not { } mapObject)
                continue;

            mapObject.Npc = entry.Group;
            mapObject.Name = entry.Name;
            mapObject.ViewKey = entry.Group;
            var body = new SceneObject($"{entry.Group}/{entry.Name}", entry.Position, Maths.YawRotation(entry.Yaw));
            body.SetParent(parent);
            body.Add(mapObject);
        }
    }

    private static MapObject? MapObjectOf(string? group) => group switch
    {
        "npc_kelvo_xp_fountain" => new WisdomShrine(),
        "npc_kelvo_lotus_pool" => new LotusPool(),
        "npc_kelvo_lantern" => new Watcher(),
        "npc_kelvo_watch_tower" => new Outpost(),
        "npc_kelvo_unit_twin_gate" => new TwinGate(),
        _ => null,
    };

    private static void AddTormentor()
    {
        if (MapData.TormentorSpots is not [var radiantSpot, var direSpot])
        {
            if (MapData.Name != HeroDemo.AddonMap)
                Log.Warning("[Kelvo] в map_server.json нет разломов Терзателя");
            return;
        }

        TormentorUnit.RadiantSpot = radiantSpot;
        TormentorUnit.DireSpot = direSpot;
        Create("Tormentor").Add<TormentorSpawner>();
    }
}
