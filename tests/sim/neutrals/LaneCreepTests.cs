namespace Kelvo.Sim.Tests;

public sealed class LaneCreepTests : SimTest
{
    private static List<CreepUnit> Marching => [.. Unit.All.OfType<CreepUnit>().Where(creep => creep.IsAlive)];

    private static LaneSpawner Lane(params Vector3[] path)
    {
        var spawner = new SceneObject("Lanes").Add<LaneSpawner>();
        spawner.lanes.Add(new LaneSpawner.Lane { Name = "radiant mid", Team = Team.Radiant, Path = path });
        return spawner;
    }

    [Theory]
    [InlineData(0, 3, 1, 0, false)]
    [InlineData(4, 3, 1, 0, true)]
    [InlineData(5, 3, 1, 0, false)]
    [InlineData(10, 3, 1, 1, true)]
    [InlineData(30, 4, 1, 1, true)]
    [InlineData(80, 5, 2, 2, true)]
    public void Waves_grow_with_the_match(int number, int melee, int ranged, int siege, bool flag)
    {
        var spawner = Lane();

        var waves = Enumerable.Range(0, number + 1).Select(wave => spawner.Composition(wave * 30)).ToList();

        Assert.Equal(new LaneSpawner.Wave(melee, ranged, siege, flag), waves[^1]);
    }

    [Fact]
    public void Creeps_are_made_ahead_appear_at_the_horn_and_follow_the_lane_round_its_corner()
    {
        World.BeginMatch(30);
        var spawner = Lane(At(1500), At(1500, 1500));

        Run(29.5f);
        Assert.Equal(4, spawner.PreparedCount(0));
        Assert.Empty(Marching);

        Run(15);
        Assert.Equal(4, Marching.Count);
        Assert.All(Marching, creep => Assert.InRange(KelvoUnits.Flat(creep.Position, At(1500, 1500)), 0, 150));
    }

    [Fact]
    public void A_creep_marches_on_once_its_way_is_open_again()
    {
        SketchedMap.Use([.. Enumerable.Repeat("........................................", 3)]);
        var creep = Creep();
        creep.Position = SketchedMap.Centre(2, 1);
        creep.Object.Add<CreepAI>().path = [SketchedMap.Centre(20, 1), SketchedMap.Centre(38, 1)];
        int wall = KelvoNav.AddTempBlocker(SketchedMap.Centre(8, 1), 120);
        Run(5);

        KelvoNav.RemoveTempBlocker(wall);
        Run(10);

        Assert.InRange(KelvoUnits.Flat(creep.Position, SketchedMap.Centre(38, 1)), 0, 100);
    }

    [Fact]
    public void A_full_lane_refuses_further_creeps_and_a_pause_discards_the_prepared_wave()
    {
        var spawner = Lane(At(500));
        spawner.maxPerLane = 6;
        Run(31);
        Assert.Equal(6, Marching.Count);

        Run(25);
        spawner.Paused = true;
        Marching.ForEach(creep => creep.ForceKill());
        Run(10);

        Assert.Empty(Marching);
        Assert.Equal(0, spawner.PreparedCount(0));
    }

    [Fact]
    public void A_creep_returns_to_its_lane_when_a_hero_leads_it_away()
    {
        var bait = Hero("axe", x: 300, level: 25);
        var creep = Creep();
        creep.Object.Add<CreepAI>().path = [At(0), At(2000)];
        RunUntil(() => creep.Orders.Target == bait);

        bait.Orders.MoveTo(At(300, 6000));
        Run(20);

        Assert.InRange(KelvoUnits.Flat(creep.Position, At(2000)), 0, 100);
    }

    [Fact]
    public void A_creep_follows_an_enemy_back_along_its_lane()
    {
        var bait = Hero("axe", x: 4300, level: 25);
        var creep = Creep(x: 4000);
        var mind = creep.Object.Add<CreepAI>();
        mind.path = [At(0), At(2000), At(4000), At(6000)];
        mind.index = 3;
        RunUntil(() => creep.Orders.Target == bait);

        bait.Orders.MoveTo(At(1000));
        Run(15);

        Assert.Equal(bait, creep.Orders.Target);
    }

    [Fact]
    public void Attacking_a_hero_draws_nearby_creeps_after_a_moment_and_only_once_in_three_seconds()
    {
        var attacker = Hero("axe");
        var near = Creep(x: 300);
        var far = Creep(x: 700);
        attacker.Orders.Attack(Hero("lina", Team.Dire, x: -100));
        attacker.Orders.Stop();
        Assert.Null(CreepAggro.ActiveAnger(near));

        Run(0.2f);
        Assert.Equal(attacker, CreepAggro.ActiveAnger(near));
        Assert.Null(CreepAggro.ActiveAnger(far));

        Run(2.2f);
        CreepAggro.Draw(attacker);
        Run(0.3f);
        Assert.Null(CreepAggro.ActiveAnger(near));
    }

    [Fact]
    public void Illusions_that_attack_with_their_hero_do_not_shield_him_from_creeps()
    {
        var hero = Hero("axe");
        IllusionUnit.Spawn(hero, At(100), Quaternion.Identity, 5, 100, 100);
        var creep = Creep(x: 300);
        var enemy = Hero("lina", Team.Dire, x: -100);
        hero.Controller!.Execute(GameCommand.Attack(enemy.Id).ForSquad(squadOnly: false));

        Run(0.2f);
        Assert.Equal(hero, CreepAggro.ActiveAnger(creep));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_fallen_flagbearer_pays_the_enemy_heroes_near_it_unless_it_was_denied(bool denied)
    {
        var flag = Creep(name: "npc_kelvo_creep_badguys_flagbearer");
        var near = Hero("axe", x: 1000);
        var far = Hero("lina", x: 2000);
        int gold = flag.Find<FlagbearerAura>()!.Gold;
        int before = near.Gold;

        Kill(flag, denied ? Hero("lion", Team.Dire) : Creep(Team.Radiant));

        Assert.Equal(denied ? before : before + gold, near.Gold);
        Assert.Equal(before, far.Gold);
    }
}
