namespace Kelvo.Sim.Tests;

public class InvokerTests : KitTest
{
    private readonly HeroUnit hero;
    private readonly InvokerInvoke hub;

    public InvokerTests()
    {
        hero = Hero("invoker");
        hub = InvokerInvoke.Of(hero)!;
        foreach (char orb in "QWE")
            hub.OrbSlot(orb)!.SetLevel(4);
    }

    [Fact]
    public void Invoked_spells_take_the_two_places_newest_first_and_only_a_new_one_costs_the_cooldown()
    {
        int firstPlace = hero.Ability("invoker_empty1")!.Order;
        Assert.False(Invoke("QW"));
        Assert.True(Invoke("W"));
        var tornado = hero.Ability("invoker_tornado")!;
        Assert.True(Invoke("EEE"));
        Assert.Equal((true, firstPlace + 1), (tornado.Visible, tornado.Order));
        Assert.False(Invoke("WQW"));
        Assert.Equal((tornado, firstPlace), (hub.First, tornado.Order));

        Assert.True(Invoke("QQQ"));
        Assert.False(hero.Ability("invoker_sun_strike")!.IsReady);
        Assert.Equal(["invoker_cold_snap", "invoker_tornado"], hero.Abilities.Where(hub.IsInvoked).Select(slot => slot.Def.Name));
        Assert.Equal(6, hero.Abilities.Count(slot => slot.Visible && slot.Def.Name != AttributeBonus.Name));
        Assert.Equal(hub.Slot.Value("AbilityCooldown") - 12 * hub.V("cooldown_reduction_per_orb"), hub.Slot.CooldownLength, 0.01f);
    }

    [Fact]
    public void Orbs_give_attributes_by_level_and_a_bonus_for_each_of_the_last_three_presses()
    {
        Assert.Equal(hero.BaseStr + 4 * hub.OrbSlot('Q')!.Value("strength_bonus"), hero.Str);
        Invoke("EEQWE");
        Kill(hero);
        hero.RespawnNow();
        Assert.Equal(hub.OrbSlot('E')!.Value("bonus_damage_per_instance"), hero.BonusDamage);
        Assert.Equal("EEQWE".Aggregate(0, InvokerInvoke.WithOrb), hero.OrbState);

        int points = hero.SkillPoints;
        hero.AddXp(KelvoRules.XpTable[7], forced: true);
        Assert.Equal(points + 7 + 2, hero.SkillPoints);
    }

    [Fact]
    public void A_lifted_unit_is_out_of_reach_of_the_ray_and_is_hurt_as_it_lands()
    {
        var tornado = Spell("tornado");
        var foe = Dummy(400);
        var immune = Dummy(600);
        new TestModifier { Immune = true }.On(immune);
        var ray = Spell("sun_strike");
        Cast(ray, point: At(400));
        Run(0.6f);
        Cast(tornado, point: At(500));
        RunUntil(() => foe.Lifted);
        AssertLasts(tornado.Value("lift_duration"), () => foe.Lifted);
        AssertDealt(tornado.Value("base_damage") + tornado.Value("wex_damage"), foe, tornado);
        AssertDealt(0, foe, ray);
        AssertDealt(0, immune, tornado);
    }

    [Fact]
    public void The_scepter_of_the_storm_orb_leaves_twisters_that_chafe_until_they_all_end()
    {
        Upgrade(scepter: true, 2);
        var tornado = Spell("tornado");
        var foe = Dummy(0, 900);
        Cast(tornado, point: At(500));
        Run(1);
        foe.Position = At(tornado.Value("twister_distance_interval"));
        Run(1);
        AssertDealt(tornado.Value("twister_damage"), foe, tornado);
        RunUntil(() => Scenes.Find<ModifierThinker>() is null);
    }

    [Fact]
    public void The_charge_drags_burns_mana_and_returns_a_share_of_what_heroes_lost()
    {
        Upgrade(scepter: false, 2);
        var emp = Spell("emp");
        var foe = Dummy(500, 450);
        Cast(emp, point: At(500));
        hero.Mana = 0;
        foe.Mana = 100;
        AssertLasts(emp.Value("delay"), () => foe.Mana > 0);
        Assert.Equal(450 - emp.Value("drag_speed") * emp.Value("delay"), KelvoUnits.Flat(foe.Position, At(500)), 10f);
        AssertDealt(emp.Value("damage_per_mana_pct"), foe, emp);
        Assert.Equal(emp.Value("self_mana_restore_pct"), hero.Mana, 0.01f);
    }

    [Fact]
    public void The_meteor_lands_after_its_delay_rolls_on_and_leaves_a_burn()
    {
        var meteor = Spell("chaos_meteor");
        var under = Dummy(400);
        var further = Dummy(1100);
        var aside = Dummy(600, 400);
        Cast(meteor, point: At(400));
        AssertLasts(meteor.Value("land_time"), () => Blows(under, meteor).Count == 0);
        Run(8);
        Assert.Equal(meteor.Value("main_damage"), Blows(further, meteor)[0].Amount);
        Assert.Equal(meteor.Value("burn_dps"), Blows(further, meteor)[^1].Amount);
        AssertDealt(0, aside, meteor);
    }

    [Fact]
    public void The_ray_is_shared_and_with_its_scepter_forges_a_spirit()
    {
        Upgrade(scepter: true, 3);
        var ray = Spell("sun_strike");
        var one = Dummy(9000, 50);
        var other = Dummy(9000, -50);
        Cast(ray, point: At(9000));
        AssertLasts(ray.Value("delay"), () => Blows(one, ray).Count == 0);
        AssertDealt(ray.Value("damage") / 2, other, ray);
        Assert.Equal(1, ForgedSpiritUnit.CountOf(hero));
    }

    [Fact]
    public void A_spirit_forged_far_away_fights_the_hero_whom_the_ray_struck()
    {
        Upgrade(scepter: true, 3);
        var foe = Dummy(9000);
        Cast(Spell("sun_strike"), point: At(9000));
        Run(6);
        Assert.NotEmpty(Blows(foe, null));
    }

    [Fact]
    public void The_cataclysm_falls_near_every_enemy_hero_and_has_its_own_cooldown()
    {
        Upgrade(scepter: false, 3);
        var ray = Spell("sun_strike");
        var one = Dummy(9000);
        var other = Dummy(-9000);
        Assert.True(hero.Controller!.StartCast(ray, default, alternative: true));
        Run(2);
        Assert.All([one, other], foe => AssertDealt(ray.Value("damage") * ray.Value("cataclysm_damage_pct") / 100, foe, ray));
        Assert.Equal(ray.Value("cataclysm_cooldown"), ray.CooldownLength);
    }

    [Fact]
    public void New_spirits_replace_the_old_and_melt_armour_up_to_a_limit()
    {
        var forge = Spell("forge_spirit");
        var foe = Dummy(300);
        float armor = foe.Armor;
        Cast(forge);
        Cast(forge);
        Assert.Equal(2, ForgedSpiritUnit.CountOf(hero));
        hero.Orders.Attack(foe);
        Run(12);
        float stacks = GameData.Ability(ForgedSpiritUnit.MeltingStrikeName)!.Value("max_armor_removed", 1);
        Assert.Equal(armor - stacks * forge.Value("armor_per_attack"), foe.Armor, 0.01f);
    }

    [Fact]
    public void Cold_snap_freezes_again_once_for_blows_that_are_hard_enough()
    {
        var snap = Spell("cold_snap");
        var foe = Dummy(400);
        Cast(snap, foe);
        AssertLasts(snap.Value("freeze_duration"), () => foe.IsStunned);
        Run(1);
        foreach (float amount in (float[])[1, 100, 100])
        {
            foe.TakeDamage(new DamageInfo(hero, null, amount, DamageType.Pure));
            Step();
            Assert.Equal(amount > 1, foe.IsStunned);
        }
        AssertDealt(2 * snap.Value("freeze_damage"), foe, snap);
    }

    [Fact]
    public void The_walk_survives_invoking_and_ends_with_its_slows_at_the_first_attack()
    {
        var walk = Spell("ghost_walk");
        var foe = Dummy(200);
        Cast(walk);
        Invoke("EEE");
        Assert.True(hero.Invisible);
        AssertSpeed(walk.Value("enemy_slow"), foe);
        hero.Orders.PerformAttack(foe);
        Assert.False(hero.Invisible);
        AssertSpeed(0, foe);
    }

    [Fact]
    public void Who_walks_off_unseen_strikes_no_more_unless_he_is_told_to()
    {
        hero.Orders.Attack(Dummy(400));
        Run(1);
        Cast(Spell("ghost_walk"));
        Run(3);
        Assert.True(hero.Invisible);
    }

    [Fact]
    public void The_wall_stands_across_the_way_and_its_slow_lingers_but_not_its_damage()
    {
        var wall = Spell("ice_wall");
        var inside = Dummy(wall.Value("wall_place_distance"), 490);
        var beyondEnd = Dummy(wall.Value("wall_place_distance"), -510);
        Cast(wall);
        Run(1.2f);
        inside.Position = At(1000);
        AssertLasts(wall.Value("slow_duration"), () => inside.MoveSpeed < inside.BaseMoveSpeed);
        AssertDealt(3 * wall.Value("damage_per_second") * wall.Value("tick_interval"), inside, wall);
        AssertDealt(0, beyondEnd, wall);
    }

    [Fact]
    public void The_glacier_lies_along_the_second_direction_and_roots_once_for_a_stay()
    {
        Upgrade(scepter: false, 1);
        var wall = Spell("ice_wall");
        var foe = Dummy(900);
        Assert.True(hero.Controller!.TryCastAt(wall, At(600), secondDirection: Vector3.UnitX));
        float arrives = wall.Value("glacier_formation_delay") + 300 / wall.Value("glacier_formation_speed");
        Assert.Equal(arrives + wall.Value("root_delay"), RunUntil(() => foe.IsRooted), 0.2f);
        Run(5);
        Assert.Single(Blows(foe, wall), blow => blow.Amount == wall.Value("root_damage"));
    }

    [Fact]
    public void Alacrity_keeps_the_strength_of_its_cast()
    {
        var alacrity = Spell("alacrity");
        var friend = Dummy(300, team: Team.Radiant);
        Cast(alacrity, friend);
        float bonus = alacrity.Value("bonus_damage");
        hub.OrbSlot('E')!.SetLevel(7);
        Assert.Equal(bonus, friend.BonusDamage);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_blast_pushes_and_disarms_each_enemy_once_and_all_around_with_the_talent(bool radial)
    {
        if (radial)
            LearnTalents(hero, "invoker_2");
        var blast = Spell("deafening_blast");
        var ahead = Dummy(200);
        var behind = Dummy(-500);
        Cast(blast, point: At(500));
        Run(1.3f);
        Assert.True(ahead.IsDisarmed);
        Assert.Equal(200 + InvokerDeafeningBlastKnockback.DistanceFor(blast.Value("knockback_duration")), hero.DistanceTo(ahead), 1f);
        Assert.Single(Blows(ahead, blast));
        Assert.Equal(radial, behind.IsDisarmed);
        Assert.Equal(56.8f, InvokerDeafeningBlastKnockback.DistanceFor(0.3f), 0.1f);
    }

    private AbilitySlot Spell(string name)
    {
        Invoke(hero, "invoker_" + name);
        return hero.Ability("invoker_" + name)!;
    }

    private void Upgrade(bool scepter, int choice)
    {
        hero.HasScepter = scepter;
        hero.HasShard = !scepter;
        Assert.True(hero.ChooseUpgrade(scepter, choice));
    }

    /// <summary>Presses the orbs, invokes, and tells whether that cost the cooldown.</summary>
    private bool Invoke(string orbs)
    {
        foreach (char orb in orbs)
            Cast(hub.OrbSlot(orb)!);
        Cast(hub.Slot);
        return hub.Slot.CooldownLeft > 0;
    }
}
