namespace Kelvo.Sim.Tests;

/// <summary>Single bots in staged situations on the real map, without creep waves.</summary>
public sealed class BotBrainTests : BotTest
{
    [Theory]
    [InlineData("axe")]
    [InlineData("antimage")]
    [InlineData("crystal_maiden")]
    [InlineData("earthshaker")]
    [InlineData("invoker")]
    [InlineData("juggernaut")]
    [InlineData("lina")]
    [InlineData("lion")]
    [InlineData("nevermore")]
    [InlineData("pudge")]
    [InlineData("skeleton_king")]
    [InlineData("sniper")]
    public void A_strong_bot_kills_a_weak_hero_with_spells(string name)
    {
        var hero = Hero(name, x: -250, z: -250, level: 15);
        var prey = Hero("lion", Team.Dire, x: 100, z: 100, level: 4);
        prey.Health = prey.MaxHealth / 2;
        prey.Mana = 0;
        var bot = Bot(hero);
        int spells = 0;
        hero.Controller!.SpellUsed += slot => spells += slot is { IsItem: false, ManaCost: > 0 } ? 1 : 0;
        hero.AddModifier(new StunModifier(), null, null, 2.5f);

        RunUntil(() => !prey.IsAlive, limit: 20);

        Assert.Equal(BotMode.Attack, bot.Mode);
        Assert.NotEqual(0, spells);
    }

    [Theory]
    [InlineData("lina", "lina_laguna_blade", "juggernaut", true, true)]
    [InlineData("lina", "lina_laguna_blade", "juggernaut", false, false)]
    [InlineData("lina", "lina_laguna_blade", "crystal_maiden", true, false)]
    [InlineData("lion", "lion_finger_of_death", "crystal_maiden", true, true)]
    [InlineData("lion", "lion_finger_of_death", "crystal_maiden", false, false)]
    public void A_great_blow_waits_for_a_second_attacker_and_a_worthy_victim(
        string name, string spell, string victim, bool helped, bool struck)
    {
        var hero = Hero(name, x: -250, z: -250, level: 15);
        var prey = Hero(victim, Team.Dire, x: 100, z: 100, level: 4);
        prey.Health = 0.6f * prey.MaxHealth;
        var helper = Hero("axe", x: 100, z: -300, level: 15);
        if (helped)
            helper.Orders.Attack(prey);
        var bot = Bot(hero);
        helper.AddModifier(new StunModifier(), null, null, 5);
        hero.AddModifier(new StunModifier(), null, null, 5);

        Run(1);

        Assert.Equal(BotMode.Attack, bot.Mode);
        Assert.Equal(struck, bot.UsageOf(Learn(hero, spell, 3))!.Consider() > 0);
    }

    [Theory]
    [InlineData("invoker")]
    [InlineData("lina")]
    public void An_easy_bot_rests_between_its_spells(string name)
    {
        var hero = Hero(name, x: -250, z: -250, level: 15);
        var prey = Hero("crystal_maiden", Team.Dire, x: 100, z: 100, level: 10);
        Bot(hero, BotDifficulty.Easy);
        List<float> casts = [];
        hero.Controller!.SpellUsed += slot => casts.AddRange(slot is { IsItem: false, ManaCost: > 0 } ? [SimTime.Now] : []);

        for (int look = 0; look < 300; look++)
        {
            prey.Health = 0.5f * prey.MaxHealth;
            prey.Mana = 0;
            Run(0.1f);
        }

        Assert.True(casts.Count > 1, $"{casts.Count} casts");
        Assert.All(casts.Zip(casts.Skip(1)), pair => Assert.True(pair.Second - pair.First >= 6));
    }

    [Fact]
    public void A_passive_bot_leaves_a_weak_hero_alone()
    {
        Bot(Hero("lina", x: -300, z: -300, level: 15), BotDifficulty.Passive);
        var prey = Hero("lion", Team.Dire, x: 100, z: 100);

        Run(10);

        Assert.Equal(prey.MaxHealth, prey.Health);
    }

    [Fact]
    public void A_spent_bot_walks_home_and_stays_until_it_is_healed()
    {
        var hero = Hero("axe", x: -3000, z: -3000, level: 8);
        hero.Health = hero.MaxHealth / 10;
        hero.SpendGold(hero.Gold);
        var bot = Bot(hero);

        Step();
        RunUntil(() => bot.NearOwnFountain, limit: 30);
        RunUntil(() => !bot.NearOwnFountain, limit: 40);

        Assert.InRange(hero.Health / hero.MaxHealth, 0.9f, 1);
    }

    [Theory]
    [InlineData(-10, true)]
    [InlineData(100, false)]
    public void A_bot_knows_how_far_an_enemy_tower_reaches(float beyond, bool reached)
    {
        var tower = BotTeam.For(Team.Dire).Lane(2).Exposed!;
        var hero = Hero("axe");
        var bot = Bot(hero);
        Run(0.1f);

        hero.Position = tower.Position + At(tower.AttackRange + tower.HullRadius + hero.HullRadius + beyond);

        Assert.Equal((reached, reached), (tower.Orders.InAttackRange(hero), bot.UnderEnemyTower(hero.Position)));
    }

    [Fact]
    public void As_many_bots_defend_an_outer_tower_as_enemies_are_on_their_way_to_it()
    {
        RemoveBoss();
        var tower = BotTeam.For(Team.Radiant).Lane(2).Exposed!;
        for (int i = 0; i < 3; i++)
            Hero("axe", Team.Dire, level: 20).Position = tower.Position + At(1300, 100 * i);
        BotBrain[] bots = [.. BotLineup.RoleOrder.Select(role => Bot(Hero("lina", x: -4000, z: -4000, level: 20), role: role))];

        Run(5);

        Assert.Equal(3, bots.Count(bot => bot.Mode == BotMode.DefendMid));
    }

    [Fact]
    public void In_its_base_a_team_defends_the_building_that_is_attacked_not_one_nearby()
    {
        var team = BotTeam.For(Team.Radiant);
        foreach (var (lane, stage) in ((int, int)[])[(1, 3), (2, 4), (3, 3)])
        {
            while (BotLane.StageOf(team.Lane(lane).Exposed) < stage)
                team.Lane(lane).Exposed!.Collapse(null);
        }

        var barracks = team.Lane(2).Exposed!.Position;
        for (int i = 0; i < 5; i++)
            Hero("axe", Team.Dire, level: 20).Position = barracks + At(300, 100 * i);
        foreach (var role in BotLineup.RoleOrder)
            Bot(Hero("lina", x: -6900, z: -6900, level: 20), role: role);

        Run(2);

        Assert.Equal(team.Lane(2), team.TeamDefendLane);
    }

    [Theory]
    [InlineData("healthy, at home", 60, -5500, false)]
    [InlineData("healthy enough, in the fountain", 60, -7000, false)]
    [InlineData("wounded, at home", 40, -5500, true)]
    [InlineData("healthy, far away", 60, -1500, true)]
    public void While_the_main_building_is_hit_healthy_bots_at_home_fight_on(string who, int healthPct, float place, bool flees)
    {
        var lane = BotTeam.For(Team.Radiant).Lane(2);
        while (lane.Exposed is { Kind: not BuildingKind.Ancient } building)
            building.Collapse(null);
        for (int i = 0; i < 5; i++)
            Hero("axe", Team.Dire, place, place + (100 * i), level: 25).AddModifier(new StunModifier(), null, null, -1);
        var striker = Hero("axe", Team.Dire);
        striker.Position = lane.Exposed!.Position + At(250);
        striker.Orders.Attack(lane.Exposed);
        var bot = Bot(Hero("lina", x: place, z: place - 250, level: 10));
        bot.Hero.Health = healthPct / 100f * bot.Hero.MaxHealth;
        bot.Hero.AddModifier(new StunModifier(), null, null, -1);

        Run(2);

        Assert.True(flees == (bot.Mode == BotMode.Retreat), $"{who}: {bot.Mode}");
    }

    [Fact]
    public void Bots_leave_the_boss_for_creeps_that_are_at_their_last_buildings()
    {
        var team = BotTeam.For(Team.Radiant);
        var lane = team.Lane(2);
        while (BotLane.StageOf(lane.Exposed) < BotLane.LastTowers)
            lane.Exposed!.Collapse(null);
        BotBrain[] bots = [.. BotLineup.RoleOrder.Select(role => Bot(Hero("lina", level: 25), role: role))];
        foreach (var bot in bots)
            bot.Hero.Position = RoshanUnit.PitNow * 0.8f;
        RunUntil(() => team.HuntsBoss);

        var creep = Creep(Team.Dire);
        creep.IsLaneCreep = true;
        creep.Position = lane.Exposed!.Position + At(200);
        creep.Orders.Attack(lane.Exposed);
        new TestModifier { Untouchable = true }.On(creep);

        RunUntil(() => bots.Any(bot => bot.Mode.IsDefend()), limit: 10);
    }

    [Theory]
    [InlineData(Team.Radiant)]
    [InlineData(Team.Dire)]
    public void Of_the_last_two_towers_bots_defend_the_one_that_is_hit(Team side)
    {
        var lane = BotTeam.For(side).Lane(2);
        while (BotLane.StageOf(lane.Exposed) < BotLane.LastTowers)
            lane.Exposed!.Collapse(null);
        var other = BuildingUnit.AllBuildings.Single(tower => tower.Team == side && tower.Tier == 4 && tower != lane.Exposed);
        var creep = Creep(side == Team.Radiant ? Team.Dire : Team.Radiant);
        creep.Position = other.Position * 0.95f;
        creep.Orders.Attack(other);
        var hero = Hero("lina", side, level: 25);
        hero.Position = lane.Exposed!.Position * 1.1f;
        Bot(hero);

        RunUntil(() => hero.Orders.Target == creep);
    }

    [Fact]
    public void A_bot_steps_out_of_a_harmful_area()
    {
        var hero = Hero("axe", x: -1500, z: -1500);
        var bot = Bot(hero);
        Run(3);
        var sniper = Hero("sniper", Team.Dire, x: -300, z: -300);
        var center = hero.Position;

        sniper.Controller!.TryCastAt(Learn(sniper, "sniper_shrapnel"), center);

        RunUntil(() => bot.Mode == BotMode.Evasive, limit: 3);
        RunUntil(() => KelvoUnits.Flat(hero.Position, center) > 425, limit: 3);
    }

    [Theory]
    [InlineData(BotDifficulty.Easy, 3)]
    [InlineData(BotDifficulty.Medium, 4)]
    [InlineData(BotDifficulty.Hard, 5)]
    public void Weaker_teams_push_in_smaller_groups_but_they_do_push(BotDifficulty difficulty, int pushers)
    {
        RemoveBoss();
        BotBrain[] bots = [.. BotLineup.RoleOrder.Select(role => Bot(Hero("lina", x: -2000, z: -2000, level: 20), difficulty, role))];

        Run(3);

        Assert.Equal(pushers, bots[0].Team.Lane(2).PushAssignees.Count);
        Assert.Contains(bots, bot => bot.Mode == BotMode.PushMid);
    }

    [Fact]
    public void A_lane_leads_through_towers_and_barracks_to_the_main_building()
    {
        var lane = BotTeam.For(Team.Dire).Lane(1);
        List<int> stages = [];
        List<string> lastTowers = [];

        for (; lane.Exposed is { } building; building.Collapse(null))
        {
            Assert.False(building.MapInvulnerable && stages.Count > 0, $"{building.Def.Name} is still protected.");
            stages.Add(BotLane.StageOf(building));
            if (stages[^1] == BotLane.LastTowers)
                lastTowers.Add(building.TargetName!);
        }

        Assert.Equal([1, 2, 3, 4, 4, 5, 5, 6], stages);
        Assert.Equal(["kelvo_badguys_tower4_top", "kelvo_badguys_tower4_bot"], lastTowers);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_team_inside_an_open_base_finishes_it_with_or_without_a_wave_and_leaves_the_barracks_of_another_lane(bool wave)
    {
        RemoveBoss();
        SetClock(25 * 60);
        var enemy = BotTeam.For(Team.Dire);
        while (enemy.Lane(2).Exposed is { Tier: < 4, Kind: not BuildingKind.Ancient } building)
            building.Collapse(null);
        while (enemy.Lane(1).Exposed is { Kind: BuildingKind.Tower } tower)
            tower.Collapse(null);
        var gate = enemy.Lane(2).Exposed!;
        var barracks = enemy.Lane(1).Exposed!;
        foreach (var building in (BuildingUnit[])(wave ? [gate, barracks] : [barracks]))
        {
            var place = building.Position * (0.93f * KelvoUnits.FromOstra);
            Creep(Team.Radiant, place.X, place.Z).IsLaneCreep = true;
        }

        foreach (var role in BotLineup.RoleOrder)
            Bot(Hero("lina", level: 30), role: role).Hero.Teleport(gate.Position * 0.9f);

        RunUntil(() => enemy.Lane(2).Exposed is null, limit: 60);

        Assert.Equal(barracks.MaxHealth, barracks.Health);
    }

    [Fact]
    public void With_enough_gold_every_bot_ends_up_with_the_last_item_of_its_build()
    {
        var heroes = HeroPool.Ported().ConvertAll(name =>
            MatchHost.AddBot(name, Team.Radiant, ServerMap.Spawn(Team.Radiant, 0), BotRole.SafeLane, (int)BotDifficulty.Hard));
        foreach (var hero in heroes)
        {
            hero.AddModifier(new StunModifier(), null, null, -1);
            hero.AddGold(60000);
        }

        Run(300);

        Assert.All(heroes, hero => Assert.False(hero.NeedsUpgradeChoice(scepter: true) || hero.NeedsUpgradeChoice(scepter: false)));
        Assert.All(heroes, hero => Assert.True(
            hero.Items.Has(BotData.Loadout(hero.Def.Name)[^1]),
            $"{hero.Def.Name} holds {string.Join(' ', hero.Items.Owned())}"));
    }

    [Fact]
    public void A_human_takes_a_role_of_its_hero_and_bots_fill_the_others_without_repeating_a_hero()
    {
        var lineup = BotLineup.Pick([("npc_kelvo_hero_lion", Team.Dire)], HeroPool.Ported(), _ => 0);

        Assert.Equal(BotRole.HardSupport, lineup.Single(slot => slot.Human).Role);
        Assert.Equal(10, lineup.DistinctBy(slot => slot.Hero).Count());
        Assert.Equal(10, lineup.DistinctBy(slot => (slot.Team, slot.Role)).Count());
    }

    [Fact]
    public void No_two_heroes_that_bots_play_always_meet_as_enemies()
    {
        var lineups = Enumerable.Range(0, 200).Select(seed => BotLineup.Pick([], HeroPool.Ported(), new Random(seed).Next));
        var teams = lineups.SelectMany(lineup => lineup.GroupBy(seat => seat.Team, seat => seat.Hero)).ToList();
        var played = HeroPool.Ported().FindAll(BotData.Implemented);

        Assert.All(played, one => Assert.All(played, other => Assert.Contains(teams, team => team.Contains(one) && team.Contains(other))));
    }

    [Fact]
    public void Neither_team_is_left_with_the_heroes_that_do_not_suit_their_roles()
    {
        var seats = Enumerable.Range(0, 200).SelectMany(seed => BotLineup.Pick([], HeroPool.Ported(), new Random(seed).Next)).ToList();

        Assert.InRange(seats.Count(seat => !BotData.Roles(seat.Hero).HasFlag(seat.Role)), 0, seats.Count / 40);
        Assert.All(
            seats.GroupBy(seat => seat.Hero),
            hero => Assert.InRange(hero.Count(seat => seat.Team == Team.Radiant) - hero.Count() / 2, -30, 30));
    }
}
