namespace Kelvo.Data;

public static partial class MapData
{
    private static void ReadServerFile(Json map)
    {
        Fill(Trees, map["trees"].NeedArray("trees"), tree => V(tree, "trees"));
        Fill(Buildings, map["buildings"].NeedArray("buildings"), ReadBuilding);
        Fill(Lanes, map["lanes"].NeedArray("lanes"), ReadLane);
        Fill(Creeps, map["creeps"].NeedArray("creeps"), ReadCreep);
        Fill(Camps, map["camps"].NeedArray("camps"), ReadCamp);
        Fill(Spawns, map["spawns"].NeedObject("spawns"), SideOf, spawn => V(spawn, "spawns"));
        Fill(SpawnPoints, map.BlockOrEmpty("spawnPoints"), SideOf, points => [.. Positions(points, "spawnPoints")]);
        Light = map.Block("light");
        Lights.Clear();
        Lights.AddRange(map.ArrayOrEmpty("lights").Items.Where(light => light.IsObject));
        Fill(BotSpots, map.BlockOrEmpty("botSpots"), name => name, spot => V(spot, "botSpots"));
        Fill(TormentorSpots, map.ArrayOrEmpty("tormentor"), spot => V(spot, "tormentor"));
        Fill(Objects, map.ArrayOrEmpty("objects"), ReadObject);
        Fill(Shops, map.ArrayOrEmpty("shops"), ReadZone);
        Fill(CourierNoVision, map.ArrayOrEmpty("courierNoVision"), ReadZone);
        Fill(CourierSpawns, map.BlockOrEmpty("courierSpawns"), name => name, spawn => V(spawn, "courierSpawns"));
        Fill(RiverPaths, map.ArrayOrEmpty("riverPaths"), ReadRiverPath);
    }

    private static Team SideOf(string number) => (Team)int.Parse(number);

    private static void Fill<T>(List<T> list, Json array, Func<Json, T> read)
    {
        list.Clear();
        list.AddRange(array.Each(read));
    }

    private static void Fill<TKey, T>(Dictionary<TKey, T> table, Json block, Func<string, TKey> readKey, Func<Json, T> read)
        where TKey : notnull
    {
        table.Clear();
        foreach (var (key, value) in block.Members)
            table[readKey(key)] = read(value);
    }

    private static Vector3[] Positions(Json? array, string what) => array.NeedArray(what).Each(point => V(point, what));

    private static Vector3 PositionOr(Json block, string key, Vector3 fallback) => block[key] is { } node ? V(node, key) : fallback;

    private static Building ReadBuilding(Json block)
    {
        var position = V(block.NeedObject("buildings")["pos"], "buildings.pos");
        return new Building
        {
            Group = KV.Str(block, "group", ""),
            Name = KV.Str(block, "name", ""),
            Position = position,
            Yaw = block["yaw"].NeedFloat("buildings.yaw"),
            InvulnCount = block.Int("invuln", 0),
            VulnOnCreepSpawn = block.Bool("vulnOnCreepSpawn", false),
            ReduceInvuln = block.ArrayOrEmpty("reduceInvuln").Each(name => name.NeedText("reduceInvuln")),
            DestroyFx = KV.Str(block, "destroyFx"),
            DestroySound = KV.Str(block, "destroySound"),
            AmbientFx = KV.Str(block, "ambientFx"),
            SourceAngles = PositionOr(block, "angles", Vector3.Zero),
            DamageModel1 = KV.Str(block, "dmgModel1"),
            DamageModel2 = KV.Str(block, "dmgModel2"),
            DamageFx1 = KV.Str(block, "dmgFx1"),
            DamageFx2 = KV.Str(block, "dmgFx2"),
            DamageSound1 = KV.Str(block, "dmgSound1"),
            DamageSound2 = KV.Str(block, "dmgSound2"),
            Threshold1 = block.Float("dmgPct1", 0),
            Threshold2 = block.Float("dmgPct2", 0),
            HitLoc = PositionOr(block, "hitloc", position),
            FxLoc = PositionOr(block, "fxloc", position),
            ModelHalfX = block.Float("modelHalfX", 0),
            Tint = ReadTint(block["tint"]),
        };
    }

    private static Color32 ReadTint(Json? tint)
    {
        byte[] rgb = tint is { IsArray: true } ? tint.NeedArray("tint", 3).Each(channel => (byte)channel.NeedInt("tint")) : [255, 255, 255];
        return new Color32(rgb[0], rgb[1], rgb[2], 255);
    }

    private static Lane ReadLane(Json block) => new()
    {
        Path = Positions(block.NeedObject("lanes")["path"], "lanes.path"),
        Name = KV.Str(block, "name", ""),
        Team = (Team)block["team"].NeedInt("lanes.team"),
        Spawn = V(block["spawn"], "lanes.spawn"),
    };

    private static Creep ReadCreep(Json block) => new()
    {
        Npc = KV.Str(block.NeedObject("creeps"), "npc", ""),
        Team = (Team)block["team"].NeedInt("creeps.team"),
        Ranged = block["ranged"].NeedBool("creeps.ranged"),
    };

    private static Camp ReadCamp(Json block)
    {
        var position = V(block.NeedObject("camps")["pos"], "camps.pos");
        var timings = block.BlockOrEmpty("timings");
        var radiant = timings.BlockOrEmpty("radiant_pull");
        var dire = timings.BlockOrEmpty("dire_pull");
        return new Camp
        {
            Name = KV.Str(block, "name", ""),
            Type = block["type"].NeedInt("camps.type"),
            Position = position,
            Yaw = block["yaw"].NeedFloat("camps.yaw"),
            MinType = block.Int("minType", 1),
            MaxType = block.Int("maxType", 1),
            Forced = block.Int("forced", -1),
            MaxUpgrades = block.Int("maxUpgrades", 0),
            AggroType = block.Int("aggroType", 0),
            PullType = block.Int("pullType", 0),
            BatchLimit = block.Int("batchLimit", 0),
            Upgradable = block.Int("upgradable", -1),
            Box = block.Block("box") is { } box
                ? Bounds.FromMinMax(V(box["min"], "box.min"), V(box["max"], "box.max"))
                : Bounds.FromMinMax(position, position),
            StackStart = timings.Int("stack_start", -1),
            StackEnd = timings.Int("stack_end", -1),
            StackArrow = timings.Int("stack_arrow_direction", -1),
            Flip = timings.Int("flip_stack_and_pull", 0) != 0,
            RadiantPull1Start = radiant.Int("pull_1_start", -1),
            RadiantPull1End = radiant.Int("pull_1_end", -1),
            RadiantPull2Start = radiant.Int("pull_2_start", -1),
            RadiantPull2End = radiant.Int("pull_2_end", -1),
            RadiantPullArrow = radiant.Int("pull_arrow_direction", -1),
            DirePull1Start = dire.Int("pull_1_start", -1),
            DirePull1End = dire.Int("pull_1_end", -1),
            DirePull2Start = dire.Int("pull_2_start", -1),
            DirePull2End = dire.Int("pull_2_end", -1),
            DirePullArrow = dire.Int("pull_arrow_direction", -1),
        };
    }

    private static MapObject ReadObject(Json block) => new()
    {
        Group = KV.Str(block.NeedObject("objects"), "group", ""),
        Name = KV.Str(block, "name", ""),
        Position = V(block["pos"], "objects.pos"),
        Yaw = block["yaw"].NeedFloat("objects.yaw"),
        Team = (Team)block.Int("team", 0),
    };

    private static RiverPath ReadRiverPath(Json block) => new()
    {
        Nodes = Positions(block.NeedObject("riverPaths")["nodes"], "riverPaths.nodes"),
        Radius = block["radius"].NeedArray("riverPaths.radius").Each(radius => radius.NeedFloat("riverPaths.radius")),
        Types = block["types"].NeedArray("riverPaths.types").Each(type => type.NeedInt("riverPaths.types")),
    };

    private static Zone ReadZone(Json block) => new()
    {
        ShopType = block.NeedObject("zone").Int("type", 0),
        Keeper = PositionOr(block, "keeper", Vector3.Zero),
        Hulls = [.. block.ArrayOrEmpty("hulls").Each(hull => hull.NeedArray("hulls").Each(ReadPlane))],
    };

    private static Vector4 ReadPlane(Json plane) => new(V(plane, "hulls"), plane.NeedArray("hulls", 4)[3].NeedFloat("hulls"));
}
