namespace Kelvo.Sim.Tests;

public class WispTests : KitTest
{
    private readonly HeroUnit hero;
    private readonly AbilitySlot tether;

    public WispTests()
    {
        hero = Hero("wisp");
        tether = Learn(hero, "wisp_tether");
        hero.Ability("wisp_tether_break")!.SetLevel(1);
    }

    [Fact]
    public void The_ribbon_pulls_her_close_trips_enemies_and_tears_beyond_its_length()
    {
        var friend = Friend(900);
        var onLine = Dummy(750, 60);
        var aside = Dummy(750, 200);
        Cast(tether, friend);
        RunUntil(() => !hero.IsRooted, 1);
        Assert.InRange(hero.DistanceTo(friend), 250, 300);
        Assert.Equal(MathF.Max(hero.BaseMoveSpeed, friend.MoveSpeed) * (1 + tether.Value("self_bonus") / 100), hero.MoveSpeed, 0.1f);
        AssertSpeed(-tether.Value("slow"), onLine);
        AssertSpeed(0, aside);
        Assert.False(tether.Visible);

        friend.Position = At(3000);
        Run(0.2f);
        AssertSpeed(0, friend);
        Assert.True(tether.Visible);
    }

    [Fact]
    public void Two_who_are_tied_to_each_other_share_a_heal_back_once()
    {
        var other = Hero("wisp", x: 300);
        Cast(tether, other);
        Cast(Learn(other, "wisp_tether"), hero);
        List<Unit> healed = [];
        Unit.AnyHealed += Note;
        hero.Heal(100);
        Unit.AnyHealed -= Note;
        Assert.Equal((2, 1), (healed.Count(unit => unit == hero), healed.Count(unit => unit == other)));
        AssertSpeed(tether.Value("movespeed"), hero);

        void Note(Unit unit, float amount, Unit? source, AbilitySlot? ability) => healed.Add(unit);
    }

    [Fact]
    public void With_the_shard_the_partner_joins_her_attacks_at_a_share_of_its_damage()
    {
        hero.HasShard = true;
        var friend = Friend(-300);
        var foe = Dummy(400);
        Cast(tether, friend);
        hero.Orders.PerformAttack(foe);
        Run(2);
        float share = tether.Value("tether_attack_damage_pct") / 100;
        Assert.InRange(Blows(foe, null).Single(blow => blow.Attacker == friend).Amount, friend.DamageMin * share, friend.DamageMax * share);
    }

    [Fact]
    public void The_partner_is_overcharged_for_as_long_as_she_is()
    {
        var overcharge = Learn(hero, "wisp_overcharge");
        var friend = Friend(300);
        float armor = friend.Armor;
        Cast(overcharge);
        Run(2);
        Cast(tether, friend);
        AssertLasts(overcharge.Value("duration") - 2, () => friend.Armor > armor);
    }

    [Fact]
    public void The_toggles_of_the_spirits_move_no_other_button()
    {
        string[] Buttons() => [.. hero.Abilities.Where(slot => slot is { Visible: true, Passive: false }).OrderBy(slot => slot.Order)
            .Select(slot => slot.Def.Name)];
        string[] before = Buttons();
        Cast(Learn(hero, "wisp_spirits"));
        Assert.Equal([.. before.Select(name => name == "wisp_spirits" ? WispSpirits.In : name), WispSpirits.Out], Buttons());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Each_spirit_bursts_once_unless_she_has_the_scepter(bool scepter)
    {
        hero.HasScepter = scepter;
        var spirits = Learn(hero, "wisp_spirits");
        var foe = Dummy(600);
        Cast(spirits);
        Run(2);
        Assert.Empty(Blows(foe, spirits));
        Cast(hero.Ability(WispSpirits.In)!);
        Cast(hero.Ability(WispSpirits.Out)!);
        Assert.False(hero.Ability(WispSpirits.In)!.Toggled);
        Run(13);
        Assert.Equal(scepter, Blows(foe, spirits).Count > spirits.Value("spirit_amount"));
        Assert.True(Blows(foe, spirits).Count >= spirits.Value("spirit_amount"));
        Assert.Equal((!scepter, scepter), (spirits.Visible, hero.Ability(WispSpirits.Out)!.Visible));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_pair_travels_and_whoever_is_still_tied_comes_back(bool untied)
    {
        var relocate = Learn(hero, "wisp_relocate");
        var friend = Friend(300);
        Cast(tether, friend);
        Cast(relocate, point: At(6000));
        AssertLasts(relocate.Value("cast_delay"), () => hero.Position.X < 10);
        if (untied)
            Cast(hero.Ability("wisp_tether_break")!);
        AssertLasts(relocate.Value("return_time"), () => hero.Position.X > 10);
        Assert.Equal(untied, hero.DistanceTo(friend) > 5000);
    }

    [Fact]
    public void Whoever_is_tied_from_afar_in_the_wind_up_travels_too()
    {
        var friend = Friend(900);
        Cast(Learn(hero, "wisp_relocate"), point: At(6000));
        Cast(tether, friend);
        Run(3);
        Assert.Equal(At(6000).X, friend.Position.X, 1f);
    }

    [Fact]
    public void A_stun_in_the_wind_up_keeps_her_at_home()
    {
        Cast(Learn(hero, "wisp_relocate"), point: At(6000));
        Run(1);
        hero.AddModifier(new StunModifier(), null, null, 0.01f);
        Run(3);
        Assert.Equal(Vector3.Zero, hero.Position);
    }

    private static HeroUnit Friend(float x) => Dummy(x, team: Team.Radiant);
}
