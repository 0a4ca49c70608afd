namespace Kelvo.Sim.Tests;

public class SniperTests : KitTest
{
    private readonly HeroUnit hero;

    public SniperTests() => hero = Hero("sniper");

    [Theory]
    [MemberData(nameof(Levels))]
    public void Shrapnel_hurts_each_second_and_slows_only_inside(int level)
    {
        var shrapnel = Learn(hero, "sniper_shrapnel", level);
        var foe = Dummy(1000);
        Cast(shrapnel, point: At(1000));
        Run(shrapnel.Value("damage_delay") + 2.5f);
        AssertDealt(3 * shrapnel.Value("shrapnel_damage"), foe, shrapnel);
        AssertSpeed(shrapnel.Value("slow_movement_speed"), foe);
        foe.Position = At(2000);
        Step();
        AssertSpeed(0, foe);
    }

    [Theory]
    [MemberData(nameof(Levels))]
    public void A_headshot_hurts_slows_and_pushes_and_taking_aim_makes_it_likelier(int level)
    {
        var headshot = Learn(hero, "sniper_headshot", level);
        var aim = Learn(hero, "sniper_take_aim", level);
        var foe = Dummy(300);
        Assert.Equal(hero.Def.AttackRange + aim.Value("passive_attack_range_bonus"), hero.AttackRange);
        Cast(aim);
        for (int i = 0; i < 100; i++)
            hero.Orders.PerformAttack(foe);
        RunUntil(() => Blows(foe, null).Count > 0);
        Assert.Equal(aim.Value("headshot_chance"), Blows(foe, headshot).Count, 10f);
        Assert.Equal(headshot.Value("damage"), Blows(foe, headshot)[0].Amount);
        AssertSpeed(headshot.Value("slow"), foe);
        Run(0.2f);
        Assert.InRange(foe.DistanceTo(hero), 301, 300 + headshot.Value("knockback_distance"));
    }

    [Fact]
    public void Taking_aim_never_makes_headshots_rarer()
    {
        LearnTalents(hero, "sniper_4");
        float usual = hero.Ability("sniper_headshot")!.Value("proc_chance");
        Assert.InRange(hero.Ability("sniper_take_aim")!.Value("headshot_chance"), usual, 100);
    }

    [Fact]
    public void The_grenade_throws_both_sides_apart_and_disarms()
    {
        hero.HasShard = true;
        var grenade = hero.Ability("sniper_concussive_grenade")!;
        var foe = Dummy(400);
        Cast(grenade, point: At(300));
        Run(1);
        Assert.Equal(400 + 2 * grenade.Value("knockback_distance"), foe.DistanceTo(hero), 1f);
        Assert.True(foe.IsDisarmed);
        AssertDealt(grenade.Value("damage"), foe, grenade);
    }

    [Fact]
    public void A_headshot_does_not_end_the_flight_from_the_grenade()
    {
        hero.HasShard = true;
        Learn(hero, "sniper_headshot", Last);
        var grenade = hero.Ability("sniper_concussive_grenade")!;
        var foe = Dummy(400);
        Cast(grenade, point: At(300));
        RunUntil(() => foe.IsStunned);
        for (int i = 0; i < 50; i++)
            foe.TakeDamage(new DamageInfo(hero, null, 1, DamageType.Physical) { IsAttack = true });
        Assert.NotNull(foe.Find<HeadshotSlow>());
        AssertLasts(grenade.Value("knockback_duration"), () => foe.IsStunned);
    }

    [Fact]
    public void The_scope_adds_damage_by_whole_steps_of_distance()
    {
        var scope = hero.Ability("sniper_keen_scope")!;
        var foe = Dummy(2.5f * scope.Value("bonus_damage_distance"));
        Assert.Equal(2 * scope.Value("bonus_damage_for_range"), hero.Find<KeenScopeDamage>()!.AttackDamagePct(foe));
    }

    [Theory]
    [MemberData(nameof(Levels))]
    public void The_shot_hits_twice_stuns_with_the_scepter_and_a_kill_renews_it(int level)
    {
        hero.HasScepter = true;
        var shot = Learn(hero, "sniper_assassinate", level);
        var foe = Dummy(1500);
        Cast(shot, foe);
        Assert.Equal(shot.Value("scepter_cast_point"), SimTime.Now, 0.1f);
        RunUntil(() => foe.IsStunned);
        AssertDealt(shot.Value("damage"), foe, shot);
        Assert.Single(Blows(foe, null));
        AssertLasts(shot.Value("scepter_stun_duration"), () => foe.IsStunned);
        Kill(foe, hero);
        Assert.Equal(0, shot.CooldownLeft);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_shot_hits_who_runs_from_it_but_not_who_has_blinked_away(bool blinks)
    {
        var shot = Learn(hero, "sniper_assassinate", Last);
        var foe = Dummy(hero.CastRangeOf(shot.Value("AbilityCastRange")));
        new TestModifier { FixedSpeed = KelvoRules.MaxMoveSpeed }.On(foe);
        foe.Orders.MoveTo(At(20_000));
        Begin(shot, foe, null);
        Run(1);
        if (blinks)
            foe.Position += At(1200);
        Run(4);
        Assert.Equal(blinks ? 0 : 1, Blows(foe, shot).Count);
    }
}
