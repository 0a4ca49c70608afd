namespace Kelvo.Sim.Tests;

public sealed class MapObjectTests : SimTest
{
    private readonly Lever lever;

    public MapObjectTests() => lever = new SceneObject("Lever", At(1000), Quaternion.Identity).Add<Lever>();

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_hero_walks_to_an_object_and_uses_it_unless_told_to_walk_past(bool walkPast)
    {
        var hero = Hero("axe");
        Assert.Equal(CommandResult.Ok, Interactions.Order(hero, lever));
        Run(0.5f);

        if (walkPast)
            hero.Orders.MoveTo(At(2000));

        Run(8);
        Assert.Equal(walkPast ? 0 : 1, lever.State);
        Assert.Null(Interactions.Pending(hero));
    }

    [Fact]
    public void A_side_keeps_seeing_an_object_as_it_last_saw_it()
    {
        var scout = Hero("axe", x: 800);
        UseFog();
        lever.Level = 3;
        Assert.Equal(3, lever.StateFor(Team.Radiant).Level);

        scout.Position = At(-6000);
        Run(0.5f);
        lever.Level = 4;

        Assert.Equal([3, 0, 4], ((Team[])[Team.Radiant, Team.Dire, Team.None]).Select(viewer => lever.StateFor(viewer).Level));
    }

    [Fact]
    public void A_contest_changes_hands_only_after_the_progress_has_drained()
    {
        List<HeroUnit> radiant = [Hero("axe")];
        List<HeroUnit> dire = [Hero("lina", Team.Dire)];

        Assert.Equal(Team.Radiant, lever.Countdown(radiant, [], 0.5f));
        Assert.Equal(Team.None, lever.Countdown([], dire, 0.25f));
        Assert.Equal((Team.Radiant, 0.25f), (lever.Owner, lever.Progress));

        lever.Countdown(radiant, dire, 0.25f);
        Assert.Equal(Team.None, lever.Countdown(radiant, dire, 0.25f));
        Assert.Equal(Team.Dire, lever.Countdown([], dire, 0.25f));
    }

    [Fact]
    public void A_ward_is_invisible_and_vanishes_when_its_time_is_up()
    {
        var ward = new SceneObject("Ward").Add<WardUnit>();
        ward.Init("npc_kelvo_observer_wards", Team.Radiant, ItemDef.Get(ItemNames.ObserverWard)!, lifetime: 5, trueSightRange: 0);

        Assert.True(ward.Invisible);
        Assert.Equal(5.2f, RunUntil(() => !Exists(ward)), 0.1f);
    }

    [Fact]
    public void A_gem_shows_an_enemy_ward()
    {
        var hero = Hero("axe");
        var ward = WardLogic.Place(Hero("lina", Team.Dire, x: 9000), At(400), sentry: false, lifetime: 60, trueSight: 0);
        UseFog();
        Assert.False(KelvoVision.Visible(ward, Team.Radiant));

        hero.Items.Give(ItemDef.Get(ItemNames.Gem));
        hero.Items.Use(hero.Items.Bag[0], point: ward.Position);

        RunUntil(() => KelvoVision.Visible(ward, Team.Radiant));
    }

    [Fact]
    public void Two_wards_side_by_side_let_a_hero_through()
    {
        Vector3[] places = [At(0, -50), At(0, 50)];
        foreach (var place in places)
        {
            var ward = new SceneObject("Ward").Add<WardUnit>();
            ward.Init("npc_kelvo_observer_wards", Team.Radiant, ItemDef.Get(ItemNames.ObserverWard)!, lifetime: 60, trueSightRange: 0);
            ward.Position = place;
        }

        var hero = Hero("axe", x: -300);
        hero.Orders.MoveTo(At(300, 0));
        RunUntil(() => hero.Position.X > At(250).X, limit: 4);
        Assert.Equal(places, Unit.All.OfType<WardUnit>().Select(ward => ward.Position));
    }

    /// <summary>Counts its uses in its state.</summary>
    private sealed class Lever : MapObject
    {
        public override MapObjectKind Kind => MapObjectKind.Watcher;
        public override float InteractRange => 200;

        public override float ChannelTime(HeroUnit hero) => 1;

        public override CommandResult CanInteract(HeroUnit hero) => CommandResult.Ok;

        public override void Interact(HeroUnit hero) => State++;
    }
}
