namespace Kelvo.Client.Tests;

public sealed class PickingTests : ClientWorldFixture
{
    [Theory]
    [InlineData(EntityKind.Unit, Team.Radiant, 49, EntityFlags.None, true)]
    [InlineData(EntityKind.Unit, Team.Radiant, 50, EntityFlags.None, false)]
    [InlineData(EntityKind.Hero, Team.Radiant, 1, EntityFlags.None, false)]
    [InlineData(EntityKind.Building, Team.Radiant, 9, EntityFlags.None, true)]
    [InlineData(EntityKind.Building, Team.Radiant, 11, EntityFlags.None, false)]
    [InlineData(EntityKind.Unit, Team.Dire, 100, EntityFlags.Unselectable, false)]
    [InlineData(EntityKind.Building, Team.Dire, 100, EntityFlags.Unselectable, true)]
    public void Enemies_and_weak_allies_can_be_attacked(EntityKind kind, Team team, float health, EntityFlags flags, bool allowed)
    {
        Send(MyHero(), Row(2, 1, kind, team) with { Health = health, Flags = flags });
        Assert.Equal(allowed, ClientWorld.CanAttack(ClientWorld.Me, ClientWorld.Get(2)));
    }

    [Fact]
    public void A_spell_prefers_an_enemy_hero_that_it_may_hit_and_follows_the_aim_among_creeps()
    {
        var spell = GameData.Ability("lion_finger_of_death")!;
        float range = spell.CastRange(1);
        float reach = KelvoUnits.U(range);
        EntityState[] creeps = [MyHero(), Row(2, 1, team: Team.Radiant), Row(3, 2), Row(4, -reach)];
        Send([.. creeps, Row(5, reach + 3, EntityKind.Hero)]);
        Assert.Equal((3, 4), (Pick(Vector3.Zero), Pick(-Vector3.UnitX)));
        Send([.. creeps, Row(6, reach + 2, EntityKind.Hero)]);
        Assert.Equal(6, Pick(-Vector3.UnitX));
        Send([.. creeps, Row(7, 1, EntityKind.Hero)]);
        Assert.Equal(3, ClientWorld.PickUnitTarget(ItemDef.Get("item_hand_of_midas"), range, allowAllies: false, default)?.Id);

        int? Pick(Vector3 aim) => ClientWorld.PickUnitTarget(spell, range, allowAllies: false, aim)?.Id;
    }

    [Theory]
    [InlineData("item_wind_waker")]
    [InlineData("item_psychic_headband")]
    [InlineData("terrorblade_sunder")]
    public void A_tap_of_what_is_for_either_side_goes_to_the_enemy_although_an_ally_is_nearer(string name)
    {
        var def = ItemDef.Get(name) ?? GameData.Ability(name);
        Send(MyHero(), Row(2, 1, EntityKind.Hero, Team.Radiant), Row(3, -2, EntityKind.Hero));
        Assert.Equal((3, 2), (Pick(Vector3.Zero), Pick(Vector3.UnitX)));

        int? Pick(Vector3 aim) => ClientWorld.PickUnitTarget(def, range: 500, allowAllies: true, aim)?.Id;
    }

    [Fact]
    public void Heroes_body_to_body_are_drawn_where_they_stand_and_a_tap_on_a_figure_takes_that_hero()
    {
        Screen.SetSize(1920, 1080);
        float apart = 2 * KelvoUnits.U(GameData.Hero(HeroNpc)!.HullRadius);
        Vector3[] places = [default, new(apart, 0, 0), new(apart / 2, 0, apart), new(-apart / 2, 0, -apart), new(-apart, 0, 0)];
        Send([MyHero(), .. places.Skip(1).Select((place, i) => Row(2 + i, kind: EntityKind.Hero) with { Pos = place })]);
        Wait(1);

        var rig = new SceneObject("Camera").Add<KelvoCameraRig>();
        rig.SnapTo(default);
        foreach (var (hero, place) in ClientWorld.All.Zip(places))
        {
            Assert.Equal(place, hero.View!.Position);
            var belt = rig.Cam.WorldToScreenPoint(place + Vector3.UnitY * hero.BodyHeight / 2).AsVector2();
            Assert.Equal(hero, ClientWorld.UnitAtScreen(rig.Cam, belt, 40));
        }
    }

    [Fact]
    public void A_tapped_mana_drain_goes_to_the_enemy_creep_and_not_to_the_ally_beside_it()
    {
        var drain = new AbilityMirror(new HeroMirror(), 0, GameData.Ability("lion_mana_drain")) { CastRange = 500, CanTargetAllies = true };
        Send(MyHero(), Row(2, 1, EntityKind.Hero, Team.Radiant), Row(3, -2));

        Assert.Equal(3, ClientWorld.PickAbilityTarget(drain, Vector3.Zero)?.Id);
        Assert.Equal(2, ClientWorld.PickAbilityTarget(drain, Vector3.UnitX)?.Id);
    }

    [Fact]
    public void A_tapped_blade_leaves_the_creep_beside_him_for_a_hero_a_few_steps_away()
    {
        var blade = new AbilityMirror(new HeroMirror(), 0, GameData.Ability("axe_culling_blade")) { CastRange = 150 };
        Send(MyHero(), Row(2, 1), Row(3, KelvoUnits.U(500), EntityKind.Hero));
        Assert.Equal(3, ClientWorld.PickAbilityTarget(blade, Vector3.Zero)?.Id);
    }

    [Theory]
    [InlineData(Team.Radiant, 600)]
    [InlineData(Team.Dire, -600)]
    public void Whoever_shoots_from_the_enemys_side_is_seen_above_the_item_bar(Team side, float ahead)
    {
        Screen.SetSize(1280, 720);
        var snapshot = Next(MyHero());
        snapshot.Team = side;
        Send(snapshot);
        var rig = new SceneObject("Camera").Add<KelvoCameraRig>();
        rig.Target = ClientWorld.Me!.View;
        Wait(0.1f);

        Assert.InRange(rig.Cam.WorldToScreenPoint(new Vector3(0, 0, KelvoUnits.U(ahead))).Y, 110, 660);
    }

    [Fact]
    public void The_camera_finds_the_ground_and_the_unit_under_a_finger_and_stays_on_the_map()
    {
        Screen.SetSize(1920, 1080);
        Send(Row(2, 5), Row(3, 5.7f, EntityKind.Hero));
        var rig = new SceneObject("Camera").Add<KelvoCameraRig>();
        rig.SnapTo(default);
        Assert.Equal(66.02f, rig.Cam.FieldOfView, 0.01f);

        var spot = KelvoHeight.Snap(new Vector3(-6, 0, 4));
        Assert.True(rig.ScreenToGround(OnScreen(spot), out var ground));
        Assert.InRange(Vector3.Distance(spot, ground), 0, 0.1f);
        Assert.Equal(2, ClientWorld.UnitAtScreen(rig.Cam, OnScreen(new Vector3(5.1f, 0, 0)), 40)?.Id);
        Assert.Equal(3, ClientWorld.UnitAtScreen(rig.Cam, OnScreen(new Vector3(5.33f, 0, 0)), 40)?.Id);
        Assert.Null(ClientWorld.UnitAtScreen(rig.Cam, OnScreen(spot), 40));

        rig.LookAt(new Vector3(0, 0, -1000));
        Wait(0.1f);
        Assert.Equal(KelvoUnits.U(MapData.CameraBounds.Y), rig.Object.Position.Z, 0.01f);

        Vector2 OnScreen(Vector3 world) => rig.Cam.WorldToScreenPoint(world).AsVector2();
    }
}
