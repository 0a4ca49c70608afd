namespace Kelvo.Client.Tests;

public sealed class ReturnToMatchTests : ClientWorldFixture
{
    [Theory]
    [InlineData(" 10.0.0.1 ", "10.0.0.1", 27015)]
    [InlineData("10.0.0.1:27020", "10.0.0.1", 27020)]
    [InlineData("[::1]:27020", "::1", 27020)]
    [InlineData("[::1]", "::1", 27015)]
    [InlineData("fe80::1:2", "fe80::1:2", 27015)]
    [InlineData("host:abc", "host:abc", 27015)]
    public void An_address_is_read_as_typed(string typed, string host, int port) =>
        Assert.Equal(new ServerAddress(host, port), ServerAddress.Parse(typed));

    [Fact]
    public void The_camera_stays_where_it_is_when_the_world_is_cleared()
    {
        var rig = new SceneObject("Camera").Add<KelvoCameraRig>();
        Send(MyHero() with { Pos = new Vector3(40, 0, 30) });
        rig.Target = ClientWorld.Me!.View;
        Wait(0.1f);
        var focus = rig.Focus;

        World.Clear();
        Send(Row(2, x: -50, EntityKind.Hero));
        Wait(0.1f);

        Assert.Equal(focus, rig.Focus);
    }

    [Fact]
    public void The_grid_follows_the_servers_trees_and_buildings()
    {
        const int Kept = Trees.TempIndexBase + 1;
        var tower = Row(2, kind: EntityKind.Building) with { Npc = "npc_kelvo_badguys_tower1_mid", Pos = Vector3.Zero };
        MapData.Load();
        World.Object.Add<ClientNav>();
        var cut = Trees.All[3];
        Trees.Mirror(Kept, true, Vector3.UnitX * 20);
        Trees.Mirror(Kept + 1, true, Vector3.UnitX * 30);
        var world = new WorldStateInfo { Temp = { new TempTree(Kept - 1, Vector3.UnitX * 10), new TempTree(Kept, Vector3.UnitX * 20) } };
        world.Prepare(MapData.Trees.Count);
        world.SetDead(cut.Index);

        ClientNav.ApplyWorld(world);
        Assert.Equal([cut], Trees.All.Where(tree => !tree.Alive));
        Assert.Equal([Kept - 1, Kept], Trees.All.Where(tree => tree.IsTemp).Select(tree => tree.Index).Order());

        Send(tower);
        Assert.False(KelvoNav.Walkable(Vector3.Zero));
        Send(tower with { Alive = false });
        Assert.True(KelvoNav.Walkable(Vector3.Zero));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_ridge_is_closed_ground_until_it_falls_or_the_player_returns(bool falls)
    {
        MapData.Load();
        World.Object.Add<ClientNav>();
        var far = new Vector3(0, 0, 20);
        Send(MyHero());
        Show(new SimEvent { Kind = SimEventKind.FxCreate, Name = EarthshakerFissureWall.WallFx });
        Show(new SimEvent { Kind = SimEventKind.FxControlPoint, Index = 1, Pos = far });
        Assert.False(KelvoNav.Walkable(far / 2));
        if (falls)
            Show(new SimEvent { Kind = SimEventKind.FxRelease });
        else
            ClientNav.ApplyWorld(new WorldStateInfo());
        Assert.True(KelvoNav.Walkable(far / 2));

        void Show(SimEvent e)
        {
            var snapshot = Next(MyHero());
            snapshot.Events.Add(e with { Id = 7 });
            Send(snapshot);
        }
    }
}
