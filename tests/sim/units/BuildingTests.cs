namespace Kelvo.Sim.Tests;

public class BuildingTests : SimTest
{
    public BuildingTests() => UseRealMap(preGame: 1);

    [Fact]
    public void Buildings_open_one_after_the_other_and_the_last_ends_the_game()
    {
        Team? winner = null;
        void OnGameOver(Team team) => winner = team;
        var lastTowers = Dire(BuildingKind.Tower).Where(tower => tower.Tier == 4);
        BuildingUnit[] chain = [Tower(1), Tower(2), Tower(3), .. lastTowers, .. Dire(BuildingKind.Ancient)];
        Step();
        Assert.All(chain, building => Assert.True(building.Invulnerable));
        Run(1.1f);

        BuildingUnit.GameOver += OnGameOver;
        foreach (var building in chain)
        {
            Assert.True(building == chain[^1] || chain[^1].TakeDamage(DamageInfo.Fatal()) == 0);
            building.TakeDamage(DamageInfo.Fatal());
            Assert.False(building.IsAlive);
        }
        BuildingUnit.GameOver -= OnGameOver;
        Assert.Equal(Team.Radiant, winner);
    }

    [Fact]
    public void The_game_ends_although_a_listener_to_the_fall_fails()
    {
        ExpectErrors();
        Team? winner = null;
        void Fail(BuildingUnit ruin, Unit? killer) => throw new InvalidOperationException();
        void OnGameOver(Team team) => winner = team;
        BuildingUnit.Destroyed += Fail;
        BuildingUnit.GameOver += OnGameOver;
        Dire(BuildingKind.Ancient).Single().Collapse(null);
        BuildingUnit.Destroyed -= Fail;
        BuildingUnit.GameOver -= OnGameOver;
        Assert.Equal(Team.Radiant, winner);
    }

    [Theory]
    [InlineData(false, 110, 0)]
    [InlineData(true, 55, 55)]
    public void A_tower_pays_the_other_side_and_a_deny_splits_that(bool denied, int attackersShare, int defendersShare)
    {
        var attacker = Hero("axe");
        var defender = Hero("lina", Team.Dire, 500);
        int attackerGold = attacker.Gold;
        int defenderGold = defender.Gold;
        Tower(2).Collapse(denied ? Creep(Team.Dire) : null);
        Assert.Equal((attackersShare, defendersShare), (attacker.Gold - attackerGold, defender.Gold - defenderGold));
    }

    [Fact]
    public void The_glyph_protects_briefly_and_only_the_first_loss_of_a_tier_renews_it()
    {
        Run(1.1f);
        Assert.True(Glyph.Use(Team.Dire));
        Assert.Equal((true, false), (Tower(1).Invulnerable, Glyph.Use(Team.Dire)));
        Run(Glyph.DurationStructures + 0.1f);
        Assert.False(Tower(1).Invulnerable);

        Tower(1).Collapse(null);
        Assert.True(Glyph.Use(Team.Dire));
        Tower(1, "top").Collapse(null);
        Assert.False(Glyph.Use(Team.Dire));
    }

    [Fact]
    public void Without_a_wave_near_a_building_takes_half_damage_and_heals_it_back()
    {
        var tower = Tower(2);
        var raider = Hero("axe");
        var blow = new DamageInfo(raider, null, 100, DamageType.Pure);
        Tower(1).Collapse(null);
        RunUntil(() => tower.Find<BackdoorProtection>()!.Active, 30);
        Assert.Equal(50, tower.TakeDamage(blow));
        RunUntil(() => tower.Health >= tower.MaxHealth - 0.01f);

        var creep = Creep(Team.Radiant);
        creep.Position = tower.Position + At(400);
        creep.PlayerOwner = raider;
        Run(0.2f);
        Assert.Equal(50, tower.TakeDamage(blow));

        creep.PlayerOwner = null;
        Run(0.2f);
        Assert.Equal(100, tower.TakeDamage(blow));
    }

    [Fact]
    public void Of_two_towers_only_the_stronger_aura_counts()
    {
        var hero = Hero("lina");
        float armor = hero.Armor;
        hero.AddModifier(new TowerAuraBonus { FirstTier = true }, Tower(1), null, 1);
        hero.AddModifier(new TowerAuraBonus(), Tower(2), null, 1);
        hero.AddModifier(new TowerAuraBonus(), Tower(3), null, 1);
        Assert.Equal(armor + 5, hero.Armor, 0.001f);
    }

    [Fact]
    public void The_fountain_heals_and_shelters_a_hero_until_it_moves()
    {
        var hero = ServerMap.SpawnHero("npc_kelvo_hero_axe", Team.Radiant, ServerMap.Spawn(Team.Radiant, 0));
        Kill(hero);
        RunUntil(() => hero.IsAlive, 30);
        hero.Health = 1;
        Run(2);
        Assert.True(hero.Invulnerable);
        Assert.InRange(hero.Health / hero.MaxHealth, 0.09f, 0.12f);
        hero.Orders.MoveTo(At(0));
        Assert.False(hero.Invulnerable);
    }

    private static IEnumerable<BuildingUnit> Dire(BuildingKind kind) =>
        BuildingUnit.AllBuildings.Where(b => b.Team == Team.Dire && b.Kind == kind);

    private static BuildingUnit Tower(int tier, string lane = "mid") =>
        Dire(BuildingKind.Tower).Single(b => b.Tier == tier && b.Lane == lane);
}
