namespace Kelvo.Sim.Tests;

public class EarthshakerTests : KitTest
{
    private HeroUnit hero;

    public EarthshakerTests() => hero = Hero("earthshaker");

    [Theory]
    [MemberData(nameof(Levels))]
    public void The_ridge_shoves_everybody_and_hurts_only_enemies(int level)
    {
        var fissure = Learn(hero, "earthshaker_fissure", level);
        var foe = Dummy(1000);
        var friend = Dummy(500, -10, Team.Radiant);
        var far = Dummy(800, 300);
        Cast(fissure, point: At(300));
        Assert.Equal(3 * (foe.HullRadius + foe.CollisionPadding), foe.Position.Z * KelvoUnits.FromOstra, 1f);
        Assert.Equal(-foe.Position.Z, friend.Position.Z, 0.01f);
        AssertDealt(fissure.Value("fissure_damage"), foe, fissure);
        Assert.All([friend, far, hero], unit => Assert.Empty(Blows(unit, fissure)));
        AssertLasts(fissure.Value("stun_duration"), () => foe.IsStunned);
    }

    [Fact]
    public void Shared_cells_open_when_the_second_ridge_ends_and_none_stays_closed_after_the_match()
    {
        UseRealMap(preGame: 90);
        hero = Hero("earthshaker");
        var fissure = Learn(hero, "earthshaker_fissure");
        var spot = At(300, 300);
        Assert.True(KelvoNav.Walkable(spot));
        Cast(fissure, point: spot);
        Run(2);
        Cast(fissure, point: spot);
        hero.RemoveAbility(fissure);
        AssertLasts(fissure.Value("fissure_duration"), () => !KelvoNav.Walkable(spot));

        Cast(hero.AddAbility(fissure.Def, 1, 0), point: spot);
        Assert.False(KelvoNav.Walkable(spot));
        Scenes.Clear(includeKept: true);
        Assert.True(KelvoNav.Walkable(spot));
    }

    [Fact]
    public void He_walks_away_from_his_own_ridge_step_by_step()
    {
        UseRealMap(preGame: 90);
        hero = Hero("earthshaker");
        var fissure = Learn(hero, "earthshaker_fissure");
        for (int place = 0; place < 64; place += 8)
        {
            hero.Position = At(place, place);
            Cast(fissure, point: At(place + 300, place));
            AssertWalks(hero, At(place - 300, place));
            Run(fissure.Value("fissure_duration"));
        }
    }

    [Fact]
    public void Who_stands_up_where_a_ridge_was_raised_walks_on_step_by_step()
    {
        UseRealMap(preGame: 90);
        hero = Hero("earthshaker");
        var fallen = Hero("axe", x: 250);
        fallen.Items.Give(ItemDef.Get(ItemNames.Aegis));
        Kill(fallen);
        Cast(Learn(hero, "earthshaker_fissure"), point: At(300));
        RunUntil(() => fallen.IsAlive);
        AssertWalks(fallen, At(250, 300));
    }

    [Fact]
    public void With_the_shard_each_spell_shakes_the_older_ridges()
    {
        hero.HasShard = true;
        var fissure = Learn(hero, "earthshaker_fissure");
        var aftershock = Learn(hero, "earthshaker_aftershock");
        var foe = Dummy(900, 250);
        Cast(fissure, point: At(300));
        Assert.Empty(Blows(foe, aftershock));
        Cast(fissure, point: At(300));
        Assert.Single(Blows(foe, aftershock));
        Cast(Learn(hero, "earthshaker_enchant_totem"));
        Assert.Equal(3, Blows(foe, aftershock).Count);
    }

    [Fact]
    public void Heroes_echo_twice_and_creeps_once()
    {
        var slam = Learn(hero, "earthshaker_echo_slam");
        var one = Dummy(300);
        var other = Dummy(300, 200);
        var creep = Creep(x: 200, z: -200);
        Cast(slam);
        Run(2);
        float total = slam.Value("echo_slam_initial_damage") + 3 * slam.Value("echo_slam_echo_damage");
        Assert.All([one, other], foe => AssertDealt(total, foe, slam));
        Assert.Equal(1 + 4, Blows(creep, slam).Count);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Only_the_enchanted_blow_flings_its_victim_at_those_behind(bool enchanted)
    {
        var victim = Creep(x: 120);
        var behind = Dummy(600);
        var slugger = hero.Ability("earthshaker_slugger")!;
        if (enchanted)
            Cast(Learn(hero, "earthshaker_enchant_totem"));
        victim.Health = 1;
        hero.Orders.Attack(victim);
        Run(3);
        Assert.Equal(enchanted ? 1 : 0, Blows(behind, slugger).Count);
        Assert.Null(hero.Find<EarthshakerTotemBuff>());
    }

    [Fact]
    public void Who_will_stand_up_again_lies_where_he_fell()
    {
        var victim = Hero("axe", Team.Dire, 120);
        victim.Items.Give(ItemDef.Get(ItemNames.Aegis));
        Cast(Learn(hero, "earthshaker_enchant_totem"));
        victim.Health = 1;
        hero.Orders.Attack(victim);
        RunUntil(() => !victim.IsAlive);
        var grave = victim.Position;
        Run(1);
        Assert.Equal(grave, victim.Position);
    }

    [Fact]
    public void With_the_scepter_an_aimed_totem_leaps_and_shakes_only_where_it_lands()
    {
        hero.HasScepter = true;
        var totem = Learn(hero, "earthshaker_enchant_totem");
        var aftershock = Learn(hero, "earthshaker_aftershock");
        var atStart = Dummy(0, 200);
        var atEnd = Dummy(800, 200);
        Cast(totem, point: At(800));
        Run(0.2f);
        Assert.True(hero.Position.Y > KelvoUnits.U(100));
        RunUntil(() => hero.Find<EarthshakerTotemBuff>() is not null, 1);
        Assert.Equal(0, Vector3.Distance(hero.Position, At(800)), KelvoUnits.U(10));
        Assert.Equal((0, 1), (Blows(atStart, aftershock).Count, Blows(atEnd, aftershock).Count));

        hero.AddModifier(new InvokerIceFloeRoot(), null, null, 1);
        Assert.False(Begin(totem, null, At(0)));
        Assert.True(Begin(totem, null, null));
    }

    [Fact]
    public void A_leap_over_a_ridge_ends_beyond_it()
    {
        UseRealMap(preGame: 90);
        hero = Hero("earthshaker", x: 2790, z: -3015);
        hero.HasScepter = true;
        var beyond = At(2440, -3117);
        Cast(Learn(hero, "earthshaker_enchant_totem"), point: beyond);
        Run(1);
        Assert.Equal(0, KelvoUnits.Flat(hero.Position, beyond), 10f);
    }

    private void AssertWalks(HeroUnit walker, Vector3 goal)
    {
        walker.Orders.MoveTo(goal);
        for (int step = 0; step < SimTime.Rate; step++)
        {
            var before = walker.Position;
            Step();
            Assert.InRange(KelvoUnits.Flat(before, walker.Position), 0, walker.MoveSpeed * SimTime.Dt + 0.1f);
        }
    }
}
