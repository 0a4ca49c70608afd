namespace Kelvo.Sim.Tests;

public class DamageTests : SimTest
{
    private readonly Unit attacker;
    private readonly HeroUnit victim;

    public DamageTests()
    {
        attacker = Creep(Team.Radiant);
        victim = Hero("sniper", Team.Dire, 100);
    }

    [Fact]
    public void An_attack_passes_block_armour_percentage_and_shield_in_that_order_and_steals_life_from_the_rest()
    {
        new TestModifier { Block = 20, IncomingPct = 50, Shield = 10 }.On(victim);
        new TestModifier { Block = 5 }.On(victim);
        new TestModifier { Lifesteal = 50, SpellAmp = 100 }.On(attacker);
        attacker.Health = 1;

        float taken = victim.TakeDamage(new DamageInfo(attacker, null, 120, DamageType.Physical) { IsAttack = true });

        Assert.Equal(100 * KelvoRules.ArmorMultiplier(victim.Armor) * 1.5f - 10, taken, 0.01f);
        Assert.Equal(victim.MaxHealth - taken, victim.Health, 0.01f);
        Assert.Equal(1 + taken / 2, attacker.Health, 0.01f);
    }

    [Fact]
    public void Spells_are_amplified_and_resisted_but_health_loss_is_neither()
    {
        new TestModifier { SpellAmp = 10 }.On(attacker);
        var spell = new DamageInfo(attacker, null, 100, DamageType.Magical);
        Assert.Equal(110 * (1 - victim.MagicResist), victim.TakeDamage(spell), 0.01f);
        Assert.Equal(100, victim.TakeDamage(spell with { HpLoss = true }));
    }

    [Fact]
    public void Debuff_immunity_stops_pure_damage_of_enemies_only()
    {
        new TestModifier { Immune = true }.On(victim);
        Assert.Equal(0, victim.TakeDamage(new DamageInfo(attacker, null, 50, DamageType.Pure)));
        Assert.Equal(50, victim.TakeDamage(new DamageInfo(null, null, 50, DamageType.Pure)));
    }

    [Theory]
    [InlineData(99.4f, false, true)]
    [InlineData(99.6f, false, false)]
    [InlineData(500, true, true)]
    public void Half_a_point_of_health_is_death_unless_the_damage_is_not_lethal(float amount, bool nonLethal, bool survives)
    {
        victim.Health = 100;
        victim.TakeDamage(new DamageInfo(attacker, null, amount, DamageType.Pure) { NonLethal = nonLethal });
        Assert.Equal(survives, victim.IsAlive);
    }

    [Fact]
    public void An_execution_counts_for_no_more_than_the_health_it_takes()
    {
        victim.Items.Give(ItemDef.Get("item_blade_mail")!);
        victim.AddModifier(new BladeMailReflect(), null, null, 1);
        victim.Health = 60;
        Assert.Equal(60, victim.TakeDamage(DamageInfo.Fatal(attacker)));
        Assert.Equal((false, true), (victim.IsAlive, attacker.IsAlive));
    }

    [Fact]
    public void A_drain_stops_at_one_health()
    {
        new TestModifier { Regen = -1000 }.On(victim);
        Run(2);
        Assert.Equal((true, 1f), (victim.IsAlive, victim.Health));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void One_blow_kills_once_although_a_hook_deals_the_fatal_damage_first(bool beforeHealthIsLost)
    {
        bool echoed = false;
        if (beforeHealthIsLost)
            new TestModifier { Damaged = Echo }.On(victim);
        else
            Unit.AnyDamaged += OnAnyDamaged;

        victim.TakeDamage(DamageInfo.Fatal(attacker));
        Unit.AnyDamaged -= OnAnyDamaged;
        Kill(victim);

        Assert.Equal((true, 1, 0f), (echoed, victim.Deaths, victim.Health));

        void OnAnyDamaged(Unit unit, DamageInfo d, float amount) => Echo();

        void Echo()
        {
            if (echoed)
                return;
            echoed = true;
            victim.TakeDamage(DamageInfo.Fatal(attacker));
        }
    }

    [Fact]
    public void Pseudo_random_rolls_keep_their_rate()
    {
        int hits = Enumerable.Range(0, 4000).Count(_ => attacker.RollPseudoRandom(25, 7));
        Assert.InRange(hits, 990, 1010);
    }

    [Fact]
    public void A_failing_listener_neither_undoes_a_death_nor_silences_the_next_listener()
    {
        ExpectErrors();
        var hero = Hero("axe");
        int heard = 0;
        Unit.AnyDied += Fail;
        Unit.AnyDied += Hear;
        int faults = SimLoop.Errors;
        Kill(hero);
        Run(1);
        Unit.AnyDied -= Fail;
        Unit.AnyDied -= Hear;
        Assert.Equal((false, 1, 1), (hero.IsAlive, heard, SimLoop.Errors - faults));

        static void Fail(Unit unit, DamageInfo blow) => throw new InvalidOperationException();
        void Hear(Unit unit, DamageInfo blow) => heard++;
    }

    [Fact]
    public void An_invulnerable_illusion_can_be_dismissed_and_expires()
    {
        var hero = Hero("axe");
        var dismissed = IllusionUnit.Spawn(hero, At(100), Quaternion.Identity, 10, 100, 100);
        var expiring = IllusionUnit.Spawn(hero, At(200), Quaternion.Identity, 1, 100, 100);
        new TestModifier { Untouchable = true }.On(expiring);
        dismissed.ForceKill();
        Assert.False(dismissed.IsAlive);
        Run(1.1f);
        Assert.False(expiring.IsAlive);
    }
}
