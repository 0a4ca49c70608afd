namespace Kelvo.Sim.Tests;

public sealed class AttackItemTests : ItemTest
{
    private readonly HeroUnit hero;
    private readonly HeroUnit enemy;

    public AttackItemTests()
    {
        hero = Hero("lina", level: 15);
        enemy = Hero("axe", Team.Dire, x: 550, level: 25);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_proc_whose_projectile_is_lost_arms_again(bool targetDies)
    {
        var item = Give(hero, "item_devastator");
        var procs = ((ProcPassive)item.Intrinsic!).Procs;
        var first = Creep(x: 500, z: 200);
        hero.Orders.PerformAttack(first);
        Assert.Equal(1, procs.Count);

        if (targetDies)
        {
            Kill(first);
        }
        else
        {
            Projectiles.Dodge(first);
        }

        RunUntil(() => procs.Count == 0, limit: 2);
        hero.Orders.Attack(enemy);
        RunUntil(() => enemy.Find<DevastatorDebuff>() is not null);
    }

    [Fact]
    public void A_static_charge_finishes_its_strikes_when_one_of_them_sets_off_another()
    {
        var mine = Give(hero, "item_mjollnir");
        Use(hero, mine);
        Use(enemy, Give(enemy, "item_mjollnir"));
        var creeps = Enumerable.Range(0, (int)V(mine, "static_strikes")).Select(i => Creep(x: -300, z: 100 * i)).ToList();
        Creep(Team.Radiant, x: 600, z: 100);
        var struck = new List<(Unit Victim, Unit? By)>();
        void Record(Unit victim, DamageInfo d, float amount) => struck.Add((victim, d.Ability is null ? null : d.Attacker));
        Unit.AnyDamaged += Record;

        // Hit the hero until both charges go off on the same blow.
        for (int tries = 0; !(struck.Exists(hit => hit.By == hero) && struck.Exists(hit => hit.By == enemy)) && tries < 500; tries++)
        {
            Unit.All.ForEach(unit => unit.RestoreFull());
            Unit.All.ForEach(unit => unit.Find<MjollnirStatic>()?.SetDuration(10));
            Run(V(mine, "static_cooldown") + 0.1f);
            struck.Clear();
            hero.TakeDamage(new DamageInfo(enemy, null, 20, DamageType.Pure));
        }

        Unit.AnyDamaged -= Record;
        Assert.Contains(struck, hit => hit.By == enemy);
        Assert.All(creeps, creep => Assert.Contains((creep, hero), struck));
    }

    [Fact]
    public void The_silver_edges_strike_out_of_invisibility_cannot_be_evaded()
    {
        new TestModifier { Evasion = 100 }.On(enemy);
        Use(hero, Give(hero, "item_silver_edge"));
        RunUntil(() => hero.Find<WindWalk>() is { Faded: true });

        hero.Orders.Attack(enemy);
        RunUntil(() => hero.Activity == Activities.CritAttack, limit: 5);
        RunUntil(() => enemy.Find<SilverEdgeBreak>() is not null, limit: 5);

        Assert.Null(hero.Find<WindWalk>());
    }

    [Fact]
    public void Chain_lightning_strikes_each_enemy_once_up_to_its_count()
    {
        var item = Give(hero, "item_maelstrom");
        var creeps = Enumerable.Range(0, 8).Select(i => Creep(x: -300, z: 200 * i)).ToList();
        enemy.Position = At(5000);
        HeroDemo.Regen = false;

        hero.AddModifier(new ChainLightning(creeps[0], greater: false), hero, item, -1);
        Run(4);

        Assert.Equal(V(item, "chain_strikes"), creeps.Count(creep => creep.Health < creep.MaxHealth));
        Assert.Equal(2, creeps.Select(creep => creep.Health).Distinct().Count());
    }

    [Fact]
    public void A_bash_stuns_and_then_waits_for_its_cooldown()
    {
        var basher = Give(enemy, "item_basher");
        enemy.Orders.Attack(hero);
        RunUntil(() => Refreshed(hero).IsStunned, limit: 90);
        Assert.True(basher.CooldownLeft > 0);
        Assert.Equal(V(basher, "bash_duration"), RunUntil(() => !Refreshed(hero).IsStunned), 0.1f);
    }

    [Fact]
    public void An_echo_strike_slows_and_brings_the_second_attack_at_once()
    {
        Give(enemy, "item_echo_sabre");
        enemy.Orders.Attack(hero);
        RunUntil(() => hero.Find<EchoSabreDebuff>() is not null);

        Assert.InRange(NextHitOnHero(), 0, 0.4f);
        Assert.InRange(NextHitOnHero(), 0.6f, 2);
    }

    [Fact]
    public void Armour_cuts_do_not_stack_and_a_kill_feeds_the_stronger_one()
    {
        Give(hero, "item_blight_stone");
        var desolator = Give(hero, "item_desolator");
        float armor = enemy.Armor;
        hero.Orders.Attack(enemy);
        RunUntil(() => enemy.Find<BlightDebuff>() is not null);

        Assert.Equal(armor + V(desolator, "corruption_armor"), enemy.Armor, 0.01f);
        Kill(enemy, hero);
        Assert.Equal(V(desolator, "bonus_damage_per_kill"), desolator.Charges);
    }

    [Fact]
    public void Two_blade_mails_return_a_blow_once_and_a_returned_blow_is_not_returned()
    {
        var mail = Give(enemy, "item_blade_mail");
        Give(enemy, "item_blade_mail");
        Use(enemy, mail);
        Use(hero, Give(hero, "item_blade_mail"));

        enemy.TakeDamage(new DamageInfo(hero, null, 200, DamageType.Pure));

        Assert.Equal(200, enemy.MaxHealth - enemy.Health, 0.1f);
        Assert.Equal(2 * V(mail, "active_reflection_pct"), hero.MaxHealth - hero.Health, 0.1f);
    }

    private static Unit Refreshed(Unit unit)
    {
        unit.RestoreFull();
        return unit;
    }

    private float NextHitOnHero()
    {
        hero.RestoreFull();
        return RunUntil(() => hero.Health < hero.MaxHealth - 1);
    }
}
