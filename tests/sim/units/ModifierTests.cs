using System.Reflection;

namespace Kelvo.Sim.Tests;

public class ModifierTests : SimTest
{
    [Fact]
    public void Every_trait_names_a_virtual_member_so_no_override_goes_unseen()
    {
        var members = typeof(Modifier).GetMethods(BindingFlags.Public | BindingFlags.Instance)
            .Where(method => method.IsVirtual).Select(method => method.Name.Replace("get_", ""));

        Assert.Empty(Enum.GetNames<ModifierTrait>().Except(members));
    }

    [Fact]
    public void Statistics_follow_a_modifier_that_changes_and_forget_it_when_it_ends()
    {
        var creep = Creep();
        float speed = creep.MoveSpeed;
        var slow = creep.AddModifier(new SlowModifier { Pct = 40 }, null, null, 1)!;
        Assert.Equal(speed * 0.6f, creep.MoveSpeed, 0.01f);

        slow.Pct = 20;
        new TestModifier { SlowResistance = 50 }.On(creep);
        Assert.Equal(speed * 0.9f, creep.MoveSpeed, 0.01f);

        Run(1.1f);
        Assert.Equal(speed, creep.MoveSpeed);
    }

    [Fact]
    public void A_debuff_is_amplified_and_resisted_when_new_but_not_when_refreshed()
    {
        var caster = Creep(Team.Radiant);
        var victim = Creep(x: 200);
        new TestModifier { DebuffAmp = 25 }.On(caster);
        new TestModifier { StatusResistance = 30 }.On(victim);

        var first = victim.AddModifier(new StunModifier(), caster, null, 2)!;
        Assert.Equal(1.75f, first.Duration, 0.001f);
        Assert.Same(first, victim.AddModifier(new StunModifier(), caster, null, 2));
        Assert.Equal(2, first.Duration, 0.001f);
    }

    [Theory]
    [InlineData(1.5f, 0.4f, 1.5f)]
    [InlineData(0.4f, 1.5f, 1.7f)]
    public void Of_two_stuns_by_one_caster_the_later_end_counts(float first, float second, float free)
    {
        var caster = Hero("earthshaker");
        var victim = Creep(x: 200);
        float start = SimTime.Now;
        victim.AddModifier(new StunModifier(), caster, null, first);
        Run(0.2f);
        victim.AddModifier(new StunModifier(), caster, null, second);
        RunUntil(() => !victim.IsStunned);
        Assert.Equal(free, SimTime.Now - start, 0.05f);
    }

    [Fact]
    public void Resistance_beyond_full_does_not_make_a_debuff_permanent()
    {
        var caster = Creep(Team.Radiant);
        var victim = Creep(x: 200);
        new TestModifier { StatusResistance = 120 }.On(victim);
        victim.AddModifier(new StunModifier(), caster, null, 2);
        Step();
        Assert.False(victim.IsStunned);
    }

    [Fact]
    public void Debuff_immunity_refuses_enemies_only()
    {
        var enemy = Creep(Team.Radiant);
        var friend = Creep(x: 200);
        var unit = Creep(x: 400);
        new TestModifier { Immune = true }.On(unit);
        Assert.Null(unit.AddModifier(new SlowModifier(), enemy, null, 1));
        Assert.NotNull(unit.AddModifier(new SlowModifier(), friend, null, 1));
    }

    [Theory]
    [InlineData(DispelFlags.Debuffs, false, true, true)]
    [InlineData(DispelFlags.Strong, false, false, true)]
    [InlineData(DispelFlags.Buffs | DispelFlags.IgnorePurgable, true, true, false)]
    public void A_dispel_reaches_what_its_flags_name(DispelFlags flags, bool slowStays, bool stunStays, bool buffStays)
    {
        var unit = Creep();
        var slow = new TestModifier { Debuff = true }.On(unit, 5);
        var stun = new TestModifier { Debuff = true, Stuns = true }.On(unit, 5);
        var buff = new TestModifier().On(unit, 5);
        unit.Dispel(flags);
        Assert.Equal((slowStays, stunStays, buffStays), (slow.IsAttached, stun.IsAttached, buff.IsAttached));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(3001)]
    public void Thinks_keep_their_count_late_in_a_match_and_include_the_one_at_expiry(int startSeconds)
    {
        while (SimTime.Now < startSeconds)
            SimTime.Advance();
        int slow = 0, everyStep = 0;
        var unit = Creep();
        new TestModifier { Interval = 0.2f, Think = () => slow++ }.On(unit, 2.4f);
        new TestModifier { Interval = SimTime.Dt, Think = () => everyStep++ }.On(unit);
        Step(300);
        Assert.Equal((12, 300), (slow, everyStep));
    }

    [Fact]
    public void Thinks_count_from_when_the_interval_becomes_positive_and_anew_after_a_death()
    {
        var hero = Hero("axe");
        int thinks = 0;
        var modifier = new TestModifier { Interval = 0, Persistent = true, Think = () => thinks++ }.On(hero);
        Run(5);
        modifier.Interval = 1;
        Run(3.1f);
        Assert.Equal(3, thinks);

        Kill(hero);
        Run(5);
        hero.RespawnNow();
        Run(2.1f);
        Assert.Equal(5, thinks);
    }

    [Fact]
    public void A_hook_that_removes_an_older_modifier_makes_nobody_hear_twice()
    {
        var unit = Creep();
        var heard = new List<string>();
        var oldest = new TestModifier { Damaged = () => heard.Add("oldest") }.On(unit);
        new TestModifier { Damaged = () => heard.Add("middle") }.On(unit);
        new TestModifier { Damaged = () => { heard.Add("newest"); oldest.Destroy(); } }.On(unit);
        unit.TakeDamage(new DamageInfo(null, null, 1, DamageType.Pure));
        Assert.Equal(["newest", "middle"], heard);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Subscriptions_end_with_the_modifier_or_its_unit_and_only_removal_has_effects(bool destroyUnit)
    {
        var carrier = Creep();
        var other = Creep(x: 200);
        var listener = carrier.AddModifier(new Listener(), null, null, -1)!;
        other.TakeDamage(new DamageInfo(null, null, 1, DamageType.Pure));
        if (destroyUnit)
            carrier.Object.DestroyNow();
        else
            listener.Destroy();
        other.TakeDamage(new DamageInfo(null, null, 1, DamageType.Pure));
        Assert.Equal((1, !destroyUnit), (listener.Heard, listener.Ended));
    }

    [Fact]
    public void A_knockback_covers_its_distance_past_others_and_stuns_meanwhile()
    {
        var unit = Creep();
        Creep(x: 150);
        unit.AddModifier(new KnockbackModifier { Dir = Vector3.UnitX, Distance = 300 }, null, null, 0.5f);
        Step(5);
        Assert.True(unit.IsStunned);
        Run(1);
        Assert.Equal(300, KelvoUnits.Flat(At(0), unit.Position), 0.1f);
        Assert.False(unit.IsStunned);
    }

    private sealed class Listener : Modifier
    {
        public int Heard;
        public bool Ended;

        public override void OnCreated() => ListenDamaged((_, _, _) => Heard++);

        public override void OnDestroy() => Ended = true;
    }
}
