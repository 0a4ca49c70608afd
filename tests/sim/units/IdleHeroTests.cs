namespace Kelvo.Sim.Tests;

/// <summary>A player's hero without orders fights back and fights what comes, but doesn't harm himself. His squad does the same.</summary>
public sealed class IdleHeroTests : SimTest
{
    private const float NoWavesYet = 100_000;

    [Theory]
    [InlineData("an enemy", "", true)]
    [InlineData("an enemy", "rune", false)]
    [InlineData("an enemy", "item_invis_sword", false)]
    [InlineData("an enemy", "item_glimmer_cape", false)]
    [InlineData("an enemy", "a channel", false)]
    [InlineData("a neutral who hits him", "", true)]
    [InlineData("a neutral who hits a friend", "", true)]
    [InlineData("a neutral at peace", "", false)]
    [InlineData("the second boss", "", false)]
    public void He_gives_nothing_away_and_wakes_nobody(string neighbour, string state, bool fights)
    {
        var hero = IdleHero("lina");
        var illusion = IllusionUnit.Spawn(hero, At(-50), Quaternion.Identity, 10, 100, 100);
        var other = neighbour switch
        {
            "an enemy" => Hero("axe", Team.Dire, x: 300),
            "the second boss" => TormentorUnit.Spawn(At(400)),
            _ => (Unit)Creep(Team.Neutral, x: 300),
        };
        if (neighbour.Contains("hits"))
            other.Orders.Attack(neighbour.EndsWith("him") ? hero : Hero("axe", x: 350));

        illusion.Orders.autoAcquire = state == "";
        Enter(hero, state);
        Run(2.5f);

        Assert.Equal(fights, hero.Orders.Target == other);
        Assert.Equal(fights, illusion.Orders.Target == other);
        Assert.Equal(state is not ("" or "a channel"), hero.Invisible);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Only_an_order_lets_him_follow_an_enemy_who_runs_off(bool ordered)
    {
        var hero = IdleHero("axe");
        var enemy = Hero("lina", Team.Dire, x: 500);
        RunUntil(() => hero.Orders.Target == enemy);
        enemy.Orders.MoveTo(At(5000));
        if (ordered)
            hero.Controller!.Execute(GameCommand.AttackAuto(AttackPriority.Nearest));
        Run(5);
        Assert.Equal(ordered, hero.Orders.Target == enemy);
        Assert.Equal(ordered, hero.Position.X > KelvoUnits.U(hero.AcquisitionRange));
    }

    [Fact]
    public void He_follows_nobody_under_a_tower_but_strikes_whom_he_reaches_there()
    {
        UseRealMap(NoWavesYet);
        var tower = BuildingUnit.AllBuildings.First(building => building is { Team: Team.Dire, Kind: BuildingKind.Tower, Tier: 1 });
        var awayFromTower = -tower.Position.Flat().Normalized();
        var hero = IdleHero("axe");
        var enemy = Hero("lina", Team.Dire);
        hero.Teleport(tower.Position + awayFromTower * KelvoUnits.U(tower.AttackRange + 400));
        var illusion = IllusionUnit.Spawn(hero, hero.Position, Quaternion.Identity, 60, 100, 100);
        enemy.Teleport(hero.Position + awayFromTower.RotatedY(90) * KelvoUnits.U(300));
        RunUntil(() => hero.Orders.Target == enemy);
        enemy.Orders.MoveTo(tower.Position);
        RunUntil(() => hero.Orders.Target is null);
        Run(2);
        Assert.False(tower.Orders.InAttackRange(hero));
        Assert.False(tower.Orders.InAttackRange(illusion));

        hero.Teleport(enemy.Position + awayFromTower * KelvoUnits.U(100));
        RunUntil(() => enemy.Health < enemy.MaxHealth);
        Assert.True(tower.Orders.InAttackRange(hero));
    }

    [Fact]
    public void His_squad_helps_him_with_a_tower_that_he_stands_under()
    {
        // Before the horn no tower can be hurt.
        UseRealMap(preGame: 1);
        Run(1.5f);
        var tower = BuildingUnit.AllBuildings.First(building => building is { Team: Team.Dire, Kind: BuildingKind.Tower, Tier: 1 });
        var towardsMiddle = -tower.Position.Flat().Normalized();
        var hero = IdleHero("axe");
        hero.Teleport(tower.Position + towardsMiddle * KelvoUnits.U(240));
        var illusion = IllusionUnit.Spawn(hero, hero.Position + towardsMiddle * KelvoUnits.U(200), Quaternion.Identity, 60, 100, 1);
        RunUntil(() => illusion.Orders.WindupTarget == tower, limit: 4);
    }

    [Fact]
    public void His_squad_does_not_follow_him_into_death()
    {
        var hero = IdleHero("axe");
        var illusion = IllusionUnit.Spawn(hero, At(0), Quaternion.Identity, 60, 100, 100);
        hero.Position = At(2000);
        Run(1);
        Kill(hero);
        Run(5);
        Assert.InRange(illusion.DistanceTo(hero), 1000, 1900);
    }

    [Fact]
    public void He_does_not_walk_out_of_the_protection_of_his_return()
    {
        var hero = IdleHero("axe");
        Hero("lina", Team.Dire, x: 400);
        hero.AddModifier(new FountainInvulnerability(), hero, null, -1);
        Run(1);
        Assert.True(hero.Invulnerable);
    }

    private static HeroUnit IdleHero(string name)
    {
        var hero = Hero(name, level: 10);
        hero.Orders.autoAcquire = true;
        return hero;
    }

    private static void Enter(HeroUnit hero, string state)
    {
        switch (state)
        {
            case "rune":
                hero.AddModifier(new RuneInvisibility(), hero, null, 45);
                break;
            case "a channel":
                hero.Orders.BeginChannel(3, "item_tpscroll", null, null, null);
                break;
            case not "":
                hero.Items.Give(ItemDef.Get(state));
                Assert.Equal(CommandResult.Ok, hero.Controller!.Execute(GameCommand.UseItem(0)));
                break;
        }
    }
}
