namespace Kelvo.Sim.Tests;

public class TechiesTests : KitTest
{
    private readonly HeroUnit hero;

    public TechiesTests() => hero = Hero("techies");

    [Theory]
    [MemberData(nameof(Levels))]
    public void The_bomb_catches_a_fleeing_hero_and_goes_off_on_him(int level)
    {
        var bomb = Learn(hero, "techies_sticky_bomb", level);
        var foe = Dummy(700);
        var atLanding = Creep(x: 400);
        Cast(bomb, point: At(500));
        Run(0.8f);
        foe.Orders.MoveTo(At(3000));
        RunUntil(() => foe.MoveSpeed < foe.BaseMoveSpeed);
        AssertLasts(bomb.Value("countdown"), () => Blows(foe, bomb).Count == 0);
        AssertDealt(bomb.Value("damage"), foe, bomb);
        AssertSpeed(-bomb.Value("secondary_slow"), foe);
        AssertDealt(0, atLanding, bomb);
    }

    [Fact]
    public void A_mine_needs_an_unbroken_stay_and_hits_less_at_its_edge()
    {
        var mines = Learn(hero, "techies_land_mines");
        var near = Dummy(2000);
        var edge = Dummy(3000);
        Cast(mines, point: At(300));
        Assert.False(Begin(mines, null, At(0, 100)));
        Assert.Empty(Squad.Collect(hero, []));
        Run(2);
        near.Position = At(350);
        Run(mines.Value("proximity_threshold") - 0.2f);
        near.Position = At(2000);
        Step();

        near.Position = At(350);
        edge.Position = At(300 + mines.Value("radius"));
        AssertLasts(mines.Value("proximity_threshold"), () => Blows(near, mines).Count == 0);
        AssertDealt(mines.Value("damage"), near, mines);
        AssertDealt(mines.Value("damage") * mines.Value("outer_damage") / 100, edge, mines);
    }

    [Fact]
    public void What_cannot_be_targeted_neither_sets_off_a_mine_nor_is_hit_by_a_bomb()
    {
        var mines = Learn(hero, "techies_land_mines");
        var bomb = Learn(hero, "techies_sticky_bomb");
        var foe = Dummy(350);
        foe.AddModifier(new Elusive(), foe, null, -1);
        Cast(mines, point: At(300));
        Cast(bomb, point: At(300));
        RunUntil(() => Summon.CountOf<TechiesBombUnit>(hero) == 0);
        Run(mines.Value("activation_delay") + mines.Value("proximity_threshold"));

        Assert.Equal(1, Summon.CountOf<TechiesLandMineUnit>(hero));
        AssertDealt(0, foe, bomb);
    }

    [Fact]
    public void The_sign_strengthens_bombs_and_with_the_scepter_punishes_walking()
    {
        hero.HasScepter = true;
        var bomb = Learn(hero, "techies_sticky_bomb");
        var sign = hero.Ability("techies_minefield_sign")!;
        Learn(hero, "techies_land_mines");
        Cast(sign, point: At(-200));
        Cast(sign, point: At(200));
        Assert.Equal(1, Summon.CountOf<TechiesSignUnit>(hero));

        var foe = Dummy(300, 100);
        Cast(bomb, point: foe.Position);
        Run(4);
        AssertDealt(bomb.Value("damage") * (1 + sign.Value("bonus_mine_damage_pct") / 100), foe, bomb);
        AssertDealt(0, foe, sign);
        foe.Orders.MoveTo(At(300, 100 + 2.5f * sign.Value("scepter_move_amt")));
        Run(3);
        AssertDealt(2 * sign.Value("scepter_move_damage"), foe, sign);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_keg_goes_off_after_his_death_or_with_the_shard_at_his_word(bool shard)
    {
        hero.HasShard = shard;
        var keg = hero.Ability("techies_mutually_assured_destruction")!;
        var detonate = hero.Ability("techies_focused_detonate")!;
        var foe = Dummy(300);
        if (shard)
        {
            Cast(keg, point: At(300));
            Run(5);
            Assert.Equal((false, true, keg.Order), (keg.Visible, detonate.Visible, detonate.Order));
            Cast(detonate);
        }
        else
        {
            Kill(hero);
        }
        AssertLasts(keg.Value("explosion_delay"), () => Blows(foe, keg).Count == 0);
        AssertDealt(keg.Value("base_damage") + hero.MaxMana * keg.Value("max_mana_pct_as_damage") / 100, foe, keg);
        Assert.Equal((true, false), (keg.Visible, detonate.Visible));
    }

    [Fact]
    public void The_charge_disarms_attackers_and_bursts_when_it_is_stopped()
    {
        var tazer = Learn(hero, "techies_reactive_tazer");
        var friend = Dummy(400, team: Team.Radiant);
        var archer = Dummy(950);
        var near = Dummy(400, 200);
        Cast(tazer, friend);
        archer.Orders.Attack(friend);
        RunUntil(() => archer.IsDisarmed, 3);
        Assert.False(tazer.Visible || near.IsDisarmed);
        Cast(hero.Ability("techies_reactive_tazer_stop")!);
        AssertDealt(tazer.Value("damage"), near, tazer);
        Assert.True(tazer.Visible && near.IsDisarmed);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_flight_ends_in_its_blast_even_when_he_dies_in_the_air(bool dies)
    {
        var leap = Learn(hero, "techies_suicide");
        var foe = Dummy(900);
        new TestModifier { SpellAmp = 50 }.On(hero);
        Cast(leap, point: At(700));
        Run(0.4f);
        Assert.True(hero.Position.Y > KelvoUnits.U(200));
        if (dies)
            Kill(hero);
        RunUntil(() => foe.IsStunned, 1);
        AssertDealt(leap.Value("damage") * 1.5f, foe, leap);
        Assert.Equal(dies ? 0 : hero.MaxHealth * (1 - leap.Value("hp_cost") / 100), hero.Health, 0.1f);
        Assert.Equal(0, Vector3.Distance(At(700), hero.Position), 0.01f);
    }

    private sealed class Elusive : Modifier
    {
        public override bool Unselectable => true;
    }
}
