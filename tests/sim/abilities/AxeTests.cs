namespace Kelvo.Sim.Tests;

public class AxeTests : KitTest
{
    private readonly HeroUnit hero;

    public AxeTests() => hero = Hero("axe");

    [Theory]
    [MemberData(nameof(Levels))]
    public void The_call_binds_even_the_immune_while_the_caller_is_armoured(int level)
    {
        var call = Learn(hero, "axe_berserkers_call", level);
        var foe = Dummy(250);
        new TestModifier { Immune = true }.On(foe);
        float armor = hero.Armor;
        Cast(call);
        Step();
        Assert.Equal(armor + call.Value("bonus_armor"), hero.Armor, 0.01f);
        Assert.Same(hero, foe.Orders.Target);
        AssertLasts(call.Value("duration"), () => foe.TauntedBy == hero);
    }

    [Fact]
    public void The_called_strike_however_often_they_are_told_to_walk_away()
    {
        var foe = Dummy(200);
        Cast(Learn(hero, "axe_berserkers_call", Last));
        while (foe.TauntedBy == hero)
        {
            foe.Controller!.Execute(GameCommand.MoveTo(At(3000)));
            Run(0.1f);
        }
        Assert.NotEmpty(Blows(hero, null));
    }

    [Fact]
    public void With_the_shard_the_call_spreads_hunger()
    {
        hero.HasShard = true;
        Learn(hero, "axe_battle_hunger");
        var foe = Dummy(250);
        Cast(Learn(hero, "axe_berserkers_call"));
        Assert.NotNull(foe.Find<BattleHungerDebuff>());
    }

    [Theory]
    [MemberData(nameof(Levels))]
    public void Hunger_hurts_slows_a_fleeing_victim_and_ends_with_a_kill(int level)
    {
        var hunger = Learn(hero, "axe_battle_hunger", level);
        var foe = Dummy(400);
        Cast(hunger, foe);
        Run(1.75f);
        AssertSpeed(-hunger.Value("slow"), foe);
        AssertSpeed(hunger.Value("speed_bonus"), hero);
        foe.Orders.SetYaw(180);
        AssertSpeed(0, foe);
        Kill(Creep(Team.Radiant, 3000), foe);
        Run(2);
        AssertDealt(2 * hunger.Value("damage_per_second"), foe, hunger);
    }

    [Fact]
    public void A_hunger_whose_first_bite_kills_leaves_no_effect_behind()
    {
        var foe = Dummy(400);
        foe.Health = 1;
        var started = new List<string?>();
        void Note(SimEvent e) => started.Add(e.Name);
        SimEvents.Emitted += Note;
        Cast(Learn(hero, "axe_battle_hunger"), foe);
        SimEvents.Emitted -= Note;
        Assert.False(foe.IsAlive);
        Assert.DoesNotContain(new BattleHungerDebuff().EffectName, started);
    }

    [Theory]
    [MemberData(nameof(Levels))]
    public void The_helix_answers_every_few_attacks_and_with_the_scepter_weakens(int level)
    {
        var helix = Learn(hero, "axe_counter_helix", level);
        var foe = Creep(x: 100);
        hero.HasScepter = true;
        for (int i = 1; i < helix.Value("trigger_attacks"); i++)
            foe.Orders.PerformAttack(hero);
        AssertDealt(0, foe, helix);
        foe.Orders.PerformAttack(hero);
        AssertDealt(helix.Value("damage"), foe, helix);
        Assert.Equal(1, foe.Find<CounterHelixWeakness>()!.Stacks);
    }

    [Fact]
    public void A_helix_that_kills_a_reincarnating_hero_goes_on_with_its_own_enemies()
    {
        var helix = Learn(hero, "axe_counter_helix");
        var king = Hero("skeleton_king", Team.Dire, 100, level: 10);
        Learn(king, "skeleton_king_reincarnation");
        var foe = Dummy(0, 200);
        var friend = Dummy(0, -200, Team.Radiant);
        king.Health = 1;
        while (king.IsAlive)
            king.Orders.PerformAttack(hero);
        Assert.True(king.Reincarnating);
        AssertDealt(helix.Value("damage"), foe, helix);
        AssertDealt(0, friend, helix);
    }

    [Theory]
    [MemberData(nameof(Levels))]
    public void The_blade_wounds_the_healthy_and_executes_the_weak_through_shields(int level)
    {
        var blade = Learn(hero, "axe_culling_blade", level);
        var foe = Dummy(150);
        Cast(blade, foe);
        AssertDealt(blade.Value("damage"), foe, blade);
        Assert.True(blade.CooldownLeft > 0);

        foe.Health = blade.Value("damage") - 1;
        new TestModifier { Shield = 1000 }.On(foe);
        Cast(blade, foe);
        Assert.Equal((false, 0f, 1), (foe.IsAlive, blade.CooldownLeft, blade.Logic!.Counter));
        AssertSpeed(blade.Value("speed_bonus"), hero);
    }

    [Fact]
    public void An_executed_king_counts_when_his_last_stand_is_over()
    {
        var blade = Learn(hero, "axe_culling_blade");
        var king = Hero("skeleton_king", Team.Dire, 150);
        king.Health = 1;
        Cast(blade, king);
        RunUntil(() => !king.IsAlive);
        Assert.Equal((0f, 1), (blade.CooldownLeft, blade.Logic!.Counter));
    }

    [Fact]
    public void Armour_gives_strength_until_an_allied_hero_has_been_near_for_a_while()
    {
        var army = hero.Ability("axe_one_man_army")!;
        Step();
        Assert.Equal(hero.BaseStr + hero.Armor * army.Value("armor_pct_as_strength") / 100, hero.Str, 0.01f);
        Dummy(300, team: Team.Radiant);
        Run(army.Value("bonus_linger_duration") + 0.3f);
        Assert.Equal(hero.BaseStr, hero.Str);
    }
}
