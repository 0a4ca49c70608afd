namespace Kelvo.Sim.Tests;

public class TinkerTests : KitTest
{
    private readonly HeroUnit hero;

    public TinkerTests() => hero = Hero("tinker");

    [Fact]
    public void With_the_scepter_the_ray_reaches_further_and_cuts_the_maximum_health_for_a_while()
    {
        hero.HasScepter = true;
        var laser = Learn(hero, "tinker_laser");
        var foe = Dummy(laser.Value("AbilityCastRange") + laser.Value("scepter_bonus_cast_range"));
        float full = foe.MaxHealth;
        Cast(laser, foe);
        Assert.Equal(Vector3.Zero, hero.Position);
        AssertDealt(laser.Value("laser_damage"), foe, laser);
        Assert.Equal(full * (1 - laser.Value("scepter_reduction_pct") / 100), foe.MaxHealth, 0.1f);
        Assert.Equal(laser.Value("miss_rate") / 100, foe.MissChance, 0.001f);
        AssertLasts(laser.Value("duration"), () => foe.MaxHealth < full);
    }

    [Fact]
    public void Robots_burst_on_the_first_enemy_in_their_way_and_pass_allies()
    {
        var march = Learn(hero, "tinker_march_of_the_machines");
        var friend = Dummy(200, team: Team.Radiant);
        var front = Dummy(500);
        var sheltered = Dummy(900);
        var outside = Dummy(500, 900);
        Cast(march, point: At(500));
        RunUntil(() => Scenes.Find<ModifierThinker>() is null, 11);
        Assert.InRange(Blows(front, march).Count, 3, 16);
        Assert.All([friend, sheltered, outside], unit => Assert.Empty(Blows(unit, march)));
    }

    [Fact]
    public void A_turret_aims_at_heroes_but_its_missile_stops_at_whatever_is_in_the_way()
    {
        var turrets = Learn(hero, "tinker_deploy_turrets");
        var creep = Creep(x: 600, z: 20);
        Cast(turrets, point: At(500));
        Run(3);
        AssertDealt(turrets.Value("drop_damage"), creep, turrets);
        var turret = Unit.All.OfType<TinkerTurretUnit>().Single();
        Assert.Equal(turrets.Value("turret_hp"), turret.Health);

        creep.Position = At(900);
        var foe = Dummy(1200);
        Run(1.6f);
        Assert.Equal((3, 0), (Blows(creep, turrets).Count, Blows(foe, turrets).Count));
        Kill(creep);
        RunUntil(() => !turret.IsAlive, 15);
        Assert.All(Blows(foe, turrets), blow => Assert.Equal(hero, Rewards.Credit(blow.Attacker)));
        Assert.InRange(Blows(foe, turrets).Count, 8, 11);
    }

    [Fact]
    public void The_grenade_throws_a_near_victim_far()
    {
        hero.HasShard = true;
        var grenade = hero.Ability("tinker_warp_grenade")!;
        var foe = Dummy(150);
        Cast(grenade, foe);
        Run(0.5f);
        Assert.Equal(150 + grenade.Value("warp_distance_factor") * (grenade.Value("AbilityCastRange") - 150), hero.DistanceTo(foe), 1f);
        Assert.Equal(foe.Def.AttackRange * (1 - grenade.Value("range_reduction") / 100), foe.AttackRange, 0.1f);
    }

    [Theory]
    [InlineData(1, 0)]
    [InlineData(2, 3600)]
    [InlineData(3, 5400)]
    public void The_journey_goes_to_the_nearest_ally_that_its_level_allows(int rearmLevel, float arrival)
    {
        Learn(hero, "tinker_rearm", rearmLevel);
        Creep(Team.Radiant, 3000);
        Dummy(6000, team: Team.Radiant);
        hero.Position = At(-1000);
        var journey = hero.Ability("tinker_keen_teleport")!;
        Cast(journey, point: At(5000));
        Run(journey.Value("AbilityChannelTime") + 0.1f);
        Assert.Equal(arrival, hero.Position.X * KelvoUnits.FromOstra, 1f);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Only_a_finished_winding_ends_the_other_cooldowns(bool interrupted)
    {
        var laser = Learn(hero, "tinker_laser");
        var rearm = Learn(hero, "tinker_rearm");
        Cast(laser, Dummy(300));
        Cast(rearm);
        if (interrupted)
            hero.AddModifier(new StunModifier(), null, null, 0.1f);
        Run(rearm.Value("AbilityChannelTime") + 0.1f);
        Assert.Equal((interrupted, true), (laser.CooldownLeft > 0, rearm.CooldownLeft > 0));
    }
}
