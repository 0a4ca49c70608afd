namespace Kelvo.Sim.Tests;

public class PudgeTests : KitTest
{
    private readonly HeroUnit hero;

    public PudgeTests() => hero = Hero("pudge");

    [Theory]
    [MemberData(nameof(Levels))]
    public void The_hook_fetches_the_first_hero_in_its_way_and_lets_go(int level)
    {
        var hook = Learn(hero, "pudge_meat_hook", level);
        var first = Dummy(700, 60);
        var second = Dummy(850);
        Cast(hook, point: At(500));
        RunUntil(() => first.IsStunned);
        RunUntil(() => !first.IsStunned, 1);
        Assert.InRange(first.DistanceTo(hero), 0, 2 * hero.HullRadius);
        AssertDealt(hook.Value("damage"), first, hook);
        Assert.Equal((At(850), false), (second.Position, hero.IsStunned));
    }

    [Fact]
    public void Friends_at_the_throwers_back_and_shoulder_are_not_in_the_hooks_way()
    {
        Dummy(-60, team: Team.Radiant);
        Dummy(0, 60, Team.Radiant);
        var foe = Dummy(700);
        Cast(Learn(hero, "pudge_meat_hook"), point: foe.Position);
        RunUntil(() => foe.IsStunned, 1);
    }

    [Fact]
    public void The_hook_kills_a_creep_spares_a_friend_and_with_the_shard_hurts_by_the_way()
    {
        hero.HasShard = true;
        var hook = Learn(hero, "pudge_meat_hook");
        var creep = Creep(x: 500);
        var friend = Dummy(0, 700, Team.Radiant);
        var foe = Dummy(-800);
        Throw(creep);
        Assert.False(creep.IsAlive);
        Throw(friend);
        Assert.Equal((friend.MaxHealth, true), (friend.Health, friend.DistanceTo(hero) <= 2 * hero.HullRadius));
        Assert.True(hook.CooldownLeft < hook.CooldownTotal * 0.6f);
        friend.Position = At(0, 700);
        Throw(foe);
        AssertDealt(hook.Value("damage") + KelvoUnits.Flat(At(-800), foe.Position) * hook.Value("distance_to_damage") / 100, foe, hook);

        void Throw(Unit at)
        {
            Cast(hook, point: at.Position);
            Run(2);
        }
    }

    [Theory]
    [MemberData(nameof(Levels))]
    public void Rot_hurts_both_sides_never_kills_its_bearer_and_goes_out_at_death(int level)
    {
        var rot = Learn(hero, "pudge_rot", level);
        var foe = Dummy(200);
        hero.Health = 5;
        Cast(rot);
        Run(2.1f);
        AssertDealt(2 * rot.Value("rot_damage"), foe, rot);
        AssertSpeed(rot.Value("rot_slow"), foe);
        Assert.Equal(1, hero.Health);
        Kill(hero);
        Assert.False(rot.Toggled);
    }

    [Theory]
    [MemberData(nameof(Levels))]
    public void The_shield_takes_a_flat_amount_from_every_hit(int level)
    {
        var shield = Learn(hero, "pudge_flesh_heap", level);
        Cast(shield);
        Assert.Equal(100 - shield.Value("damage_block"), hero.TakeDamage(new DamageInfo(null, null, 100, DamageType.Pure)));
    }

    [Fact]
    public void Strength_comes_from_heroes_dying_nearby_or_by_his_hand()
    {
        Kill(Dummy(200));
        Kill(Dummy(3000), hero);
        Kill(Dummy(3000));
        Kill(Creep(x: 200), hero);
        var graft = hero.Ability("pudge_innate_graft_flesh")!;
        Assert.Equal(hero.BaseStr + 2 * graft.Value("flesh_heap_strength_buff_amount"), hero.Str, 0.01f);
    }

    [Theory]
    [MemberData(nameof(Levels))]
    public void Dismembering_holds_the_immune_and_heals_by_its_whole_damage(int level)
    {
        var dismember = Learn(hero, "pudge_dismember", level);
        var foe = Dummy(200);
        new TestModifier { Immune = true }.On(foe);
        hero.Health = 1;
        Cast(dismember, foe);
        float seconds = dismember.Value("AbilityChannelTime");
        AssertLasts(seconds, () => foe.IsStunned);
        float total = seconds * (dismember.Value("dismember_damage") + dismember.Value("strength_damage") * hero.Str);
        AssertDealt(total, foe, dismember);
        Assert.Equal(1 + total, hero.Health, 0.1f);
        Assert.Equal(dismember.Value("pull_distance_limit"), foe.DistanceTo(hero), 1f);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Dismembering_ends_when_its_victim_gets_free_or_is_pushed_away(bool pushed)
    {
        var foe = Dummy(200);
        Cast(Learn(hero, "pudge_dismember"), foe);
        if (pushed)
            foe.Position = At(800);
        else
            foe.Dispel(strong: true);
        Run(0.1f);
        Assert.Equal((false, false), (hero.Orders.IsChanneling, foe.IsStunned));
    }

    [Fact]
    public void Who_resists_the_hold_is_bitten_as_often()
    {
        var foe = Dummy(200);
        new TestModifier { StatusResistance = 50 }.On(foe);
        var dismember = Learn(hero, "pudge_dismember");
        Cast(dismember, foe);
        RunUntil(() => !hero.Orders.IsChanneling);
        Assert.Equal(dismember.Value("ticks"), Blows(foe, dismember).Count);
    }
}
