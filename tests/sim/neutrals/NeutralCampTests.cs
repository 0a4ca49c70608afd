namespace Kelvo.Sim.Tests;

public sealed class NeutralCampTests : SimTest
{
    private static NeutralCamps.Camp Camp(int tier = 0, int variant = 2, int maxUpgrades = 0)
    {
        var camp = new NeutralCamps.Camp
        {
            Tier = tier,
            Forced = variant,
            MaxUpgrades = maxUpgrades,
            PullType = 2,
            Box = new Bounds(Vector3.Zero, new Vector3(KelvoUnits.U(600))),
        };
        new SceneObject("NeutralCamps").Add<NeutralCamps>().camps.Add(camp);
        return camp;
    }

    private static HeroUnit Sturdy(string name, float x) => Hero(name, x: x, level: 25);

    private static void Poke(Unit creep, Unit by) => creep.TakeDamage(new DamageInfo(by, null, 1, DamageType.Pure));

    /// <summary>A hero strikes the camp and runs where the arrow points.</summary>
    private static NeutralCamps.Camp Lead(MapData.Camp window, Team side, int arrow)
    {
        var camp = NeutralCamps.Instance!.camps.Single(camp => camp.Position == window.Position);
        var leader = Hero("axe", side, level: 25);
        new TestModifier { Untouchable = true, FixedSpeed = 340 }.On(leader);
        leader.Position = camp.Units[0].Position;
        Poke(camp.Units[0], leader);
        leader.Orders.MoveTo(leader.Position + CampHints.ArrowDirection(arrow) * KelvoUnits.U(2500));
        return camp;
    }

    /// <summary>Whoever reads the hint needs half a second to answer it.</summary>
    private bool StacksJustAfterItsWindowOpens(MapData.Camp window, int seed)
    {
        UseRealMap(seed: seed);
        RunUntil(() => World.MatchTime >= 60.5f + window.StackStart, limit: 130);
        var camp = Lead(window, Team.Radiant, window.StackArrow);
        RunUntil(() => World.MatchTime > 119.9f);
        int before = camp.Units.Count;
        Run(0.5f);
        return camp.Units.Count > before && camp.SeenStacks(Team.Radiant) == 1;
    }

    /// <summary>Whoever reads the hint needs a second to answer it.</summary>
    private bool MeetsTheWaveASecondAfterItsWindowOpens(MapData.Camp window)
    {
        var side = CampHints.HasPull(window, Team.Radiant) ? Team.Radiant : Team.Dire;
        UseRealMap();
        RunUntil(() => World.MatchTime > 61 && CampHints.InPull(window, side, World.MatchTime - 1), limit: 130);
        var camp = Lead(window, side, side == Team.Radiant ? window.RadiantPullArrow : window.DirePullArrow);
        Run(6);
        return Unit.All.Count(unit => unit is CreepUnit && unit.Team == side && camp.Units.Exists(foe => foe == unit.Orders.Target)) >= 3;
    }

    [Fact]
    public void A_camp_releases_on_the_minute_unless_somebody_stands_in_its_box()
    {
        var camp = Camp();
        var blocker = Hero("axe", x: 250);
        Run(61);
        Assert.Empty(camp.Units);

        blocker.Position = At(2000);
        Run(60);
        Assert.Equal(3, camp.Units.Count);

        Run(60);
        Assert.Equal(3, camp.Units.Count);
    }

    [Theory]
    [InlineData(0, 6, 3)]
    [InlineData(1, 6, 0)]
    [InlineData(2, 6, 1)]
    public void A_camp_whose_variant_is_missing_from_a_tier_still_releases_every_minute(int tier, int variant, int maxUpgrades)
    {
        var camp = Camp(tier, variant, maxUpgrades);
        Run(1);

        for (int minute = 1; minute <= 21; minute++)
        {
            Run(60);
            Assert.NotEmpty(camp.Units);
            camp.Units.ToList().ForEach(creep => Kill(creep));
        }

        Assert.Equal(tier + Math.Min(1, maxUpgrades), camp.Tier);
    }

    [Fact]
    public void A_growth_step_swaps_the_idle_group_for_one_with_a_creep_of_the_next_tier()
    {
        var camp = Camp(maxUpgrades: 1);

        Run(301);

        Assert.Equal(["giant_wolf", "gnoll_assassin", "gnoll_assassin"],
            camp.Units.Select(creep => creep.Def.Name[NeutralSpawnTable.Prefix.Length..]));
    }

    [Fact]
    public void A_growth_step_leaves_a_camp_alone_whose_next_group_somebody_would_keep_away()
    {
        var camp = Camp(maxUpgrades: 1);
        Run(290);
        Hero("axe", x: 280);

        Run(12);

        Assert.Equal(3, camp.Units.Count);
    }

    [Fact]
    public void Pulling_a_camp_over_the_minute_stacks_it_and_the_stacker_shares_in_a_teammates_kill()
    {
        var camp = Camp(tier: 1, variant: 3);
        var stacker = Sturdy("axe", 1500);
        Run(116);
        Poke(camp.Units[0], stacker);
        Run(5);

        Assert.Equal(1, camp.SeenStacks(Team.Radiant));

        var stacked = (CreepUnit)camp.Units[^1];
        int before = stacker.Gold;
        Kill(stacked, Hero("lina", x: 5000));
        Assert.InRange(stacker.Gold - before, (stacked.RawBountyGoldMin / 4) - 1, (stacked.RawBountyGoldMax / 4) + 1);
    }

    /// <summary>Some creeps turn back sooner than others, so a camp may fail with what it releases in one match.</summary>
    [Fact]
    public void Every_camp_is_stacked_by_whoever_pulls_it_just_after_its_window_opens()
    {
        int[] seeds = [2, 4, 7];
        UseRealMap();
        var failing = MapData.Camps.ToList().Where(window => !Array.Exists(seeds, seed => StacksJustAfterItsWindowOpens(window, seed)));
        Assert.Empty(failing.Select(window => window.Name));
    }

    [Fact]
    public void Every_camp_with_a_pull_hint_meets_the_wave_when_the_hint_is_followed()
    {
        UseRealMap();
        var pulled = MapData.Camps.FindAll(window => CampHints.HasPull(window, Team.Radiant) || CampHints.HasPull(window, Team.Dire));
        Assert.Empty(pulled.FindAll(window => !MeetsTheWaveASecondAfterItsWindowOpens(window)).Select(window => window.Name));
    }

    [Fact]
    public void A_whole_camp_answers_a_blow_and_goes_home_when_the_leash_runs_out()
    {
        var camp = Camp(tier: 1, variant: 3);
        var hero = Sturdy("axe", 4000);
        Run(61);

        Poke(camp.Units[0], hero);
        Run(1);
        Assert.All(camp.Units, creep => Assert.Equal(hero, creep.Orders.Target));

        RunUntil(() => camp.Units.TrueForAll(creep => NeutralAI.Of(creep)!.IsCamped), limit: 20);
        Assert.Equal(hero.MaxHealth, hero.Health);
    }

    [Fact]
    public void A_creep_that_follows_to_cast_turns_back_at_its_leash()
    {
        var satyr = CreepUnit.Spawn(NeutralSpawnTable.Prefix + "satyr_trickster", Team.Neutral, At(0));
        var ai = satyr.Object.Add<NeutralAI>();
        ai.Init(0);
        ai.SetHome(satyr.Position, satyr.Object.Rotation);
        var hero = Sturdy("axe", 500);
        new TestModifier { FixedSpeed = satyr.MoveSpeed }.On(hero);
        hero.Orders.MoveTo(At(6000));
        Poke(satyr, hero);
        Run(0.1f);
        Assert.True(satyr.Abilities.OfType<SatyrPurge>().Single().CastOnUnit(hero));

        Run(12);

        Assert.InRange(KelvoUnits.Flat(satyr.Position, ai.home), 0, 2000);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Walking_past_wakes_a_camp_by_day_only(bool day)
    {
        var camp = Camp();
        Run(day ? 61 : 310);

        Sturdy("axe", 0).Position = camp.Units[0].Position + At(100);
        Run(0.5f);

        Assert.Equal(day, NeutralAI.Of(camp.Units[0])!.InAggro);
    }

    [Fact]
    public void A_camp_that_has_lost_an_invisible_attacker_still_wakes_for_the_next_passer_by()
    {
        var camp = Camp();
        var ghost = Sturdy("axe", 4000);
        Run(61);
        var creep = camp.Units[0];
        ghost.Position = creep.Position + At(50);
        Poke(creep, ghost);
        ghost.AddModifier(new RuneInvisibility(), ghost, null, -1)!.StartTime -= RuneInvisibility.Fade;
        Run(0.2f);
        Assert.False(NeutralAI.Of(creep)!.InAggro);

        Sturdy("lina", 4000).Position = creep.Position - At(120);
        Run(0.2f);

        Assert.True(NeutralAI.Of(creep)!.InAggro);
    }

    [Theory]
    [InlineData(2, false)]
    [InlineData(3, true)]
    public void A_centaur_stomps_only_on_a_crowd(int heroes, bool stomps)
    {
        var khan = Creep(Team.Neutral, name: NeutralSpawnTable.Prefix + "centaur_khan");
        khan.Object.Add<NeutralAI>().Init(0);
        List<HeroUnit> crowd = [.. Enumerable.Range(0, heroes).Select(place => Hero("axe", x: 100, z: 60 * (place - 1), level: 20))];
        bool stunned = false;

        for (int step = 0; step < 3 * SimTime.Rate; step++)
        {
            Step();
            stunned |= crowd.TrueForAll(hero => hero.IsStunned);
        }

        Assert.Equal(stomps, stunned);
    }

    [Theory]
    [InlineData("polar_furbolg_ursa_warrior", "polar_furbolg_ursa_warrior_thunder_clap")]
    [InlineData("big_thunder_lizard", "big_thunder_lizard_slam")]
    [InlineData("prowler_shaman", "spawnlord_master_stomp")]
    [InlineData("giant_wolf", "giant_wolf_intimidate")]
    [InlineData("ogre_mauler", "ogre_bruiser_ogre_smash")]
    public void A_creep_spell_marks_the_enemy_in_front_and_starts_its_cooldown(string creep, string name)
    {
        var caster = Creep(Team.Neutral, name: NeutralSpawnTable.Prefix + creep);
        var victim = Hero("axe", z: 150, level: 20);
        var spell = caster.Ability(name)!;

        Assert.True(spell.CastNoTarget());
        RunUntil(() => victim.Has(modifier => modifier.Ability == spell));

        Assert.False(spell.IsReady);
    }

    [Fact]
    public void A_line_projectile_hits_each_unit_in_its_widening_band_once()
    {
        var spell = Creep(Team.Neutral, name: NeutralSpawnTable.Prefix + "centaur_khan").Abilities[0];
        Creep(x: 50, z: 250);
        Unit[] inBand = [Creep(x: 400), Creep(x: 950, z: 250)];
        List<Unit> hit = [];

        NeutralLinearProjectile.Launch(
            spell, null, At(0), Vector3.UnitX, 1000, 1000, 100, 300, TargetTeam.Enemy, TargetType.Creep, 0, (unit, _) =>
        {
            hit.Add(unit);
            return false;
        });
        Run(2);

        Assert.Equal(inBand, hit);
    }

    [Fact]
    public void The_grid_finds_what_a_scan_finds_newcomers_included()
    {
        for (int i = 0; i < 120; i++)
            Creep(i % 2 == 0 ? Team.Dire : Team.Radiant, SimRandom.Range(-3000f, 3000f), SimRandom.Range(-3000f, 3000f));

        List<Unit> scanned = [];
        List<Unit> cached = [];
        foreach (var center in Unit.All.Take(20).Select(unit => unit.Position).ToList())
        {
            Creep().Position = center;
            NeutralFind.InRadius(Team.Radiant, center, 700, TargetTeam.Enemy, TargetType.Creep, 0, scanned);
            NeutralFind.InRadiusCached(Team.Radiant, center, 700, TargetTeam.Enemy, TargetType.Creep, 0, cached);

            Assert.Equal(scanned, cached.OrderBy(unit => unit.Id));
        }
    }
}
