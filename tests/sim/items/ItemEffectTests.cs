namespace Kelvo.Sim.Tests;

/// <summary>Checks that what an item promises arrives, in the right amount and at the right unit.</summary>
public sealed class ItemEffectTests : ItemTest
{
    private static readonly Dictionary<string, Func<HeroUnit, float>> Measures = new()
    {
        ["health"] = unit => unit.Health,
        ["mana"] = unit => unit.Mana,
        ["xp"] = unit => unit.Xp,
        ["health regen"] = unit => unit.HealthRegen,
        ["mana regen"] = unit => unit.ManaRegen,
        ["armour"] = unit => unit.Armor,
        ["armour lost"] = unit => -unit.Armor,
        ["agility"] = unit => unit.Agi,
        ["attack speed"] = unit => unit.AttackSpeed,
        ["speed"] = unit => unit.MoveSpeed,
        ["barrier"] = unit => unit.BarrierAmount,
        ["lifesteal"] = unit => unit.Modifiers.Sum(modifier => modifier.LifestealPct),
        ["speed %"] = unit => unit.Modifiers.Sum(modifier => modifier.MoveSpeedPct),
        ["slow %"] = unit => -unit.Modifiers.Sum(modifier => modifier.MoveSpeedPct),
        ["magic damage"] = unit => -unit.Health / (1 - unit.MagicResist),
    };

    private readonly HeroUnit hero;
    private readonly HeroUnit ally;
    private readonly HeroUnit enemy;

    public ItemEffectTests()
    {
        HeroDemo.Regen = false;
        hero = Hero("lina", level: 15);
        ally = Hero("lion", z: 200, level: 15);
        enemy = Hero("sniper", Team.Dire, x: 300, level: 25);
    }

    [Theory]
    [InlineData("item_faerie_fire", "hero", "health", "hp_restore")]
    [InlineData("item_cheese", "hero", "mana", "mana_restore")]
    [InlineData("item_enchanted_mango", "ally", "mana", "replenish_amount")]
    [InlineData("item_famango", "ally", "health", "replenish_amount")]
    [InlineData("item_flask", "hero", "health regen", "health_regen")]
    [InlineData("item_clarity", "ally", "mana regen", "mana_regen")]
    [InlineData("item_moon_shard", "ally", "attack speed", "consumed_bonus")]
    [InlineData("item_tome_of_knowledge", "hero", "xp", "xp_bonus")]
    [InlineData("item_phase_boots", "hero", "speed %", "phase_movement_speed_range")]
    [InlineData("item_swift_blink", "hero", "agility", "bonus_agi_active")]
    [InlineData("item_arcane_blink", "hero", "health", "heal_amount")]
    [InlineData("item_overwhelming_blink", "enemy", "slow %", "movement_slow")]
    [InlineData("item_harpoon", "enemy", "slow %", "movement_slow")]
    [InlineData("item_dagon_3", "enemy", "magic damage", "damage")]
    [InlineData("item_nullifier", "enemy", "slow %", "slow_pct")]
    [InlineData("item_shadow_amulet", "ally", "slow %", "movement_speed_reduction")]
    [InlineData("item_mask_of_madness", "hero", "armour lost", "berserk_armor_reduction")]
    [InlineData("item_satanic", "hero", "lifesteal", "unholy_lifesteal_percent")]
    [InlineData("item_soul_ring", "hero", "mana", "mana_gain")]
    [InlineData("item_glimmer_cape", "ally", "barrier", "barrier_block")]
    [InlineData("item_pavise", "ally", "barrier", "absorb_amount")]
    [InlineData("item_solar_crest", "ally", "attack speed", "target_attack_speed")]
    [InlineData("item_arcane_boots", "ally", "mana", "replenish_amount")]
    [InlineData("item_guardian_greaves", "ally", "mana", "replenish_mana")]
    [InlineData("item_pipe", "ally", "barrier", "barrier_block")]
    [InlineData("item_ancient_janggo", "ally", "attack speed", "bonus_attack_speed_pct")]
    [InlineData("item_boots_of_bearing", "ally", "speed %", "bonus_movement_speed_pct")]
    [InlineData("item_shivas_guard", "enemy", "magic damage", "blast_damage")]
    public void An_active_changes_its_target_by_its_value(string name, string who, string measure, string key)
    {
        var item = Give(hero, name);
        var target = Called(who);
        Run(0.3f);
        target.Health = target.MaxHealth - 500;
        target.Mana = target == hero ? item.ManaCost : 0;
        float before = measure == "mana" ? 0 : Measures[measure](target);

        Use(hero, item, item.Logic!.NeedsTarget ? target : null, item.Def.Is(AbilityBehavior.Point) ? At(100) : null);
        Run(0.9f);

        float expected = measure == "mana" ? Math.Min(V(item, key), target.MaxMana) : V(item, key);
        Assert.NotEqual(0, expected);
        Assert.Equal(expected, Measures[measure](target) - before, 0.1f);
    }

    [Theory]
    [InlineData("item_ring_of_basilius", "ally", "mana regen", "aura_mana_regen")]
    [InlineData("item_headdress", "ally", "health regen", "aura_health_regen")]
    [InlineData("item_buckler", "ally", "armour", "bonus_aoe_armor")]
    [InlineData("item_vladmir", "ally", "lifesteal", "lifesteal_aura")]
    [InlineData("item_assault", "ally", "armour", "aura_positive_armor")]
    [InlineData("item_assault", "enemy", "armour", "aura_negative_armor")]
    [InlineData("item_guardian_greaves", "ally", "health regen", "aura_health_regen")]
    [InlineData("item_pipe", "ally", "health regen", "aura_health_regen")]
    [InlineData("item_boots_of_bearing", "ally", "speed", "aura_movement_speed")]
    [InlineData("item_shivas_guard", "enemy", "attack speed", "aura_attack_speed")]
    public void An_aura_counts_once_and_ends_with_its_carrier(string name, string who, string measure, string key)
    {
        var target = Called(who);
        float before = Measures[measure](target);
        var item = Give(hero, name);
        Give(hero, name);

        Run(0.3f);
        Assert.NotEqual(0, V(item, key));
        Assert.Equal(V(item, key), Measures[measure](target) - before, 0.01f);

        Kill(hero);
        Run(0.7f);
        Assert.Equal(before, Measures[measure](target), 0.01f);
    }

    [Theory]
    [InlineData("item_ring_of_basilius", "item_arcane_boots")]
    [InlineData("item_arcane_boots", "item_ring_of_basilius")]
    public void Of_two_mana_auras_the_stronger_counts_whichever_came_first(string first, string second)
    {
        var target = Called("ally");
        float before = target.ManaRegen;
        float stronger = V(Give(hero, first), "aura_mana_regen");
        Run(0.3f);
        stronger = Math.Max(stronger, V(Give(hero, second), "aura_mana_regen"));
        Run(0.3f);

        Assert.Equal(stronger, target.ManaRegen - before, 0.01f);
    }

    [Fact]
    public void Each_of_two_wearers_of_greaves_regenerates_faster_while_badly_hurt()
    {
        var greaves = Give(hero, "item_guardian_greaves");
        Give(ally, "item_guardian_greaves");
        Run(0.3f);
        float[] before = [hero.HealthRegen, ally.HealthRegen];
        hero.Health = ally.Health = 1;

        float gain = V(greaves, "aura_health_regen_bonus") - V(greaves, "aura_health_regen");
        Assert.Equal(before.Select(regen => regen + gain), [hero.HealthRegen, ally.HealthRegen]);
    }

    [Theory]
    [InlineData("item_ghost", DamageType.Physical, null)]
    [InlineData("item_pavise", DamageType.Physical, "absorb_amount")]
    [InlineData("item_pipe", DamageType.Magical, "barrier_block")]
    public void A_shield_stops_only_its_kind_of_damage(string name, DamageType kind, string? key)
    {
        var item = Give(hero, name);
        Run(0.3f);
        float unshielded = Strike(hero, 500, kind);
        Use(hero, item);

        Assert.Equal(100, Strike(hero, 100, DamageType.Pure), 0.1f);
        Assert.Equal(key is null ? 0 : unshielded - V(item, key), Strike(hero, 500, kind), 0.1f);
    }

    [Theory]
    [InlineData("item_harpoon", "item_ethereal_blade")]
    [InlineData("item_ethereal_blade", "item_harpoon")]
    public void Slows_of_two_items_both_count(string first, string second)
    {
        foreach (string name in new[] { first, second })
        {
            Use(hero, Give(hero, name), enemy);
            Run(0.5f);
        }
        float slow = V(Give(hero, "item_harpoon"), "movement_slow") - V(Give(hero, "item_ethereal_blade"), "blast_movement_slow");
        Assert.Equal(slow, Measures["slow %"](enemy));
    }

    [Fact]
    public void Of_two_raindrops_one_pays_a_charge_and_only_for_a_large_hit()
    {
        var first = Give(hero, "item_infused_raindrop");
        var second = Give(hero, "item_infused_raindrop");
        float share = 1 - hero.MagicResist;

        Assert.Equal(10 * share, Strike(hero, 10, DamageType.Magical), 0.1f);
        Assert.Equal((300 - V(first, "magic_damage_block")) * share, Strike(hero, 300, DamageType.Magical), 0.1f);
        Step();
        Assert.Equal(2 * first.Def.InitialCharges - 1, first.Charges + second.Charges);
    }

    [Fact]
    public void Wraps_turn_their_stacks_into_a_barrier_and_speed_comes_with_the_next_stack()
    {
        var wraps = Give(hero, "item_consecrated_wraps");
        Run(0.2f);
        int stacks = wraps.Charges;

        Strike(hero, 200, DamageType.Pure);

        Assert.True(stacks > 0);
        Assert.Equal((stacks * V(wraps, "barrier_per_stack"), 0), (hero.BarrierAmount, wraps.Charges));
        Assert.Equal(V(wraps, "AbilityChargeRestoreTime"), RunUntil(() => hero.Find<WrapsSpeedBuff>() is not null, limit: 60), 0.2f);
    }

    [Fact]
    public void Tranquil_boots_break_in_a_fight_and_mend_after_their_cooldown()
    {
        var boots = Give(hero, "item_tranquil_boots");
        float whole = hero.HealthRegen;

        for (int hit = 0; hit < V(boots, "break_count"); hit++)
            enemy.Orders.PerformAttack(hero);
        RunUntil(() => hero.HealthRegen < whole);

        Assert.Equal(whole - V(boots, "bonus_health_regen"), hero.HealthRegen, 0.01f);
        Assert.Equal(boots.CooldownTotal, RunUntil(() => hero.HealthRegen >= whole, limit: 30), 0.3f);
    }

    [Fact]
    public void A_meteor_lands_only_after_a_whole_channel()
    {
        var hammer = Give(hero, "item_meteor_hammer");
        Use(hero, hammer, point: enemy.Position);
        hero.Orders.BreakChannel();
        Run(4);
        Assert.Equal(enemy.MaxHealth, enemy.Health);

        hammer.EndCooldown();
        Use(hero, hammer, point: enemy.Position);
        Assert.Equal(V(hammer, "AbilityChannelTime") + V(hammer, "land_time"), RunUntil(() => enemy.IsStunned), 0.1f);
        Assert.NotNull(enemy.Find<MeteorHammerBurn>());
    }

    [Fact]
    public void A_meteors_channel_is_silent_once_it_is_over()
    {
        HashSet<int> humming = [];
        void Listen(SimEvent e)
        {
            if (e.Name == "KELVO_Item.MeteorHammer.Channel")
                humming.Add(e.Id);
            else if (e.Kind == SimEventKind.SoundStop)
                humming.Remove(e.Id);
        }

        SimEvents.Emitted += Listen;
        Use(hero, Give(hero, "item_meteor_hammer"), point: enemy.Position);
        Assert.Single(humming);
        RunUntil(() => !hero.Orders.IsChanneling);
        SimEvents.Emitted -= Listen;
        Assert.Empty(humming);
    }

    [Fact]
    public void A_refresher_renews_abilities_and_items_but_no_refresher()
    {
        var refresher = Give(hero, "item_refresher");
        var spare = Give(hero, "item_refresher_shard");
        var blink = Give(hero, "item_blink");
        var spell = Learn(hero, "lina_laguna_blade");
        Array.ForEach([spell, spare, blink], slot => slot.StartCooldown(30));

        Use(hero, refresher);

        Assert.Equal([false, false, true, true], new[] { spell, blink, spare, refresher }.Select(slot => slot.CooldownLeft > 0));
    }

    [Fact]
    public void Borrowed_mana_that_is_not_spent_is_taken_back()
    {
        var ring = Give(hero, "item_soul_ring");
        hero.RestoreFull();
        float full = hero.MaxMana;
        Use(hero, ring);
        Assert.Equal(full + V(ring, "mana_gain"), hero.Mana, 1f);

        hero.SpendMana(20);
        RunUntil(() => hero.Find<SoulRingBuff>() is null);

        Assert.Equal(full, hero.MaxMana);
        Assert.Equal(full, hero.Mana, 1f);
    }

    [Fact]
    public void An_armlet_that_was_on_at_death_is_off_after_it_and_can_be_switched_on_again()
    {
        var armlet = Give(hero, "item_armlet");
        Use(hero, armlet);
        Run(2);
        Kill(hero);
        hero.RespawnNow();
        Assert.Equal((false, 0), (armlet.Toggled, hero.Count<ArmletUnholyStrength>()));

        Use(hero, armlet);
        Assert.Equal((true, 1), (armlet.Toggled, hero.Count<ArmletUnholyStrength>()));
    }

    [Theory]
    [InlineData("item_lesser_crit", "crit_chance")]
    [InlineData("item_greater_crit", "crit_chance")]
    [InlineData("item_revenants_brooch", "crit_chance")]
    [InlineData("item_javelin", "bonus_chance")]
    [InlineData("item_monkey_king_bar", "bonus_chance")]
    [InlineData("item_bloodthorn", "proc_chance")]
    public void A_proc_comes_at_its_rate(string name, string chanceKey)
    {
        const int Attacks = 1000;
        var item = Give(hero, name);
        int procs = 0;
        void Count(Unit victim, DamageInfo d, float amount) => procs += d.Crit || d.Ability == item ? 1 : 0;
        Unit.AnyDamaged += Count;
        for (int i = 0; i < Attacks; i++)
        {
            enemy.RestoreFull();
            hero.Orders.PerformAttack(enemy);
            Run(0.5f);
        }

        Unit.AnyDamaged -= Count;
        Assert.True(procs > 0);
        Assert.Equal(V(item, chanceKey), 100f * procs / Attacks, 2f);
    }

    private HeroUnit Called(string who) => who switch
    {
        "hero" => hero,
        "ally" => ally,
        _ => enemy,
    };

    /// <summary>What a blow of the enemy takes from a unit at full health.</summary>
    private float Strike(Unit victim, float amount, DamageType type)
    {
        victim.Health = victim.MaxHealth;
        victim.TakeDamage(new DamageInfo(enemy, null, amount, type));
        return victim.MaxHealth - victim.Health;
    }
}
