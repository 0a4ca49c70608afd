namespace Kelvo.Sim.Tests;

public class WraithKingTests : KitTest
{
    private readonly HeroUnit hero;

    public WraithKingTests() => hero = Hero("skeleton_king");

    [Theory]
    [MemberData(nameof(Levels))]
    public void The_blast_stuns_and_then_burns(int level)
    {
        var blast = Learn(hero, "skeleton_king_hellfire_blast", level);
        var foe = Dummy(500);
        Cast(blast, foe);
        RunUntil(() => foe.IsStunned);
        AssertDealt(blast.Value("damage"), foe, blast);
        AssertSpeed(blast.Value("blast_slow"), foe);
        AssertLasts(blast.Value("blast_stun_duration"), () => foe.IsStunned);
        Run(5);
        AssertDealt(blast.Value("damage") + blast.Value("blast_dot_duration") * blast.Value("blast_dot_damage"), foe, blast);
    }

    [Theory]
    [MemberData(nameof(Levels))]
    public void Kills_raise_skeletons_that_earn_for_him_and_stand_up_once(int level)
    {
        var guard = Learn(hero, WraithKingBoneGuard.Name, level);
        Assert.False(guard.Logic!.CanCast);
        for (int i = 0; i < 20; i++)
            Kill(Creep(x: 3000), hero);
        Cast(guard);
        Run(2);
        var skeletons = Unit.All.OfType<SkeletonUnit>().ToList();
        Assert.Equal((guard.Value("max_skeleton_charges"), 0), (skeletons.Count, guard.Logic.Counter));
        Assert.Same(hero, Rewards.Credit(skeletons[0]));

        Kill(skeletons[0]);
        AssertLasts(guard.Value("reincarnate_time"), () => !skeletons[0].IsAlive);
        Kill(skeletons[0]);
        Run(5);
        Assert.False(Exists(skeletons[0]));
        Run(guard.Value("skeleton_duration"));
        Assert.Empty(Unit.All.OfType<SkeletonUnit>());
    }

    [Fact]
    public void His_skeletons_stay_with_him_when_he_runs_after_an_enemy_out_of_sight()
    {
        UseFog();
        var skeleton = SkeletonUnit.Spawn(hero, null, hero.Position, null)!;
        var prey = Dummy(1500);
        hero.Controller!.Execute(GameCommand.Attack(prey.Id));
        Run(0.5f);
        prey.AddModifier(new RuneInvisibility(), prey, null, -1)!.StartTime -= RuneInvisibility.Fade;
        Run(3);
        Assert.InRange(skeleton.DistanceTo(hero), 0, 450);
    }

    [Theory]
    [MemberData(nameof(Levels))]
    public void The_strike_is_critical_once_per_cooldown_and_with_the_shard_repeats(int level)
    {
        hero.HasShard = true;
        var strike = Learn(hero, "skeleton_king_mortal_strike", level);
        var foe = Dummy(100);
        hero.Orders.PerformAttack(foe);
        float lost = foe.MaxHealth - foe.Health;
        hero.Orders.PerformAttack(foe);
        Run(strike.CooldownTotal + 0.1f);
        AssertDealt(lost * strike.Value("curse_damage_pct") / 100, foe, strike);
        hero.Orders.PerformAttack(foe);
        Assert.Equal([true, false, true], Blows(foe, null).Select(blow => blow.Crit));
    }

    [Fact]
    public void Attacks_heal_and_a_lethal_blow_is_put_off_for_a_last_stand()
    {
        var spirit = hero.Ability("skeleton_king_vampiric_spirit")!;
        var foe = Dummy(100);
        hero.Health = 100;
        hero.Orders.PerformAttack(foe);
        Assert.Equal(100 + (foe.MaxHealth - foe.Health) * spirit.Value("vampiric_aura") / 100, hero.Health, 0.01f);
        hero.TakeDamage(DamageInfo.Fatal(foe));
        AssertLasts(spirit.Value("duration"), () => hero.IsAlive);
        Assert.Equal(1, foe.Kills);
        Assert.Equal(KelvoRules.RespawnTime(hero.Level) - spirit.Value("duration"), hero.RespawnLeft, 0.1f);
    }

    [Fact]
    public void With_the_scepter_allies_nearby_get_a_last_stand_too()
    {
        hero.HasScepter = true;
        var friend = Dummy(500, team: Team.Radiant);
        Step();
        friend.TakeDamage(DamageInfo.Fatal());
        AssertLasts(hero.Ability("skeleton_king_vampiric_spirit")!.Value("duration"), () => friend.IsAlive);
    }

    [Fact]
    public void A_shield_saves_an_ally_before_the_last_stand_does()
    {
        hero.HasScepter = true;
        var friend = Dummy(500, team: Team.Radiant);
        new TestModifier { Shield = 100 }.On(friend);
        Step();
        friend.Health = 50;
        friend.TakeDamage(new DamageInfo(null, null, 100, DamageType.Pure));
        Assert.Equal((50, false), (friend.Health, friend.Invulnerable));
    }

    [Theory]
    [MemberData(nameof(Levels))]
    public void Reincarnation_outranks_the_last_stand_slows_and_costs_no_death(int level)
    {
        var second = Learn(hero, "skeleton_king_reincarnation", level);
        var foe = Dummy(500);
        hero.Position = At(100);
        hero.Mana = second.ManaCost;
        hero.TakeDamage(DamageInfo.Fatal(foe));
        AssertSpeed(second.Value("movespeed"), foe);
        AssertLasts(second.Value("reincarnate_time"), () => !hero.IsAlive);
        Assert.Equal((At(100), 0, 0, true), (hero.Position, hero.Deaths, foe.Kills, second.CooldownLeft > 0));
    }

    [Fact]
    public void With_its_talents_a_chosen_death_blasts_the_enemies_and_raises_skeletons_on_them()
    {
        LearnTalents(hero, "king_3", "king_5");
        Learn(hero, "skeleton_king_hellfire_blast");
        var second = Learn(hero, "skeleton_king_reincarnation");
        var foe = Dummy(500);
        Cast(second);
        Run(1);
        Assert.Equal((true, true), (hero.Reincarnating, foe.IsStunned));
        Assert.Equal(second.Value("shard_skeleton_count"), Unit.All.Count(unit => unit is SkeletonUnit && unit.Orders.Target == foe));
    }

    [Fact]
    public void A_chosen_death_is_not_reflected_on_an_enemy_beside_him()
    {
        var second = Learn(hero, "skeleton_king_reincarnation");
        var foe = Dummy(90);
        foe.AddModifier(new LotusOrbActive(), foe, null, 3);
        hero.Mana = second.ManaCost;
        hero.Controller!.Execute(GameCommand.Cast(hero.Abilities.IndexOf(second), target: foe.Id));
        Run(0.5f);
        Assert.Equal((false, true), (hero.IsAlive, foe.IsAlive));
    }
}
