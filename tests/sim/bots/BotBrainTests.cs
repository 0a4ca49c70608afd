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
    [InlineData("axe", "axe_battle_hunger")]
    [InlineData("invoker", "invoker_cold_snap")]
    public void A_bot_neither_casts_nor_keeps_trying_to_cast_what_an_immune_prey_would_swallow(string name, string spell)
    {
        var hero = Hero(name, level: 15);
        var prey = Hero("juggernaut", Team.Dire, x: 350, level: 8);
        new TestModifier { Immune = true, Regen = 300 }.On(prey);
        prey.Health = 0.6f * prey.MaxHealth;
        Invoke(hero, spell);
        Bot(hero);
        hero.Controller!.SpellUsed += slot => Assert.NotEqual(spell, slot.Def.Name);

        int casting = 0;
        for (int step = 0; step < 150; step++)
        {
            Step();
            casting += hero.Orders.IsCasting ? 1 : 0;
        }

        Assert.InRange(casting, 0, 50);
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
    public void The_orb_hero_saves_its_spells_until_its_tornado_has_lifted_the_prey_and_stays_with_it()
    {
        var hero = Hero("invoker", x: -250, z: -250, level: 18);
        var prey = Hero("lion", Team.Dire, x: 50, z: 50, level: 9);
        prey.Health = 0.6f * prey.MaxHealth;
        Invoke(hero, "invoker_sun_strike");
        Invoke(hero, "invoker_tornado");
        var bot = Bot(hero);
        int spells = 0;
        hero.Controller!.SpellUsed += slot => spells += slot.ManaCost > 0 ? 1 : 0;
        hero.AddModifier(new StunModifier(), null, null, 4);

        RunUntil(() => prey.Lifted);
        Assert.Equal(1, spells);
        RunUntil(() => !prey.Lifted);
        Assert.Equal(BotMode.Attack, bot.Mode);
    }

    [Fact]
    public void The_orb_hero_follows_up_its_tornado_although_it_could_hit_another_enemy_meanwhile()
    {
        var hero = Hero("invoker", x: -250, z: -250, level: 18);
        var lifted = Hero("axe", Team.Dire, x: 230, z: -130, level: 6);
        lifted.AddModifier(new StunModifier(), null, null, -1);
        Hero("lion", Team.Dire, x: 50, z: 50, level: 9).Health *= 0.6f;
        Invoke(hero, "invoker_sun_strike");
        Invoke(hero, "invoker_tornado");
        Bot(hero);
        hero.AddModifier(new StunModifier(), null, null, 4);

        RunUntil(() => lifted.Lifted);
        RunUntil(() => BotDanger.Thinkers.Exists(area => lifted.DistanceFrom(area.DangerCenter(0)) < 50), limit: 2);
    }

    [Theory]
    [InlineData("item_force_staff", -100, false)]
    [InlineData("item_force_staff", -500, true)]
    [InlineData("item_hurricane_pike", -500, true)]
    public void A_bot_pushes_a_hunted_ally_away_from_the_hunter_but_not_at_him(string name, float hunter, bool pushed)
    {
        var ally = Hero("lina", x: -300);
        ally.Health = 200;
        Hero("axe", Team.Dire, x: hunter, level: 10).Orders.Attack(ally);
        var helper = Hero("lion", x: -400, z: -200, level: 10);
        var staff = Give(helper, name);
        var bot = Bot(helper);

        RunUntil(() => bot.Mode == BotMode.DefendAlly, limit: 1);
        Run(0.5f);

        Assert.Equal(pushed, !staff.IsReady);
    }

    [Theory]
    [InlineData("sniper", 450, false)]
    [InlineData("sniper", 700, true)]
    [InlineData("axe", 250, true)]
    public void A_bot_pushes_itself_after_its_prey_but_no_marksman_into_its_arms(string name, float aside, bool pushed)
    {
        var hero = Hero(name, x: -1500, z: -1500, level: 12);
        var prey = Hero("lion", Team.Dire, x: aside - 1500, z: aside - 1500, level: 6);
        prey.Health = 0.4f * prey.MaxHealth;
        prey.AddModifier(new StunModifier(), null, null, -1);
        Hero("axe", x: aside - 1400, z: aside - 1400).Orders.Attack(prey);
        Bot(prey);
        var staff = Give(hero, "item_force_staff");
        var bot = Bot(hero);

        RunUntil(() => bot.Mode == BotMode.Attack, limit: 1);
        Run(0.5f);

        Assert.Equal(pushed, !staff.IsReady);
    }

    [Theory]
    [InlineData("item_mekansm", 0.1f)]
    [InlineData("item_guardian_greaves", 0.1f)]
    [InlineData("item_magic_wand", 0.1f)]
    [InlineData("item_holy_locket", 0.1f)]
    [InlineData("item_orchid", 1)]
    [InlineData("item_bloodthorn", 1)]
    public void A_bot_uses_an_item_and_its_upgrade_alike(string name, float health)
    {
        var enemy = Hero("lion", Team.Dire, x: 250, level: 3);
        var hero = Hero("juggernaut", x: -150, level: 12);
        enemy.Orders.Attack(hero);
        hero.Health *= health;
        var item = Give(hero, name);
        item.Charges = 10;
        Bot(hero);

        RunUntil(() => item.Used, limit: 5);
    }

    [Fact]
    public void A_bot_that_rests_between_its_spells_still_seizes_the_prey_that_it_rots()
    {
        var hero = Hero("pudge", x: -250, z: -250, level: 12);
        Hero("lion", Team.Dire, x: -100, z: -100, level: 6).Mana = 0;
        Bot(hero, BotDifficulty.Medium);
        hero.AddModifier(new StunModifier(), null, null, 4);
        RunUntil(() => hero.Find<RotAura>() is not null);
        hero.Ability("pudge_meat_hook")!.StartCooldown(10);

        RunUntil(() => hero.Orders.ChannelName == "pudge_dismember", limit: 2);
    }

    [Fact]
    public void A_bot_does_not_carry_its_spin_away_from_its_prey()
    {
        var hero = Hero("juggernaut", x: -250, z: -250, level: 12);
        Hero("axe", Team.Dire, x: -100, z: -100, level: 12).AddModifier(new StunModifier(), null, null, -1);
        var bot = Bot(hero);
        RunUntil(() => hero.Find<BladeFurySpin>() is not null);

        for (int i = 0; i < 15; i++)
            Creep().AddModifier(new StunModifier(), null, null, -1);
        Run(3);

        Assert.Equal(BotMode.Attack, bot.Mode);
    }

    [Fact]
    public void A_bot_strikes_the_blow_that_it_has_begun_before_it_goes_back_to_its_lane()
    {
        var hero = Hero("axe", x: -250, z: -250);
        var prey = Hero("lion", Team.Dire, x: -100, z: -100);
        prey.AddModifier(new StunModifier(), null, null, -1);
        Bot(hero);
        for (int blow = 0; blow < 5; blow++)
        {
            prey.Health = 0.4f * prey.MaxHealth;
            RunUntil(() => hero.Orders.WindupTarget == prey);

            prey.Health = prey.MaxHealth;
            RunUntil(() => hero.Orders.WindupTarget is null);
            Assert.True(prey.Health < prey.MaxHealth);
        }
    }

    [Fact]
    public void While_its_prey_hangs_in_the_air_a_bot_hits_the_enemy_beside_it()
    {
        var hero = Hero("skeleton_king", x: -1500, z: -1500, level: 15);
        var prey = Hero("lion", Team.Dire, x: -1350, z: -1350, level: 6);
        prey.Health = 0.7f * prey.MaxHealth;
        var other = Hero("axe", Team.Dire, x: -1550, z: -1350, level: 6);
        var bot = Bot(hero, BotDifficulty.Easy);
        RunUntil(() => bot.Prey == prey && bot.Mode == BotMode.Attack);

        Use(prey, Give(prey, "item_cyclone"), prey);
        RunUntil(() => hero.Orders.WindupTarget == other, limit: 2);

        Assert.True(prey.Lifted);
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(15, false)]
    public void The_mana_cutter_leaps_only_to_where_it_would_stay(int guards, bool leaps)
    {
        var hero = Hero("antimage", x: -1500, z: -1500, level: 12);
        Hero("lion", Team.Dire, x: -1100, z: -1100, level: 6).AddModifier(new StunModifier(), null, null, -1);
        for (int i = 0; i < guards; i++)
            Creep(x: -1000, z: -1000).AddModifier(new StunModifier(), null, null, -1);
        Bot(hero);
        hero.AddModifier(new StunModifier(), null, null, 3);

        Run(3.5f);

        Assert.Equal(leaps, !hero.Ability("antimage_blink")!.IsReady);
    }

    [Fact]
    public void A_bot_does_not_leave_its_lifted_prey_for_somebody_who_is_not_worth_a_fight()
    {
        var hero = Hero("skeleton_king", x: -1500, z: -1500, level: 15);
        var prey = Hero("lion", Team.Dire, x: -1350, z: -1350, level: 6);
        prey.Health = 0.7f * prey.MaxHealth;
        Hero("axe", Team.Dire, x: -1630, z: -1070, level: 21);
        var bot = Bot(hero);
        RunUntil(() => bot.Prey == prey && bot.Mode == BotMode.Attack);

        Use(prey, Give(prey, "item_cyclone"), prey);
        while (prey.Lifted)
        {
            Assert.Equal(BotMode.Attack, bot.Mode);
            Step();
        }
    }

    [Fact]
    public void A_bot_spends_its_last_stand_on_its_enemy()
    {
        var hero = Hero("skeleton_king", x: -250, z: -250, level: 5);
        var foe = Hero("lion", Team.Dire, level: 5);
        Bot(hero);
        Run(0.5f);

        hero.Mana = 0;
        hero.TakeDamage(DamageInfo.Fatal(foe));
        RunUntil(() => hero.Orders.WindupTarget == foe, limit: 2);
    }

    [Fact]
    public void An_easy_bot_does_not_hit_whoever_vanishes_before_it_has_reacted()
    {
        UseFog();
        var hero = Hero("skeleton_king", x: -250, z: -250, level: 12);
        var prey = Hero("lina", Team.Dire, level: 6);
        prey.Mana = 0;
        var bot = Bot(hero, BotDifficulty.Easy);
        int spells = 0;
        hero.Controller!.SpellUsed += _ => spells++;
        Step();
        RunUntil(() => bot.Busy);

        prey.AddModifier(new FadeInvisibility(0), null, null, 5);
        Run(2);

        Assert.Equal(0, spells);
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
    public void A_passive_bot_does_not_fight_for_a_hunted_ally()
    {
        var ally = Hero("lina", x: -300);
        ally.Health = 200;
        var hunter = Hero("axe", Team.Dire, x: -100, level: 10);
        hunter.Orders.Attack(ally);
        var bot = Bot(Hero("lion", x: -400, z: -200, level: 10), BotDifficulty.Passive);

        Run(1);

        Assert.NotEqual(hunter, bot.Hero.Orders.Target);
    }

    [Fact]
    public void A_strong_bot_does_not_run_from_the_fire_of_a_weak_hero()
    {
        var prey = Hero("axe", Team.Dire, level: 6);
        Give(prey, "item_radiance");
        Bot(Hero("juggernaut", x: -200, z: -200, level: 15));

        RunUntil(() => !prey.IsAlive, limit: 8);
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

    [Fact]
    public void A_bot_that_has_to_flee_no_longer_walks_up_to_an_enemy_for_a_spell()
    {
        var hero = Hero("crystal_maiden", x: -3000, z: -3000, level: 8);
        var enemy = Hero("lion", Team.Dire, x: -1500, z: -1500);
        Bot(hero);
        Run(0.5f);
        Assert.True(hero.Controller!.TryCast(Learn(hero, "crystal_maiden_frostbite"), Vector3.Zero, enemy));
        Assert.True(hero.Controller.HasPendingCast);

        hero.Health = hero.MaxHealth / 10;
        Run(1);

        Assert.False(hero.Controller.HasPendingCast);
    }

    [Fact]
    public void A_bot_that_brings_a_hunted_ally_its_cape_walks_without_a_halt_but_does_not_follow_him_home()
    {
        var ally = Hero("lina", x: -3000, z: -3000, level: 6);
        ally.Health = 250;
        var hunter = Hero("axe", Team.Dire, x: -2800, z: -2800, level: 8);
        hunter.Orders.Attack(ally);
        hunter.AddModifier(new StunModifier(), null, null, -1);
        var helper = Hero("lion", x: -1200, z: -4800, level: 10);
        Give(helper, "item_glimmer_cape");
        Bot(helper);
        RunUntil(() => helper.Controller!.HasPendingCast);

        for (int step = 0; step < 100; step++)
        {
            Step();
            Assert.True(helper.Controller!.HasPendingCast, $"halts after {step} steps");
        }

        ally.Position = At(-6800, -6400);
        RunUntil(() => !helper.Controller!.HasPendingCast, limit: 4);
    }

    [Theory]
    [InlineData("axe", "axe_culling_blade")]
    [InlineData("crystal_maiden", "crystal_maiden_frostbite")]
    [InlineData("crystal_maiden", "crystal_maiden_crystal_nova")]
    public void A_bot_does_not_tie_itself_to_a_prey_far_out_of_reach_of_its_spell(string name, string spell)
    {
        var hero = Hero(name, x: -600, z: -600, level: 15);
        var prey = Hero("lion", Team.Dire, x: 200, z: 200);
        prey.Health = 150;
        var helper = Hero("juggernaut", x: 200, level: 15);
        helper.Orders.Attack(prey);
        helper.AddModifier(new StunModifier(), null, null, -1);
        var bot = Bot(hero);
        Learn(hero, spell, 3);

        RunUntil(() => bot.Prey == prey && bot.Mode == BotMode.Attack, limit: 2);
        Run(0.3f);

        Assert.True(hero.Orders.Target == prey && !hero.Controller!.HasPendingCast);
    }

    [Fact]
    public void A_fleeing_bot_does_not_follow_its_pursuer_for_a_spell()
    {
        var hero = Hero("skeleton_king", x: -3000, z: -3000, level: 8);
        var enemy = Hero("lion", Team.Dire, x: -1500, z: -1500);
        hero.Health = hero.MaxHealth / 10;
        var bot = Bot(hero);
        RunUntil(() => bot.Mode == BotMode.Retreat);

        Assert.True(hero.Controller!.TryCast(Learn(hero, "skeleton_king_hellfire_blast"), Vector3.Zero, enemy));
        Run(0.5f);

        Assert.False(hero.Controller.HasPendingCast);
    }

    [Theory]
    [InlineData(5, false)]
    [InlineData(18, true)]
    public void After_the_laning_phase_bots_grow_bolder(int minute, bool stays)
    {
        SetClock(minute * 60);
        for (int i = 0; i < 2; i++)
            Hero("axe", Team.Dire, x: -2850, z: -2850 + (100 * i), level: 10).AddModifier(new StunModifier(), null, null, -1);
        var bot = Bot(Hero("lina", x: -3000, z: -3000, level: 10));
        bot.Hero.AddModifier(new StunModifier(), null, null, -1);

        Run(0.5f);

        Assert.Equal(stays, bot.SafeAt(bot.Hero.Position));
    }

    [Theory]
    [InlineData(100, 0, true)]
    [InlineData(15, 0, false)]
    [InlineData(15, 15, true)]
    public void A_bot_does_not_flee_from_enemies_who_flee_themselves_but_from_their_creeps(int healthPct, int creeps, bool flees)
    {
        for (int i = 0; i < 3; i++)
        {
            var enemy = Hero("axe", Team.Dire, x: -2850, z: -2850 + (100 * i), level: 25);
            enemy.Health = healthPct / 100f * enemy.MaxHealth;
            enemy.AddModifier(new StunModifier(), null, null, -1);
            Bot(enemy);
        }

        var bot = Bot(Hero("lina", x: -3000, z: -3000, level: 10));
        bot.Hero.AddModifier(new StunModifier(), null, null, -1);
        for (int i = 0; i < creeps; i++)
            Creep(x: -2900, z: -2900);

        Run(2);

        Assert.Equal(flees, bot.Mode == BotMode.Retreat);
    }

    [Theory]
    [InlineData(false, true)]
    [InlineData(true, false)]
    public void A_healthy_bot_flees_at_once_when_its_side_is_outnumbered_by_two(bool hasFriend, bool flees)
    {
        for (int i = 0; i < 3; i++)
            Hero("axe", Team.Dire, x: -2850, z: -2850 + (100 * i), level: 25).AddModifier(new StunModifier(), null, null, -1);
        if (hasFriend)
            Hero("lion", x: -3800, z: -3800);
        var bot = Bot(Hero("lina", x: -3000, z: -3000, level: 10));
        bot.Hero.AddModifier(new StunModifier(), null, null, -1);

        Run(1);

        Assert.Equal(flees, bot.Mode == BotMode.Retreat);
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

    [Fact]
    public void Who_defends_the_last_towers_does_not_run_out_to_an_enemy_and_back()
    {
        var lane = BotTeam.For(Team.Radiant).Lane(2);
        while (BotLane.StageOf(lane.Exposed) < BotLane.LastTowers)
            lane.Exposed!.Collapse(null);
        var outward = At(1, 1).Normalized();
        for (int i = 0; i < 3; i++)
        {
            var enemy = Hero("axe", Team.Dire);
            enemy.Position = lane.Exposed!.Position + (outward * KelvoUnits.U(1950)) + At(100 * i);
            enemy.AddModifier(new StunModifier(), null, null, -1);
        }

        var defender = Hero("axe", level: 25);
        defender.Position = lane.Exposed!.Position + (outward * KelvoUnits.U(1400));
        var bot = Bot(defender);

        Assert.InRange(ModeChanges(bot, seconds: 8), 0, 3);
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

    [Theory]
    [InlineData("takes the safe lane instead of the middle", BotRole.MidLane, 3, 3, BotRole.SafeLane)]
    [InlineData("takes the middle instead of a side lane", BotRole.OffLane, 2, 2, BotRole.MidLane)]
    [InlineData("helps in the safe lane", BotRole.MidLane, 2, 3, BotRole.None)]
    [InlineData("has had enough of the middle", BotRole.MidLane, 2, 3, BotRole.SafeLane, 70)]
    [InlineData("supports the other core", BotRole.HardSupport, 1, 1, BotRole.Support)]
    public void A_bot_takes_the_lane_that_a_person_leaves_for_good(
        string person, BotRole place, int first, int then, BotRole sent, float stay = 20)
    {
        var team = BotTeam.For(Team.Radiant);
        var hero = Hero("lina");
        BotBrain[] bots = [.. BotLineup.RoleOrder.Where(role => role != place).Select(role => Bot(Hero("axe"), role: role))];
        foreach (int lane in (ReadOnlySpan<int>)[first, then])
        {
            hero.Position = team.Lane(lane).LocationAlong(0.3f);
            Run(stay);
        }

        foreach (var bot in bots)
            Assert.True(bot.Lane == team.LaneForRole(bot.Role == sent ? place : bot.Role), $"{person}: {bot.Role}");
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
    public void A_bot_hooks_whoever_has_just_jumped_to_it_not_the_air_behind_itself()
    {
        var hero = Hero("pudge", x: -250, z: -250, level: 15);
        var hook = Learn(hero, "pudge_meat_hook", 4);
        var prey = Hero("axe", Team.Dire, x: 900, z: 900, level: 4);
        Bot(hero);
        hero.AddModifier(new StunModifier(), null, null, 2);
        Run(2);

        prey.Teleport(At(50, 50));
        prey.Health = 0.4f * prey.MaxHealth;
        RunUntil(() => !hook.IsReady);

        Assert.True(Vector3.Dot(hero.Object.Forward, hero.DirectionTo(prey.Position)) > 0.9f);
    }

    [Fact]
    public void A_bot_expects_whoever_has_been_pushed_to_stay_where_he_was_left()
    {
        Bot(Hero("pudge", x: -6000, z: -6000));
        var hero = Hero("lina", Team.Dire, x: -2500, z: -2500);
        var staff = Give(hero, "item_force_staff");
        Run(1);

        Use(hero, staff, hero);
        Run(0.7f);

        Assert.InRange(KelvoUnits.Flat(BotHistory.Predict(hero, 1), hero.Position), 0, 50);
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

    [Fact]
    public void A_bot_finds_its_way_out_of_a_harmful_area_past_another_one_behind_it()
    {
        var hero = Hero("axe", x: -1500, z: -1500);
        var bot = Bot(hero);
        Run(10);
        var behind = At(-424, -424);
        var sniper = Hero("sniper", Team.Dire, level: 10);
        sniper.Position = hero.Position - (behind * 1.5f);
        var shrapnel = Learn(sniper, "sniper_shrapnel");
        Vector3[] centers = [hero.Position - (behind / 6), hero.Position + behind];
        foreach (var center in centers)
        {
            sniper.Controller!.TryCastAt(shrapnel, center);
            Run(0.5f);
            shrapnel.EndCooldown();
        }

        RunUntil(() => bot.Mode == BotMode.Evasive, limit: 2);
        RunUntil(() => centers.All(center => KelvoUnits.Flat(hero.Position, center) > 425), limit: 3);
    }

    [Fact]
    public void A_bot_does_not_walk_back_into_the_harmful_area_that_covers_its_place()
    {
        var hero = Hero("axe", x: -1500, z: -1500);
        var bot = Bot(hero);
        Run(10);
        var center = hero.Position;
        var sniper = Hero("sniper", Team.Dire);
        sniper.Position = center + At(1200);
        sniper.Controller!.TryCastAt(Learn(sniper, "sniper_shrapnel"), center);
        RunUntil(() => bot.Mode == BotMode.Evasive);
        RunUntil(() => KelvoUnits.Flat(hero.Position, center) > 425);

        for (int look = 0; look < 50; look++)
        {
            Run(0.1f);
            Assert.True(KelvoUnits.Flat(hero.Position, center) > 425, $"back after {look / 10f} s");
        }
    }

    [Theory]
    [InlineData(0)]
    [InlineData(500)]
    public void A_bot_does_not_pace_before_harmful_areas_that_lie_across_its_way(float gap)
    {
        var hero = Hero("axe", x: -5000, z: -5000, level: 5);
        Bot(hero);
        var center = At(-3600, -3600);
        RunUntil(() => hero.DistanceFrom(center) < 1100);
        foreach (float aside in new[] { -gap / 2, gap / 2 })
        {
            var sniper = Hero("sniper", Team.Dire, x: -2700, z: -2700);
            sniper.Controller!.TryCastAt(Learn(sniper, "sniper_shrapnel"), center + At(aside, -aside));
        }

        for (int look = 0; look < 80; look++)
        {
            Run(0.1f);
            Assert.DoesNotContain(BotDanger.Thinkers, area => hero.DistanceFrom(area.DangerCenter(0)) < area.DangerRadius(0));
        }
    }

    [Fact]
    public void A_bot_fights_on_in_the_harmful_area_in_which_its_prey_stands()
    {
        var prey = Hero("lion", Team.Dire, x: -1500, z: -1500, level: 8);
        prey.Mana = 0;
        var bot = Bot(Hero("axe", x: -1900, z: -1900, level: 12));
        var sniper = Hero("sniper", Team.Dire, x: -600, z: -600);
        sniper.Controller!.TryCastAt(Learn(sniper, "sniper_shrapnel"), prey.Position);

        RunUntil(() => !prey.IsAlive || bot.Mode == BotMode.Evasive);

        Assert.False(prey.IsAlive);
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
    public void A_bot_that_a_boss_has_given_the_shard_buys_no_other()
    {
        SetClock(25 * 60);
        Step();
        var hero = MatchHost.AddBot(
            "npc_kelvo_hero_crystal_maiden", Team.Radiant, ServerMap.Spawn(Team.Radiant, 0), BotRole.HardSupport, (int)BotDifficulty.Hard);
        hero.AddModifier(new StunModifier(), null, null, -1);
        hero.HasShard = true;
        hero.AddGold(20000);

        Run(60);

        Assert.False(hero.Items.Has(ItemNames.Shard, withStash: true));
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
