namespace Kelvo.Sim.Tests;

/// <summary>Walks on the real map, with its buildings and gates.</summary>
public sealed class WalkingTests : SimTest
{
    private const float NoWavesYet = 100_000;
    private const float NearEnough = 64;

    private static readonly Vector3[] BesideBuildings =
        [At(64, 224), At(-64, 224), At(64, -224), At(-64, -224), At(224, 64), At(224, -64), At(-224, 64), At(-224, -64)];

    private readonly HeroUnit hero;

    public WalkingTests()
    {
        UseRealMap(NoWavesYet);
        hero = Hero("axe");
    }

    [Theory]
    [InlineData(290, Team.Radiant)]
    [InlineData(335, Team.Dire)]
    [InlineData(420, Team.Radiant)]
    [InlineData(550, Team.Dire)]
    public void Every_walk_to_a_free_reachable_goal_arrives(int speed, Team team)
    {
        const int Walks = 2000;
        const int Reach = 1414;
        var walker = Hero("axe", team);
        new TestModifier { FixedSpeed = speed }.On(walker);
        var random = new Random(speed);

        List<string> lost = [];
        List<Vector3> path = [];
        for (int walks = 0; walks < Walks;)
        {
            // Half of them begin near a building.
            var building = BuildingUnit.AllBuildings[random.Next(BuildingUnit.AllBuildings.Count)];
            var start = walks % 2 == 0 ? Around(random, building.Position, 600) : Around(random, default, 8500);
            var goal = Around(random, start, Reach);
            if (!IsFree(start, walker) || !IsFree(goal, walker))
                continue;
            KelvoNav.Path(start, goal, team, path);
            if (path.Count == 0)
                continue;

            walks++;
            if (KelvoUnits.Flat(Walk(walker, start, goal), goal) > NearEnough || walker.Orders.Current != UnitOrders.Order.Idle)
                lost.Add($"{start * KelvoUnits.FromOstra} to {goal * KelvoUnits.FromOstra}: at {walker.Position * KelvoUnits.FromOstra}");
        }

        Assert.True(lost.Count == 0, string.Join('\n', lost));
    }

    [Fact]
    public void Every_walk_to_a_taken_place_beside_a_wall_ends()
    {
        const int Walks = 300;
        var resting = Hero("lina");
        var random = new Random(1);
        for (int walks = 0; walks < Walks;)
        {
            var place = Around(random, default, 8500);
            var start = Around(random, place, 900);
            bool walled = BesideBuildings.Any(offset => !KelvoNav.Walkable(place + offset / 3));
            if (!walled || !IsFree(place, hero) || !IsFree(start, hero))
                continue;

            walks++;
            resting.Position = place;
            Walk(hero, start, place);
            Assert.True(hero.Orders.Current == UnitOrders.Order.Idle, $"From {start} to {place} he walks on and on.");
        }
    }

    [Theory]
    [InlineData(-3459, 4099, 29)]
    [InlineData(4487, 6228, 198)]
    [InlineData(5689, -4031, 10)]
    [InlineData(1208, -458, 274)]
    [InlineData(-7350, -6824, 180)]
    [InlineData(-1149, 6334, 239)]
    [InlineData(6217, -61, 150)]
    [InlineData(-4873, -7497, 16)]
    public void A_steered_hero_runs_along_the_slanted_wall_that_he_meets(int x, int z, float angle)
    {
        var ahead = Vector3.UnitX.RotatedY(angle);
        hero.Position = At(x, z) - ahead * KelvoUnits.U(300);
        hero.Controller!.Execute(GameCommand.MoveDir(ahead));
        Run(2);
        var before = hero.Position;
        Run(1);
        Assert.True(KelvoUnits.Flat(hero.Position, before) > hero.MoveSpeed / 2);
    }

    [Theory]
    [InlineData(335, 6244, 3354, 4431, 3673)]
    [InlineData(290, 6129, -6605, 4155, -6793)]
    [InlineData(550, 1348, 1760, 693, -63)]
    public void Towers_and_corners_hold_nobody_up(int speed, int x, int z, int goalX, int goalZ)
    {
        new TestModifier { FixedSpeed = speed }.On(hero);
        var goal = KelvoNav.NearestWalkable(At(goalX, goalZ));
        Assert.InRange(KelvoUnits.Flat(Walk(hero, At(x, z), goal), goal), 0, NearEnough);
    }

    [Fact]
    public void A_hero_that_lands_in_an_enemy_gate_walks_out()
    {
        var enemy = Hero("axe", Team.Dire);
        var gates = MapData.Objects.Where(entry => entry.Group == "npc_kelvo_base_blocker").ToList();
        Assert.NotEmpty(gates);
        foreach (var gate in gates)
        {
            var intruder = gate.Team == hero.Team ? enemy : hero;
            Assert.False(KelvoNav.Walkable(gate.Position, intruder.Team));
            var goal = KelvoNav.NearestWalkable(gate.Position / 2);
            Assert.InRange(KelvoUnits.Flat(Walk(intruder, gate.Position, goal), goal), 0, NearEnough);
        }
    }

    [Fact]
    public void A_walk_to_a_building_ends_at_mirrored_places_on_the_two_sides()
    {
        var enemy = Hero("axe", Team.Dire);
        foreach (var building in BuildingUnit.AllBuildings.Where(b => b is { Team: Team.Radiant, Kind: not BuildingKind.Fountain }))
        {
            if (!BuildingUnit.AllBuildings.Any(twin => KelvoUnits.Flat(twin.Position, -building.Position) < 1))
                continue;

            var start = At(13, -170);
            var end = Walk(hero, start, building.Position);
            var mirrored = Walk(enemy, -start, -building.Position);
            Assert.InRange(KelvoUnits.Flat(end, -mirrored), 0, NearEnough);
            Assert.True(end.Flat().Length() < building.Position.Flat().Length(), $"It ends behind {building.TargetName}.");
        }
    }

    /// <summary>A gap that a building closes on one side only decides matches.</summary>
    [Fact]
    public void Ways_past_buildings_are_as_long_on_both_sides()
    {
        const float Far = 3000;
        const float Detour = 250;
        var spots = BuildingUnit.AllBuildings.SelectMany(building => BesideBuildings.Select(offset => building.Position + offset)).ToList();
        foreach (var (start, goal) in spots.SelectMany(_ => spots, (start, goal) => (start, goal)))
        {
            if (KelvoUnits.Flat(start, goal) < Far && IsOpenOnBothSides(start) && IsOpenOnBothSides(goal))
                Assert.InRange(PathLength(start, goal, Team.Radiant) - PathLength(-start, -goal, Team.Dire), -Detour, Detour);
        }
    }

    /// <summary>Only orders and hulls are stepped, which makes thousands of walks quick.</summary>
    private static Vector3 Walk(Unit walker, Vector3 start, Vector3 goal)
    {
        const int Patience = 90 * SimTime.Rate;
        walker.Position = start;
        walker.Orders.MoveTo(goal);
        for (int step = 0; step < Patience && walker.Orders.Current != UnitOrders.Order.Idle; step++)
        {
            SimTime.Advance();
            walker.Orders.SimTick();
            if (!walker.Free(walker.Position))
                GameWorld.Separate();
        }
        return walker.Position;
    }

    private static Vector3 Around(Random random, Vector3 center, int reach) =>
        center + At(random.Next(-reach, reach), random.Next(-reach, reach));

    private static bool IsOpenOnBothSides(Vector3 place) =>
        KelvoNav.Walkable(place, Team.Radiant) && KelvoNav.Walkable(-place, Team.Dire);

    private static float PathLength(Vector3 start, Vector3 goal, Team team)
    {
        List<Vector3> path = [];
        KelvoNav.Path(start, goal, team, path);
        Assert.NotEmpty(path);
        return path.Prepend(start).Zip(path, KelvoUnits.Flat).Sum();
    }

    private static bool IsFree(Vector3 place, Unit walker) => KelvoNav.Walkable(place, walker.Team) && walker.Free(place);
}
