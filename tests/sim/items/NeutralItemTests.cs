namespace Kelvo.Sim.Tests;

public sealed class NeutralItemTests : ItemTest
{
    private readonly HeroUnit hero;
    private readonly HeroUnit enemy;

    public NeutralItemTests()
    {
        hero = Hero("axe", level: 20);
        enemy = Hero("juggernaut", Team.Dire, x: 130, level: 20);
        HeroDemo.Regen = false;
    }

    [Fact]
    public void Every_item_of_the_tiers_has_a_behaviour()
    {
        var enhancements = NeutralItemsDef.All.SelectMany(tier => tier.Enhancements).SelectMany(group => group).Select(entry => entry.Item);
        var trinkets = NeutralItemsDef.All.SelectMany(tier => tier.Trinkets);

        Assert.All(trinkets.Concat(enhancements), name => Assert.True(ItemLogic.Has(name), name));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Two_enemies_with_ready_shells_counter_once_each(bool withoutCooldowns)
    {
        Wear(hero, "item_defiant_shell");
        Wear(enemy, "item_defiant_shell");
        HeroDemo.FreeSpells = withoutCooldowns;
        List<Unit> attackers = [];
        void Count(Unit attacker, Unit target) => attackers.Add(attacker);

        UnitOrders.AnyAttack += Count;
        hero.Orders.PerformAttack(enemy);
        UnitOrders.AnyAttack -= Count;

        Assert.Equal([hero, enemy, hero], attackers);
    }

    [Fact]
    public void An_illusion_burns_with_the_cloak_but_has_its_statistics_only_once()
    {
        var cloak = Wear(hero, "item_cloak_of_flames");
        var victim = Creep(x: 3000);
        var illusion = IllusionUnit.Spawn(hero, At(2700), Quaternion.Identity, 10, 100, 100);
        illusion.OwnBrain = true;

        Run(0.3f);

        Assert.Equal(illusion, victim.Find<CloakOfFlamesBurn>()?.Caster);
        Assert.Equal(cloak, victim.Find<CloakOfFlamesBurn>()?.Ability);
        Assert.Equal(hero.Armor, illusion.Armor, 0.001f);
        Assert.Equal(hero.MagicResist, illusion.MagicResist, 0.001f);
    }

    [Fact]
    public void An_attacker_may_die_of_the_counter_in_the_middle_of_its_blow()
    {
        Wear(hero, "item_defiant_shell");
        enemy.Health = 1;

        enemy.Orders.Attack(hero);

        RunUntil(() => !enemy.IsAlive);
        Run(1);
    }

    [Fact]
    public void A_killing_spell_that_sets_off_the_catalyst_gives_one_death_and_one_bounty()
    {
        Wear(hero, "item_conjurers_catalyst");
        var bystander = Hero("lina", Team.Dire, x: 300, level: 20);
        var creep = Creep(x: 2000);
        creep.SetBaseStats(-1, -1, 700);
        creep.RestoreFull();

        foreach (var victim in new Unit[] { enemy, creep })
            victim.TakeDamage(new DamageInfo(hero, hero.Abilities[0], 10000, DamageType.Pure));

        Assert.Equal((1, 1, 1), (enemy.Deaths, hero.Kills, hero.LastHits));
        Assert.True(bystander.Health < bystander.MaxHealth);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_pendulum_deals_the_rest_later_but_not_to_a_hero_who_has_died_meanwhile(bool dies)
    {
        var pendulum = Wear(hero, "item_prophets_pendulum");
        Run(1);

        hero.TakeDamage(new DamageInfo(enemy, null, 500, DamageType.Pure) { NoSpellAmp = true });
        Assert.Equal(500 * (1 - V(pendulum, "delay_pct") / 100), hero.MaxHealth - hero.Health, 0.1f);
        if (dies)
        {
            Kill(hero, enemy);
            hero.RespawnNow();
            hero.Orders.MoveTo(At(-100));
            hero.NotifyOrder(OrderCode.MoveToPoint);
            Assert.False(hero.Invulnerable);
        }

        Run(V(pendulum, "delay_time") + 1);
        Assert.Equal(dies ? 0 : 500, hero.MaxHealth - hero.Health, 0.1f);
    }

    [Fact]
    public void What_the_pendulum_has_put_off_comes_through_debuff_immunity()
    {
        var pendulum = Wear(hero, "item_prophets_pendulum");
        var bar = Give(hero, "item_black_king_bar");
        Run(1);
        hero.TakeDamage(new DamageInfo(enemy, null, 500, DamageType.Pure) { NoSpellAmp = true });
        Use(hero, bar);
        Run(V(pendulum, "delay_time") + 1);
        Assert.Equal(500, hero.MaxHealth - hero.Health, 0.1f);
    }

    [Fact]
    public void Two_pendulums_do_not_put_off_each_others_debt()
    {
        var pendulum = Wear(hero, "item_prophets_pendulum");
        Give(hero, pendulum.Def.Name);
        Run(1);
        hero.TakeDamage(new DamageInfo(enemy, null, 500, DamageType.Pure) { NoSpellAmp = true });
        Run(V(pendulum, "delay_time") + 1);
        Assert.Equal(500, hero.MaxHealth - hero.Health, 0.1f);
    }

    [Fact]
    public void What_the_pendulum_has_put_off_does_not_lock_the_blink_again()
    {
        Wear(hero, "item_prophets_pendulum");
        var blink = Give(hero, "item_blink");
        hero.TakeDamage(new DamageInfo(enemy, null, 500, DamageType.Pure));
        Run(V(blink, "blink_damage_cooldown") + 0.1f);
        Assert.True(blink.IsReady);
    }

    [Fact]
    public void Whoever_taps_the_seeds_sows_them_around_himself()
    {
        enemy.Position = At(500);

        Use(hero, Wear(hero, "item_seeds_of_serenity"));

        RunUntil(() => hero.Find<SeedsBuff>() is not null, limit: 1);
    }

    [Fact]
    public void The_pogo_stick_leaps_its_distance_and_players_lock_it()
    {
        var stick = Wear(hero, "item_pogo_stick");
        hero.Orders.SetYaw(90);

        Use(hero, stick);
        Run(0.25f);
        Assert.True(hero.Position.Y > KelvoUnits.U(100));
        Run(0.5f);
        Assert.Equal(0, Vector3.Distance(At(0, V(stick, "leap_distance")), hero.Position), 0.01f);

        stick.EndCooldown();
        hero.TakeDamage(new DamageInfo(Creep(), null, 10, DamageType.Pure));
        Assert.True(stick.IsReady);
        hero.TakeDamage(new DamageInfo(enemy, null, 10, DamageType.Pure));
        Assert.False(stick.IsReady);
    }

    [Theory]
    [InlineData("item_blink")]
    [InlineData("item_force_staff")]
    public void Whatever_moves_the_hero_in_mid_air_takes_the_leap_along(string name)
    {
        enemy.Position = At(-5000);
        var mover = Give(hero, name);
        Use(hero, Wear(hero, "item_pogo_stick"));
        Run(0.1f);
        float height = hero.Position.Y;
        Use(hero, mover, point: mover.Def.Is(AbilityBehavior.Point) ? At(900) : null);
        Step(2);
        Assert.InRange(hero.Position.Y, height, 2 * height);
        Run(1);
        Assert.InRange(hero.Position.X, At(890).X, At(1250).X);
    }

    [Fact]
    public void Four_digs_of_the_forager_bring_each_find_once()
    {
        var kit = Wear(hero, "item_foragers_kit");
        enemy.Position = At(5000);
        Trees.CreateTemp(At(-120), 600);
        HashSet<string> found = [];
        for (int dig = 1; dig <= 4; dig++)
        {
            kit.EndCooldown();
            RunUntil(() => kit.CooldownLeft > 0, limit: 20);
            found.UnionWith(Pickups.All.OfType<GroundItem>().Select(item => item.Def.Name));
        }

        Assert.Equal(4, found.Count);

        foreach (var loot in Pickups.All.ToList())
        {
            hero.Position = loot.Position.Flat();
            Run(1);
        }

        Assert.Equal(3, hero.Items.Bag.Count(item => item is not null));
        Assert.Empty(Pickups.All);
    }

    [Fact]
    public void A_find_on_the_way_stops_nobody()
    {
        enemy.Position = At(5000);
        hero.Orders.MoveTo(At(-2000));
        LootLaunch.BeginDrop(new Item(Def("item_foragers_mana"), hero), hero.Position, At(-400));

        RunUntil(() => hero.Items.Has("item_foragers_mana"));
        Assert.True(hero.Orders.IsWalkingTo(At(-2000)));
    }

    [Fact]
    public void The_book_replaces_its_units_and_a_warrior_explodes_only_on_an_enemy_who_kills_it()
    {
        var book = Wear(hero, "item_demonicon");
        enemy.Position = At(5000);
        Use(hero, book);
        book.EndCooldown();
        Use(hero, book);
        DemoniconUnit[] units = [.. Unit.All.OfType<DemoniconUnit>().Where(unit => unit.IsAlive)];
        Assert.Equal(4, units.Length);

        Kill(units.First(unit => unit.IsArcher), enemy);
        Assert.Equal(enemy.MaxHealth, enemy.Health);
        Kill(units.First(unit => !unit.IsArcher), enemy);
        Assert.True(enemy.Health < enemy.MaxHealth);

        enemy.Position = units[^1].Position + At(400);
        RunUntil(() => enemy.Find<NecronomiconPurgeSlow>() is not null);
    }

    [Fact]
    public void The_archers_purge_without_forgetting_where_they_were_sent()
    {
        Use(hero, Wear(hero, "item_demonicon"));
        Squad.Order(hero, GameCommand.MoveTo(At(-2000)));
        RunUntil(() => enemy.Find<NecronomiconPurgeSlow>() is not null);
        Assert.All(Unit.All.OfType<DemoniconUnit>(), unit => Assert.Equal(UnitOrders.Order.Move, unit.Orders.Current));
    }

    [Fact]
    public void The_regalia_breaks_at_a_death_and_takes_the_enhancement_with_it()
    {
        Wear(hero, "item_divine_regalia");
        Wear(hero, "item_enhancement_vital");

        Kill(hero, enemy);

        Assert.Equal(("item_divine_regalia_broken", null), (hero.Items.Neutral?.Def.Name, hero.Items.NeutralPassive));
        Assert.Equal(1, hero.OutgoingMult);
    }

    [Fact]
    public void Hulking_takes_its_share_of_the_other_health_and_the_bloodrite_widens_spells_while_it_is_worn()
    {
        float health = hero.MaxHealth;
        var call = Learn(hero, "axe_berserkers_call");
        float radius = call.Value("radius");

        var hulking = Wear(hero, "item_enhancement_hulking");
        var rite = Wear(hero, "item_dezun_bloodrite");
        Assert.Equal(health * (1 + V(hulking, "max_health") / 100), hero.MaxHealth, 0.01f);
        Assert.Equal(radius * (1 + V(rite, "aoe_pct") / 100), call.Value("radius"), 0.01f);

        hero.Items.DestroyNeutral(rite);
        Assert.Equal((radius, 0), (call.Value("radius"), NeutralItems.AoeSources));
    }
}
