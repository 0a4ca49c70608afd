namespace Kelvo.Sim.Tests;

public class CrystalMaidenTests : KitTest
{
    private readonly HeroUnit hero;

    public CrystalMaidenTests() => hero = Hero("crystal_maiden");

    [Theory]
    [MemberData(nameof(Levels))]
    public void The_nova_hurts_and_slows_and_its_mana_becomes_a_barrier(int level)
    {
        var nova = Learn(hero, "crystal_maiden_crystal_nova", level);
        var foe = Dummy(500, 200);
        Cast(nova, point: At(500));
        AssertDealt(nova.Value("nova_damage"), foe, nova);
        AssertSpeed(nova.Value("movespeed_slow"), foe);
        float barrier = nova.ManaCost * hero.Ability("crystal_maiden_glacial_guard")!.Value("mana_multiplier") / 100;
        Assert.Equal(barrier, hero.BarrierAmount, 0.01f);
        Assert.Equal(0, hero.TakeDamage(new DamageInfo(foe, null, 5, DamageType.Physical)));
        Assert.Equal(5, hero.TakeDamage(new DamageInfo(foe, null, 5, DamageType.Pure)));
    }

    [Theory]
    [MemberData(nameof(Levels))]
    public void Frostbite_holds_and_deals_its_last_tick_and_more_to_creeps(int level)
    {
        var bite = Learn(hero, "crystal_maiden_frostbite", level);
        var foe = Dummy(400);
        var creep = Creep(x: 300, z: 200);
        Cast(bite, foe);
        AssertLasts(bite.Value("duration"), () => foe.IsRooted && foe.IsDisarmed);
        AssertDealt(bite.Value("duration") * bite.Value("damage_per_second"), foe, bite);
        Cast(bite, creep);
        Run(1);
        AssertDealt(bite.Value("creep_multiplier") * bite.Value("damage_per_second"), creep, bite);
    }

    [Theory]
    [MemberData(nameof(Levels))]
    public void The_aura_reaches_every_ally_and_the_near_more(int level)
    {
        var near = Dummy(300, team: Team.Radiant);
        var far = Dummy(9000, team: Team.Radiant);
        float regen = far.ManaRegen;
        var aura = Learn(hero, "crystal_maiden_brilliance_aura", level);
        Step();
        Assert.Equal(regen + aura.Value("base_mana_regen"), far.ManaRegen, 0.001f);
        Assert.Equal(regen + aura.Value("base_mana_regen") * aura.Value("proximity_bonus_factor"), near.ManaRegen, 0.001f);
    }

    [Theory]
    [MemberData(nameof(Levels))]
    public void The_field_slows_and_explodes_until_she_moves(int level)
    {
        var field = Learn(hero, "crystal_maiden_freezing_field", level);
        var foe = Dummy(350);
        Cast(field);
        Run(5);
        AssertSpeed(field.Value("movespeed_slow"), foe);
        hero.Orders.MoveTo(At(-100));
        int hits = Blows(foe, field).Count;
        Run(2);
        Assert.InRange(hits, 2, 15);
        AssertDealt(hits * field.Value("damage"), foe, field);
        AssertSpeed(0, foe);
    }

    [Fact]
    public void With_the_scepter_she_walks_with_the_field_freezes_who_stays_and_can_stop_it()
    {
        hero.HasScepter = true;
        Learn(hero, "crystal_maiden_frostbite");
        var field = Learn(hero, "crystal_maiden_freezing_field");
        var foe = Dummy(350);
        var stop = hero.Ability(CrystalMaidenFreezingFieldStop.Name)!;
        Cast(field);
        hero.Orders.MoveTo(At(200));
        Assert.Equal(field.Value("frostbite_delay"), RunUntil(() => foe.IsRooted), 0.35f);
        Assert.Equal((false, true, field.Order), (field.Visible, stop.Visible, stop.Order));
        Cast(stop);
        Assert.Equal((true, false), (field.Visible, stop.Visible));
        AssertSpeed(0, hero);
    }

    [Fact]
    public void With_the_scepter_the_field_does_not_halt_her_on_her_way()
    {
        hero.HasScepter = true;
        hero.Orders.MoveTo(At(2000));
        Cast(Learn(hero, "crystal_maiden_freezing_field"));
        Assert.True(hero.Orders.IsWalkingTo(At(2000)));
    }

    [Fact]
    public void Her_statue_wears_what_she_wears()
    {
        hero.HasShard = true;
        hero.Appearance = 1;
        var link = RecordingLink.For(hero);
        Cast(hero.Ability("crystal_maiden_crystal_clone")!);
        Assert.Equal(2, link.Last.Entities.Count(row => row.Npc == hero.Def.Name && row.Appearance == 1));
    }

    [Fact]
    public void She_slides_away_from_a_statue_that_her_nova_shatters_into_frostbite()
    {
        hero.HasShard = true;
        Learn(hero, "crystal_maiden_frostbite");
        var clone = hero.Ability("crystal_maiden_crystal_clone")!;
        var foe = Dummy(200);
        Cast(clone);
        Run(0.5f);
        Assert.Equal(200 + clone.Value("hop_distance"), hero.DistanceTo(foe), 1f);
        Assert.False(foe.IsRooted);
        Cast(Learn(hero, "crystal_maiden_crystal_nova"), point: At(0));
        Assert.True(foe.IsRooted);
    }
}
