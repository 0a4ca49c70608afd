namespace Kelvo.Sim.Tests;

public class LinaTests : KitTest
{
    private readonly HeroUnit hero;

    public LinaTests() => hero = Hero("lina");

    [Theory]
    [MemberData(nameof(Levels))]
    public void The_wave_hits_what_lies_on_its_way_once_and_leaves_a_burn(int level)
    {
        var slave = Learn(hero, "lina_dragon_slave", level);
        var burn = hero.Ability("lina_slow_burn")!;
        var onPath = Dummy(800, 150);
        var aside = Dummy(400, 300);
        var beyond = Dummy(1400);
        Cast(slave, point: At(500));
        Run(2 + burn.Value("burn_duration"));
        AssertDealt(slave.Value("dragon_slave_damage"), onPath, slave);
        AssertDealt(slave.Value("dragon_slave_damage") * burn.Value("burn_damage_pct") / 100, onPath, burn);
        AssertDealt(0, aside, slave);
        AssertDealt(0, beyond, slave);
    }

    [Theory]
    [MemberData(nameof(Levels))]
    public void The_column_stuns_after_its_delay_even_when_its_caster_has_died(int level)
    {
        var strike = Learn(hero, "lina_light_strike_array", level);
        var foe = Dummy(500);
        Cast(strike, point: At(500));
        Kill(hero);
        AssertLasts(strike.Value("light_strike_array_delay_time"), () => !foe.IsStunned);
        AssertDealt(strike.Value("light_strike_array_damage"), foe, strike);
        AssertLasts(strike.Value("light_strike_array_stun_duration"), () => foe.IsStunned);
    }

    [Theory]
    [MemberData(nameof(Levels))]
    public void Each_enemy_hit_adds_a_stack_and_all_go_at_once(int level)
    {
        var soul = Learn(hero, "lina_fiery_soul", level);
        float speed = hero.AttackSpeed;
        Dummy(500, 50);
        Dummy(500, -50);
        Cast(Learn(hero, "lina_light_strike_array"), point: At(500));
        RunUntil(() => hero.AttackSpeed > speed);
        Assert.Equal(speed + 2 * soul.Value("fiery_soul_attack_speed_bonus"), hero.AttackSpeed, 0.01f);
        AssertLasts(soul.Value("fiery_soul_stack_duration"), () => hero.AttackSpeed > speed);
    }

    [Theory]
    [MemberData(nameof(Levels))]
    public void The_bolt_gains_from_the_cloak_and_with_the_shard_supercharges(int level)
    {
        hero.HasScepter = true;
        hero.HasShard = true;
        var soul = Learn(hero, "lina_fiery_soul");
        var bolt = Learn(hero, "lina_laguna_blade", level);
        var cloak = hero.Ability("lina_flame_cloak")!;
        var foe = Dummy(500);
        Cast(cloak);
        Cast(bolt, foe);
        AssertDealt(0, foe, bolt);
        Run(bolt.Value("damage_delay") + 0.1f);
        float stacks = soul.Value("fiery_soul_max_stacks");
        AssertDealt((bolt.Value("damage") + stacks * soul.Value("bonus_spell_damage")) * (1 + cloak.Value("spell_amp") / 100), foe, bolt);
        AssertSpeed((stacks + bolt.Value("supercharge_stacks")) * soul.Value("fiery_soul_move_speed_bonus"), hero);
    }

    [Fact]
    public void A_talent_makes_attacks_on_the_burning_critical()
    {
        LearnTalents(hero, "burn_crit");
        var foe = Dummy(500);
        hero.Orders.PerformAttack(foe);
        Run(1);
        Cast(Learn(hero, "lina_laguna_blade"), foe);
        Run(1);
        hero.Orders.PerformAttack(foe);
        Run(1);
        Assert.Equal([false, true], Blows(foe, null).Select(blow => blow.Crit));
    }
}
