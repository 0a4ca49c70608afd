namespace Kelvo.Client.Tests;

/// <summary>The client against the real simulation, on the real map.</summary>
public sealed class WatchedMatchTests : IDisposable
{
    private readonly int errorsBefore = Log.ErrorCount;
    private readonly WatchedMatch match;

    public WatchedMatchTests()
    {
        Scenes.Clear();
        match = new WatchedMatch(seed: 1, player: 0);
    }

    public void Dispose()
    {
        Scenes.Clear();
        GameWorld.FixedSeed = 0;
        Assert.True(Log.ErrorCount == errorsBefore, Log.LastError);
    }

    [Fact]
    public void A_wading_hero_has_one_splash_until_it_leaves_the_water()
    {
        var hero = MatchServer.Players[0].Hero!;
        var home = hero.Position;
        match.Show(KelvoQualityLevel.Low);
        int SplashesAt(Vector3 place)
        {
            hero.Position = KelvoHeight.Snap(place);
            for (int frame = 0; frame < 20; frame++)
                FrameLoop.Run(1f / 30);
            return Scenes.FindAll<ParticleEffect>().Count(effect => effect is { Def.Path: KelvoWaterFx.SplashFx, IsStopping: false });
        }

        Assert.Equal((1, 1, 0), (SplashesAt(Vector3.Zero), SplashesAt(Vector3.Zero), SplashesAt(home)));
    }

    [Theory]
    [InlineData(50)]
    [InlineData(144)]
    public void A_marching_creep_covers_the_same_ground_in_every_frame(int frameRate)
    {
        match.SkipUntil(8);
        match.Show(KelvoQualityLevel.Low);
        var march = ClientWorld.All.Where(unit => unit.Npc?.Contains("ranged") == true && unit.Activity == Activities.Run).ToList();
        var strides = march.ToDictionary(creep => creep, _ => new List<float>());
        for (int frame = 0; frame < frameRate; frame++)
        {
            var before = march.ConvertAll(creep => creep.ViewPos);
            FrameLoop.Run(1f / frameRate);
            foreach (var (creep, from) in march.Zip(before).Where(_ => frame > frameRate / 4))
                strides[creep].Add(KelvoUnits.Flat(from, creep.ViewPos) * frameRate / creep.MoveSpeed);
        }

        // Some are jostled by their neighbours; uneven playback would disturb them all.
        Assert.Contains(strides.Values, paces => paces.TrueForAll(pace => pace is > 0.9f and < 1.1f));
    }

    [Fact]
    public void A_main_building_is_picked_on_its_walls_however_small_the_reach()
    {
        Screen.SetSize(1920, 1080);
        var rig = match.Show(KelvoQualityLevel.Low);
        var ancient = ClientWorld.Get(BuildingUnit.AllBuildings.First(building => building.Kind == BuildingKind.Ancient).Id)!;
        rig.SnapTo(ancient.ViewPos);

        Assert.Equal((true, false), (IsPickedAt(3), IsPickedAt(10)));

        bool IsPickedAt(float metres) => ancient ==
            ClientWorld.UnitAtScreen(rig.Cam, rig.Cam.WorldToScreenPoint(ancient.ViewPos + Vector3.UnitX * metres).AsVector2(), 10);
    }

    [Theory]
    [InlineData(MapObjectKind.TwinGate)]
    [InlineData(MapObjectKind.Outpost)]
    [InlineData(MapObjectKind.Watcher)]
    public void A_mouse_picks_a_map_object_from_its_foot_to_its_top_and_not_the_ground_behind(MapObjectKind kind)
    {
        Screen.SetSize(1280, 720);
        var rig = match.Show(KelvoQualityLevel.Low);
        var thing = ClientWorld.Get(MapObject.All.First(candidate => candidate.Kind == kind).Id)!;
        rig.SnapTo(thing.ViewPos);
        float top = thing.OverheadModelHeight;

        Assert.Equal((thing, thing, null), (PickedAt(0), PickedAt(top - 0.1f), PickedAt(top + 1.2f)));

        ClientEntity? PickedAt(float height) => ClientWorld.MapObjectAtScreen(
            rig.Cam, rig.Cam.WorldToScreenPoint(thing.ViewPos + Vector3.UnitY * height).AsVector2(), radius: 35);
    }

    [Fact]
    public void The_souls_of_a_requiem_fly_to_its_rim_and_with_the_scepter_all_the_way_home()
    {
        Scenes.Clear();
        new WatchedMatch(seed: 1, player: 0, HeroDef.NamePrefix + "nevermore").Show(KelvoQualityLevel.Low);
        var hero = MatchServer.Players[0].Hero!;
        hero.HasScepter = true;
        hero.Ability("nevermore_requiem")!.SetLevel(1);
        hero.Logic<NevermoreNecromastery>()!.Souls = 20;
        var requiem = hero.Logic<NevermoreRequiem>()!;
        var home = SimFx.SourceVector(hero.Position).AsVector2();
        requiem.OnSpellStart();

        List<float> distances = [];
        for (int frame = 0; frame < 3 * SimTime.Rate; frame++)
        {
            FrameLoop.Run(SimTime.Dt);
            foreach (var line in Scenes.FindAll<ParticleEffect>().Where(effect => effect.Def.Path.EndsWith("requiemofsouls_line.qpcf")))
                distances.AddRange(line.Root.Children[^1].Live.ToArray().Select(soul => Vector2.Distance(home, soul.Pos.AsVector2())));
        }

        float stride = 2 * requiem.Speed * SimTime.Dt;
        Assert.Equal(requiem.Radius, distances.Max(), tolerance: stride);
        Assert.Equal(0, distances.Min(), tolerance: stride);
    }

    [Fact]
    public void A_building_that_reaches_behind_the_camera_is_not_picked()
    {
        Screen.SetSize(1280, 720);
        var rig = match.Show(KelvoQualityLevel.Low);
        var ancient = ClientWorld.Get(BuildingUnit.AllBuildings.First(building => building.Kind == BuildingKind.Ancient).Id)!;
        var camera = rig.Cam.Object;

        camera.Position = ancient.ViewPos + camera.Right * 30 - camera.Forward * 0.001f + camera.Up * 10;

        Assert.Null(ClientWorld.UnitAtScreen(rig.Cam, new Vector2(640, 360), 10, unit => unit == ancient));
    }

    [Fact]
    public void A_building_that_falls_after_a_return_to_the_match_stops_glowing()
    {
        Screen.SetSize(1280, 720);
        var rig = match.Show(KelvoQualityLevel.High);
        var tower = ClientWorld.All.First(entity => entity.Npc!.Contains("tower") && entity.MapBuilding?.AmbientFx?.Length > 0);
        var entry = tower.MapBuilding!.Value;
        rig.LookAt(tower.ViewPos);
        Assert.True(Glows());

        ClientWorld.Instance!.Clear();
        Entities.Get<BuildingUnit>(tower.Id)!.Collapse(null);
        Assert.False(Glows());

        bool Glows()
        {
            for (int frame = 0; frame < SimTime.Rate; frame++)
                FrameLoop.Run(SimTime.Dt);
            return Scenes.FindAll<ParticleEffect>().Exists(effect => effect is { IsStopping: false, Object.ActiveSelf: true }
                && effect.Def.Path == entry.AmbientFx && effect.Object.Position == entry.FxLoc);
        }
    }

    [Fact]
    public void A_tower_shows_its_damage_and_burns_until_it_collapses()
    {
        match.SkipUntil(1);
        match.Show(KelvoQualityLevel.Low);
        var tower = BuildingUnit.AllBuildings.First(building => building is { Kind: BuildingKind.Tower, Tier: 1 });
        var intact = Shown();
        tower.TakeDamage(new DamageInfo(null, null, tower.MaxHealth * 0.9f, DamageType.Pure));
        var damaged = Shown();
        Assert.NotEmpty(damaged);
        Assert.Empty(damaged.Intersect(intact));
        Assert.True(Burns());

        tower.Kill(new DamageInfo(null, null, tower.Health, DamageType.Pure));
        Assert.Empty(Shown());
        Assert.False(Burns());

        static bool Burns() =>
            Scenes.FindAll<ParticleEffect>().Any(effect => effect.Object.ActiveSelf && effect.Def.Path.Contains("building_fire"));

        List<Renderer> Shown()
        {
            FrameLoop.Run(0.1f);
            List<Renderer> renderers = [];
            ClientWorld.Get(tower.Id)!.View!.GetAllInChildren(renderers);
            return renderers.FindAll(renderer => renderer.Enabled);
        }
    }
}
