namespace Kelvo.Sim.Tests;

public sealed class BossTests : SimTest
{
    /// <summary>A match time at night, after the main boss has begun to follow the cycle.</summary>
    private static readonly float LateNight = Enumerable.Range(900, 1200).First(second => !VisionMap.IsDay(second));

    private static RoshanUnit Roshan => RoshanUnit.Instance!;

    [Fact]
    public void A_map_without_pits_and_spots_has_no_bosses_to_report()
    {
        new SceneObject("Roshan").Add<RoshanSpawner>();
        Step();

        Assert.Equal([BossStatus.None, BossStatus.None], [BossTimers.Roshan(Team.Dire).Status, BossTimers.Tormentor(Team.Dire).Status]);
    }

    [Fact]
    public void The_main_boss_grows_without_healing_and_drops_more_with_each_death()
    {
        UseBossesOnly();
        float first = Roshan.MaxHealth;
        Roshan.Health = first / 2;
        SetClock(120);
        Step();
        Assert.Equal(first + 2 * RoshanUnit.GrowHp, Roshan.MaxHealth);
        Assert.Equal(0.5f, Roshan.Health / Roshan.MaxHealth, 0.01f);

        foreach (int lying in new[] { 1, 3, 6, 9 })
        {
            Kill(Roshan);
            Assert.Equal(lying, Pickups.All.OfType<GroundItem>().Count());
            AwaitReturn();
        }
    }

    [Fact]
    public void Each_side_learns_of_the_return_only_by_seeing_or_hearing_it()
    {
        UseBossesOnly();
        UseFog();
        var hero = Hero("axe", level: 25);
        hero.Teleport(Roshan.Position + At(200));
        Kill(Roshan, hero);
        Step();
        Assert.Equal([BossStatus.Dead, BossStatus.Dead], Known());

        hero.Teleport(ServerMap.Spawn(Team.Radiant));
        Run(1);
        AwaitReturn();
        Assert.Equal([BossStatus.MaybeAlive, BossStatus.MaybeAlive], Known());
        Assert.Equal(BossStatus.Alive, BossTimers.Roshan(Team.None).Status);

        hero.Teleport(Roshan.Position + At(200));
        Run(0.5f);
        Assert.Equal([BossStatus.Alive, BossStatus.MaybeAlive], Known());

        Roshan.TakeDamage(new DamageInfo(hero, null, Roshan.MaxHealth / 2, DamageType.Pure));
        RunUntil(() => hero.Find<RoshanRoarDisarm>() is not null);
        Assert.Equal([BossStatus.Alive, BossStatus.Alive], Known());

        static BossStatus[] Known() => [BossTimers.Roshan(Team.Radiant).Status, BossTimers.Roshan(Team.Dire).Status];
    }

    [Fact]
    public void At_night_the_main_boss_walks_through_the_middle_to_the_other_pit_and_throws_aside_who_is_in_its_way()
    {
        UseBossesOnly();
        var bystander = Hero("axe", level: 25);
        bystander.Teleport(RoshanUnit.MidPoint);

        SetClock(LateNight);
        RunUntil(() => bystander.Find<KnockbackModifier>() is not null, limit: 60);
        RunUntil(() => !Roshan.IsRelocating, limit: 60);

        Assert.True(KelvoUnits.Flat(Roshan.Position, RoshanUnit.BottomPit) < 150);
        Assert.False(BossTimers.Roshan(Team.Radiant).Top || Roshan.IsDisarmed);
    }

    [Theory]
    [InlineData(2, false)]
    [InlineData(3, true)]
    public void The_main_boss_slams_a_crowd_and_gives_up_a_chase_beyond_its_lair(int heroes, bool slams)
    {
        UseBossesOnly();
        var pit = Roshan.Position;
        HeroUnit[] crowd = [.. Enumerable.Range(0, heroes).Select(_ => Hero("axe", level: 25))];
        for (int i = 0; i < heroes; i++)
            crowd[i].Teleport(pit + Kit.Bearing(120 * i) * KelvoUnits.U(200));

        Run(2);
        Assert.Equal(slams, crowd.All(hero => hero.Find<SlowModifier>() is not null));
        Assert.Contains(crowd, hero => hero.Health < hero.MaxHealth);

        foreach (var hero in crowd)
            hero.Teleport(RoshanUnit.MidPoint);
        Run(6);
        Assert.True(KelvoUnits.Flat(Roshan.Position, pit) < 100);
    }

    [Theory]
    [InlineData("lina", false)]
    [InlineData("sniper", false)]
    [InlineData("lina", true)]
    [InlineData("sniper", true)]
    public void Nobody_wears_the_main_boss_down_from_outside_or_leads_it_off(string shooter, bool runsFromIt)
    {
        UseBossesOnly();
        var pit = Roshan.Position;
        var hero = Hero(shooter, level: 14);
        hero.Teleport(pit + (RoshanUnit.MidPoint - pit).Normalized() * KelvoUnits.U(1000));
        float farthest = 0;
        for (float end = SimTime.Now + 180; SimTime.Now < end && hero.IsAlive;)
        {
            bool isNear = Roshan.Orders.Target == hero && hero.DistanceTo(Roshan) < hero.AttackRange + 150;
            if (runsFromIt && isNear && hero.Orders.WindupTarget is null)
                hero.Orders.MoveTo(RoshanUnit.MidPoint);
            else if (hero.Orders.Target != Roshan)
                hero.Orders.Attack(Roshan);
            Run(0.2f);
            farthest = MathF.Max(farthest, KelvoUnits.Flat(Roshan.Position, pit));
        }

        Assert.Equal(runsFromIt, hero.IsAlive);
        Assert.InRange(Roshan.HealthPct, 65, 100);
        Assert.InRange(farthest, 100, 1300);
    }

    [Fact]
    public void The_main_boss_loses_who_turns_invisible()
    {
        UseBossesOnly();
        var hero = Hero("axe", level: 25);
        hero.Teleport(Roshan.Position + At(200));
        RunUntil(() => Roshan.Orders.WindupTarget == hero);
        Roshan.TakeDamage(new DamageInfo(hero, null, 1, DamageType.Pure));

        hero.AddModifier(new FadeInvisibility(0), hero, null, 60);
        Run(1);

        Assert.Null(Roshan.Orders.AttackingTarget);
    }

    [Fact]
    public void The_second_boss_soaks_damage_and_shares_it_out_again()
    {
        var boss = TormentorUnit.Spawn(Vector3.Zero);
        HeroUnit[] heroes = [Hero("axe", x: 700, level: 25), Hero("axe", x: -700, level: 25)];
        Step();
        HeroDemo.Regen = false;

        boss.TakeDamage(new DamageInfo(heroes[0], null, 1000, DamageType.Pure));
        Assert.Equal((boss.MaxHealth, boss.MaxBarrier - 1000), (boss.Health, boss.Barrier));
        Run(5);

        Assert.All(heroes, hero => Assert.Equal(boss.ReflectPct * 1000 / 100 / 2, hero.MaxHealth - hero.Health, 1f));
    }

    [Fact]
    public void The_second_boss_stays_where_it_is_when_a_hero_taunts_it()
    {
        var boss = TormentorUnit.Spawn(Vector3.Zero);
        var hero = Hero("axe", x: 250, level: 25);

        hero.Controller!.TryCast(Learn(hero, "axe_berserkers_call"), aim: default);
        RunUntil(() => boss.TauntedBy == hero);
        Run(1);

        Assert.Equal(Vector3.Zero, boss.Position);
    }

    [Theory]
    [InlineData(false, TormentorUnit.TeamGold)]
    [InlineData(true, TormentorUnit.TeamGold + TormentorUnit.NoShardGold)]
    public void The_second_boss_gives_the_shard_to_a_poor_hero_or_more_gold_and_is_awaited_again(bool allHaveShard, int gold)
    {
        UseBossesOnly();
        Assert.Equal(BossStatus.NotSpawned, BossTimers.Tormentor(Team.Dire).Status);
        SetClock(TormentorUnit.FirstSpawn);
        Step(2);
        HeroUnit[] heroes = [Hero("axe"), Hero("lina"), Hero("lion")];
        heroes[0].AddGold(5000);
        foreach (var hero in heroes)
            hero.HasShard = allHaveShard;
        int before = heroes[1].Gold;

        Kill(TormentorUnit.Instance!, heroes[0]);

        Assert.Equal(before + gold, heroes[1].Gold);
        Assert.Equal((allHaveShard, allHaveShard ? 3 : 1), (heroes[0].HasShard, heroes.Count(hero => hero.HasShard)));
        var known = BossTimers.Tormentor(Team.Dire);
        Assert.Equal((BossStatus.Dead, World.MatchTime + TormentorUnit.RespawnTime), (known.Status, known.Until));
    }

    /// <summary>The real map without the creeps, which a jump of the clock would release in floods.</summary>
    private void UseBossesOnly()
    {
        UseRealMap();
        Scenes.FindAll<LaneSpawner>().Single().Enabled = false;
        Scenes.FindAll<NeutralCamps>().Single().Enabled = false;
        Step();
    }

    private void AwaitReturn()
    {
        SetClock(RoshanSpawner.Instance!.RespawnAt);
        RunUntil(() => RoshanUnit.Instance is { IsAlive: true });
    }
}
