namespace Kelvo.Sim.Tests;

/// <summary>Whoever walks into others gets past them without a delay that one could feel.</summary>
public sealed class PassingTests : SimTest
{
    private const float Unnoticed = 0.5f;

    [Theory]
    [InlineData(0)]
    [InlineData(15)]
    [InlineData(-70)]
    public void Two_heroes_exchange_places(float aside)
    {
        var hero = Hero("axe", x: -400);
        var friend = Hero("lina", x: 400, z: aside);
        var (place, friendsPlace) = (hero.Position, friend.Position);
        float alone = hero.DistanceTo(friend) / MathF.Min(hero.MoveSpeed, friend.MoveSpeed);
        hero.Orders.MoveTo(friendsPlace);
        friend.Orders.MoveTo(place);
        Assert.InRange(RunUntil(() => HasReached(hero, friendsPlace) && HasReached(friend, place)), 0, alone + Unnoticed);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(45)]
    public void A_short_walk_against_the_own_marching_wave_arrives(float aside)
    {
        for (int i = 0; i < 10; i++)
            Creep(Team.Radiant, x: 120 + i / 2 * 60, z: i % 2 * 60 - 30).Orders.MoveTo(At(-5000));
        var hero = Hero("pudge", z: aside);
        var goal = At(250, aside);
        hero.Orders.MoveTo(goal);
        Assert.InRange(RunUntil(() => HasReached(hero, goal)), 0, 250 / hero.MoveSpeed + Unnoticed);
    }

    [Fact]
    public void A_hero_behind_an_ally_gets_at_the_tower()
    {
        const int Approaches = 16;
        UseRealMap(preGame: 1);
        Run(1.1f);
        var tower = BuildingUnit.AllBuildings.First(building => building is { Team: Team.Dire, Kind: BuildingKind.Tower, Tier: 1 });
        var ally = Hero("axe");
        var hero = Hero("juggernaut");
        foreach (var unit in (Unit[])[tower, ally, hero])
            new TestModifier { Health = 100_000 }.On(unit);

        for (int i = 0; i < Approaches; i++)
        {
            var side = Vector3.UnitX.RotatedY(i * 360f / Approaches);
            Approach(ally, 300, limit: 5);
            Approach(hero, 600, limit: 2);
            ally.Orders.Stop();
            hero.Orders.Stop();

            void Approach(HeroUnit attacker, float from, float limit)
            {
                attacker.Teleport(tower.Position + side * KelvoUnits.U(from));
                attacker.Orders.Attack(tower);
                RunUntil(() => attacker.Orders.WindupTarget == tower, limit);
            }
        }
    }

    private static bool HasReached(Unit unit, Vector3 place) =>
        unit.Orders.Current == UnitOrders.Order.Idle && KelvoUnits.Flat(unit.Position, place) < unit.HullRadius;
}
