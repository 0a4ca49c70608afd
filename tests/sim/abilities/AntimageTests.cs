namespace Kelvo.Sim.Tests;

public class AntimageTests : KitTest
{
    private readonly HeroUnit hero;

    public AntimageTests() => hero = Hero("antimage");

    [Theory]
    [MemberData(nameof(Levels))]
    public void Attacks_burn_mana_for_damage_and_slow_the_drained(int level)
    {
        var manaBreak = Learn(hero, "antimage_mana_break", level);
        var foe = Dummy(100);
        hero.Orders.PerformAttack(foe);
        float burned = manaBreak.Value("mana_per_hit") + foe.MaxMana * manaBreak.Value("mana_per_hit_pct") / 100;
        Assert.Equal(burned, foe.MaxMana - foe.Mana, 0.01f);
        AssertDealt(burned * manaBreak.Value("percent_damage_per_burn") / 100, foe, manaBreak);
        AssertSpeed(0, foe);

        foe.Mana = 0;
        hero.Orders.PerformAttack(foe);
        AssertSpeed(-hero.Ability("antimage_persectur")!.Value("move_slow_max"), foe);
    }

    [Theory]
    [MemberData(nameof(Levels))]
    public void A_blink_stays_within_its_ranges_and_sheds_projectiles(int level)
    {
        var blink = Learn(hero, "antimage_blink", level);
        var archer = Dummy(-3000);
        archer.Orders.PerformAttack(hero);
        Cast(blink, point: At(5000));
        Assert.Equal(blink.Value("AbilityCastRange"), KelvoUnits.Flat(At(0), hero.Position), 0.1f);
        var before = hero.Position;
        Cast(blink, point: before + At(10));
        Assert.Equal(blink.Value("min_blink_range"), KelvoUnits.Flat(before, hero.Position), 0.1f);
        Run(10);
        Assert.Empty(Blows(hero, null));
    }

    [Fact]
    public void Who_is_sent_on_while_he_casts_a_blink_walks_on_from_its_end()
    {
        hero.Orders.MoveTo(At(0, 3000));
        Assert.True(Begin(Learn(hero, "antimage_blink"), null, At(500)));
        Step(3);
        hero.Controller!.Execute(GameCommand.MoveTo(At(1000)));
        Run(3);
        Assert.Equal(0, KelvoUnits.Flat(hero.Position, At(1000)), 10f);
    }

    [Fact]
    public void Who_is_told_again_whom_to_attack_while_he_casts_a_blink_attacks_him_from_its_end()
    {
        var prey = Dummy(900);
        hero.Orders.Attack(prey);
        Assert.True(Begin(Learn(hero, "antimage_blink"), null, At(500)));
        Step(3);
        hero.Controller!.Execute(GameCommand.Attack(prey.Id));
        Run(2);
        Assert.NotEmpty(Blows(prey, null));
    }

    [Fact]
    public void The_attack_button_held_during_a_blink_finds_somebody_at_its_end()
    {
        Dummy(-100);
        var next = Dummy(1000);
        Assert.True(Begin(Learn(hero, "antimage_blink", 4), null, At(900)));
        for (int repeat = 0; repeat < 8; repeat++)
        {
            hero.Controller!.Execute(GameCommand.AttackAuto(default));
            Run(0.25f);
        }

        Assert.Same(next, hero.Orders.Target);
    }

    [Fact]
    public void With_the_scepter_the_attack_after_a_blink_locks_mana()
    {
        hero.HasScepter = true;
        var manaBreak = Learn(hero, "antimage_mana_break");
        var foe = Dummy(500);
        Cast(Learn(hero, "antimage_blink"), point: At(400));
        hero.Orders.PerformAttack(foe);
        Step();
        float left = foe.Mana;
        Assert.True(left < foe.MaxMana * (1 - manaBreak.Value("empowered_max_burn_pct") / 100));
        foe.GiveMana(100);
        Step();
        Assert.Equal(left, foe.Mana, 0.01f);
    }

    [Theory]
    [MemberData(nameof(Levels))]
    public void The_shield_turns_a_spell_on_its_caster_and_with_the_shard_sends_an_illusion(int level)
    {
        hero.HasShard = true;
        var counterspell = Learn(hero, "antimage_counterspell", level);
        var lion = Hero("lion", Team.Dire, -400);
        Cast(counterspell);
        Cast(Learn(lion, "lion_voodoo"), hero);
        Assert.Equal((true, false), (lion.IsHexed, hero.IsHexed));
        Assert.Same(lion, Unit.All.OfType<IllusionUnit>().Single().Orders.Target);
    }

    [Theory]
    [MemberData(nameof(Levels))]
    public void The_void_hurts_everyone_around_for_the_targets_missing_mana(int level)
    {
        var manaVoid = Learn(hero, "antimage_mana_void", level);
        var foe = Dummy(500);
        var neighbour = Dummy(500, 300);
        foe.Mana -= 200;
        Cast(manaVoid, foe);
        AssertDealt(200 * manaVoid.Value("mana_void_damage_per_mana"), neighbour, manaVoid);
        AssertLasts(manaVoid.Value("mana_void_ministun"), () => foe.IsStunned);
    }

    [Fact]
    public void A_tapped_void_is_not_wasted_on_a_creep()
    {
        var manaVoid = Learn(hero, "antimage_mana_void");
        Creep(x: 300);
        Assert.Equal(CommandResult.NoTarget, hero.Controller!.Execute(GameCommand.Cast(hero.Abilities.IndexOf(manaVoid))));
    }
}
