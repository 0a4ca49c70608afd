namespace Kelvo.Sim.Tests;

public sealed class MapObjectKindTests : SimTest
{
    [Fact]
    public void A_shrine_is_charged_on_its_mark_and_gives_its_wisdom_once()
    {
        var shrine = Place<WisdomShrine>();
        var hero = Hero("axe", x: 200);
        Run(5);
        Assert.Equal(0, hero.Xp);

        SetClock(WisdomShrine.ChargeInterval);
        Run(1);
        Assert.Equal("WisdomShrine", hero.ProgressName);
        RunUntil(() => hero.Xp > 0);
        float gained = hero.Xp;
        Run(5);

        Assert.Equal((WisdomShrine.Empty, gained), (shrine.State, hero.Xp));
    }

    [Fact]
    public void Lotuses_come_sooner_and_sooner_and_only_to_those_with_room()
    {
        var pool = Place<LotusPool>();
        pool.State = 3;
        var laden = Hero("axe", x: 200);
        for (int i = 0; i < Inventory.Slots; i++)
            laden.Items.Give(ItemDef.Get("item_branches"));
        Run(4);
        Assert.Equal((3, Team.None), (pool.State, pool.Owner));

        var gatherer = Hero("lina", x: -200);
        float first = RunUntil(() => pool.State == 2);
        float second = RunUntil(() => pool.State == 1);

        Assert.True(second < 0.8f * first);
        Assert.Equal(2, gatherer.Items.Get(LotusPool.Items[0])!.Charges);
    }

    [Fact]
    public void Who_waits_at_a_pool_with_a_full_bag_is_told_why_he_gets_nothing()
    {
        Place<LotusPool>().State = 1;
        var hero = Hero("axe", x: 300);
        var link = RecordingLink.For(hero);
        for (int i = 0; i < Inventory.Slots; i++)
            hero.Items.Give(ItemDef.Get("item_branches"));

        hero.Orders.MoveTo(At(-300));
        RunUntil(() => hero.Orders.Current == UnitOrders.Order.Idle);
        Assert.Empty(link.Answers);

        Run(1);
        Assert.Equal([(CommandType.Pickup, CommandResult.InventoryFull)], link.Answers);
    }

    [Theory]
    [InlineData(5, 2100, 1, 2)]
    [InlineData(5, 3600, 2, 1)]
    [InlineData(0, 3600, 2, 0)]
    public void Lotuses_merge_into_greater_ones(int lotuses, float time, int level, int left)
    {
        var pool = Place<LotusPool>();
        pool.State = lotuses;

        pool.Upgrade(time);

        Assert.Equal((level, left), (pool.Level, pool.State));
    }

    [Fact]
    public void A_watcher_sees_for_the_side_that_lit_it_until_an_enemy_puts_it_out()
    {
        var watcher = Place<Watcher>();
        watcher.Npc = "npc_kelvo_lantern";
        var (friend, foe) = (Hero("axe", x: 200), Hero("lina", Team.Dire, x: -200));

        Assert.Equal(CommandResult.Ok, Interactions.Order(friend, watcher));
        RunUntil(() => watcher.VisionFor(Team.Radiant, day: true) > 0);
        Assert.Equal(CommandResult.Failed, watcher.CanInteract(friend));

        Interactions.Order(foe, watcher);
        RunUntil(() => watcher.State == Watcher.Destroyed);
        Assert.Equal(0, watcher.VisionFor(Team.Radiant, day: true) + watcher.VisionFor(Team.Dire, day: true));
        Assert.Equal(CommandResult.Failed, watcher.CanInteract(friend));

        SetClock(World.MatchTime + watcher.TimeLeft);
        Step();
        Assert.Equal(CommandResult.Ok, watcher.CanInteract(friend));
    }

    [Fact]
    public void A_side_learns_that_its_lantern_has_burnt_down_although_nobody_is_near()
    {
        var hero = Hero("axe", x: 4000);
        var lantern = Place<Watcher>();
        lantern.Npc = "npc_kelvo_lantern";
        lantern.Interact(hero);
        UseFog();
        Assert.Equal((Watcher.Active, Team.Radiant), Shown());

        SetClock(World.MatchTime + lantern.TimeLeft);
        Run(KelvoVision.Interval);
        Assert.False(KelvoVision.VisibleAt(lantern.Position, Team.Radiant));
        Assert.Equal((Watcher.Neutral, Team.None), Shown());

        (int, Team) Shown() => (lantern.StateFor(Team.Radiant).State, lantern.StateFor(Team.Radiant).Team);
    }

    [Theory]
    [InlineData(0, false, false)]
    [InlineData(0, true, true)]
    [InlineData(1, false, true)]
    public void A_second_click_begins_anew_only_after_a_stop_or_on_another_lantern(int second, bool stops, bool anew)
    {
        const float Pause = 0.5f;
        var hero = Hero("axe");
        Watcher[] lanterns = [Place<Watcher>(x: 150), Place<Watcher>(x: -150)];
        hero.Controller!.Execute(GameCommand.Interact(lanterns[0].Id));
        Run(Pause);
        if (stops)
            hero.Controller.Execute(GameCommand.Stop());

        Assert.Equal(CommandResult.Ok, hero.Controller.Execute(GameCommand.Interact(lanterns[second].Id)).Result);
        float wait = RunUntil(() => lanterns[second].State == Watcher.Active);
        Assert.Equal(lanterns[second].ChannelTime(hero) - (anew ? 0 : Pause), wait, 0.05f);
        Assert.Equal(Watcher.Neutral, lanterns[1 - second].State);
    }

    [Theory]
    [InlineData(150, false)]
    [InlineData(400, true)]
    public void Who_is_told_to_light_a_lantern_while_stunned_or_hexed_does_so_afterwards(float distance, bool hexed)
    {
        const float Duration = 4;
        var hero = Hero("axe");
        hero.Items.Give(ItemDef.Get("item_sheepstick"));
        hero.AddModifier<Modifier>(hexed ? new SheepstickHex() : new StunModifier(), hero, hero.Items.Bag[0], Duration);
        var lantern = Place<Watcher>(x: distance);

        hero.Controller!.Execute(GameCommand.Interact(lantern.Id));
        Run(Duration);

        RunUntil(() => lantern.State == Watcher.Active, limit: 2);
    }

    [Fact]
    public void Who_is_told_to_stop_while_he_waits_for_the_end_of_a_stun_leaves_the_lantern_dark()
    {
        var hero = Hero("axe");
        hero.AddModifier(new StunModifier(), hero, null, 1);
        var lantern = Place<Watcher>(x: 150);
        hero.Controller!.Execute(GameCommand.Interact(lantern.Id));
        Step();
        hero.Controller.Execute(GameCommand.Stop());

        Run(3);
        Assert.Equal(Watcher.Neutral, lantern.State);
    }

    [Fact]
    public void To_a_lantern_that_burns_already_a_hero_walks_at_least()
    {
        var hero = Hero("axe");
        var lantern = Place<Watcher>(x: 1000);
        (lantern.State, lantern.Owner) = (Watcher.Active, Team.Radiant);

        Assert.Equal(CommandResult.Failed, hero.Controller!.Execute(GameCommand.Interact(lantern.Id)).Result);
        RunUntil(() => hero.WithinRadius(lantern.Position, lantern.InteractRange));
    }

    [Fact]
    public void An_outpost_opens_with_a_second_tower_and_falls_faster_to_several()
    {
        UseRealMap(preGame: 600);
        Step();
        var outpost = MapObject.All.OfType<Outpost>().First(candidate => candidate.Owner == Team.Dire);
        HeroUnit[] heroes = [Hero("axe"), Hero("lina")];
        foreach (var hero in heroes)
            hero.Teleport(outpost.Position + At(250));
        Assert.Equal(CommandResult.NotYet, Interactions.Order(heroes[0], outpost));

        Kill(BuildingUnit.AllBuildings.First(building => building is { Kind: BuildingKind.Tower, Tier: 2, Team: Team.Dire }));
        Interactions.Order(heroes[0], outpost);
        Run(2);
        float alone = outpost.Progress / 2;
        heroes[0].Orders.Stop();
        Step();
        Assert.Equal(0, outpost.Progress);

        foreach (var hero in heroes)
            Interactions.Order(hero, outpost);
        float together = RunUntil(() => outpost.Owner == Team.Radiant);

        Assert.True(together < 0.6f / alone);
        Assert.DoesNotContain(heroes, hero => hero.Orders.IsChanneling);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_gate_takes_mana_and_sends_on_or_gives_it_back_and_falls_silent(bool stunned)
    {
        var gate = Place<TwinGate>(x: 3000);
        Place<TwinGate>(x: -3000);
        var hero = Hero("lina", x: 2850);
        HashSet<int> playing = [];
        SimEvents.Emitted += Listen;

        Interactions.Order(hero, gate);
        Assert.Equal(hero.MaxMana - gate.CostFor(hero), hero.Mana, 0.01f);
        Assert.Single(playing);
        if (stunned)
            hero.AddModifier(new StunModifier(), null, null, 1);
        RunUntil(() => !hero.Orders.IsChanneling);
        SimEvents.Emitted -= Listen;

        Assert.Equal(stunned, hero.Mana == hero.MaxMana);
        Assert.Equal(0, KelvoUnits.Flat(hero.Position, At(stunned ? 2850 : -2800)), 1f);
        Assert.Empty(playing);

        void Listen(SimEvent e)
        {
            if (e.Name == "TwinGate.Channel")
                playing.Add(e.Id);
            else if (e.Kind == SimEventKind.SoundStop)
                playing.Remove(e.Id);
        }
    }

    private T Place<T>(float x = 0)
        where T : MapObject, new()
    {
        var placed = new SceneObject(typeof(T).Name, At(x), Quaternion.Identity).Add<T>();
        Step();
        return placed;
    }
}
