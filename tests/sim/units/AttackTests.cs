namespace Kelvo.Sim.Tests;

public class AttackTests : SimTest
{
    [Fact]
    public void Attacks_keep_their_rhythm_whatever_the_step_length()
    {
        var hero = Hero("lina");
        var target = Sturdy(300);
        int attacks = 0;
        new TestModifier { RecordEnded = _ => attacks++ }.On(hero);
        hero.Orders.Attack(target);
        Run(120);
        Assert.Equal(120 / KelvoRules.AttackInterval(hero.BaseAttackTime, hero.AttackSpeed), attacks, 1f);
    }

    [Fact]
    public void Only_the_largest_critical_strike_counts_and_procs_come_on_top()
    {
        var attacker = Creep(Team.Radiant);
        var target = Sturdy(100);
        float rolled = 0;
        new TestModifier { Crit = 150, MagicalProc = 40, RecordEnded = record => rolled = record.BaseDamage }.On(attacker);
        new TestModifier { Crit = 250 }.On(attacker);
        attacker.Orders.PerformAttack(target);
        float expected = rolled * 2.5f * KelvoRules.ArmorMultiplier(target.Armor) + 40 * (1 - target.MagicResist);
        Assert.Equal(expected, target.MaxHealth - target.Health, 0.05f);
    }

    [Theory]
    [InlineData("hit")]
    [InlineData("dodged")]
    [InlineData("died")]
    [InlineData("vanished")]
    public void A_projectile_ends_its_record_once_however_it_ends(string fate)
    {
        var archer = Creep(Team.Radiant, name: RangedCreep);
        var target = Sturdy(450);
        int ended = 0;
        new TestModifier { RecordEnded = _ => ended++ }.On(archer);
        archer.Orders.PerformAttack(target);
        Step(2);
        Assert.Equal(0, ended);

        if (fate == "dodged")
            Projectiles.Dodge(target);
        else if (fate == "died")
            Kill(target);
        else if (fate == "vanished")
            target.Object.Destroy();
        bool hurt = false;
        new TestModifier { Persistent = true, Damaged = () => hurt = true }.On(target);
        Run(2);
        Assert.Equal((1, fate == "hit"), (ended, hurt));
    }

    [Fact]
    public void A_windup_is_lost_to_a_stun_without_costing_the_next_attack()
    {
        var attacker = Creep(Team.Radiant);
        var target = Sturdy(100);
        attacker.Orders.Attack(target);
        RunUntil(() => attacker.Orders.WindupTarget == target);
        new TestModifier { Stuns = true }.On(attacker, 0.1f);
        Step(2);
        Assert.Equal(target.MaxHealth, target.Health);
        Assert.InRange(RunUntil(() => target.Health < target.MaxHealth), attacker.Def.AttackPoint, attacker.Def.AttackPoint + 0.2f);
    }

    [Fact]
    public void An_idle_unit_prefers_whoever_attacks_it_then_whoever_attacks_a_friend_then_the_nearest()
    {
        var archer = Creep(Team.Radiant, name: RangedCreep);
        var friend = Creep(Team.Radiant, 0, 200);
        var nearest = Creep(x: 150);
        var onFriend = Creep(x: 250);
        var onArcher = Creep(x: 350);
        Assert.Same(nearest, archer.Orders.FindAttackTarget(null));
        onFriend.Orders.Attack(friend);
        Assert.Same(onFriend, archer.Orders.FindAttackTarget(null));
        onArcher.Orders.Attack(archer);
        Assert.Same(onArcher, archer.Orders.FindAttackTarget(null));
    }

    [Theory]
    [InlineData(300, 120, true)]
    [InlineData(300, 130, false)]
    [InlineData(-100, 0, false)]
    public void Cleave_fills_a_trapezoid_and_ignores_armour(float x, float z, bool hit)
    {
        var attacker = Creep(Team.Radiant);
        var primary = Creep(x: 100);
        var other = Hero("lina", Team.Dire, x, z);
        Cleave.Do(attacker, primary, 100, 50, 150, 360, 625, null);
        Assert.Equal(hit ? 50 : 0, other.MaxHealth - other.Health, 0.01f);
    }

    [Fact]
    public void An_illusion_attacks_from_as_far_off_as_its_hero()
    {
        var hero = Hero("sniper");
        Learn(hero, "sniper_take_aim");
        hero.Items.Give(ItemDef.Get("item_hurricane_pike"));
        var illusion = IllusionUnit.Spawn(hero, At(100), Quaternion.Identity, 5, 100, 100);
        Assert.Equal(hero.AttackRange, illusion.AttackRange);
    }

    [Fact]
    public void Illusions_have_the_health_bar_of_their_hero_also_after_he_has_grown()
    {
        var hero = Hero("axe");
        var illusion = IllusionUnit.Spawn(hero, At(100), Quaternion.Identity, 5, 100, 100);
        hero.AddXp(KelvoRules.XpTable[5], forced: true);
        Step(2);
        Assert.Equal(hero.Health / hero.MaxHealth, illusion.Health / illusion.MaxHealth, 0.01f);
    }

    [Fact]
    public void Illusions_deal_and_take_their_shares_follow_their_owner_and_expire()
    {
        var hero = Hero("sniper");
        var illusion = IllusionUnit.Spawn(hero, At(1000), Quaternion.Identity, 5, 35, 300);
        Assert.Equal(hero.DamageMin * 0.35f, illusion.DamageMin, 0.01f);
        Run(4);
        Assert.Equal(30, illusion.TakeDamage(new DamageInfo(null, null, 10, DamageType.Pure)));
        Assert.InRange(illusion.DistanceTo(hero), 200, 350);

        Assert.Equal(CommandResult.Ok, Squad.Order(hero, GameCommand.MoveTo(At(2000))));
        Assert.Equal(1, Squad.ManualCount(hero));
        Run(1.5f);
        Assert.False(Exists(illusion));
        Assert.Equal(CommandResult.Failed, Squad.Follow(hero));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_finds_no_enemy_near_him_helps_the_hero_when_both_are_told_to_attack(bool both)
    {
        var hero = Hero("axe");
        var straggler = IllusionUnit.Spawn(hero, At(-300), Quaternion.Identity, 5, 100, 100);
        var fighter = IllusionUnit.Spawn(hero, At(100), Quaternion.Identity, 5, 100, 100);
        var enemy = Sturdy(600);
        hero.Controller!.Execute(GameCommand.AttackAuto(default).ForSquad(squadOnly: !both));
        Assert.Equal((enemy, both ? enemy : null), (fighter.Orders.Target, straggler.Orders.Target));
    }

    [Fact]
    public void A_battle_of_units_with_many_modifiers_allocates_nothing()
    {
        for (int i = 0; i < 40; i++)
        {
            var unit = Creep(i % 2 == 0 ? Team.Radiant : Team.Dire, i % 2 * 600, i * 30, i % 4 < 2 ? MeleeCreep : RangedCreep);
            for (int k = 0; k < 10; k++)
                new TestModifier { Health = 1e5f, Interval = 0.5f, Crit = 150, Evasion = 2, Lifesteal = 1 }.On(unit);
            unit.RestoreFull();
            unit.Orders.AttackMove(At(300, 600));
        }
        Run(30);

        long before = GC.GetAllocatedBytesForCurrentThread();
        Run(5);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    private static CreepUnit Sturdy(float x)
    {
        var creep = Creep(x: x);
        new TestModifier { Health = 50_000 }.On(creep);
        creep.RestoreFull();
        return creep;
    }
}
