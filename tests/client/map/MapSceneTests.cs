namespace Kelvo.Client.Tests;

public sealed class MapSceneTests : MapFixture
{
    [Fact]
    public void Every_tree_building_and_object_of_the_data_is_drawn_in_its_place()
    {
        Assert.Equal(MapData.Trees.Count, KelvoTrees.All.Count);
        Assert.All(MapData.Trees.Zip(KelvoTrees.All), pair =>
        {
            Assert.NotNull(pair.Second.Batch);
            Assert.InRange(Vector3.Distance(pair.First, pair.Second.Position), 0, 1);
        });
        Assert.All(MapData.Buildings, building =>
        {
            Assert.Equal(building.Position, Map.Entities.Find($"{building.Group}/{building.Name}")!.Position);
            Assert.Contains(building.DamageModel2!, WorldProps.Models.Keys);
        });
        Assert.All(
            MapData.Objects.Where(entry => entry.Group != "npc_kelvo_base_blocker"),
            entry => Assert.NotNull(Map.Entities.Find($"{entry.Group}/{entry.Name}")));
        Assert.All(Enum.GetValues<RuneType>(), rune => Assert.NotNull(Resources.Load<Template>("Runes/" + Runes.Model(rune))));
    }

    [Fact]
    public void The_fog_is_cast_through_the_same_trees_as_in_the_simulation()
    {
        var vision = new VisionMap();
        vision.BeginTrees();
        MapData.Trees.ForEach(vision.AddTree);
        vision.EndTrees();

        vision.BeginTrees();
        KelvoTrees.All.ForEach(tree => vision.AddTree(tree.Position));

        Assert.False(vision.EndTrees());
    }

    [Fact]
    public void The_files_of_the_map_agree_and_every_lane_can_be_walked()
    {
        Trees.Init(MapData.Trees);
        KelvoNav.Invalidate();
        Assert.True(KelvoNav.Ready && KelvoHeight.Ready);
        Assert.Equal(6, MapData.Lanes.Count);
        foreach (var lane in MapData.Lanes)
        {
            Vector3[] way = [lane.Spawn, .. lane.Path];
            Assert.All(way, point => Assert.Equal(KelvoHeight.Snap(point).Y, point.Y, 0.01f));
            Assert.All(way.Zip(way.Skip(1)), leg => Assert.True(KelvoNav.LineClear(leg.First, leg.Second), $"{lane.Name} at {leg.First}"));
        }

        Assert.All(MapData.Trees, tree => Assert.False(KelvoNav.Walkable(tree)));
        Assert.True(MapWater.InWater(KelvoHeight.Snap(Vector3.Zero)));
        Assert.All(MapData.Spawns.Values, spawn => Assert.Contains(MapData.Shops, shop => shop.ShopType == 0 && shop.Contains(spawn, 0)));
        Assert.DoesNotContain(MapData.Shops, shop => shop.Contains(Vector3.Zero, 0));
        Assert.All(Resources.Json(MapData.Res("map_buildings"))!.Items, marker => Assert.Contains(
            MapData.Buildings, building => KelvoUnits.Flat(
                building.Position, new Vector3(marker.Float("x"), 0, marker.Float("y")) * KelvoUnits.ToOstra) < 1));
        Trees.Init([]);
    }

    [Fact]
    public void Drawing_leaves_out_what_the_quality_level_and_the_camera_do_not_show_and_makes_no_garbage()
    {
        LookAt(MapData.Trees[1000]);
        int DrawsAt(KelvoQualityLevel level)
        {
            KelvoQuality.Apply(level);
            return Map.Renderer.Submit(Camera);
        }

        Assert.True(DrawsAt(KelvoQualityLevel.Low) < DrawsAt(KelvoQualityLevel.Medium));
        Assert.True(DrawsAt(KelvoQualityLevel.Medium) < DrawsAt(KelvoQualityLevel.High));
        Assert.Equal(4096, Shadows.BakedResolution);

        FrameLoop.Run(0);
        Map.Renderer.Submit(Camera);
        FrameLoop.Run(0);
        long before = GC.GetAllocatedBytesForCurrentThread();
        Map.Renderer.Submit(Camera);
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());

        Camera.Orbit(Vector3.UnitY * 100, 10, -89);
        Assert.Equal(0, Map.Renderer.Submit(Camera));
    }

    [Fact]
    public void A_hidden_building_drops_out_of_the_baked_shadows()
    {
        var tower = Map.Entities.Find("npc_kelvo_tower")!.Children[0].Get<MeshRenderer>()!;
        Assert.False(tower.CastShadows);

        tower.Enabled = false;

        Assert.NotEqual(Shadows.LastReport, Shadows.Rebake());
        Assert.True(tower.CastShadows);
    }

    [Fact]
    public void A_fallen_base_swaps_its_layers_and_the_lowest_quality_hides_its_props()
    {
        var layers = Scenes.Find<KelvoWorldLayers>()!.Layers.ToDictionary(layer => layer.Name, layer => layer.Objects[^1]);

        GameClient.RaiseGameEvent(
            new GameEvent { Kind = GameEventKind.BuildingDestroyed, Type = (byte)BuildingKind.Ancient, Team = Team.Dire });

        Assert.Equal(["world_layer_radiant_base", "world_layer_dire_destruction"],
            layers.Where(entry => entry.Value.ActiveSelf).Select(entry => entry.Key));
        KelvoQuality.Apply(KelvoQualityLevel.Low);
        Assert.False(layers["world_layer_radiant_base"].Children[0].ActiveInHierarchy);
        KelvoQuality.Apply(KelvoQualityLevel.Medium);
        Assert.True(layers["world_layer_radiant_base"].Children[0].ActiveInHierarchy);
        Assert.False(layers["world_layer_dire_base"].ActiveSelf);
    }

    [Theory]
    [InlineData(0, 0, "board_RF")]
    [InlineData(-160, -160, "living base")]
    public void The_light_of_a_region_fades_into_the_night_in_a_second(float x, float z, string mainRegion)
    {
        var camera = new Vector3(x, 30, z);
        KelvoMapLight.Reset();
        KelvoMapLight.Update(camera, day: true, 0);
        var day = KelvoMapLight.Current;

        KelvoMapLight.Update(camera, day: false, 0.5f);
        var dusk = KelvoMapLight.Current;
        KelvoMapLight.Update(camera, day: false, 0.5f);

        Assert.Equal((day.SunScale + KelvoMapLight.Current.SunScale) / 2, dusk.SunScale, 0.001f);
        Assert.Equal(0, KelvoMapLight.DayFast);
        Assert.Equal(0.8f, KelvoMapLight.DaySlow, 0.001f);
        Assert.Equal(mainRegion, KelvoMapLight.MainName);
        KelvoMapLight.Update(camera, day: true, 10);
    }
}
