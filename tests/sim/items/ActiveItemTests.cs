namespace Kelvo.Sim.Tests;

public sealed class ActiveItemTests : ItemTest
{
    private readonly HeroUnit hero;
    private readonly HeroUnit enemy;

    public ActiveItemTests()
    {
        hero = Hero("lina", level: 15);
        enemy = Hero("pudge", Team.Dire, x: 400, level: 15);
    }

    [Theory]
    [InlineData("item_orchid", typeof(OrchidDebuff), "silence_duration")]
    [InlineData("item_sheepstick", typeof(SheepstickHex), "sheep_duration")]
    [InlineData("item_heavens_halberd", typeof(HalberdDisarm), "disarm_melee")]
    [InlineData("item_rod_of_atos", typeof(ItemRoot), "duration")]
    [InlineData("item_ethereal_blade", typeof(EtherealModifier), "duration")]
    [InlineData("item_nullifier", typeof(NullifierMute), "mute_duration")]
    [InlineData("item_diffusal_blade", typeof(DiffusalSlow), "purge_slow_duration")]
    [InlineData("item_cyclone", typeof(CycloneModifier), "cyclone_duration")]
    public void A_disable_lasts_its_time_unless_it_is_blocked(string name, Type debuff, string durationKey)
    {
        var item = Give(hero, name);
        bool Disabled() => enemy.Has(debuff.IsInstanceOfType);
        var sphere = Give(enemy, "item_sphere");
        Use(hero, item, enemy);
        RunUntil(() => sphere.CooldownLeft > 0);
        Assert.False(Disabled());

        item.EndCooldown();
        Use(hero, item, enemy);
        RunUntil(Disabled);
        Assert.Equal(V(item, durationKey), RunUntil(() => !Disabled()), 0.1f);
    }

    [Theory]
    [InlineData("item_sheepstick")]
    [InlineData("item_rod_of_atos")]
    [InlineData("item_diffusal_blade")]
    [InlineData("item_nullifier")]
    [InlineData("item_cyclone")]
    [InlineData("item_ethereal_blade")]
    [InlineData("item_force_staff")]
    [InlineData("item_hurricane_pike")]
    public void Nothing_is_spent_on_an_immune_enemy_while_another_can_be_had(string name)
    {
        var item = Give(hero, name);
        Hero("lion", x: 100);
        Creep(z: 100);
        var aimed = GameCommand.UseItem(0, Vector3.UnitX / 2, enemy.Id);
        Use(enemy, Give(enemy, "item_black_king_bar"));
        Assert.Equal(CommandResult.NoTarget, hero.Controller!.Execute(aimed));

        var other = Hero("axe", Team.Dire, x: 450);
        Assert.Equal(CommandResult.Ok, hero.Controller.Execute(aimed));
        RunUntil(() => other.Modifiers.Exists(modifier => modifier.Ability == item));
    }

    [Fact]
    public void Who_splits_can_leave_an_image_where_he_vanished()
    {
        var manta = Give(hero, "item_manta");
        var vanished = hero.Position;
        bool ImageStaysBehind()
        {
            hero.Teleport(vanished);
            hero.Mana = hero.MaxMana;
            manta.EndCooldown();
            Use(hero, manta);
            Run(V(manta, "invuln_duration") + 0.1f);
            return Unit.All.Any(unit => unit is IllusionUnit { IsAlive: true } && unit.Position.Flat() == vanished.Flat());
        }

        Assert.Contains(Enumerable.Range(0, 20), _ => ImageStaysBehind());
    }

    [Fact]
    public void Who_splits_goes_where_he_is_sent_before_he_is_back()
    {
        Use(hero, Give(hero, "item_manta"));
        Assert.True(hero.IsStunned);

        hero.Controller!.Execute(GameCommand.MoveTo(At(-1000)));

        RunUntil(() => hero.Position.X < At(-900).X);
    }

    [Fact]
    public void Who_is_an_animal_neither_dodges_nor_blocks()
    {
        new TestModifier { Evasion = 100, Block = 10_000 }.On(enemy);
        Use(hero, Give(hero, "item_sheepstick"), enemy);
        RunUntil(() => enemy.IsHexed);
        float health = enemy.Health;
        hero.Orders.Attack(enemy);
        RunUntil(() => enemy.Health < health, limit: V(hero.Items.ItemAt(0)!, "sheep_duration"));
    }

    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 0)]
    public void The_silence_repeats_part_of_the_damage_unless_it_is_dispelled(bool dispelled, float share)
    {
        var orchid = Give(hero, "item_orchid");
        Use(hero, orchid, enemy);
        enemy.TakeDamage(new DamageInfo(null, null, 300, DamageType.Pure));
        float health = enemy.Health;
        HeroDemo.Regen = false;
        if (dispelled)
            enemy.Dispel(strong: false);

        RunUntil(() => !enemy.IsSilenced);

        Assert.Equal(share * 3 * V(orchid, "silence_damage_percent") * (1 - enemy.MagicResist), health - enemy.Health, 2f);
    }

    [Fact]
    public void A_salve_is_broken_by_a_hero_but_not_by_a_creep_and_that_hero_also_locks_the_blink()
    {
        var blink = Give(hero, "item_blink");
        Use(hero, Give(hero, "item_flask"));

        hero.TakeDamage(new DamageInfo(Creep(), null, 10, DamageType.Pure));
        Assert.Equal((true, true), (hero.Find<FlaskHealing>() is not null, blink.IsReady));
        hero.TakeDamage(new DamageInfo(enemy, null, 10, DamageType.Pure));
        Assert.Equal((false, false), (hero.Find<FlaskHealing>() is not null, blink.IsReady));
        Assert.False(hero.Items.Has("item_flask"));
    }

    [Fact]
    public void A_tango_walks_to_a_tree_and_eats_it()
    {
        var tree = Trees.CreateTemp(At(-450), 60);
        var tango = Give(hero, "item_tango");

        Use(hero, tango);

        Assert.Equal((false, tango.Def.InitialCharges - 1), (tree.Alive, tango.Charges));
        Assert.NotNull(hero.Find<TangoHeal>());
    }

    [Fact]
    public void Whichever_tree_beside_a_lane_is_tapped_one_gets_eaten()
    {
        UseRealMap(preGame: 1000);
        var eater = Hero("axe");
        var tango = Give(eater, "item_tango");
        new TestModifier { Untouchable = true }.On(eater);
        foreach (var place in MapData.Lanes.SelectMany(lane => lane.Path))
        {
            eater.Teleport(place);
            if (Trees.Nearest(eater.Position, KelvoUnits.U(900)) is not { } tapped)
                continue;
            Assert.Equal(CommandResult.Ok, eater.Controller!.Execute(GameCommand.UseItemOnTree(0, tapped.Index)));
            RunUntil(() => tango.Charges < tango.Def.InitialCharges, 8);
            tango.Charges = tango.Def.InitialCharges;
        }
    }

    [Fact]
    public void A_wand_charges_from_enemy_spells_only()
    {
        var wand = Give(hero, "item_magic_wand");
        enemy.Controller!.TryCast(Learn(enemy, "pudge_flesh_heap"), Vector3.Zero);
        FinishCast(enemy);
        Use(enemy, Give(enemy, "item_phase_boots"));
        Assert.Equal(1, wand.Charges);
    }

    [Fact]
    public void Who_flees_with_a_push_runs_on_after_it()
    {
        var refuge = At(-1500);
        hero.Orders.MoveTo(refuge);
        Run(1);
        Use(hero, Give(hero, "item_force_staff"), hero);
        RunUntil(() => hero.Orders.Current == UnitOrders.Order.Idle);
        Assert.Equal(0, KelvoUnits.Flat(hero.Position, refuge), 20f);
    }

    [Fact]
    public void Who_is_sent_on_while_he_turns_to_blink_walks_on_from_its_end()
    {
        var goal = At(-600, 800);
        int slot = hero.Items.SlotOf(Give(hero, "item_blink"));
        hero.Controller!.Execute(GameCommand.UseItemAt(slot, At(-600)));
        Step();
        hero.Controller.Execute(GameCommand.MoveTo(goal));
        Run(4);
        Assert.Equal(0, KelvoUnits.Flat(hero.Position, goal), 20f);
    }

    [Fact]
    public void A_push_covers_its_length_and_a_steered_cyclone_follows_orders()
    {
        var staff = Give(hero, "item_force_staff");
        var facing = enemy.Object.Forward;
        Use(hero, staff, enemy);
        RunUntil(() => !enemy.MotionControlled);
        Assert.Equal(0, KelvoUnits.Flat(enemy.Position, At(400) + facing * KelvoUnits.U(V(staff, "push_length"))), 1f);

        Creep(z: 150);
        Use(hero, Give(hero, "item_wind_waker"), hero);
        hero.Controller!.Execute(GameCommand.MoveTo(At(0, 300)));
        Run(1.5f);
        Assert.True(hero.Lifted);
        Assert.Equal(0, KelvoUnits.Flat(hero.Position, At(0, 300)), 1f);
    }

    [Theory]
    [InlineData("item_force_staff", "push_length")]
    [InlineData("item_pogo_stick", "leap_distance")]
    public void Who_is_carried_off_passes_whom_he_strikes(string name, string length)
    {
        var item = Def(name).IsNeutralActiveDrop ? Wear(hero, name) : Give(hero, name);
        enemy.Position = At(150);
        hero.Orders.Attack(enemy);
        RunUntil(() => hero.Orders.WindupTarget == enemy);
        var start = hero.Position;
        Use(hero, item, hero);
        RunUntil(() => !hero.MotionControlled);
        Assert.Equal(V(item, length), KelvoUnits.Flat(start, hero.Position), 1f);
    }

    [Fact]
    public void A_steered_cyclone_follows_the_stick_while_it_is_held()
    {
        var waker = Give(hero, "item_wind_waker");
        hero.Controller!.Execute(GameCommand.MoveDir(Vector3.UnitZ));
        hero.Controller.Execute(GameCommand.AttackAuto(AttackPriority.Heroes));
        Use(hero, waker, hero);
        var start = hero.Position;
        Run(1);
        Assert.Equal(V(waker, "tornado_speed"), KelvoUnits.Flat(start, hero.Position), 15f);

        hero.Controller!.Execute(GameCommand.MoveDir(default));
        var end = hero.Position;
        Run(0.5f);
        Assert.Equal((true, end), (hero.Lifted, hero.Position));
    }

    [Fact]
    public void Immunity_gets_shorter_with_each_use_also_for_a_new_item()
    {
        var first = Give(hero, "item_black_king_bar");
        Use(hero, first);
        Assert.Equal(first.Def.Value("duration", 1), RunUntil(() => !hero.IsMagicImmune), 0.1f);

        Assert.Equal(2, Give(hero, "item_black_king_bar").Level);
    }

    [Fact]
    public void The_armlet_lends_health_and_never_kills()
    {
        var armlet = Give(enemy, "item_armlet");
        enemy.Health = 100;
        Use(enemy, armlet);
        Run(1.2f);
        Assert.InRange(enemy.Health, 450, 100 + V(armlet, "unholy_bonus_strength") * KelvoRules.HpPerStr);

        enemy.Health = 50;
        Use(enemy, armlet);
        Assert.Equal(1, enemy.Health, 0.01f);
    }

    [Fact]
    public void The_disc_stops_a_players_blow_at_its_threshold_once()
    {
        var disc = Give(hero, "item_aeon_disk");

        hero.TakeDamage(new DamageInfo(enemy, null, 100000, DamageType.Pure));
        hero.TakeDamage(new DamageInfo(enemy, null, 100000, DamageType.Pure));
        Assert.Equal(V(disc, "health_threshold_pct") / 100, hero.Health / hero.MaxHealth, 0.001f);

        RunUntil(() => hero.Find<AeonDiskBuff>() is null);
        hero.TakeDamage(new DamageInfo(enemy, null, 100000, DamageType.Pure));
        Assert.False(hero.IsAlive);
    }

    [Fact]
    public void The_disc_lets_no_spell_through_that_an_aura_makes_stronger()
    {
        Give(hero, "item_aeon_disk");
        Give(enemy, "item_bloodstone");
        hero.TakeDamage(new DamageInfo(enemy, null, 100000, DamageType.Pure));
        Run(0.3f);

        Assert.NotNull(hero.Find<BloodstoneAuraBuff>());
        Assert.Equal(0, hero.TakeDamage(new DamageInfo(enemy, null, 500, DamageType.Magical)));
    }

    [Fact]
    public void A_team_heal_reaches_an_ally_once_and_an_aura_lingers_and_does_not_stack()
    {
        var ally = Hero("lion", z: 200, level: 15);
        var mine = Give(hero, "item_mekansm");
        var theirs = Give(ally, "item_mekansm");
        hero.Health = 1;
        Use(hero, mine);
        Use(ally, theirs);
        Assert.Equal(1 + V(mine, "heal_amount"), hero.Health, 1f);

        var creep = Creep(Team.Radiant, z: -200);
        Run(0.3f);
        Assert.Equal((1, 0), (creep.Count<MekansmAuraBuff>(), enemy.Count<MekansmAuraBuff>()));
        creep.Position = At(5000);
        Assert.InRange(RunUntil(() => creep.Find<MekansmAuraBuff>() is null), 0.35f, 0.55f);
    }

    [Fact]
    public void A_team_heal_with_a_shortened_cooldown_helps_again_as_soon_as_it_is_ready()
    {
        var healer = Hero("wisp", z: 200);
        LearnTalents(healer, "cooldown_reduction_16");
        var greaves = Give(healer, "item_guardian_greaves");
        Use(healer, greaves);
        RunUntil(() => greaves.IsReady, limit: V(greaves, "AbilityCooldown"));
        hero.Health = 1;

        Use(healer, greaves);

        Assert.Equal(1 + V(greaves, "replenish_health"), hero.Health, 1f);
    }

    [Fact]
    public void A_distilled_soul_waits_until_its_victim_is_no_longer_immune()
    {
        var distiller = Give(hero, "item_essence_distiller");
        distiller.Charges = 1;
        Use(enemy, Give(enemy, "item_black_king_bar"));
        Use(hero, distiller, enemy);
        RunUntil(() => enemy.Find<DistillerDamage>() is not null);
    }

    [Fact]
    public void One_urn_of_a_team_gains_from_a_death_and_yields_to_the_vessel()
    {
        var ally = Hero("lion", z: 200);
        var other = Hero("pudge", z: -200);
        Item[] urns = [Give(hero, "item_urn_of_shadows"), Give(ally, "item_urn_of_shadows"), Give(other, SpiritVesselLogic.Name)];
        Kill(Hero("sniper", Team.Dire, x: 300));
        Assert.Equal([1, 0, 1], urns.Select(urn => urn.Charges));

        Use(other, urns[2], enemy);
        Use(hero, urns[0], enemy);

        Assert.Equal([1, 0, 0], urns.Select(urn => urn.Charges));
        Assert.IsType<VesselDamage>(Assert.Single(enemy.Modifiers.OfType<SoulDamage>()));
    }

    [Fact]
    public void A_dominated_creep_follows_and_earns_for_its_master_until_it_is_replaced()
    {
        var helm = Give(hero, "item_helm_of_the_dominator");
        var creep = Creep(z: 300);
        Use(hero, helm, creep);
        Assert.Equal((hero.Team, V(helm, "health_min"), hero), (creep.Team, creep.MaxHealth, Rewards.Credit(creep)));

        hero.Position = At(-1500);
        RunUntil(() => creep.DistanceTo(hero) < 400);
        helm.EndCooldown();
        Use(hero, helm, Creep(x: -1500, z: 300));
        Assert.False(creep.IsAlive);
    }

    [Fact]
    public void Whoever_kills_a_dominated_creep_earns_the_bounty_of_the_helm()
    {
        var helm = Give(hero, "item_helm_of_the_dominator");
        var creep = Creep(z: 300);
        Use(hero, helm, creep);
        int gold = enemy.Gold;

        Kill(creep, enemy);

        Assert.Equal(V(helm, "bounty_gold"), enemy.Gold - gold);
    }

    [Fact]
    public void A_creep_dominated_in_its_camp_fights_without_being_told()
    {
        var creep = Creep(Team.Neutral, x: 300, name: "npc_kelvo_neutral_centaur_khan");
        creep.Object.Add<NeutralAI>().Init(0);

        Use(hero, Give(hero, "item_helm_of_the_dominator"), creep);

        RunUntil(() => enemy.Health < enemy.MaxHealth);
    }

    [Fact]
    public void Whoever_fights_a_wounded_creep_spares_it_once_it_is_dominated()
    {
        var creep = Creep(Team.Neutral, z: 300, name: "npc_kelvo_neutral_centaur_khan");
        creep.Health = creep.MaxHealth / 3;
        var ally = Hero("axe", z: 200);
        ally.Orders.Attack(creep);
        RunUntil(() => ally.Orders.WindupTarget == creep);

        Use(hero, Give(hero, "item_helm_of_the_dominator"), creep);
        float health = creep.Health;
        Run(3);

        Assert.InRange(creep.Health, health, creep.MaxHealth);
    }

    [Fact]
    public void A_creep_led_by_the_stick_of_another_stops_when_it_is_dominated()
    {
        var creep = Creep(z: 300);
        creep.Orders.MoveDirection(Vector3.UnitX);

        Use(hero, Give(hero, "item_helm_of_the_dominator"), creep);
        Run(0.5f);

        Assert.NotEqual(UnitOrders.Order.Direction, creep.Orders.Current);
    }

    [Fact]
    public void A_creep_that_another_had_sent_somewhere_follows_whoever_dominates_it()
    {
        var creep = Creep(z: 300);
        creep.SquadManual = true;

        Use(hero, Give(hero, "item_helm_of_the_dominator"), creep);
        hero.Position = At(-1500);

        RunUntil(() => creep.DistanceTo(hero) < 400);
    }

    [Fact]
    public void A_tap_plants_a_ward_before_the_wood_that_the_hero_faces()
    {
        SketchedMap.Use("....####", "....####", "....####");
        hero.Position = SketchedMap.Centre(2, 1);
        Use(hero, Give(hero, ItemNames.ObserverWard));

        var ward = Assert.Single(Unit.All.OfType<WardUnit>());
        Assert.InRange(KelvoUnits.Flat(ward.Position, SketchedMap.Centre(3, 1)), 0, SketchedMap.Cell / 2);
    }

    [Fact]
    public void Both_kinds_of_ward_share_a_slot_until_one_runs_out()
    {
        Give(hero, ItemNames.ObserverWard).Charges = 2;
        Give(hero, ItemNames.SentryWard);
        Step();
        var dispenser = Assert.Single(hero.Items.Equipped);

        Use(hero, dispenser);
        Use(hero, dispenser, point: At(-300));

        Assert.True(Assert.Single(Unit.All.OfType<WardUnit>()).TrueSight > 0);
        var left = Assert.Single(hero.Items.Equipped);
        Assert.Equal((ItemNames.ObserverWard, 2), (left.Def.Name, left.Charges));
    }

    [Fact]
    public void A_tap_right_after_the_last_ward_of_a_kind_does_not_plant_the_other_kind()
    {
        Give(hero, ItemNames.ObserverWard);
        Give(hero, ItemNames.SentryWard);
        Step();
        Use(hero, Assert.Single(hero.Items.Equipped), point: At(-300));

        Assert.Equal(CommandResult.Cooldown, hero.Controller!.Execute(GameCommand.UseItem(0)));
    }

    [Fact]
    public void A_full_bag_with_a_ward_takes_more_wards_of_both_kinds()
    {
        Give(hero, ItemNames.ObserverWard);
        while (hero.Items.Give(ItemDef.Get("item_blink"))) { }

        foreach (string kind in (string[])[ItemNames.SentryWard, ItemNames.ObserverWard, ItemNames.SentryWard])
            Assert.True(hero.Items.Receive(new Item(ItemDef.Get(kind)!, hero)));

        var dispenser = hero.Items.Bag[0]!;
        Assert.Equal((ItemNames.WardDispenser, 2, 2), (dispenser.Def.Name, dispenser.Charges, dispenser.SecondaryCharges));
    }
}
