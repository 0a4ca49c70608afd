namespace Kelvo.Sim.Tests;

public class JuggernautTests : KitTest
{
    private readonly HeroUnit hero;

    public JuggernautTests() => hero = Hero("juggernaut");

    [Theory]
    [MemberData(nameof(Levels))]
    public void The_spin_sheds_debuffs_hurts_by_the_tick_and_replaces_attacks(int level)
    {
        var fury = Learn(hero, "juggernaut_blade_fury", level);
        var foe = Dummy(150);
        var slow = new TestModifier { Debuff = true }.On(hero, 10, foe);
        Cast(fury);
        hero.Orders.PerformAttack(foe);
        AssertLasts(fury.Value("duration"), () => hero.IsDebuffImmune);
        Assert.False(slow.IsAttached);
        Assert.Empty(Blows(foe, null));
        float tick = fury.Value("blade_fury_damage_tick");
        AssertDealt((1 + (int)(fury.Value("duration") / tick)) * tick * fury.Value("blade_fury_damage"), foe, fury);
    }

    [Theory]
    [MemberData(nameof(Levels))]
    public void The_ward_heals_follows_and_falls_only_to_a_number_of_attacks(int level)
    {
        var slot = Learn(hero, "juggernaut_healing_ward", level);
        var foe = Creep(x: 2000);
        float regen = hero.HealthRegen;
        Cast(slot, point: At(200));
        var ward = Unit.All.OfType<HealingWardUnit>().Single();
        hero.Orders.MoveTo(At(-600));
        Run(5);
        Assert.InRange(ward.DistanceTo(hero), 0, slot.Value("healing_ward_aura_radius"));
        Assert.Equal(regen + hero.MaxHealth * slot.Value("healing_ward_heal_amount") / 100, hero.HealthRegen, 0.01f);

        ward.TakeDamage(DamageInfo.Fatal(foe));
        int attacks = 0;
        for (; ward.IsAlive; attacks++)
            foe.Orders.PerformAttack(ward);
        Assert.Equal(slot.Value("healing_ward_bonus_health") + 1, attacks);
    }

    [Fact]
    public void The_ward_does_not_charge_when_the_squad_attacks()
    {
        Cast(Learn(hero, "juggernaut_healing_ward"), point: At(200));
        Assert.Equal(CommandResult.NoTarget, Squad.Order(hero, GameCommand.Attack(Dummy(900).Id)));
    }

    [Theory]
    [MemberData(nameof(Levels))]
    public void Critical_strikes_come_at_their_rate_and_with_the_talent_heal(int level)
    {
        LearnTalents(hero, "crit_heal");
        var dance = Learn(hero, "juggernaut_blade_dance", level);
        var foe = Dummy(100);
        hero.Health = 1;
        for (int i = 0; i < 500; i++)
        {
            foe.RestoreFull();
            hero.Orders.PerformAttack(foe);
        }
        Assert.Equal(dance.Value("blade_dance_crit_chance"), Blows(foe, null).Count(blow => blow.Crit) / 5f, 2.5f);
        Assert.Equal(hero.MaxHealth, hero.Health);
    }

    [Theory]
    [MemberData(nameof(Levels))]
    public void The_slashing_starts_on_its_target_roams_and_protects_throughout(int level)
    {
        var slash = Learn(hero, "juggernaut_omni_slash", level);
        var target = Dummy(400);
        var other = Dummy(600);
        var far = Dummy(2000);
        Cast(slash, target);
        Assert.Single(Blows(target, null));
        float interval = ((JuggernautOmniSlash)slash.Logic!).Interval;
        AssertLasts(slash.Value("duration"), () => hero.Invulnerable);
        Assert.Equal(slash.Value("duration") / interval, Blows(target, null).Count + Blows(other, null).Count, 1f);
        Assert.Empty(Blows(far, null));
    }

    [Fact]
    public void The_short_slashing_comes_with_the_scepter_and_ends_with_its_last_victim()
    {
        hero.HasScepter = true;
        var foe = Dummy(400);
        foe.Health = 1;
        Cast(hero.Ability("juggernaut_swift_slash")!, foe);
        Assert.Equal((false, true), (foe.IsAlive, hero.Invulnerable));
        RunUntil(() => !hero.Invulnerable, 1);
    }

    [Fact]
    public void The_short_slashing_does_not_cut_off_the_long_one()
    {
        hero.HasScepter = true;
        var slash = Learn(hero, "juggernaut_omni_slash");
        var foe = Dummy(400);
        Cast(slash, foe);
        float end = SimTime.Now + slash.Value("duration");
        Cast(hero.Ability("juggernaut_swift_slash")!, foe);
        AssertLasts(end - SimTime.Now, () => hero.Invulnerable);
    }

    [Fact]
    public void Who_is_sent_away_while_he_slashes_goes_there_afterwards()
    {
        var slash = Learn(hero, "juggernaut_omni_slash");
        Cast(slash, Dummy(400));
        Run(slash.Value("duration") / 2);
        hero.Controller!.Execute(GameCommand.MoveTo(At(-500)));
        Run(6);
        Assert.Equal(0, KelvoUnits.Flat(hero.Position, At(-500)), 10f);
    }

    [Fact]
    public void Whom_the_attack_button_finds_while_he_slashes_he_fights_afterwards()
    {
        var slash = Learn(hero, "juggernaut_omni_slash");
        var foe = Dummy(400);
        Cast(slash, foe);
        Run(slash.Value("duration") / 2);
        hero.Controller!.Execute(GameCommand.AttackAuto(default));
        Run(slash.Value("duration"));
        Assert.Same(foe, hero.Orders.Target);
    }

    [Fact]
    public void The_form_builds_up_in_peace_and_is_lost_after_a_hit()
    {
        var form = hero.Ability("juggernaut_bladeform")!;
        Run(30);
        AssertSpeed(form.Value("max_stacks") * form.Value("movement_speed_pct_per_stack"), hero);
        hero.TakeDamage(new DamageInfo(null, null, 1, DamageType.Pure));
        AssertLasts(form.Value("linger_duration"), () => hero.Find<BladeformStacks>()!.Stacks > 1);
    }
}
