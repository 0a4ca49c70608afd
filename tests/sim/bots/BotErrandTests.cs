namespace Kelvo.Sim.Tests;

/// <summary>What bots do beside fighting: last hits, wards, map objects, the boss, teleports and buying back.</summary>
public sealed class BotErrandTests : BotTest
{
    [Fact]
    public void A_laning_core_takes_a_last_hit_although_a_healthy_enemy_stands_by()
    {
        var core = Hero("juggernaut", x: -500, z: -500);
        var enemy = Hero("lion", Team.Dire, 150, -100, level: 5);
        Learn(enemy, "lion_impale", 3);
        var creep = Creep(Team.Dire);
        creep.IsLaneCreep = true;
        creep.Health = 200;
        var own = Creep(Team.Radiant, -100, 60);
        own.IsLaneCreep = true;
        own.Orders.Attack(creep);
        var bot = Bot(core);

        RunUntil(() => !creep.IsAlive || bot.Mode is BotMode.Retreat or BotMode.Attack, limit: 15);

        Assert.True(core.LastHits == 1, $"{bot.Mode} at {core.Position * KelvoUnits.FromOstra}, the creep has {creep.Health}");
    }

    [Theory]
    [InlineData(BotDifficulty.Easy, 10, 60)]
    [InlineData(BotDifficulty.Hard, 62, 100)]
    public void An_easy_bot_misses_last_hits_that_a_hard_one_takes(BotDifficulty difficulty, int least, int most)
    {
        const int Creeps = 100;
        var hero = Hero("lina");
        Bot(hero, difficulty);
        var own = Creep(Team.Radiant, 100, 60);
        own.IsLaneCreep = true;
        for (int i = 0; i < Creeps; i++)
        {
            var creep = Creep(Team.Dire, 200);
            creep.IsLaneCreep = true;
            creep.Health = 200;
            own.Orders.Attack(creep);
            RunUntil(() => !creep.IsAlive, limit: 15);
        }

        Assert.InRange(hero.LastHits, least, most);
    }

    [Fact]
    public void Who_farms_a_wave_alone_does_not_wait_for_last_hits()
    {
        RemoveBoss();
        NeutralCamps.Instance!.Object.Destroy();
        SetClock(12 * 60);
        var hero = Hero("sniper", level: 12, x: -1400, z: -1000);
        var bot = Bot(hero);
        var wave = Enumerable.Range(0, 3).Select(i => Creep(Team.Dire, -600, -700 + (80 * i))).ToList();
        wave.ForEach(creep => creep.IsLaneCreep = true);

        RunUntil(() => !wave.Exists(creep => creep.IsAlive), limit: 20);

        Assert.Equal(BotMode.Farm, bot.Mode);
    }

    [Fact]
    public void The_two_halves_of_the_map_have_about_as_many_ward_spots()
    {
        Bot(Hero("lion"));
        RunUntil(() => BotWardSpots.Ready);
        int light = BotWardSpots.All.Count(spot => spot.X + spot.Z < 0);
        int dark = BotWardSpots.All.Count - light;

        Assert.True(light >= 20 && Math.Abs(light - dark) <= 3, $"{light} on the light half, {dark} on the dark one");
    }

    [Fact]
    public void No_ward_that_a_bot_plants_shuts_a_camp()
    {
        Bot(Hero("lion"));
        RunUntil(() => BotWardSpots.Ready);

        Assert.DoesNotContain(BotWardSpots.All, spot => MapData.Camps.Any(camp =>
            KelvoUnits.Flat(spot, Vector3.Clamp(spot, camp.Box.Min, camp.Box.Max)) <= 100));
    }

    [Fact]
    public void A_support_plants_from_its_dispenser_on_open_ground_and_an_enemy_with_true_sight_destroys_the_ward()
    {
        var support = Hero("lion", level: 10);
        Give(support, ItemNames.ObserverWard);
        Give(support, ItemNames.SentryWard);
        var bot = Bot(support, role: BotRole.Support);
        RunUntil(() => bot.Team?.WardSpots.Count > 0);
        SetClock(130);
        support.Position = bot.Team.WardSpots.Find(spot => bot.TowerOver(spot, own: true) is null);
        RunUntil(() => Unit.All.Exists(unit => unit is WardUnit));
        var ward = Unit.All.OfType<WardUnit>().Single();
        Assert.Equal(0, ward.TrueSight);

        support.Object.Destroy();
        var hunter = Hero("sniper", Team.Dire, level: 10);
        hunter.Position = ward.Position + At(100);
        Give(hunter, ItemNames.Gem);
        Bot(hunter);
        RunUntil(() => !ward.IsAlive, limit: 20);
    }

    [Fact]
    public void A_bot_plants_its_ward_although_the_way_to_the_spot_first_leads_away_from_it()
    {
        var support = Hero("lion", Team.Dire, x: 1500, z: 6370, level: 4);
        Give(support, ItemNames.ObserverWard);
        var bot = Bot(support, role: BotRole.HardSupport);
        RunUntil(() => bot.Team?.WardSpots.Count > 0);
        SetClock(130);
        support.Position = At(1500, 6370);
        RunUntil(() => Unit.All.Exists(unit => unit is WardUnit), limit: 40);
    }

    [Fact]
    public void A_bot_does_not_go_to_and_fro_between_its_ward_spot_and_an_enemy_who_stands_on_the_way()
    {
        var place = At(4216, -6623);
        var support = Hero("lion", level: 4);
        Give(support, ItemNames.ObserverWard);
        var bot = Bot(support, role: BotRole.HardSupport);
        RunUntil(() => bot.Team?.WardSpots.Count > 0);
        SetClock(130);
        support.Position = place;
        bot.Team.WardSpots.Clear();
        bot.Team.WardSpots.Add(place + At(-1300));
        var enemy = Hero("axe", Team.Dire);
        enemy.Position = place + At(-650);
        enemy.AddModifier(new StunModifier(), null, null, -1);
        new TestModifier { Untouchable = true }.On(enemy);

        Assert.InRange(ModeChanges(bot, seconds: 7), 1, 4);
    }

    [Fact]
    public void A_bot_destroys_an_enemy_ward_although_the_way_to_it_first_leads_away_from_it()
    {
        var hunter = Hero("sniper", x: 1000, z: -3000, level: 10);
        var ward = WardLogic.Place(Hero("axe", Team.Dire, 7000, 7000), hunter.Position + At(1300), sentry: false, 300, 0);
        WardLogic.Place(hunter, ward.Position + At(100), sentry: true, 300, 1000);
        Bot(hunter);

        RunUntil(() => !ward.IsAlive, limit: 30);
    }

    [Theory]
    [InlineData(Team.Radiant)]
    [InlineData(Team.Dire)]
    public void A_bot_fetches_the_lotus_or_the_wisdom_nearest_to_it(Team side)
    {
        SetClock(WisdomShrine.ChargeInterval);
        Step();
        var hero = Hero("axe", side, level: 10);
        hero.SpendGold(hero.Gold);
        hero.Position = ServerMap.Spawn(side);
        Bot(hero);
        foreach (var kind in (MapObjectKind[])[MapObjectKind.LotusPool, MapObjectKind.WisdomShrine])
        {
            var target = MapObject.All.Where(thing => thing.Kind == kind).MinBy(thing => hero.DistanceFrom(thing.Position))!;
            hero.Teleport(target.Position * 0.92f);
            Assert.NotEqual(0, target.State);
            RunUntil(() => target.State == 0, limit: 30);
        }
    }

    [Theory]
    [InlineData(16, -5770, 3060)]
    [InlineData(22, -6500, 3500)]
    public void Before_the_first_wave_a_bot_neither_passes_a_rune_nor_turns_back_from_it(float clock, float x, float z)
    {
        new SceneObject("Runes").Add<RuneSpawner>();
        SetClock(clock);
        Step();
        var hero = Hero("axe", x: x, z: z);
        var rune = RuneObject.All.MinBy(rune => hero.DistanceFrom(rune.Position))!;
        Bot(hero, role: BotRole.OffLane);

        RunUntil(() => !rune.Available, limit: 5);
    }

    [Fact]
    public void Of_two_bots_only_the_nearer_goes_for_a_rune()
    {
        RemoveBoss();
        new SceneObject("Runes").Add<RuneSpawner>();
        SetClock(30);
        Step();
        var rune = RuneObject.All[0];
        var near = Bot(Hero("axe"));
        var far = Bot(Hero("lina"));
        foreach (var (bot, aside) in new[] { (near, 300), (far, 450) })
        {
            bot.Hero.Teleport(rune.Position + At(aside));
            bot.Hero.AddModifier(new StunModifier(), null, null, -1);
        }

        Run(2);

        Assert.Equal(RuneSpawner.Instance!.spots[rune.Spot], near.ModeTarget);
        Assert.NotEqual(near.ModeTarget, far.ModeTarget);
    }

    [Fact]
    public void A_strong_team_kills_the_main_boss_and_takes_the_aegis()
    {
        RunUntil(() => RoshanUnit.Instance is not null);
        List<HeroUnit> team = [.. BotLineup.RoleOrder.Select(role => Bot(Hero("juggernaut", level: 25), role: role).Hero)];
        team.ForEach(hero => hero.Teleport(RoshanUnit.Instance!.Position * 0.7f));

        RunUntil(() => team.Exists(hero => hero.Items.Has(ItemNames.Aegis)), limit: 90);
    }

    [Fact]
    public void A_bot_leaves_the_aegis_to_a_human_for_some_seconds_before_it_takes_it()
    {
        RunUntil(() => RoshanUnit.Instance is not null);
        var boss = RoshanUnit.Instance!;
        var human = Hero("lina");
        var bot = Bot(Hero("axe", level: 25)).Hero;
        human.Teleport(boss.Position * 0.9f);
        bot.Teleport(boss.Position * 0.9f);
        Kill(boss, human);

        // Until then the body hides the aegis.
        RunUntil(() => RoshanUnit.Instance is null);
        Run(3);
        Assert.False(bot.Items.Has(ItemNames.Aegis));

        RunUntil(() => bot.Items.Has(ItemNames.Aegis));
    }

    [Fact]
    public void Whoever_comes_to_the_main_boss_first_waits_unhurt_for_the_others()
    {
        RunUntil(() => RoshanUnit.Instance is not null);
        var boss = RoshanUnit.Instance!;
        List<HeroUnit> team = [.. BotLineup.RoleOrder.Select(role => Bot(Hero("juggernaut", level: 12), role: role).Hero)];
        team.ForEach(hero => hero.Teleport(boss.Position * 0.4f));
        foreach (var late in team.Skip(1))
            late.AddModifier(new StunModifier(), null, null, -1);

        Run(20);

        Assert.True(team[0].DistanceTo(boss) < 1500, $"{team[0].Brain!.Mode}, {team[0].DistanceTo(boss)} from the boss");
        Assert.Equal(100, team[0].HealthPct);
    }

    [Fact]
    public void The_owner_of_travel_boots_teleports_to_a_creep_at_the_front()
    {
        RemoveBoss();
        var hero = Hero("lina", level: 20);
        hero.SpawnPoint = hero.Position = ServerMap.Spawn(hero.Team);
        hero.AddGold(5000);
        hero.Items.Buy(Def(TravelBootsLogic.Boots));
        var creep = Creep(Team.Radiant, 300, 300);
        creep.IsLaneCreep = true;
        for (int i = 0; i < 4; i++)
            Bot(Hero("sniper", x: 0, z: 100 * i, level: 25), role: BotRole.Support).Hero.AddModifier(new StunModifier(), null, null, -1);
        Bot(hero);
        SetClock(20 * 60);

        RunUntil(() => creep.Find<BootsOfTravelIncoming>() is not null, limit: 15);
    }

    [Theory]
    [InlineData(2, "wave")]
    [InlineData(1, "camp")]
    [InlineData(0, "camp")]
    public void While_a_bot_of_the_team_has_no_trinket_camps_come_before_waves_once_the_second_tier_is_open(int trinkets, string goal)
    {
        RemoveBoss();
        SetClock(NeutralItemsDef.Get(1)!.StartTime);
        var bot = Bot(Hero("juggernaut", x: -1500, z: -1500, level: 15));
        var mate = Bot(Hero("lion", x: -7000, z: -7000), role: BotRole.Support);
        Creep(Team.Dire, -500, -500).IsLaneCreep = true;
        foreach (var crafter in new[] { bot, mate }.Take(trinkets))
        {
            NeutralItems.Of(crafter.Hero).Current = NeutralItems.CraftPrice(NeutralItems.Of(crafter.Hero));
            NeutralItems.Craft(crafter.Hero);
        }

        RunUntil(() => bot.Mode == BotMode.Farm, limit: 5);

        Assert.Equal(goal, bot.ModeTarget is NeutralCamps.Camp ? "camp" : "wave");
    }

    [Fact]
    public void A_bot_stays_at_the_camp_that_it_clears_for_a_trinket_although_its_team_rallies()
    {
        RemoveBoss();
        SetClock(NeutralItemsDef.Get(1)!.StartTime);
        Creep(Team.Radiant, -500, -500).IsLaneCreep = true;
        foreach (var role in BotLineup.RoleOrder.Skip(1))
            Bot(Hero("axe", x: -1500, z: -1500, level: 15), role: role);
        RunUntil(() => NeutralCamps.Instance!.camps.Exists(camp => camp.Units.Count > 0));
        var place = NeutralCamps.Instance!.camps.Find(camp => camp is { Units.Count: > 0, Position.X: < 0, Position.Z: < 0 })!.Position;
        var bot = Bot(Hero("juggernaut", level: 20));
        bot.Hero.Position = place + At(600);
        RunUntil(() => bot.ModeTarget is NeutralCamps.Camp && bot.Team.RallyLane is not null, limit: 10);

        var camp = (NeutralCamps.Camp)bot.ModeTarget!;
        while (camp.Units.Exists(creep => creep.IsAlive))
        {
            Assert.Equal(camp, bot.ModeTarget);
            Step();
        }
    }

    [Fact]
    public void Bots_that_have_stopped_fleeing_take_no_scroll_home()
    {
        List<HeroUnit> team = [.. BotLineup.RoleOrder.Select(role => Bot(Hero("axe", x: 2500, z: 2500, level: 5), role: role).Hero)];
        team.ForEach(hero => hero.Items.Buy(Def(ItemNames.TpScroll)));
        team.ForEach(hero => hero.Health = 0.2f * hero.MaxHealth);
        Run(4);
        Assert.All(team, hero => Assert.Equal(BotMode.Retreat, hero.Brain!.Mode));

        team.ForEach(hero => hero.Health = hero.MaxHealth);
        Run(2);

        Assert.All(team, hero => Assert.Null(hero.Find<TeleportingModifier>()));
    }

    [Fact]
    public void A_bot_lays_down_a_gift_that_it_cannot_use_and_keeps_one_that_it_can()
    {
        var friend = Hero("lina", x: -3000, z: -3000);
        var bot = Bot(Hero("axe", x: -3000, z: -3050));
        var blade = Give(friend, "item_quelling_blade");
        var salve = Give(friend, "item_flask");
        Assert.True(ItemOrders.Hand(friend, blade, bot.Hero) && ItemOrders.Hand(friend, salve, bot.Hero));

        Run(3);

        Assert.Equal(blade, Assert.Single(Pickups.All.OfType<GroundItem>()).Item);
        Assert.Contains(salve, bot.Hero.Items.Bag);
    }

    [Theory]
    [InlineData("item_recipe_magic_wand")]
    [InlineData("item_felt_boots")]
    public void A_laning_bot_uses_up_a_potion_that_keeps_a_purchase_out_of_its_bag(string purchase)
    {
        var hero = Hero("nevermore", x: -1000, z: -1000);
        hero.SpendGold(hero.Gold);
        var salve = Give(hero, "item_flask");
        foreach (string item in new[] { "tango", "quelling_blade", "magic_stick", "circlet", "branches" })
            Give(hero, $"item_{item}");
        var bot = Bot(hero);
        Run(1);
        Assert.True(bot.LaningPhase && hero.Items.Bag.Contains(salve));

        hero.AddGold(1000);
        hero.Items.Buy(Def(purchase));
        Run(3);

        Assert.DoesNotContain(salve, hero.Items.Bag);
    }

    [Fact]
    public void A_bot_eats_what_was_dug_up_as_nobody_buys_it_back()
    {
        var hero = Hero("lina", x: -3000, z: -3000);
        foreach (string find in new[] { "health", "stats", "mana" })
            Give(hero, $"item_foragers_{find}");
        hero.Health /= 2;
        Bot(hero);

        RunUntil(() => !Array.Exists(hero.Items.Bag, item => item?.Def.Name.StartsWith("item_foragers_") == true));
    }

    [Fact]
    public void A_bot_goes_on_to_the_camp_that_it_has_set_out_for_although_its_way_leads_past_another()
    {
        RemoveBoss();
        SetClock(12 * 60);
        var bot = Bot(Hero("juggernaut", x: -3000, z: -3000, level: 20));
        RunUntil(() => bot.ModeTarget is NeutralCamps.Camp);
        var goal = (NeutralCamps.Camp)bot.ModeTarget!;
        var other = NeutralCamps.Instance!.camps.Where(camp => camp != goal && camp.Units.Count > 0)
            .MinBy(camp => KelvoUnits.Flat(camp.Position, goal.Position))!;

        bot.Hero.Position = Vector3.Lerp(goal.Position, other.Position, 0.6f);
        Run(0.5f);

        Assert.Equal(goal, bot.ModeTarget);
    }

    [Fact]
    public void A_bot_buys_back_when_the_enemy_storms_its_base()
    {
        RemoveBoss();
        var lane = BotTeam.For(Team.Radiant).Lane(2);
        while (BotLane.StageOf(lane.Exposed) < BotLane.HighGround)
            lane.Exposed!.Collapse(null);
        SetClock(25 * 60);
        var gate = lane.Exposed!.Position * KelvoUnits.FromOstra;
        Creep(Team.Dire, gate.X + 900, gate.Z + 900).IsLaneCreep = true;
        for (int i = 0; i < 3; i++)
            Bot(Hero("sniper", Team.Dire, gate.X + 900, gate.Z + 700 + (100 * i), level: 25), role: BotLineup.RoleOrder[i]);
        Hero("lion", x: -7000, z: -7000);
        Hero("lina", x: -7000, z: -6900);
        var fallen = Bot(Hero("axe", x: -7000, z: -6800, level: 15)).Hero;
        Kill(fallen);
        Step();
        fallen.AddGold(fallen.BuybackCost + 500);

        RunUntil(() => fallen.IsAlive, limit: 8);
    }
}
