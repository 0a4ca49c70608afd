namespace Kelvo.Client.Tests;

public sealed class TemplateEffectTests : TemplateEffectFixture
{
    private const string OrbManifest = """
        {
          "attachments": [{"name": "attach_attack1", "bone": "left"}, {"name": "attach_attack2", "bone": "right"},
              {"name": "attach_orb1", "bone": "orb1"}, {"name": "attach_orb2", "bone": "orb2"}, {"name": "attach_orb3", "bone": "orb3"}],
          "animations": []
        }
        """;

    private static readonly Vector3 Left = new(-1, 1, 0);
    private static readonly Vector3 Right = new(1, 1, 0);

    private readonly SceneObject mage;
    private readonly InvokerOrbsView orbs;

    public TemplateEffectTests()
    {
        World.Object.Add<LocalPresenter>();
        mage = new SceneObject("mage");
        foreach (var (bone, place) in new[] { ("left", Left), ("right", Right), ("orb1", Slot(1)), ("orb2", Slot(2)), ("orb3", Slot(3)) })
            _ = new SceneObject(bone, mage) { LocalPosition = place };
        var animator = mage.Add<KelvoAnimator>();
        animator.Load(OrbManifest);
        orbs = new InvokerOrbsView(animator, appearance: 0);
    }

    [Fact]
    public void A_called_sphere_arches_from_the_hand_to_its_slot_and_stays_there()
    {
        orbs.Sync(Pressed("QQQ"), show: true);
        orbs.Sync(Pressed("QQQW"), show: true);
        var sphere = Assert.Single(Playing("wex_sphere"));
        AssertNear(Right, sphere.Position);
        Assert.Equal("right", Assert.Single(Playing("orb_spawn")).Parent!.Name);

        Wait(InvokerOrbsView.TravelTime / 2);
        orbs.Sync(Pressed("QQQW"), show: true);
        AssertNear(new Vector3(1, 1.85f, 0.75f), sphere.Position);
        Assert.True(sphere.Get<KelvoParticleControl>()!.TryGetPoint(3, out var point));
        AssertNear(sphere.Position, point);

        Wait(InvokerOrbsView.TravelTime);
        orbs.Sync(Pressed("QQQW"), show: true);
        mage.Position = Vector3.UnitX;
        AssertNear(Slot(1) + Vector3.UnitX, sphere.Position);
    }

    [Fact]
    public void Two_orbs_called_at_once_come_from_both_hands_even_where_the_element_stays()
    {
        orbs.Sync(Pressed("QQQ"), show: true);
        orbs.Sync(Pressed("QQQQQ"), show: true);

        Assert.Equal(["left", "right"], Playing("orb_spawn").Select(spawn => spawn.Parent!.Name).Order());
        Assert.Equal([Left, Right], Playing("sphere").Where(sphere => sphere.Parent is null).Select(s => s.Position).OrderBy(at => at.X));
    }

    [Fact]
    public void After_a_quiet_change_the_spheres_are_in_place_at_once()
    {
        orbs.Sync(Pressed(""), show: true);
        orbs.Quiet();
        orbs.Sync(Pressed("QE"), show: true);

        Assert.Equal(["orb1", "orb2"], Playing("invoker").Select(sphere => sphere.Parent!.Name).Order());
        orbs.Clear(immediate: true);
        Assert.Empty(Playing("invoker"));
    }

    [Fact]
    public void A_copy_of_the_hook_rides_on_the_end_of_a_template_chain_until_that_is_released()
    {
        Raise(new SimEvent { Kind = SimEventKind.FxCreate, Id = 1, Entity = MyId, Name = "particles/test_meathook.qpcf" });
        var effect = Assert.Single(Playing("meathook"));
        var inHand = ClientWorld.Me!.View!.FindDeep("righthook")!;
        var blur = effect.GetInChildren<KelvoFxEmitter>(includeInactive: true)!;
        Assert.Equal((false, false, false), (inHand.ActiveSelf, blur.Object.ActiveSelf, blur.Emitting));
        Assert.NotEqual(Color.White, effect.Get<KelvoFxLine>()!.Color);
        Assert.Empty(Scenes.FindAll<MeshRenderer>());

        var end = new Vector3(-6, 2, 0);
        Raise(new SimEvent { Kind = SimEventKind.FxControlPoint, Id = 1, Index = 3, Pos = end });
        var copy = Assert.Single(Scenes.FindAll<MeshRenderer>());
        AssertNear(end, copy.Object.Position);
        AssertNear(-Vector3.UnitX, copy.Object.Forward);
        AssertNear(inHand.LossyScale, copy.Object.LossyScale);
        Assert.Equal(inHand.Get<Renderer>()!.Mesh!.IndexCount, copy.Mesh!.IndexCount);

        Raise(new SimEvent { Kind = SimEventKind.FxRelease, Id = 1, Flag = true });
        Assert.Equal((true, false), (inHand.ActiveSelf, Exists(copy)));
    }

    [Fact]
    public void A_projectile_made_from_a_template_is_carried_to_its_end()
    {
        Raise(new SimEvent { Kind = SimEventKind.ProjectileLaunch, Id = 1, Name = "particles/test_arrow.qpcf", Value = 10 });
        Raise(new SimEvent { Kind = SimEventKind.ProjectileEnd, Id = 1, Pos = new Vector3(10, 0, 0) });
        var arrow = Assert.Single(Playing("arrow"));

        Wait(0.5f);

        AssertNear(new Vector3(5, 0, 0), arrow.Position);
        AssertNear(Vector3.UnitX, arrow.Forward);
    }

    private static Vector3 Slot(int number) => new(number, 1, 2);

    private static int Pressed(string letters) => letters.Aggregate(0, InvokerInvoke.WithOrb);

    private void Raise(SimEvent e)
    {
        var snapshot = Next(MyHero() with { Npc = "npc_kelvo_hero_pudge" });
        snapshot.Events.Add(e);
        Send(snapshot);
    }
}
