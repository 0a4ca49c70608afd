namespace Kelvo.Sim.Tests;

public class NevermoreTests : KitTest
{
    private readonly HeroUnit hero;

    public NevermoreTests() => hero = Hero("nevermore");

    [Theory]
    [MemberData(nameof(Levels))]
    public void Razes_share_their_stacks_and_grow_with_souls(int level)
    {
        var near = Learn(hero, "nevermore_shadowraze1", level);
        var far = Learn(hero, "nevermore_shadowraze2", level);
        hero.Logic<NevermoreNecromastery>()!.Souls = 5;
        var foe = Dummy(300);
        var friend = Dummy(300, 100, Team.Radiant);
        Cast(near);
        Cast(far);
        float first = near.Value("shadowraze_damage") + 5 * near.Value("damage_per_soul");
        AssertDealt(first, foe, near);
        AssertDealt(first + far.Value("stack_bonus_damage"), foe, far);
        AssertDealt(0, friend, near);
        AssertSpeed(-2 * far.Value("movement_speed_debuff"), foe);
    }

    [Fact]
    public void Upgraded_razes_also_strike_and_return_sooner_after_hitting_a_hero()
    {
        LearnTalents(hero, "nevermore_5");
        hero.HasShard = true;
        var raze = Learn(hero, "nevermore_shadowraze1");
        var foe = Dummy(200);
        Cast(raze);
        Assert.Single(Blows(foe, raze), blow => blow.IsAttack);
        Assert.Equal(raze.CooldownTotal - raze.Value("cooldown_reduction_on_hero_hit"), raze.CooldownLeft, 0.01f);
    }

    [Fact]
    public void A_raze_that_hits_a_whole_team_still_has_to_recharge()
    {
        hero.HasShard = true;
        var raze = Learn(hero, "nevermore_shadowraze1");
        for (int i = 0; i < 5; i++)
            Dummy(150 + 20 * i);
        Cast(raze);
        Assert.InRange(raze.CooldownLeft, raze.CooldownTotal / 3, raze.CooldownTotal - 1);
    }

    [Theory]
    [MemberData(nameof(Levels))]
    public void Souls_come_from_kills_up_to_a_limit_add_damage_and_partly_leave_at_death(int level)
    {
        var souls = Learn(hero, "nevermore_necromastery", level);
        float damage = hero.BonusDamage, max = souls.Value("necromastery_max_souls");
        for (int i = 0; i < max + 2; i++)
            Kill(Creep(x: 3000), hero);
        Assert.Equal(damage + max * souls.Value("necromastery_damage_per_soul"), hero.BonusDamage, 0.01f);
        Kill(hero);
        Assert.Equal((int)(max * souls.Value("necromastery_soul_release")), souls.Logic!.Counter);
    }

    [Theory]
    [MemberData(nameof(Levels))]
    public void A_frenzy_borrows_souls_and_keeps_those_of_the_dead(int level)
    {
        var souls = Learn(hero, "nevermore_necromastery").Logic!;
        var frenzy = Learn(hero, "nevermore_frenzy", level);
        var creep = Creep(x: 200);
        Dummy(400);
        Cast(frenzy);
        Run(2);
        AssertSpeed(frenzy.Value("bonus_move_speed"), hero);
        Assert.Equal(frenzy.Value("soul_collection_per_hero") + frenzy.Value("soul_collection_per_creep"), souls.Counter);
        Kill(creep);
        Run(frenzy.Value("duration") + frenzy.Value("linger_duration"));
        Assert.Equal(frenzy.Value("soul_collection_per_creep"), ((NevermoreNecromastery)souls).Souls);
    }

    [Fact]
    public void The_presence_lowers_armour_even_of_the_immune()
    {
        var foe = Dummy(400);
        float armor = foe.Armor;
        new TestModifier { Immune = true }.On(foe);
        Step();
        Assert.Equal(armor + hero.Ability("nevermore_dark_lord")!.Value("presence_armor_reduction"), foe.Armor, 0.001f);
    }

    [Theory]
    [MemberData(nameof(Levels))]
    public void A_requiem_line_hurts_and_frightens_and_with_the_scepter_comes_back(int level)
    {
        var requiem = Learn(hero, "nevermore_requiem", level);
        hero.Logic<NevermoreNecromastery>()!.Souls = 4 * (int)requiem.Value("requiem_soul_conversion");
        hero.HasScepter = true;
        var onLine = Dummy(500);
        var between = Dummy(450, 450);
        Cast(requiem);
        RunUntil(() => onLine.IsFeared);
        AssertDealt(requiem.Value("AbilityDamage"), onLine, requiem);
        Run(3);
        Assert.Equal(2, Blows(onLine, requiem).Count);
        Assert.True(onLine.DistanceTo(hero) > 550);
        AssertDealt(0, between, requiem);
    }
}
