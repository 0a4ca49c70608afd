namespace Kelvo.Sim.Tests;

public class BroodmotherTests : KitTest
{
    private readonly HeroUnit hero;

    public BroodmotherTests() => hero = Hero("broodmother");

    private int Brood => Summon.CountOf<BroodmotherSpiderlingUnit>(hero);

    [Fact]
    public void She_flies_within_her_web_and_gets_out_of_it_past_woods_and_cliffs()
    {
        UseRealMap(preGame: 100_000);
        var spider = Hero("broodmother");
        var web = Learn(spider, "broodmother_spin_web");
        new TestModifier { Untouchable = true }.On(spider);
        var random = new Random(4);
        for (int trip = 0; trip < 60; trip++)
        {
            var start = Kit.OpenGround(At(random.Next(-7500, 7500), random.Next(-7500, 7500)));
            spider.Teleport(start);
            Cast(web, point: start);
            Run(0.2f);
            Assert.True(spider.FlyingPathing);

            var goal = Kit.OpenGround(start + Kit.Bearing(random.Next(360)) * KelvoUnits.U(random.Next(900, 1800)));
            spider.Orders.MoveTo(goal);
            for (float limit = SimTime.Now + 60; spider.Orders.Current != UnitOrders.Order.Idle && SimTime.Now < limit;)
            {
                bool clicksOn = trip % 2 > 0;
                if (clicksOn)
                    spider.Orders.MoveTo(goal + Vector3.UnitX * (SimTime.Tick % 2 * 0.001f));
                Step();
            }
            Assert.InRange(KelvoUnits.Flat(spider.Position, goal), 0, 100);
        }
    }

    [Theory]
    [InlineData(9, 9)]
    [InlineData(20, 15)]
    public void Who_has_stepped_out_of_her_web_flies_into_its_woods_again_and_stops_before_those_beyond(int goal, int end)
    {
        SketchedMap.Use([.. Enumerable.Repeat("........###.....###########", 3)]);
        hero.Position = SketchedMap.Centre(11, 1);
        Cast(Learn(hero, "broodmother_spin_web"), point: SketchedMap.Centre(0, 1));
        Run(0.2f);
        foreach (int cell in new[] { 13, 11, goal })
        {
            hero.Orders.MoveTo(SketchedMap.Centre(cell, 1));
            RunUntil(() => hero.Orders.Current == UnitOrders.Order.Idle);
        }
        Assert.InRange(KelvoUnits.Flat(hero.Position, SketchedMap.Centre(end, 1)), 0, 30);
    }

    [Fact]
    public void Who_clicks_on_into_a_wood_beyond_her_web_comes_to_rest_before_it()
    {
        SketchedMap.Use([.. Enumerable.Repeat("........##############", 3)]);
        hero.Position = SketchedMap.Centre(5, 1);
        Cast(Learn(hero, "broodmother_spin_web"), point: SketchedMap.Centre(0, 1));
        for (int click = 0; click < 30; click++)
        {
            hero.Orders.MoveTo(SketchedMap.Centre(15, 1));
            Run(0.33f);
        }
        Assert.InRange(KelvoUnits.Flat(hero.Position, SketchedMap.Centre(7, 1)), 0, 30);
    }

    [Fact]
    public void Webs_reach_further_beside_each_other_push_out_the_oldest_and_outlive_the_ability()
    {
        var web = Learn(hero, "broodmother_spin_web");
        var friend = Dummy(500, team: Team.Radiant);
        float range = web.Value("AbilityCastRange");
        Cast(web, point: At(2000));
        var webs = BroodmotherWebs.Of(hero)!;
        Assert.True(webs.Near(At(range), 1));
        Cast(web, point: At(2900));
        Cast(web, point: At(5000));
        Assert.Equal((false, true, true), (webs.Near(At(range), 1), webs.Near(At(2900), 1), webs.Near(At(5000), 1)));

        hero.RemoveAbility(web);
        hero.Position = At(2900);
        friend.Position = At(2900, 300);
        Step(2);
        AssertSpeed(web.Value("bonus_movespeed"), hero);
        AssertSpeed(0, friend);
        hero.Position = At(0);
        AssertLasts(0.2f, () => hero.FlyingPathing);
    }

    [Fact]
    public void A_talent_speeds_her_up_within_the_web_that_she_stands_in()
    {
        var web = Learn(hero, "broodmother_spin_web");
        Cast(web, point: At(0));
        Step(2);
        LearnTalents(hero, "web_speed");
        AssertSpeed(web.Value("bonus_movespeed"), hero);
    }

    [Fact]
    public void A_thread_roots_a_hero_once_tears_later_and_may_not_be_crossed()
    {
        hero.HasScepter = true;
        var snare = hero.Ability("broodmother_sticky_snare")!;
        var foe = Dummy(500, 400);
        var creep = Creep(x: 500, z: -300);
        Assert.True(hero.Controller!.TryCastAt(snare, At(500), secondDirection: Vector3.UnitZ));
        RunUntil(() => foe.IsRooted);
        Assert.False(Begin(snare, null, At(400)));
        Assert.False(creep.IsRooted);
        AssertLasts(snare.Value("root_duration") - 0.25f, () => foe.IsRooted);
        Run(2);
        AssertDealt(3 * snare.Value("damage_per_second"), foe, snare);
        Assert.True(Begin(snare, null, At(400)));
    }

    [Fact]
    public void Bots_know_of_a_thread_only_while_somebody_touches_it()
    {
        hero.HasScepter = true;
        var foe = Dummy(500, 1000);
        Cast(hero.Ability("broodmother_sticky_snare")!, point: At(500));
        Run(1);
        var thread = BotDanger.Thinkers.Single();
        Assert.Equal(0, thread.DangerZones);
        foe.Position = At(500);
        Step();
        Assert.Equal(6, thread.DangerZones);
        foe.Position = At(500, 1000);
        Step();
        Assert.Equal(0, thread.DangerZones);
    }

    [Theory]
    [MemberData(nameof(Levels))]
    public void Eggs_hatch_only_from_a_death_and_so_does_a_spiderlings_kill(int level)
    {
        var eggs = Learn(hero, "broodmother_spawn_spiderlings", level);
        var creep = Creep(x: 300);
        var prey = Creep(x: 300, z: 900);
        Cast(eggs, creep);
        Run(1 + eggs.Value("buff_duration"));
        Assert.Equal(0, Brood);
        creep.Health = 1;
        Cast(eggs, creep);
        RunUntil(() => !creep.IsAlive);
        Assert.Equal(eggs.Value("count"), Brood);

        prey.Health = 1;
        Assert.Equal(CommandResult.Ok, Squad.Order(hero, new GameCommand { Type = CommandType.Attack, A = prey.Id }));
        RunUntil(() => !prey.IsAlive);
        Assert.Equal(eggs.Value("count") + 1, Brood);
        Run(eggs.Value("spiderling_duration") + 1);
        Assert.Equal(0, Brood);
    }

    [Fact]
    public void Hunger_reaches_the_brood_and_with_the_shard_grows_on_the_hero()
    {
        hero.HasShard = true;
        var hunger = Learn(hero, "broodmother_insatiable_hunger");
        ((BroodmotherSpawnSpiderlings)Learn(hero, "broodmother_spawn_spiderlings").Logic!).Hatch(hero, 1);
        var spider = Unit.All.OfType<BroodmotherSpiderlingUnit>().Single();
        Cast(hunger);
        Run(3.1f);
        Assert.Equal(hunger.Value("bonus_damage") + 3 * hunger.Value("shard_damage_per_tick"), hero.BaseDamagePct);
        Assert.Equal((0, spider.Def.BaseAttackTime - hunger.Value("bat_bonus")), (spider.BaseDamagePct, spider.BaseAttackTime));
    }

    [Fact]
    public void Who_returns_to_the_match_is_shown_the_webs_and_threads_that_hang()
    {
        int player = RecordingLink.For(hero).Player;
        hero.HasScepter = true;
        Cast(Learn(hero, "broodmother_spin_web"), point: At(300));
        Cast(hero.Ability("broodmother_sticky_snare")!, point: At(500));
        Run(1);
        var link = new RecordingLink();
        MatchServer.Rebind(MatchServer.Find(player), link);
        Run(1);
        Assert.Equal(2, link.Events.Count(e => e.Kind == SimEventKind.FxCreate));
    }

    [Fact]
    public void The_bite_opens_its_victim_to_everybodys_attacks()
    {
        var bite = Learn(hero, "broodmother_incapacitating_bite");
        var foe = Dummy(100);
        hero.Orders.PerformAttack(foe);
        AssertSpeed(bite.Value("bonus_movespeed"), foe);
        Creep(Team.Radiant, 150).Orders.PerformAttack(foe);
        AssertDealt(bite.Value("attack_damage"), foe, bite);
    }

    [Theory]
    [InlineData(Team.Dire, 1)]
    [InlineData(Team.Radiant, 0.5f)]
    public void Her_own_kills_feed_her_on_every_tick_and_denies_by_half(Team victims, float share)
    {
        var milk = hero.Ability("broodmother_spiders_milk")!;
        var creep = Creep(victims, 200);
        float meal = creep.MaxHealth * milk.Value("kill_heal_heroes") / 100 * (1 - milk.Value("kill_creeps_penalty") / 100) * share;
        hero.Health = 100;
        Kill(creep, hero);
        Run(10);
        Assert.Equal(100 + meal * milk.Value("kill_heal_duration") / milk.Value("tick_rate"), hero.Health, 0.01f);
    }
}
